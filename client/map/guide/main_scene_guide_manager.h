// The arrow that nudges an idle player, what makes it go away, and hints that come once. README.md shows how panels
// take part.
#pragma once

#include <vector>

#include "client/net/tutorial.h"
#include "engine/template.h"

namespace client {

class DroppingItemComponent;
class ZVPlaceComponent;

enum class GuideType {
    None = 0,
    CollectRent = 1,
    AssignTenant = 2,
    UpgradeBuilding = 3,
    PurchaseBuilding = 4,
    DoResearch = 5,
    PickUpItem = 6,
    RobTaxi = 7,
    TapOnLeaderboardButton = 8,
};
bool ParseText(const std::string& text, GuideType& value);
bool ParseText(const std::string& text, std::vector<GuideType>& values);

// A widget that guides point at: <GuideRequireObject guidePurpose="CollectRent AssignTenant" stepIndex="2"/>
class GuideRequireObject : public engine::Component {
public:
    std::vector<GuideType> guidePurpose;
    int stepIndex = 1;  // 1 on the map, more in the panels that it opens

    void OnEnable() override;
    void OnDisable() override;
    void Bind(engine::Binder& binder) override { BIND(binder, guidePurpose, stepIndex); }
};

// Halts the guides while its object is active: <GuideHalt/>
class GuideHalt : public engine::Component {
public:
    GuideType unless = GuideType::None;  // this one goes on if it has led here

    void OnEnable() override;
    void OnDisable() override;
    void Bind(engine::Binder& binder) override { BIND(binder, unless); }
};

class MainSceneGuideManager : public engine::Component {
public:
    static constexpr int kCameraDrag = 1, kGameAction = 2;  // levels of PlayerControlComesIn

    inline static engine::Handle<MainSceneGuideManager> instance;  // empty outside the map scene

    float idleCount = 0;  // seconds since a guide was last closed
    GuideType currentGuideType = GuideType::None;
    bool inNeedOfTutorial = false;            // the tutorial has asked for the guide: touches leave it there
    bool bikeGenerated = false;               // a bike has been put on the map for the player
    engine::Handle<engine::Object> dialogue;  // while it is active, somebody is speaking

    bool IsSomebodySpeaking() const { return dialogue && dialogue->IsActive(); }
    void RequestHalt(engine::Object& holder);
    void ReleaseHalt(engine::Object& holder);
    bool IsHalted() const;

    void PlayerControlComesIn(int level);
    void TouchRequestFromTutorialManager(TouchTargetType target);
    void CloseGuide();

    // From here on, whoever does nothing for 15 seconds is shown what to do next.
    void GuideStart();
    void DetermineGuilde();
    void GlobalEvent();  // a hint, if one is due
    // The tutorial's: the nearest of all that are for sale, however far it is.
    void TutorialGhuideBuyBuilding();
    bool TrySendRobTaxi();

    void RegisterObject(GuideRequireObject& object);
    void DeRegisterObject(GuideRequireObject& object);
    // Shows the guide at its deepest step; false if it has none.
    bool GuideToStep(GuideType guide);

    void GuideTarget(engine::Object& target);      // a thing on the map, which the arrow then follows
    void GuideTarget(ZVPlaceComponent& building);  // its sign; at the screen's edge if that is out of sight
    void GuideTarget2D(const engine::Rect& target);

    void OnCreate() override;
    void OnStart() override;
    void OnLateUpdate(const engine::Frame&) override { Follow(); }
    void Bind(engine::Binder& binder) override { BIND(binder, indicator, indicatorImage); }

private:
    // idle_guides.cpp
    engine::Routine IdleLoop();
    bool TryGuideCollectRental();
    bool TryGuideAssignTenant();
    bool TryGuideUpgradeBuilding();
    bool TrySendGetItemGuide();
    bool TrySendBuyBuildingGuide(bool everywhere);
    bool IsOnTheWay() const;  // in a panel that a guide has led to

    // map_hints.cpp
    bool HintAtStampDuty();
    bool HintAtBoardGame();
    bool HintAtCash();
    bool HintAtLeaderboard();
    void OfferBike();

    void Follow();
    void PointAside(bool toTheRight);
    void PlaceIndicator(engine::Vec2 point, float turn = 0);

    engine::Handle<engine::Object> indicator, indicatorImage;
    engine::Handle<engine::Object> _currentTransform;
    engine::Handle<ZVPlaceComponent> currentBuilding_;  // in place of that
    engine::RoutineHandle idleLoop_;
    std::vector<engine::Handle<GuideRequireObject>> guideRequireObjects;
    std::vector<engine::Handle<engine::Object>> haltRequestObject;
};

// PlayerControlComesIn, for callers that may also run without a map.
void TellGuides(int level = MainSceneGuideManager::kGameAction);

}  // namespace client
