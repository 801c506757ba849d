// Who wants to move into a vacant room. The server repeats every draw from the same seed, so the generators, the order
// of the candidates and the number of draws are part of the rules.
#include "model/division/division_applicants.h"

#include <algorithm>

#include "base/compare.h"
#include "base/random.h"
#include "design/config/default_config.h"
#include "design/names/vocabulary.h"
#include "design/tables/tenant_design.h"
#include "model/division/division.h"
#include "model/others/social.h"
#include "model/rule_context.h"
#include "model/user/user.h"
#include "model/user/user_audits.h"
#include "model/user/user_side_tables.h"

namespace game {
namespace {

using Candidates = ZVDivision::TenantDesigns;

// Ends a draw whose pool cannot run empty. A different limit here than on the server could make
// the two disagree.
constexpr int MaxGenerateLoopCount = 50;
// More are drawn than wanted, since the room's requirements turn some away. For 4 applicants a
// pass draws 12.
constexpr size_t drawsPerApplicant = 3;

bool IsIn(const std::vector<Text>& ids, const Text& id) { return std::find(ids.begin(), ids.end(), id) != ids.end(); }

size_t ApplicantCount(const RuleContext& context) {
    const auto& setting = context.Config().tenantSetting;
    // The maximum is taken before the cast, because a negative count would turn into a huge
    // size_t. With 0, as when there is no setting, nobody applies.
    return setting ? size_t(std::max(setting->tenantCountPerApplicantQuery, 0)) : 0;
}

// Draws tenants pass by pass until all have been drawn or the passes are used up.
class ApplicantDraw {
public:
    // The designs are copied, so drawing does not touch the caller's list. The ids in use are only
    // referenced and must outlive this object.
    ApplicantDraw(int32_t seed, size_t applicantCount, const std::vector<Text>& inUse, const Candidates& designs)
        : random_(seed), drawCount_(drawsPerApplicant * applicantCount), pool_(designs), inUse_(inUse) {}

    bool IsOver() const { return pool_.empty() || passes_ >= MaxGenerateLoopCount; }

