/*
 * Turns typed requests into web requests, sends them with the session's token and brings each
 * answer to one of three ends: the transport failed, the body was unreadable, or an answer was
 * parsed. ApiRoutine and SendRaw go through Send, which files a request in running_ under a
 * growing number; SendThroughRestarts goes straight to Carry and is not filed. That entry decides
 * whether a callback may still run: the answer takes it out, AbortAll empties the map, and an
 * answer without an entry is dropped. The reservation lies in the same entry and is released when
 * it leaves.
 */
#include "client/net/api_requests.h"

#include <algorithm>

#include "base/texts.h"
#include "client/frame/analytics_manager.h"
#include "client/frame/component_extensions.h"
#include "client/frame/feature_manager.h"
#include "client/net/data_controller.h"
#include "client/net/detour.h"
#include "design/config/default_config.h"
#include "model/user/user.h"

using namespace game;

namespace client {

namespace {

constexpr std::size_t kLongestDetails = 500;      // 16-bit units
constexpr std::size_t kLargestAnswer = 64 << 20;  // bytes

// Looks for the words anywhere in the lowered name, so "accessToken" is caught by "token". The
// quotes around the name do no harm.
bool IsSecret(std::string_view member) {
    const std::string name = Lowered(member);
    return std::ranges::any_of(std::array{"password", "token", "devicekey", "md5", "jwt", "email"},
                               [&](const char* word) { return name.find(word) != name.npos; });
}

// Behind the closing quote of the text that opens at `start`.
std::size_t EndOfText(std::string_view json, std::size_t start) {
    // A backslash skips two characters, so an escaped quote does not end the text: for "a\"b" the
    // steps go 1, 2, 4, 5 and the result is 6.
    std::size_t at = start + 1;
    while (at < json.size() && json[at] != '"') at += json[at] == '\\' ? 2 : 1;
    // A text cut off in the middle leaves `at` at or past the end; without the limit the caller's
    // position would lie outside the JSON.
    return std::min(at + 1, json.size());
}

bool IsDebug() {
    const auto data = DataController::Instance();
    return BuildInfo::kIsDevelopmentBuild || (data && data->DefaultConfig() && data->DefaultConfig()->isDebug);
}

void ReleaseResource(const Ref<const ClientReservedResources>& reservation) {
    const auto data = DataController::Instance();
    if (!reservation || reservation->CurrentReleaseMode == ReleaseMode::None || !data || !data->CurrentUser()) return;
    data->CurrentUser()->ReleaseReservedClientResource(reservation->Key);
}

std::string Title(std::string_view english, int httpStatus) {
    return Fill("{0} ({1})", Translate(english), httpStatus);
}

// All that follows the host.
std::string PathOf(const std::string& url) {
    const auto scheme = url.find("://");
    const auto path = url.find('/', scheme == url.npos ? 0 : scheme + 3);
    return path == url.npos ? "" : url.substr(path);
}

std::string InfoOf(const ApiResponseBase& answer) { return answer.status ? answer.status->info.str() : ""; }

// An answer as it is read, on the network's thread: the designs or a crowded region would hold up a frame.
struct Reading {
    Ref<ApiResponseBase> answer;
    std::string error;  // why it cannot be used

    // Exceptions end here as text, and the callback in ApiRoutine looks at `error` later. An empty
    // `error` means that `answer` can be used.
    void Read(const web::Answer& web) try {
        if (web.body.empty()) error = "The answer is empty.";
        else ReadJson(*answer, web.body);
    } catch (const std::exception& failure) {
        error = failure.what();
    }
};

}  // namespace

std::string WithoutSecrets(std::string_view json) {
    std::string shown;
    bool isValueSecret = false;
    for (std::size_t at = 0; at < json.size();) {
        if (json[at] != '"') {
            if (json[at] == ',') isValueSecret = false;
            shown += json[at++];
            continue;
        }
        // A text is copied as a whole, so commas and colons inside it are not taken for structure.
        const std::size_t end = EndOfText(json, at);
        const std::string_view text = json.substr(at, end - at);
        const bool isName = end < json.size() && json[end] == ':';
        // Names stay visible and only their values are hidden: {"token":"a","id":"b"} becomes
        // {"token":"***","id":"b"}.
        shown += !isName && isValueSecret ? "\"***\"" : text;
        isValueSecret = isName && IsSecret(text);
        at = end;
    }
    return shown;
}

// What has to outlast the sending. ApiRoutine moves it into the callback, where each of the three
// ends reads it.
struct APIControllerBase::Run {
    std::string path, body;
    NewAnswer newAnswer;
    std::function<void(const ApiResponseBase&, ApiState)> action;
    ErrorHandler errorHandler;

