/*
 * Downloads a list of files into one folder with several routines side by side. DownloadAssets
 * puts the list and the listener into the controller and starts the routines; each of them takes
 * the last file off the shared list, retries it while it fails, reports it and goes on until the
 * list is empty. WebRequestAwaiter turns the callback of a request into something that a routine
 * can wait for, frame by frame.
 */
#include "client/assets/asset_controller.h"

#include <cmath>
#include <map>

#include "base/translate.h"
#include "base/url_parameters.h"
#include "client/frame/resources.h"
#include "engine/app.h"

namespace client {

namespace {

constexpr int kAttempts = 4;

bool IsPlainName(const std::string& name) {
    // The length of 3 is given because the set ends in a zero character, at which a plain literal
    // would stop.
    return !name.empty() && name != "." && name != ".." && name.find_first_of(std::string("/\\\0", 3)) == name.npos;
}

// The address changes with the file, so that no cache on the way answers with the old one.
web::Request RequestFor(const AssetFile& file) {
    const auto ofMinute = (file.DateUpdated - std::chrono::floor<std::chrono::minutes>(file.DateUpdated)).count();
    return {.url = base::Fill("{0}{1}?p={2}{3}", QEConfig::AssetURL(), base::PercentEncoded(file.Filename),
                              ofMinute / 1000, ofMinute % 1000),
            .headers = {"Cache-Control: max-age=0, no-cache, no-store", "Pragma: no-cache"},
            .file = QEConfig::AssetStoragePath() / file.Filename,
            .silenceLimit = 15};
}

}  // namespace

// Without a dot rfind gives npos, on which substr would throw; the smaller of npos and the size
// gives an empty text.
std::string AssetFile::FileExtension() const { return Filename.substr(std::min(Filename.rfind('.'), Filename.size())); }

AssetController& AssetController::Instance() {
    static AssetController instance;
    return instance;
}

std::string AssetController::GetContentType(const std::string& type) {
    static const std::map<std::string, std::string> extensions{
        {"Image/png", ".png"}, {"audio/x-wav", ".wav"}, {"audio/wav", ".wav"},
        {"audio/ogg", ".ogg"}, {"audio/mp3", ".mp3"},   {"application/octet-stream", ".caf"}};
    const auto found = extensions.find(type);
    return found == extensions.end() ? "" : found->second;
}

void AssetController::DownloadAssets(std::vector<AssetFile> assetFileStack, DownloadAssetsDelegate del,
                                     const std::string& downloadSeed, int threadLimit) {
    downloadAssetFileStack = std::move(assetFileStack);
    AssetsDel = std::move(del);
    for (int chain = 0; chain < threadLimit; ++chain)
        engine::App::Current().world.Root().Run(DownloadNext(downloadSeed));
}

engine::Routine AssetController::DownloadNext(std::string downloadSeed) {
    while (!downloadAssetFileStack.empty()) {
        const AssetFile file = std::move(downloadAssetFileStack.back());
        // Off the list before the first wait, so that a routine that runs meanwhile does not take
        // the same file.
        downloadAssetFileStack.pop_back();
        const web::Request request = RequestFor(file);
        // Lets the loop begin, and is what gets reported for a name that is not plain, since no
        // request is sent then.
        web::Answer answer{web::Outcome::Aborted};
        for (int attempt = 0; attempt < kAttempts && answer.HasError() && IsPlainName(file.Filename); ++attempt) {
            const WebRequestAwaiter sent(request);
            co_await sent.Completion();
            answer = sent.GetResult();
        }
        const bool hasCome = answer.outcome == web::Outcome::ProtocolError;  // though not the file
        // A transfer that broke off reports its share rounded up: 0.421 gives 43.
        const auto percent = !answer.HasError() ? 100
                             : hasCome          ? 0
                                                : static_cast<int32_t>(std::ceil(answer.progress * 100));
        // Called through a copy, because the listener may call DownloadAssets, which replaces
        // AssetsDel.
        if (const auto tell = AssetsDel) tell(request.url, percent, file.Id, !answer.HasError(), downloadSeed);
    }
}

WebRequestAwaiter::WebRequestAwaiter(web::Request request) {
    // The callback shares the slot and not the awaiter, so an answer that comes late still has a
    // place to go.
    engine::App::Current().requests.Send(std::move(request),
                                         [kept = answer_](web::Answer answer) { *kept = std::move(answer); });
}

// Reads the slot through this object, which must therefore outlive the wait.
engine::Routine WebRequestAwaiter::Completion() const {
    while (!IsCompleted()) co_await engine::NextFrame();
}

}  // namespace client