    // Draws from the free tenants left in the pool and removes those it picked, accepted or not,
    // so nobody is offered twice. With 30 free tenants and 12 draws, the passes yield 12, 12 and
    // 6; if others are in use, further passes yield nobody until the limit is reached.
    Candidates NextPass() {
        ++passes_;
        Candidates candidates;
        std::copy_if(pool_.begin(), pool_.end(), std::back_inserter(candidates),
                     [&](const auto& design) { return !IsIn(inUse_, design->tenantDesignId); });
        const auto weight = [](const auto& design) { return design->randomWeight; };
        // The same generator runs on from pass to pass, so each pass depends on those before it.
        // Skipping or adding one changes everything drawn later.
        const auto picks = ListExtensions::RandomElementByWeight(std::move(candidates), weight, drawCount_, random_);
        std::erase_if(pool_,
                      [&](const auto& design) { return std::find(picks.begin(), picks.end(), design) != picks.end(); });
        return picks;
    }

private:
    SeededRandom random_;
    size_t drawCount_;
    Candidates pool_;  // those in use stay in it, so that it may never become empty
    const std::vector<Text>& inUse_;
    int passes_ = 0;
};

// Friends of one rarity may apply on a day; the hash of a friend's id tells the rarity, or 0 for never.
int32_t RarityOfDay(int32_t seed) { return 1 + SeededRandom(seed).Next(int32_t(RarityType::Legendary)); }
bool IsOfRarity(std::string_view friendUserId, int32_t rarity) {
    // The mask keeps the lowest three bits, so the result lies between 0 and 7 even for a negative
    // hash: 10 gives 2. The parentheses matter, since == binds tighter than &.
    return (CompareExtension::GetDeterministicHashCode(friendUserId) & 7) == rarity;
}

// Keeps the templates whose rarity equals that of the friend's level, in their given order, on
// which the later draw depends. The result may be empty, and then the friend cannot apply.
Candidates OfFriendsLevel(const ZVUser& friendUser, const Candidates& designs) {
    const RarityType rarity = RarityTypeExtension::FriendLevelToRarity(friendUser.Level());
    Candidates templates;
    std::copy_if(designs.begin(), designs.end(), std::back_inserter(templates),
                 [&](const auto& design) { return design->rarityType == rarity; });
    return templates;
}

}  // namespace

Candidates ZVDivision::GenerateNewNpcApplicants(const RuleContext& context, int32_t tenantSeed,
                                                const std::vector<Text>& inUseTenantDesignIds,
                                                const Candidates& npcTenantDesigns) const {
    const size_t wanted = ApplicantCount(context);
    ApplicantDraw draw(tenantSeed, wanted, inUseTenantDesignIds, npcTenantDesigns);
    Candidates accepted;
    // May end with fewer than wanted, when the pool or the passes run out first.
    while (accepted.size() < wanted && !draw.IsOver()) {
        for (const auto& design : draw.NextPass()) {
            // Requirements are checked after the draw, so the room's state does not influence who
            // is drawn. That lets VerifyNpcApplicant replay the same passes.
            if (!IsMeetRequirement(context, design->divisionRequirementString)) continue;
            accepted.push_back(design);
            if (accepted.size() == wanted) break;
        }
    }
    return accepted;
}

bool ZVDivision::VerifyNpcApplicant(const RuleContext& context, int32_t tenantSeed,
                                    const std::vector<Text>& inUseTenantDesignIds,
                                    std::string_view selectedTenantDesignId, const Candidates& npcTenantDesigns) const {
    ApplicantDraw draw(tenantSeed, ApplicantCount(context), inUseTenantDesignIds, npcTenantDesigns);
    // Replays the passes until the selected tenant turns up, without counting how many were
    // accepted before. Seed, ids in use and order of designs must equal those of the generation,
    // or other tenants come up.
    while (!draw.IsOver()) {
        for (const auto& design : draw.NextPass())
            if (std::string_view(design->tenantDesignId) == selectedTenantDesignId)
                return IsMeetRequirement(context, design->divisionRequirementString);
    }
    // Also the answer for a tenant who is in use, since no pass ever draws one.
    return false;
}

Text ZVDivision::GenerateNewFriendTenantUserId(int32_t tenantSeed, const std::vector<Ref<ZVFriendship>>& friendships,
                                               const std::vector<Text>& inUseTenantDesignIds) const {
    const int32_t rarity = RarityOfDay(tenantSeed);
    std::vector<Text> friends;
    for (const auto& friendship : friendships) {
        if (!friendship) continue;
        // The owner may stand on either side of a friendship, so the id that is not the owner's is
        // taken.
        const Text& id = friendship->user1Id == ownerId ? friendship->user2Id : friendship->user1Id;
        // A friend's user id can be looked for among the tenant ids in use, because
        // RealTenantDesignId gives that id for a room where a friend lives.
        if (!IsIn(inUseTenantDesignIds, id) && IsOfRarity(id, rarity)) friends.push_back(id);
    }
    SeededRandom random(tenantSeed);  // from the start of the sequence again
    // The whole list is shuffled although only its first entry is used. Picking one random index
    // instead could choose another friend than the server does.
    ListExtensions::Shuffle(friends, random);
    return friends.empty() ? Text() : friends.front();
}

Ref<const ZVTenantDesign> ZVDivision::GenerateNewFriendApplicants(const RuleContext& context, int32_t tenantSeed,
                                                                  const std::vector<Text>& inUseTenantDesignIds,
                                                                  const ZVUser& friendUser,
                                                                  const Candidates& friendTenantDesigns) const {
    // The friend's templates go through the same draw and the same requirements as other tenants
    // do.
    auto applicants = GenerateNewNpcApplicants(context, tenantSeed, inUseTenantDesignIds,
                                               OfFriendsLevel(friendUser, friendTenantDesigns));
    if (applicants.empty()) return nullptr;
    SeededRandom random(tenantSeed);
    ListExtensions::Shuffle(applicants, random);
    // The template is only a pattern: the tenant returned is made from it for this friend's user
    // id.
    return ZVTenantDesign::TenantDesignFromTemplate(friendUser.userId, *applicants.front());
}

bool ZVDivision::VerifyFriendApplicant(const RuleContext& context, int32_t tenantSeed, const ZVUser& friendUser,
                                       const std::vector<Text>& inUseTenantDesignIds,
                                       std::string_view selectedTenantDesignId,
                                       const Candidates& friendTenantDesigns) const {
    // On a day of another rarity the friend is refused before anything is drawn. The selected id
    // is compared with those of the templates.
    return IsOfRarity(friendUser.userId, RarityOfDay(tenantSeed)) &&
           VerifyNpcApplicant(context, tenantSeed, inUseTenantDesignIds, selectedTenantDesignId,
                              OfFriendsLevel(friendUser, friendTenantDesigns));
}

// Friends come only beside others. Their level, by which they choose a room, is not known here.
bool HasOtherApplicants(const RuleContext& context, const ZVDivision& room,
                        const std::vector<Ref<ZVFriendship>>& friendships) {
    // Tells whether another seed could bring someone else to this room. Without a tenant table
    // nobody counts as in use.
    const ZVUserTenant* tenants = context.UserTenant();
    const auto inUse = tenants ? tenants->InUseTenantDesignIds(context) : std::vector<Text>();
    const auto isFree = [&](const auto& design) { return !IsIn(inUse, design->tenantDesignId); };
    const auto isSuited = [&](const auto& design) {
        return isFree(design) && room.IsMeetRequirement(context, design->divisionRequirementString);
    };
    const auto npcs = ZVTenantDesign::NpcTenantDesigns(context);
    const size_t wanted = ApplicantCount(context), suited = std::ranges::count_if(npcs, isSuited);
    // Stops here even if friends would suit, as they do not come alone.
    if (suited == 0) return false;
    // Few candidates come in their order, without a draw.
    const bool isDrawn = size_t(std::ranges::count_if(npcs, isFree)) > drawsPerApplicant * wanted;
    // Another seed changes the outcome only if there is a real draw and more suit than are wanted.
    // With 4 wanted, 13 free and 5 suited give true; with 12 free the same first four come each
    // time, and with just 4 suited there is nobody to swap in. Then friends decide.
    if (isDrawn && suited > wanted) return true;
    // Needs a current user. Without daily data the seed is 0.
    const auto& today = context.CurrentUser()->dailyResetData;
    const Text applying = room.GenerateNewFriendTenantUserId(today ? today->tenantSeed : 0, friendships, inUse);
    const auto mayApply = [&](const Ref<ZVFriendship>& friendship) {
        const Text& id = friendship->TheOtherUserId(room.ownerId);
        // The friend who applies under the present seed is no change, and one whose hash gives 0
        // never matches a day's rarity.
        return id != applying && !IsOfRarity(id, 0);
    };
    return std::ranges::any_of(friendships, mayApply) &&
           std::ranges::any_of(ZVTenantDesign::FriendTenantDesigns(context), isSuited);
}

}  // namespace game
