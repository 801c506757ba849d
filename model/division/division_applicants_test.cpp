/*
 * Pins whom a room offers itself to for a given seed, both among tenant designs and among the
 * owner's friends. One fixture holds the context, a bare room and a list of designs; cases fill
 * the list, let the room generate applicants and then ask it to verify single ids with the same
 * seed. Both questions get the same context, ids in use and designs, so their answers can be
 * compared. The number of applicants wanted comes from the config, so that has to be set before a
 * draw.
 */
#include <doctest/doctest.h>

#include <algorithm>

#include "design/config/default_config.h"
#include "design/tables/tenant_design.h"
#include "model/division/division.h"
#include "model/others/social.h"
#include "model/testing/test_context.h"
#include "model/user/user.h"

using namespace game;

namespace {

struct Applicants {
    TestContext context;
    ZVDivision room;
    ZVDivision::TenantDesigns designs;

    // Replaces the whole config and the whole list, so a case can call it again and start afresh.
    // The weights may be empty when Add fills the list afterwards.
    void Offer(int32_t wanted, std::initializer_list<std::pair<const char*, int32_t>> weights) {
        context.designs.config = FromJson<ZVDefaultConfig>(
            R"({"sqrPerSpace":10,"tenantSetting":{"tenantCountPerApplicantQuery":)" + std::to_string(wanted) + "}}");
        designs.clear();
        for (const auto& [id, weight] : weights) Add(id, weight);
    }
    // The reference leads to the shared design, not into the vector, so it survives later calls of
    // Add; the next Offer clears the list and with it the list's hold on the design.
    ZVTenantDesign& Add(const std::string& id, int32_t weight) {
        auto design = std::make_shared<ZVTenantDesign>();
        design->tenantDesignId = id;
        design->randomWeight = weight;
        design->rarityType = RarityType::Common;
        designs.push_back(design);
        return *design;
    }
    // The ids are joined in the order offered: "ab" is a and then b, and "" is nobody.
    std::string Draw(int32_t seed, const std::vector<Text>& inUse = {}) const {
        std::string ids;
        for (const auto& design : room.GenerateNewNpcApplicants(context, seed, inUse, designs))
            ids += design->tenantDesignId.str();
        return ids;
    }
    bool Verify(int32_t seed, std::string_view id, const std::vector<Text>& inUse = {}) const {
        return room.VerifyNpcApplicant(context, seed, inUse, id, designs);
    }
};

}  // namespace

TEST_CASE_FIXTURE(Applicants, "few candidates come in their order, without a draw") {
    Offer(2, {{"a", 1}, {"b", 1}, {"c", 1}, {"d", 1}});
    CHECK(Draw(0) == "ab");
    CHECK(Draw(99) == "ab");
    CHECK(Draw(0, {"a"}) == "bc");
    // The bare room fails this requirement, so b drops out and c moves up: "ac" where it was "ab".
    // The list holds its designs as const, hence the cast.
    std::const_pointer_cast<ZVTenantDesign>(designs[1])->divisionRequirementString = "sqm > 5";
    CHECK(Draw(0) == "ac");
    CHECK_FALSE(Verify(0, "b"));
    // The draw offers a and c, yet d passes too: among so few, a candidate who fits and is not in
    // use is accepted.
    CHECK(Verify(0, "d"));
    CHECK_FALSE(Verify(0, "a", {"a"}));
}

TEST_CASE_FIXTURE(Applicants, "many candidates are drawn by weight") {
    Offer(1, {{"a", 1}, {"b", 1}, {"c", 2}, {"d", 6}});
    // In list order this would be a. The weights add up to 10 and d holds 6 of them.
    CHECK(Draw(0) == "d");
    std::const_pointer_cast<ZVTenantDesign>(designs[3])->divisionRequirementString = "sqm > 5";
    // With d unfit the weights left are 1, 1 and 2, and c, last in the list, comes with half of
    // them.
    CHECK(Draw(0) == "c");
    // Nobody is wanted, so even a fitting candidate is not offered.
    Offer(0, {{"a", 1}});
    CHECK(Draw(0) == "");
}

