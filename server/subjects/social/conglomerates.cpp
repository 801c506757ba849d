// Players and residents who join forces. A conglomerate whose president is a resident takes everybody at once.
#include "api/social/conglomerate_service.h"
#include "api/social/leader_board_service.h"
#include "api/social/other_social.h"
#include "base/texts.h"
#include "design/config/feature_settings.h"
#include "design/costs/cost_reward_string.h"
#include "design/names/name_validators.h"
#include "design/names/storage_names.h"
#include "design/names/vocabulary.h"
#include "model/division/division.h"
#include "model/others/shared_user.h"
#include "model/others/social.h"
#include "model/user/user_audits.h"
#include "server/city/people.h"
#include "server/secrets.h"
#include "server/subjects.h"

namespace server {

// clang-format off
struct Guild : Record {
    // Holds the public data and the people in one record, so a single Put saves both. The id here
    // is the same as the one inside conglomerate.
    FIELDS(Guild, Record,
        (Text,                          conglomerateId)
        (Ref<ZVConglomerate>,           conglomerate)
        (Ref<ZVConglomerateMemberList>, people)  // both maps by user id
    )

    std::string_view ModelId() const override { return conglomerateId; }

    // These hand out the maps themselves for changing. A change lasts only once the guild is put
    // into the store.
    Dict<ZVConglomerateMember>& Members() { return people->members; }
    Dict<ZVConglomerateMember>& Applicants() { return people->pendingApprovalMembers; }
    // Applicants take up no place, so there may be more of them than there is room for.
    bool IsFull() const { return int32_t(people->members.Get().size()) >= conglomerate->memberCapacity; }
};
// clang-format on
DEFINE_RECORD(Guild)

namespace {

using Role = ConglomerateMemberRole;
using Member = Ref<ZVConglomerateMember>;

constexpr api::Operation<QueryConglomerateMemberListRequest, QueryConglomerateMemberListResponse> kMemberList{
    "/v1/ConglomerateService/QueryConglomerateMemberList", "GET"};

// ---- What there is

Member NewMember(const Text& userId, const Text& userName, Role role, UtcTime now) {
    const auto member = std::make_shared<ZVConglomerateMember>();
    member->userId = userId;
    member->userName = userName;
    member->conglomerateMemberRole = role;
    member->joinDate = member->lastLoginDate = now;
    return member;
}

// The president must already carry that role, since it is entered among the members as it is.
// Nothing is stored and no user record is changed: both are left to the caller.
Ref<Guild> NewGuild(const Call& call, const Text& id, const Text& name, const Text& icon, const Member& president) {
    const auto guild = std::make_shared<Guild>();
    guild->conglomerateId = id;
    guild->people = std::make_shared<ZVConglomerateMemberList>();
    guild->people->userIdAdditionalDataType = id;
    const auto data = guild->conglomerate = std::make_shared<ZVConglomerate>();
    data->conglomerateId = id;
    data->conglomerateName = name;
    data->iconAssetDesignId = icon;
    data->ownerId = president->userId;
    data->ownerUserName = president->userName;
    data->level = 1;
    data->memberCapacity = call.designs.config->conglomerateConfig->initialMemberCapacity;
    data->createDate = call.now;
    guild->Members().Edit()[president->userId.str()] = president;
    return guild;
}

// A fourth of the residents belongs to each; the last fourth is free.
void FoundThoseOfResidents(const Call& call) {
    // Place in this list is the remainder of a resident's place divided by 4: 0, 1 and 2 have a
    // conglomerate, and those with remainder 3 stay free for players.
    constexpr std::pair<const char*, const char*> kNames[] = {
        {"Night Owls Trust", "guild_owl"}, {"Harbour Foxes", "guild_fox"}, {"Cake & Partners", "guild_cake"}};
    // One lookup stands for all three, as they are founded together. That makes it cheap enough to
    // call before every reading.
    if (call.store.Find<Guild>("residents-0")) return;
    for (int i = 0; i < std::ssize(kNames); ++i) {
        Ref<Guild> guild;
        for (const Resident& resident : AllResidents()) {
            if (resident.place % 4 != i) continue;
            // The first resident found for a guild becomes its president, as there is no guild yet
            // at that moment. Place 0 joined 30 days ago, place 4 joined 26 days ago, so places
            // have to stay below 30 for the date to lie in the past.
            const auto member = NewMember(resident.userId, resident.userName, guild ? Role::Member : Role::President,
                                          call.now - std::chrono::days(30 - resident.place));
            if (guild) guild->Members().Edit()[resident.userId.str()] = member;
            else guild = NewGuild(call, "residents-" + std::to_string(i), kNames[i].first, kNames[i].second, member);
        }
        call.store.Put(*guild);
    }
}

std::vector<Ref<Guild>> AllGuilds(const Call& call) {
    FoundThoseOfResidents(call);
    return call.store.All<Guild>();
}

Ref<Guild> FindGuild(const Player& player, const Text& id) {
    FoundThoseOfResidents(player.call);
    const auto guild = player.call.store.Find<Guild>(id);
    if (!guild) player.call.store.RequireWhole<Guild>(id);
    return Required(guild, "There is no such conglomerate.");
}

// Added up from the members' present scores on every call. Nothing is cached, so a change of
// members or scores shows at once.
int64_t ScoreOfGuild(const Call& call, Guild& guild) {
    int64_t sum = 0;
    for (const auto& [userId, member] : guild.Members()) sum = WrapAdd(sum, ScoreOfPerson(call, userId));
    return sum;
}

// Scores are worked out once for each guild before sorting, not again at each comparison. The
// stable sort leaves guilds with equal scores in the order in which the store lists them, and only
// the score is compared, not the guild.
std::vector<Ref<Guild>> BestFirst(const Call& call) {
    std::vector<std::pair<int64_t, Ref<Guild>>> scored;
    for (const auto& guild : AllGuilds(call)) scored.emplace_back(ScoreOfGuild(call, *guild), guild);
    std::ranges::stable_sort(scored, std::greater(), [](const auto& each) { return each.first; });
    std::vector<Ref<Guild>> guilds;
    for (const auto& each : scored) guilds.push_back(each.second);
    return guilds;
}

// ---- Who may do what, and who hears of it

Role RoleOf(Guild& guild, const Text& userId) {
    const auto* member = guild.Members().Find(userId);
    return member ? (*member)->conglomerateMemberRole : Role::PendingApproval;
}

bool Leads(Guild& guild, const Text& userId) { return RoleOf(guild, userId) >= Role::Manager; }
// Depends on the present owner, so the answer can change when FindPresident passes the guild on.
bool IsResidents(const Guild& guild) { return FindResident(guild.conglomerate->ownerId); }

// Residents have nobody listening, so they are skipped here and callers need not ask.
void Tell(Call& call, const Text& userId, MessageType type, const PusherMessageBase& message) {
    if (!FindResident(userId)) call.Announce(PusherHelper::PrivateUserChannelName(userId), type, message);
}

template <class Message>
void TellMembers(Call& call, Guild& guild, MessageType type, const Member& about, bool onlyLeaders = false) {
    Message message;
    if constexpr (std::is_same_v<Message, RequestJoinConglomerateMessage>) message.pendingApprovalMember = about;
    else message.conglomerateMember = about;
    for (const auto& [userId, member] : guild.Members())
        if (userId != about->userId && (!onlyLeaders || Leads(guild, userId))) Tell(call, userId, type, message);
}

// Of anybody but a resident, who needs none.
void ChangeRecord(Player& player, const Text& userId, const std::function<void(ZVUser&)>& change) {
    // The acting player's record is changed in place and not saved here. Loading a second Player
    // for the same id would make two copies, one of which could overwrite the other. Anybody else
    // is loaded, changed and saved at once.
    if (userId == player.user.userId) return change(player.user);
    if (FindResident(userId)) return;
    Player other(player.call, userId);
    change(other.user);
    other.Save();
}

// Takes back the player's open request, if there is one. A guild that is gone by now is no
// obstacle, as the id is cleared all the same. Nobody is told.
void Withdraw(Player& player) {
    Text& applied = player.user.appliedConglomerateId;
    if (const auto guild = player.call.store.Find<Guild>(applied); guild && !applied.empty()) {
        guild->Applicants().Edit().erase(player.user.userId.str());
        player.call.store.Put(*guild);
    }
    // The reference points into the user record, so it is cleared only after its last use.
    applied = Text();
}

// ---- Operations

void Create(Player& player, const CreateConglomerateRequest& request, CreateConglomerateResponse& answer) {
    const ZVConglomerateConfig& config = *player.Config().conglomerateConfig;
    // A repeated request for the same name by its owner gets the same answer again, without a
    // second payment.
    if (const auto own = player.call.store.Find<Guild>(player.user.conglomerateId);
        own && own->conglomerate->ownerId == player.user.userId &&
        own->conglomerate->conglomerateName == request.conglomerateName) {
        answer.conglomerate = own->conglomerate;
        return;
    }
    Require(player.user.conglomerateId.empty(), "You are already in a conglomerate");
    if (std::string error; !QuorbitValidator::ConglomerateNameValidator(request.conglomerateName, error))
        throw Refusal(error);
    // Counts UTF-16 units, of which 29 are allowed. A character that needs two, as most emoji do,
    // counts twice, so 15 of them are too many.
    Require(ToUtf16(request.conglomerateName).size() < 30, "Conglomerate name is too long");
    Require(IsLegible(request.conglomerateName), "A name needs letters, and has to fit on one line.");
    // Without a choice the first icon of the list is taken. A chosen one has to be in the list.
    const Text icon =
        request.iconAssetDesignId.empty() ? config.initialIconList.Get().at(0) : request.iconAssetDesignId;
    Require(Contains(config.initialIconList, icon), "There is no such icon.");
    // Read once and used twice: for names already taken, and below for residents who already
    // belong or have applied somewhere.
    const auto guilds = AllGuilds(player.call);
    for (const auto& guild : guilds)
        Require(Lowered(guild->conglomerate->conglomerateName) != Lowered(request.conglomerateName),
                "This name is taken.");
    Require(ZVDivisionExtensions::HasBusinessType(player, player.CurrentUserDivisions(), "conglomerate"),
            "A conglomerate needs a club room.");
    // Comes after the checks above, so a refused name or icon, or a missing club room, costs
    // nothing.
    player.Pay(*CostRewardStringHelper::ExtractFromString(player, config.createConglomerateCostString));
    Withdraw(player);

    const auto founder = NewMember(player.user.userId, player.OwnerName(), Role::President, player.UtcNow());
    const auto guild = NewGuild(player.call, NewSecret(), request.conglomerateName, icon, founder);
    guild->conglomerate->country = player.user.country;
    // Gives the new president somebody to decide about: up to two residents who are neither
    // members nor applicants anywhere. If fewer are free, there are fewer requests.
    constexpr size_t kFirstApplicants = 2;
    for (const Resident& resident : AllResidents()) {
        const auto isTaken = [&](const auto& other) {
            return other->Members().Find(resident.userId) || other->Applicants().Find(resident.userId);
        };
        if (guild->Applicants().Get().size() == kFirstApplicants) break;
        if (std::ranges::none_of(guilds, isTaken))
            guild->Applicants().Edit()[resident.userId.str()] =
                NewMember(resident.userId, resident.userName, Role::PendingApproval, player.UtcNow());
    }
    player.user.RecordConglomerateInfo(*guild->conglomerate);
    player.call.store.Put(*guild);
    answer.conglomerate = guild->conglomerate;
}

void Search(Player& player, const SearchConglomerateRequest& request, SearchConglomerateResponse& answer) {
    // An empty search matches every name, so it lists the 20 best. A real search gives up to 50.
    // As the guilds come best first, it is the lowest scores that are cut off.
    const size_t most = request.searchString.empty() ? 20 : 50;
    const std::string wanted = Lowered(request.searchString);
    answer.conglomerates = Empty;
    for (const auto& guild : BestFirst(player.call)) {
        if (Lowered(guild->conglomerate->conglomerateName).find(wanted) == std::string::npos) continue;
        answer.conglomerates.Edit().push_back(guild->conglomerate);
        if (answer.conglomerates.size() == most) return;
    }
}

// Ranks start at 1. An unknown id would get one more than the number of guilds, for instance 5 of
// 4, so callers look the guild up first and refuse there.
int64_t RankOfGuild(const Call& call, const Text& id) {
    const auto all = BestFirst(call);
    return std::ranges::find(all, id, [](const auto& guild) { return guild->conglomerateId; }) - all.begin() + 1;
}

void QueryDetail(Player& player, const QueryConglomerateDetailRequest& request,
                 QueryConglomerateDetailResponse& answer) {
    answer.conglomerate = FindGuild(player, request.conglomerateId)->conglomerate;
    answer.rank = RankOfGuild(player.call, request.conglomerateId);
}

// Who wants to join is the leaders' business.
void QueryMembers(Player& player, const QueryConglomerateMemberListRequest& request,
                  QueryConglomerateMemberListResponse& answer) {
    const auto guild = FindGuild(player, request.conglomerateId);
    // Emptied for the answer alone. This function must not put the guild into the store, or the
    // open requests would be lost.
    if (!Leads(*guild, player.user.userId)) guild->Applicants() = Empty;
    // Scores are filled in just before answering, for members and applicants alike.
    for (auto* people : {&guild->Members(), &guild->Applicants()})
        for (const auto& [userId, member] : *people) member->score = ScoreOfPerson(player.call, userId);
    answer.memberList = guild->people;
    answer.rank = RankOfGuild(player.call, request.conglomerateId);
}

// Moves an applicant among the members.
void Admit(Player& player, Guild& guild, const Text& userId) {
    Require(!guild.IsFull(), "This conglomerate is full.");
    // Copied out before the erase, which would leave a pointer into the map dangling.
    const Member member = *guild.Applicants().Find(userId);
    guild.Applicants().Edit().erase(userId.str());
    member->conglomerateMemberRole = Role::Member;
    // Seniority counts from admission, not from the request. FindPresident goes by this date.
    member->joinDate = player.UtcNow();
    guild.Members().Edit()[userId.str()] = member;
    ChangeRecord(player, userId, [&](ZVUser& user) { user.RecordConglomerateInfo(*guild.conglomerate); });
    // The guild is stored with its new member before anybody is told.
    player.call.store.Put(guild);
    JoinRequestApprovedMessage approved;
    approved.conglomerate = guild.conglomerate;
    Tell(player.call, userId, MessageType::JoinConglomerateRequestApproved, approved);
    TellMembers<JoinConglomerateMessage>(player.call, guild, MessageType::UserJoinConglomerate, member);
}

void RequestJoin(Player& player, const RequestJoinConglomerateRequest& request,
                 RequestJoinConglomerateResponse& answer) {
    const Text& id = request.conglomerateId;
    // Asking again to join one's own conglomerate is let through, and is answered below with the
    // existing membership.
    if (player.user.conglomerateId != id || id.empty())
        Require(player.user.conglomerateId.empty(), "You are already in a conglomerate");
    auto guild = FindGuild(player, id);
    if (const auto* own = guild->Members().Find(player.user.userId)) return void(answer.pendingMember = *own);
    Withdraw(player);
    // Withdraw may just have changed and stored this very guild, if the player had applied here
    // before. The copy loaded earlier would then be out of date.
    guild = FindGuild(player, id);
    const auto applicant = NewMember(player.user.userId, player.OwnerName(), Role::PendingApproval, player.UtcNow());
    answer.pendingMember = applicant;
    guild->Applicants().Edit()[player.user.userId.str()] = applicant;
    player.user.appliedConglomerateId = id;
    // Admit stores the guild itself. It also changes the role on the object already placed in the
    // answer, so the player sees a full member there. A full guild refuses.
    if (IsResidents(*guild)) return Admit(player, *guild, player.user.userId);
    player.call.store.Put(*guild);
    TellMembers<RequestJoinConglomerateMessage>(player.call, *guild, MessageType::UserRequestJoinConglomerate,
                                                applicant, true);
}

void Approve(Player& player, const ApproveJoinConglomerateRequest& request, ApproveJoinConglomerateResponse&) {
    const auto guild = FindGuild(player, request.conglomerateId);
    Require(Leads(*guild, player.user.userId), "Only managers and above can do this.");
    // A second approval, for instance by another manager, changes nothing and is no error.
    if (guild->Members().Find(request.userId)) return;
    Require(guild->Applicants().Find(request.userId), "There is no such request.");
    Admit(player, *guild, request.userId);
}

// Takes an applicant's request back.
void Reject(Player& player, Guild& guild, const Text& userId) {
    ChangeRecord(player, userId, [](ZVUser& user) { user.appliedConglomerateId = Text(); });
    JoinRequestRejectedMessage rejected;
    rejected.conglomerate = guild.conglomerate;
    Tell(player.call, userId, MessageType::JoinConglomerateRequestRejected, rejected);
}

void Remove(Player& player, const DeleteMemberFromConglomerateRequest& request, DeleteMemberFromConglomerateResponse&) {
    const auto guild = FindGuild(player, request.conglomerateId);
    const Text& userId = request.userId;
    const Role own = RoleOf(*guild, player.user.userId);
    // The role must be strictly higher, so managers cannot remove one another, and nobody can
    // remove themselves this way. For a stranger the check passes, and the request ends below
    // without effect.
    Require(own >= Role::Manager && own > RoleOf(*guild, userId), "Only a higher role can do this.");
    Required(FindPerson(player, userId), "There is no such player.");
    const bool isMember = guild->Members().Find(userId);
    if (!isMember && !guild->Applicants().Find(userId)) return;
    auto& people = isMember ? guild->Members() : guild->Applicants();
    // Kept for the message, since the entry is erased next.
    const Member member = *people.Find(userId);
    people.Edit().erase(userId.str());
    player.call.store.Put(*guild);
    if (!isMember) return Reject(player, *guild, userId);
    ChangeRecord(player, userId, [](ZVUser& user) { user.CleanupConglomerateInfo(); });
    UserKickedOffFromConglomerateMessage removed;
    removed.conglomerateMember = member;
    Tell(player.call, userId, MessageType::UserKickedOffFromConglomerate, removed);  // whoever hears it leaves
}

// Whoever has been there longest. A resident does not keep applicants waiting.
void FindPresident(Player& player, Guild& guild) {
    Member heir;
    // The earliest date wins. On equal dates the first in the map's order stays.
    for (const auto& [userId, member] : guild.Members())
        if (!heir || member->joinDate.Time() < heir->joinDate.Time()) heir = member;
    heir->conglomerateMemberRole = Role::President;
    guild.conglomerate->ownerId = heir->userId;
    guild.conglomerate->ownerUserName = heir->userName;
    // The ids are copied because Admit erases from the map while this loop runs.
    std::vector<std::string> applicants;
    for (const auto& [userId, applicant] : guild.Applicants()) applicants.push_back(userId);
    for (const std::string& userId : applicants)
        if (IsResidents(guild) && !guild.IsFull()) Admit(player, guild, userId);
}

void Quit(Player& player, const QuitConglomerateRequest&, QuitConglomerateResponse&) {
    Withdraw(player);
    // Loaded only after Withdraw, which may store a guild itself, and before the cleanup below, as
    // the id is read from the user record.
    const auto guild = player.call.store.Find<Guild>(player.user.conglomerateId);
    player.user.CleanupConglomerateInfo();
    const auto* found = guild ? guild->Members().Find(player.user.userId) : nullptr;
    // The user's record is clean by now, even if the guild is gone or does not list the player.
    if (!found) return;
    const Member member = *found;
    guild->Members().Edit().erase(player.user.userId.str());
    if (guild->Members().empty()) {
        // With the last member gone the guild is removed, so those still waiting are turned down
        // first and become free to apply elsewhere.
        for (const auto& [userId, applicant] : guild->Applicants()) Reject(player, *guild, userId);
        return player.call.store.Remove(*guild);
    }
    if (member->conglomerateMemberRole == Role::President) FindPresident(player, *guild);
    player.call.store.Put(*guild);
    // The one who left is no longer among the members, so only those who remain hear of it.
    TellMembers<UserQuitConglomerateMessage>(player.call, *guild, MessageType::UserQuitConglomerate, member);
}

void QueryBoard(Player& player, const QueryConglomerateLeaderBoardRequest& request,
                QueryConglomerateLeaderBoardResponse& answer) {
    answer.leaderBoardCountry = player.user.country;
    answer.topN = Empty;
    const auto all = BestFirst(player.call);
    // A negative start counts as 0, and a count of 0 or less as 100, which is also the most that
    // one answer holds. A start of 10 with a count of 5 gives the ranks 11 to 15.
    const size_t first = std::max(0, request.startFrom), count = request.count > 0 ? request.count : 100;
    for (size_t i = 0; i < all.size(); ++i) {
        Guild& guild = *all[i];
        if (guild.conglomerateId == player.user.conglomerateId) answer.userConglomerateRank = int64_t(i + 1);
        // Skips the row but goes on with the loop, since the player's own conglomerate may rank
        // outside the part asked for.
        if (i < first || i >= first + std::min<size_t>(count, 100)) continue;
        const auto& row = answer.topN.Edit().emplace_back(std::make_shared<ZVLeaderBoardConglomerateData>());
        row->conglomerateId = guild.conglomerateId;
        row->conglomerateName = guild.conglomerate->conglomerateName;
        row->iconAssetDesignId = guild.conglomerate->iconAssetDesignId;
        row->founderUserId = guild.conglomerate->ownerId;
        row->founderUserName = guild.conglomerate->ownerUserName;
        row->memberCount = int32_t(guild.Members().size());
        row->memberCapacity = guild.conglomerate->memberCapacity;
        row->level = guild.conglomerate->level;
        row->score = ScoreOfGuild(player.call, guild);
        row->preRank = -1;
    }
}

}  // namespace

void AddConglomerateOperations(Operations& operations) {
    operations.Add(api::createConglomerate, Create);
    operations.Add(api::searchConglomerate, Search);
    operations.Add(api::queryConglomerateDetail, QueryDetail);
    operations.Add(kMemberList, QueryMembers);
    operations.Add(api::requestJoinConglomerate, RequestJoin);
    operations.Add(api::approveJoinConglomerate, Approve);
    operations.Add(api::deleteMemberFromConglomerate, Remove);
    operations.Add(api::quitConglomerate, Quit);
    operations.Add(api::queryConglomerateLeaderBoard, QueryBoard);
}

}  // namespace server