    // The details of an alert.
    std::string WholeErrorMessage(const std::string& cause, bool withContent) const {
        return (cause.empty() ? "" : cause + "\n\n") + "Endpoint: " + path +
               (withContent ? "\n\nContent: " + WithoutSecrets(body) : "");
    }
    // The content stands last, so a long request loses its end while cause and endpoint tend to
    // survive the cut.
    std::string GenerateErrorMessage(const std::string& cause, bool withContent) const {
        return std::string(FirstUnits(WholeErrorMessage(cause, withContent), kLongestDetails));
    }

    // Of the kind that the caller expects.
    Ref<ApiResponseBase> ErrorResponse(const std::string& info) const {
        // PrivateApiRoutine casts the answer to the operation's own response type without a check,
        // so a plain ApiResponseBase must not reach `action`. Only the status is taken from the
        // plain one.
        const auto answer = newAnswer();
        answer->status = ApiResponseBase::ErrorResponse(info)->status;
        return answer;
    }
};

// Defined here because the header only declares web::Requests, and the unique_ptr needs the whole
// type to delete it.
APIControllerBase::APIControllerBase() = default;
APIControllerBase::~APIControllerBase() = default;

// ---- Sending

void APIControllerBase::ApiRoutine(Endpoint endpoint, const ApiRequestBase& request, NewAnswer newAnswer,
                                   std::function<void(const ApiResponseBase&, ApiState)> action,
                                   ErrorHandler errorHandler) {
    // A reservation released on sending is emptied here as well, so Send files null and does not
    // release it a second time.
    auto reservation = request.ReservedResources;
    if (reservation && reservation->CurrentReleaseMode == ReleaseMode::OnAPIRequest)
        ReleaseResource(std::exchange(reservation, nullptr));

    web::Request web{.url = FeatureManager::ApiUrl + std::string(endpoint.path),
                     .method = std::string(endpoint.method)};
    // Taken before the query is appended: alerts name the bare path, and the parameters of a GET
    // appear only as content, with secrets starred.
    Run run{PathOf(web.url), ToJson(request, Absent::AsNull), newAnswer, std::move(action), std::move(errorHandler)};
    web.headers = {"Content-Type: application/json"};
    web.sizeLimit = kLargestAnswer;
    if (endpoint.method == "GET") web.url += '?' + request.ToUrlParameters();
    else web.body = run.body;

    // Shared by two callbacks: `prepare` fills it when the answer arrives, and the final one reads
    // it afterwards.
    const auto reading = std::make_shared<Reading>(newAnswer());
    web.prepare = [reading](const web::Answer& answer) { reading->Read(answer); };
    Send(std::move(web), std::move(reservation), [this, run = std::move(run), reading](const web::Answer& answer) {
        if (answer.outcome != web::Outcome::Success) TransportFailed(run, answer);
        else if (!reading->error.empty()) Unreadable(run, answer.status, reading->error);
        else Answered(run, answer.status, *reading->answer);
    });
}

void APIControllerBase::SendRaw(web::Request request, std::function<void(const web::Answer&)> done) {
    Send(std::move(request), nullptr, std::move(done));
}

void APIControllerBase::SendThroughRestarts(web::Request request, std::function<void(const web::Answer&)> done) {
    Carry(
        std::move(request), [done = std::move(done)](const web::Answer& answer) { TryInvoke(done, answer); },
        &engine::App::Current().requests);
}

void APIControllerBase::Send(web::Request request, Ref<const ClientReservedResources> reservation,
                             std::function<void(const web::Answer&)> done) {
    // Numbers start at 1 and only grow, so the first key of running_ is the oldest request still
    // waiting.
    running_[++lastId_] = std::move(reservation);
    // `onlyReads` has to be captured here, since the request is moved away below.
    auto finish = [this, id = lastId_, onlyReads = request.method == "GET",
                   done = std::move(done)](const web::Answer& answer) {
        const auto run = running_.extract(id);
        if (!run) return;  // aborted
        ReleaseResource(run.mapped());
        const auto data = DataController::Instance();
        // The request's own entry is already out. If 3, 4 and 5 were running and 4 is answered,
        // this passes 4 and 3; if 4 was alone, it passes UINT64_MAX. What `done` merges falls
        // between Begin and End.
        if (data) data->answers.Begin(id, onlyReads, running_.empty() ? UINT64_MAX : running_.begin()->first);
        TryInvoke(done, answer);
        if (data) data->answers.End();
    };
    Carry(std::move(request), std::move(finish));
}

void APIControllerBase::Carry(web::Request request, std::function<void(web::Answer)> done, web::Requests* line) {
    if (std::ranges::none_of(request.headers,
                             [](const auto& header) { return header.starts_with("Authorization:"); })) {
        const auto data = DataController::Instance();
        std::string token = data ? data->JWT : "";
        // A line break in the token would end the header early and start another one.
        std::erase_if(token, [](char letter) { return letter == '\r' || letter == '\n'; });
        request.headers.push_back("Authorization: Bearer " + token);
    }
    // `transport` goes before the detour and both before the network; with either of them `line`
    // has no effect.
    if (transport) return transport(std::move(request), std::move(done));
    if (apiDetour) return apiDetour(std::move(request), std::move(done));
    if (!line && !requests_) requests_ = std::make_unique<web::Requests>(engine::App::Current().world.mainQueue);
    (line ? line : requests_.get())->Send(std::move(request), std::move(done));
}

void APIControllerBase::AbortAll() {
    // The map is emptied before anything is released. lastId_ counts on, so a late answer cannot
    // hit the entry of a newer request.
    for (const auto& [id, reservation] : std::exchange(running_, {})) ReleaseResource(reservation);
    if (requests_) requests_->AbortAll();
    failureAlerts.Forget();
}

// ---- The three ends of a request

void APIControllerBase::TransportFailed(const Run& run, const web::Answer& web) {
    const bool isDebug = IsDebug();
    // Players get a general text for a lost connection, and the technical error moves into the
    // details. Debug builds and other outcomes show the error itself.
    const bool blamesNetwork = !isDebug && web.outcome == web::Outcome::ConnectionError;
    const std::string text =
        blamesNetwork ? Translate("A network error occurred, please check your internet connection.") : web.error;
    const std::string details = run.GenerateErrorMessage(blamesNetwork ? web.error : "", isDebug);
    const auto answer = run.ErrorResponse(details);
    answer->httpStatus = web.status;
    if (run.errorHandler) TryInvoke(run.errorHandler, *answer);
    else failureAlerts.Show({Title("Oops", web.status), text, details, details}, AfterFailure::Reload);
    TryInvoke(run.action, *answer, ApiState::HttpError);
}

void APIControllerBase::Unreadable(const Run& run, int httpStatus, const std::string& error) {
    const std::string text = Translate(
        "A internal error has occurred. If this issue persists, please send the following details to support");
    // Not shortened, and with content even outside debug, because the player is asked to send
    // these details to support.
    const std::string details = run.WholeErrorMessage("Internal Error: " + error, true);
    failureAlerts.Show({Title("Critical Error", httpStatus), text, details, text}, AfterFailure::GoOn);
    TryInvoke(run.action, *run.ErrorResponse(text), ApiState::Error);
}

// Takes over the changes for the player first, even from a failed answer, so both callbacks find
// the user up to date.
void APIControllerBase::Answered(const Run& run, int httpStatus, const ApiResponseBase& answer) {
    if (const auto data = DataController::Instance())
        TryInvoke([&] { data->UserImpactComesIn(answer.impactedUserData.get()); });
    if (answer.IsSuccess()) return TryInvoke(run.action, answer, ApiState::Success);

    if (run.errorHandler) {
        TryInvoke(run.errorHandler, answer);
    } else {
        const std::string info = InfoOf(answer);
        failureAlerts.Show({Title("Oops", httpStatus), info, run.GenerateErrorMessage("", IsDebug()), info},
                           answer.status->reload ? AfterFailure::Reload : AfterFailure::GoOn);
    }
    TryInvoke(run.action, answer, ApiState::Error);
}

void APIControllerBase::ShowFailure(const ApiResponseBase& answer, AfterFailure after) {
    AnalyticsManager::LogServerErrorEvent(InfoOf(answer));
    // The server can turn GoOn into Reload, but a Reload asked for by the caller stays.
    if (answer.status && answer.status->reload) after = AfterFailure::Reload;
    failureAlerts.Show({Translate("Oops"), InfoOf(answer), "", InfoOf(answer)}, after);
}

}  // namespace client