TEST_CASE_FIXTURE(Applicants, "a later pass goes on with the same generator among those that are left") {
    Offer(2, {});
    // Of the twenty, a to o are unfit, and b and t are in use below. That leaves p, q, r and s
    // with the weights 4, 1, 2 and 3.
    for (char id = 'a'; id <= 't'; ++id)
        Add({id}, 1 + (id - 'a') % 4).divisionRequirementString = id < 'p' ? "sqm>5" : "";
    // Worked out apart from this code.
    const std::pair<int32_t, const char*> cases[] = {{0, "ps"}, {1, "ps"},  {2, "sp"},
                                                     {3, "qs"}, {-7, "qs"}, {2147483647, "ps"}};
    // The order counts as well: seed 0 gives p before s, seed 2 the reverse. Negative seeds and
    // the greatest one must work too.
    for (const auto& [seed, offered] : cases) CHECK(Draw(seed, {"b", "t"}) == offered);
}

TEST_CASE_FIXTURE(Applicants, "whoever was offered is verified, day by day") {
    Offer(3, {});
    for (int i = 0; i < 40; ++i) {
        auto& design = Add("t" + std::to_string(i), 1 + i % 7);
        // Fourteen of the forty become unfit and three fitting ones are in use, so 23 remain and
        // three can be found for each seed.
        if (i % 3 == 0) design.divisionRequirementString = "floor >= 5";
    }
    const std::vector<Text> inUse{"t1", "t2", "t4"};
    for (int32_t seed = -50; seed < 50; ++seed) {
        const auto offered = room.GenerateNewNpcApplicants(context, seed, inUse, designs);
        REQUIRE(offered.size() == 3);
        for (const auto& design : offered) {
            CHECK(Verify(seed, design->tenantDesignId, inUse));
            CHECK(design->divisionRequirementString.empty());
            CHECK(std::find(inUse.begin(), inUse.end(), design->tenantDesignId) == inUse.end());
        }
        // The index of t0 is divisible by 3, so the room never fits it, whatever the seed.
        CHECK_FALSE(Verify(seed, "t0", inUse));
        CHECK_FALSE(Verify(seed, "unknown", inUse));
    }
}

TEST_CASE_FIXTURE(Applicants, "a friend applies when the day suits the id") {
    // Seed 0 gives 6, and so does the hash of the empty id; "abc" gives 2.
    const auto friendship = [](const char* one, const char* other) {
        auto friends = std::make_shared<ZVFriendship>();
        friends->user1Id = one;
        friends->user2Id = other;
        return friends;
    };
    room.ownerId = "ann";
    // The owner stands first in one pair and second in the other, so the friend has to be looked
    // for on both sides.
    CHECK(room.GenerateNewFriendTenantUserId(0, {friendship("ann", "abc"), friendship("", "ann")}, {}) == "");
    // Absent means nobody: the friend who suits the day is in use, and 2 does not match 6.
    CHECK(room.GenerateNewFriendTenantUserId(0, {friendship("ann", "abc"), friendship("", "ann")}, {""}).IsAbsent());
    CHECK(room.GenerateNewFriendTenantUserId(0, {friendship("ann", "abc")}, {}).IsAbsent());

    Offer(1, {{"a", 1}, {"b", 1}});
    // a is Common and carries the tag, b is Elite and lacks it; generating and verifying must both
    // settle on a.
    std::const_pointer_cast<ZVTenantDesign>(designs[0])->tags = {"friendtenant"};
    std::const_pointer_cast<ZVTenantDesign>(designs[1])->rarityType = RarityType::Elite;
    ZVUser bob;
    bob.userId = "";
    const auto design = room.GenerateNewFriendApplicants(context, 0, {}, bob, designs);
    REQUIRE(design);
    CHECK(design->tenantDesignId == "a");
    CHECK(design->tenantDesignName == "");
    CHECK(room.VerifyFriendApplicant(context, 0, bob, {}, "a", designs));
    CHECK_FALSE(room.VerifyFriendApplicant(context, 0, bob, {}, "b", designs));
    // The same design is refused once the user's id no longer suits seed 0.
    bob.userId = "abc";
    CHECK_FALSE(room.VerifyFriendApplicant(context, 0, bob, {}, "a", designs));
}
