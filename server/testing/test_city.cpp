#include "server/testing/test_city.h"

#include "base/folders.h"
#include "base/repeatable_run.h"
#include "model/others/social.h"
#include "model/user/user_audits.h"

namespace server {
namespace {

const Designs& GameDesigns(UtcTime today) {
    static const auto designs = ReadDesigns(ReadDesignFolder(ContentFolder() / "design", today), [](const auto&) {});
    return *designs;
}

}  // namespace

TestCity::TestCity() : store(folder.path / "city.db") {
    base::FixSeeds();
    PrepareOperations(operations_, store);
}

TestCity::TestCity(const TestCity& killed)
    : now(killed.now), store([&] {
          std::filesystem::copy(killed.folder.path, folder.path, std::filesystem::copy_options::recursive);
          std::filesystem::remove(folder.path / "city.db-shm");  // memory of the processes that have the file open
          return folder.path / "city.db";
      }()) {
    PrepareOperations(operations_, store);
    Call call{store, residents_, GameDesigns(now), now, nullptr};
    TellOfCopy(call);
}

WebAnswer TestCity::Answer(const WebRequest& request) {
    Call call{store, residents_, GameDesigns(now), now, FindSession(store, request.token)};
    WebAnswer answer = operations_.Run(call, request);
    announcements = call.announcements;
    return answer;
}

void TestCity::As(const Text& userId, const std::function<void(Player&)>& action) {
    Call call{store, residents_, GameDesigns(now), now, nullptr};
    Player player(call, userId);
    action(player);
    player.Save();
}

std::string TestCity::Everything() {
    std::string all;
    const auto add = [&](const auto& records) {
        for (const auto& record : records) all += ToJson(*record);
    };
    add(store.All<SavedPlayer>());
    add(store.All<SavedPlace>());
    add(store.All<ZVDivision>());
    add(store.All<Device>());
    add(store.All<Throw>());
    add(store.All<Listing>());
    add(store.All<Auction>());
    add(store.All<UsedReceipt>());
    add(store.All<ZVFriendship>());
    return all;
}

std::vector<std::string> TestCity::Announced() const {
    std::vector<std::string> lines;
    for (const auto& [channel, json] : announcements)
        lines.push_back(std::to_string(int(FromJson<PusherMessage>(json)->messageType)) + ' ' + channel);
    return lines;
}

Visitor::Visitor(TestCity& city, std::string deviceKey) : city(city), deviceKey(std::move(deviceKey)) {
    LogIn();
    Do(api::explorePlace,
       "{'googlePlaceId':'tower','length':20,'width':15,'height':20,'location':{'lat':50,'lng':10}}");
}

Ref<LoginResponse> Visitor::TryDeviceLogin() {
    return Try(api::deviceLogin, "{'deviceKey':'" + deviceKey + "','devicePassword':'" + password + "'}");
}

Ref<JwtLoginResponse> Visitor::LogIn() {
    const auto device = TryDeviceLogin();
    REQUIRE(device->IsSuccess());
    password = device->devicePassword.str();
    token = device->jwt.str();
    const auto login = Do(api::jwtLogin, "{'currentLocation':{'lat':50,'lng':10}}");
    userId = login->user->userId;
    return login;
}

Ref<ZVDivision> Visitor::Buy(int floor) {
    return Do(api::buyPlaceById, "{'googlePlaceId':'tower','roomNumber':1,'floor':" + std::to_string(floor) + '}')
        ->newDivision;
}

void Visitor::Let(int floor, const std::string& tenantDesignId) {
    Do(api::assignTenantToDivision,
       "{'divisionId':'" + RoomId("tower", floor, 1) + "','tenantDesignId':'" + tenantDesignId + "'}");
}

void Visitor::Get(const std::string& itemDesignId, int64_t count) {
    city.As(userId, [&](Player& player) { player.Change(itemDesignId, count); });
}

int64_t Visitor::Count(const std::string& itemDesignId) {
    const auto stack = city.store.Find<SavedPlayer>(userId)->user->GetUserItemByItemDesignId(itemDesignId);
    return stack ? stack->count() : 0;
}

std::string Visitor::LastJournalLine() {
    const auto journal = LogIn()->userAudits;
    std::string line;
    city.As(userId, [&](Player& player) {
        if (!journal.empty()) line = journal.Get().back()->ToString(player);
    });
    return line;
}

std::string Visitor::Quoted(std::string json) {
    std::replace(json.begin(), json.end(), '\'', '"');
    return json;
}

void Visitor::Send(std::string_view path, std::string_view method, const ApiRequestBase& request,
                   ApiResponseBase& answer) {
    const WebAnswer web = city.Answer({.method = std::string(method),
                                       .path = std::string(path),
                                       .parameters = request.ToUrlParameters(),
                                       .token = token,
                                       .body = ToJson(request, Absent::AsNull)});
    if (web.status == 200) ReadJson(answer, web.body);
    else answer.status = ApiResponseBase::ErrorResponse("HTTP " + std::to_string(web.status))->status;
}

}  // namespace server
