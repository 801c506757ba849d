// The surroundings of a rule under test: fill in what the rule at hand needs.
//
//     TestContext context;
//     context.divisions.push_back(room);
//     CHECK(context.reports.empty());
#pragma once

#include "base/json.h"
#include "design/designs.h"
#include "model/division/division.h"
#include "model/lists.h"
#include "model/map/place.h"
#include "model/rule_context.h"
#include "model/user/user.h"

namespace game {

// A design table of rows that are given as JSON.
template <class Row> DesignTable<Row> TableOf(std::initializer_list<std::string_view> rows) {
    Dict<Row> table = Empty;
    for (const auto json : rows) {
        auto row = FromJson<Row>(json);
        // The row supplies its own key through ModelId(), so the JSON has to carry the id: a row
        // with "itemDesignId":"sofa" is filed under "sofa". A second row with the same id replaces
        // the first.
        table.Edit()[std::string(row->ModelId())] = row;
    }
    return DesignTable<Row>(table);
}

// Answers a rule's questions from plain public members. The getters look at a member at the moment
// of the call, so a test can change one between two steps and the next rule sees it. Records that
// were not set are handed out as null, so a rule that follows one unchecked needs it filled first.
class TestContext : public RuleContext {
public:
    Designs designs;
    // Stands still until the test moves it, which keeps rules that depend on the day repeatable.
    UtcTime now;
    Ref<ZVUser> user;
    Ref<ZVLocation> location;
    uint64_t regionCellId = 0;
    bool isTutorialRunning = false;

    Ref<ZVUserIapInfo> purchases;
    Ref<ZVUserResearch> research;
    Ref<ZVUserStoryline> storyline;
    Ref<ZVUserTenant> tenants;
    Ref<ZVUserUnlock> itemDesigns, buildingDesigns, cosmeticDesigns;

    std::vector<Ref<ZVPlace>> places;
    std::vector<Ref<ZVDivision>> divisions;
    std::vector<Ref<ZVDeliveryTruck>> trucks;

    // Mutable because Report is const and still has to append. Entries pile up from one rule to
    // the next until the test clears them.
    mutable std::vector<RuleError> reports;

    const Designs& GetDesigns() const override { return designs; }
    UtcTime UtcNow() const override { return now; }
    // Lends the pointer only: ownership stays with `user`, so a result must not be used after that
    // member has been replaced.
    ZVUser* CurrentUser() const override { return user.get(); }
    Ref<const ZVLocation> PlayerLocation() const override { return location; }
    uint64_t PlayerRegionCellId() const override { return regionCellId; }
    bool IsTutorialRunning() const override { return isTutorialRunning; }
    ZVUserIapInfo* UserIapInfo() const override { return purchases.get(); }
    ZVUserResearch* UserResearch() const override { return research.get(); }
    ZVUserStoryline* UserStoryline() const override { return storyline.get(); }
    ZVUserTenant* UserTenant() const override { return tenants.get(); }
    ZVUserUnlock* ItemDesignUnlocked() const override { return itemDesigns.get(); }
    ZVUserUnlock* BuildingDesignUnlocked() const override { return buildingDesigns.get(); }
    ZVUserUnlock* CosmeticDesignUnlocked() const override { return cosmeticDesigns.get(); }
    Ref<ZVPlace> FindPlace(std::string_view googlePlaceId) const override {
        return First(places, [&](const ZVPlace& place) { return place.googlePlaceId == Text(googlePlaceId); });
    }
    Ref<ZVDivision> FindDivision(std::string_view divisionId) const override {
        return First(divisions, [&](const ZVDivision& one) { return one.divisionId == Text(divisionId); });
    }
    // The vector is a copy but its records are shared, so a change made through the result changes
    // the test's own division.
    std::vector<Ref<ZVDivision>> AllDivisions() const override { return divisions; }
    std::vector<Ref<ZVDivision>> DivisionsOfPlace(std::string_view googlePlaceId) const override {
        return Select(divisions, [&](const ZVDivision& one) { return one.googlePlaceId == Text(googlePlaceId); });
    }
    std::vector<Ref<ZVDivision>> CurrentUserDivisions() const override {
        return Select(divisions, [&](const ZVDivision& one) { return one.IsOwnedByUser(*this); });
    }
    std::vector<Ref<ZVDeliveryTruck>> AllDeliveryTrucks() const override { return trucks; }
    void Report(const RuleError& error) const override { reports.push_back(error); }

private:
    // Takes the front of what Select lets through; null when nothing passes.
    template <class T, class Test> static Ref<T> First(const std::vector<Ref<T>>& records, const Test& test) {
        const auto found = Select(records, test);
        return found.empty() ? nullptr : found.front();
    }
};

}  // namespace game
