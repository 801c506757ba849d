#include "client/map/others/other_players.h"

#include <algorithm>

#include "api/economy/item_service.h"
#include "api/messages.h"
#include "client/frame/rules.h"
#include "client/map/main_scene_controller.h"
#include "client/map/map_messages.h"
#include "client/map/map_scene.h"
#include "client/map/others/caster_view.h"
#include "client/map/others/character_interact_panel.h"
#include "client/map/others/float_out_text.h"
#include "client/map/others/name_layer.h"
#include "client/map/others/place_on_map.h"
#include "client/map/places/sign_layer.h"
#include "client/map/player/player_manager.h"
#include "client/net/api_controller.h"
#include "client/net/connection_manager.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "design/designs.h"
#include "design/tables/item_design.h"
#include "model/others/shared_user.h"
#include "model/user/user.h"
#include "model/user/user_items.h"

namespace client {

using namespace engine;

namespace {

constexpr float kFarthestFigure = 600;  // metres from the player
constexpr float kAdvantage = .85f;      // who has a figure counts as that much nearer, so that none comes and goes
constexpr double kChooseAgain = .25;    // seconds
constexpr Vec3 kTextAbove{0, 30, 0};

bool IsPlayer(std::string_view userId) { return CurrentPlayer() && CurrentPlayer()->userId.str() == userId; }

}  // namespace

// ---- Setting up

void OtherPlayers::OnCreate() {
    instance = *this;
    MainSceneController& controller = *MainSceneController::instance;
    scene_ = controller.GetObject().Find<MainScene>();
    controller.MapRelocated.Connect(*this, [this] { RemoveCharacters(); });
    controller.mapController->mapService->originMoved.Connect(*this, [this](Vec3 by) { Shift(by); });
}

// The signs are there by now.
void OtherPlayers::OnStart() {
    Object& screen = *MainSceneController::instance->uiCanvas;
    SignLayer& signs = *screen.FindInTree<SignLayer>(true).at(0);
    NameLayer::Make(screen, *this, signs);
    overSigns_ = screen.GetRect()->GetScreen().templates.Create("CasterLayer", screen);
    overSigns_->SetParent(screen, signs.GetObject().IndexInParent() + 1);
    CharacterInteractPanelController::Make(*overSigns_);
    FollowMessages();
}

void OtherPlayers::FollowMessages() {
    MapMessages& messages = *MainSceneController::instance->GetObject().Find<MapMessages>();
    messages.UserJumpedIn.Connect(*this, [this](const User& user) { UserJumpedIn(user); });
    messages.UserMove.Connect(*this, std::bind_front(&OtherPlayers::UserMove, this));
    messages.SendCasterFromPlayer.Connect(*this, std::bind_front(&OtherPlayers::SendCasterFromPlayer, this));
    messages.ItemCasterHit.Connect(*this, [this](const auto& message) { ItemCasterHit(message.eventId); });
    messages.ItemCasterGotKilled.Connect(*this, [this](const auto& message) { ItemCasterGotKilled(message.eventId); });
    ConnectionManager::Instance()->UsersInRegionLoaded.Connect(*this, [this](const auto& all) { UserJumpedIn(all); });
}

// ---- Players

ZVCharacterController* OtherPlayers::FindCharacter(std::string_view userId) const {
    for (const auto& character : customerCharacterControllers)
        if (character && character->myModel->UserId(Rules()) == userId) return character.Get();
    return nullptr;
}

ZVCharacterController& OtherPlayers::GetOrGenerateOtherPlayerOnMap(const User& user) {
    ZVCharacterController* character = FindCharacter(user->userId);
    if (!character) {
        character = &GetObject().AddChild("other player").Add<ZVCharacterController>();
        character->expired.Connect(*this, [this, character] { CustomerCharacterRemoved(*character); });
        customerCharacterControllers.emplace_back(character);
    }
    character->UserUpdate(user);
    return *character;
}

Object& OtherPlayers::GenerateOtherPlayerForProfile(const User& user, Object& stage) {
    Object& object = stage.AddChild("other player");
    auto& brain = object.Add<CharacterBrain>();
    brain.shareUserData = user;
    brain.isUseLODGroup = false;
    brain.showsProfile = true;
    return object;
}

void OtherPlayers::UserJumpedIn(const User& user) {
    if (!user->userId.empty() && !IsPlayer(user->userId)) GetOrGenerateOtherPlayerOnMap(user).HideBelowMap();
}

void OtherPlayers::UserJumpedIn(const base::List<game::ZVSharedUserData>& users) {
    for (const User& user : users)
        if (user && !user->userName.empty()) UserJumpedIn(user);
}

void OtherPlayers::UserMove(std::string_view userId, const game::ZVLocation& location) {
    ZVCharacterController* character = IsPlayer(userId) ? nullptr : FindCharacter(userId);
    const auto place = PlaceOnMap(&location);
    if (!character || !place) return;
    if (!character->IsOnMap()) chooseAt_ = 0;
    character->MoveTo(scene_->mapController->mapService->ToScene(*place));
}

void OtherPlayers::CustomerCharacterRemoved(ZVCharacterController& character) {
    std::erase(customerCharacterControllers, Handle(character));
}

void OtherPlayers::RemoveCharacters() {
    for (const auto& character : std::exchange(customerCharacterControllers, {}))
        if (character) character->GetObject().Destroy();
}

void OtherPlayers::Shift(Vec3 by) {
    for (const auto& character : customerCharacterControllers)
        if (character) character->Shift(by);
    for (const auto& caster : allCasters)
        if (caster) caster->Shift(by);
}

void OtherPlayers::ChooseFigures() {
    std::vector<std::pair<float, ZVCharacterController*>> byDistance;
    for (const auto& character : customerCharacterControllers) {
        if (!character || !character->IsOnMap()) continue;
        const float distance = glm::distance(character->GetObject().position, scene_->cameraRig->position);
        byDistance.emplace_back(distance * (character->HasFigure() ? kAdvantage : 1), character.Get());
    }
    std::ranges::stable_sort(byDistance, {}, [](const auto& entry) { return entry.first; });
    for (std::size_t i = 0; i < byDistance.size(); ++i)
        byDistance[i].second->ShowFigure(i < kMostFigures && byDistance[i].first < kFarthestFigure);
}

void OtherPlayers::OnUpdate(const Frame& frame) {
    std::erase_if(allCasters, [](const auto& caster) { return !caster; });
    if (customerCharacterControllers.empty()) return;
    if (frame.now >= chooseAt_) {
        chooseAt_ = frame.now + kChooseAgain;
        ChooseFigures();
    }
    const float size = scene_->ZoomedPersonSize();
    for (const auto& character : customerCharacterControllers)
        if (character) character->SetSize(size);
}

// ---- Items

// A thrower who is hidden below the map throws from the ground above.
ItemEffectCasterController& OtherPlayers::Launch(Vec3 from, Object& target, const base::Text& targetUserId,
                                                 const base::Text& itemDesignId) {
    Object& object = GetObject().AddChild("caster");
    object.position = from * Vec3(1, 0, 1) + ItemEffectCasterController::kAbove;
    auto& caster = object.Add<ItemEffectCasterController>();
    caster.Target(target);
    caster.targetUserId = targetUserId.str();
    caster.carryingZvItemDesign = DataController::Instance()->GetDesigns().items.FindById(itemDesignId);
    allCasters.emplace_back(caster);
    CasterView::Make(*overSigns_, *overSigns_->FindByName("room"), caster);
    return caster;
}

void OtherPlayers::SendCasterFromCurrentPlayerToTarget(ZVCharacterController& target, const game::ZVUserItem& item) {
    game::UseItemOnPlayerRequest request;
    request.userItemId = item.userItemId;
    request.targetUserId = target.myModel->userId;
    auto& caster = Launch(WorldPosition(*PlayerManager::Instance()->playerObject), target.GetObject(),
                          request.targetUserId, item.itemDesignId);
    const auto answered = [&caster](const game::UseItemOnResponse& answer, ApiState state) {
        state == ApiState::Success ? caster.SetEventId(answer.eventId.str()) : caster.GetObject().Destroy();
    };
    APIController::Instance()->PrivateApiRoutine(api::useItemOnPlayer, request, WhileExists(caster, answered));
}

void OtherPlayers::SendCasterFromPlayer(const game::ItemBeingUsedOnPlayerMessage& message) {
    const ZVCharacterController* attacker = FindCharacter(message.attackerUserId);
    if (!attacker || !CurrentPlayer()) return;
    Launch(attacker->GetObject().position, *PlayerManager::Instance()->playerObject, CurrentPlayer()->userId,
           message.itemDesignId)
        .SetEventId(message.eventId.str());
}

ItemEffectCasterController* OtherPlayers::FindCaster(std::string_view eventId) const {
    for (const auto& caster : allCasters)
        if (caster && !eventId.empty() && caster->EventId() == eventId) return caster.Get();
    return nullptr;
}

void OtherPlayers::ItemCasterHit(std::string_view eventId) {
    if (auto* caster = FindCaster(eventId)) caster->GetHit();
}

void OtherPlayers::ItemCasterGotKilled(std::string_view eventId) {
    if (auto* caster = FindCaster(eventId)) caster->GetKilled();
}

void OtherPlayers::AddFloatOutTextOnPlayer(const std::string& text) {
    Object& carrier = scene_->FloatingSignRoot->AddChild("float-out text");
    carrier.position = PlayerManager::Instance()->characterContainer->position + kTextAbove;
    FloatOutText::Make(*overSigns_, carrier, text);
}

}  // namespace client
