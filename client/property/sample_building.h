// A made-up building in the store, for samples and tests. Its rooms are given by a plan with a word for each floor, the
// lowest first, and a letter for each room: f free, t taken by another player, m mine, s held by the system landlord.
//
//     SampleBuilding house("ft tm");
//     house.Let(2, 2);
#pragma once

#include "client/frame/sample_texts.h"
#include "client/net/data_controller.h"
#include "model/division/division.h"
#include "model/map/place.h"

namespace client {

class MenuPanel;

void ShowWithoutScene(MenuPanel& panel);

class SampleBuilding {
public:
    static constexpr const char* kPlaceId = "sample-place";

    explicit SampleBuilding(const std::string& plan, const SampleTexts& texts = {});

    game::Ref<game::ZVDivision> Room(int32_t floor, int32_t room) const;  // null for a free one
    // Puts a tenant in, who has been there for that long.
    game::Ref<game::ZVDivision> Let(int32_t floor, int32_t room, std::chrono::minutes since = std::chrono::minutes(40));
    void SetCash(int64_t cash);
    game::Ref<game::ZVDivision> Furnish(int32_t floor, int32_t room);  // as a family flat with an improvement
    void SendTruck(const game::ZVDivision& room);
    void StartResearch(const std::string& designId, std::chrono::seconds left);

    DataController& data;
    game::Ref<game::ZVPlace> place;

private:
    void AddRoom(char kind, int32_t floor, int32_t room, const std::string& otherName);
};

}  // namespace client
