#pragma once

#include "api/messages.h"
#include "engine/maps/map.h"

namespace client {

// Measures a building that another player has explored, and tells the server whether the sizes agree. It does so on a
// small map in a Space of its own, at which no camera looks, and removes that afterwards.
class VerifyManager : public engine::Component {
public:
    static VerifyManager& Make(engine::Object& parent);
    void VerifyPlaceId(const game::PlaceVerifyMessage& message);  // before its first frame

    static bool Agrees(engine::Vec3 measured, const game::ZVPlaceSize& told);

    void OnStart() override;
    void OnLateUpdate(const engine::Frame& frame) override;

private:
    void Collect(const engine::FeatureData& structure);
    void Veryfy();
    void VeryfiComplete(bool agree);

    game::PlaceVerifyMessage TargetVerifyModel;
    engine::Handle<engine::Map> _mapsService;
    int allSameCount = 1;
    int found_ = 0;      // pieces
    engine::Vec3 size_;  // of those together
    double age_ = 0;     // seconds
    bool isDone_ = false;
};

}  // namespace client
