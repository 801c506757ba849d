// The other players on the map, and the items that fly between them and the player. It acts on what the server tells.
#pragma once

#include <string_view>

#include "client/map/others/character_controller.h"
#include "client/map/others/item_effect_caster_controller.h"

namespace game {
struct ItemBeingUsedOnPlayerMessage;
struct ZVLocation;
struct ZVUserItem;
}  // namespace game

namespace client {

class MainScene;

// Characters and casters are the children of its object, which stays at the scene's zero.
class OtherPlayers : public engine::Component {
public:
    using User = base::Ref<game::ZVSharedUserData>;
    static constexpr std::size_t kMostFigures = 20;  // the nearest; each costs the renderer a call and its triangles

    inline static engine::Handle<OtherPlayers> instance;  // empty outside the map scene

    // In the order of their coming. Of several with one id, the first is meant.
    std::vector<engine::Handle<ZVCharacterController>> customerCharacterControllers;
    std::vector<engine::Handle<ItemEffectCasterController>> allCasters;

    // ---- Players. The player's own id is ignored.

    void UserJumpedIn(const User& user);  // unseen until the next move
    void UserJumpedIn(const base::List<game::ZVSharedUserData>& users);
    void UserMove(std::string_view userId, const game::ZVLocation& location);  // of one who has jumped in
    ZVCharacterController& GetOrGenerateOtherPlayerOnMap(const User& user);
    ZVCharacterController* FindCharacter(std::string_view userId) const;
    // On the stage of a profile: it is not on the map, and goes with whoever asked for it. Once it is dressed, the
    // camera of type OtherPlayerProfile shows it.
    static engine::Object& GenerateOtherPlayerForProfile(const User& user, engine::Object& stage);

    // ---- Items

    void SendCasterFromCurrentPlayerToTarget(ZVCharacterController& target, const game::ZVUserItem& item);
    void SendCasterFromPlayer(const game::ItemBeingUsedOnPlayerMessage& message);
    void ItemCasterHit(std::string_view eventId);
    void ItemCasterGotKilled(std::string_view eventId);

    void AddFloatOutTextOnPlayer(const std::string& text);

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate(const engine::Frame& frame) override;

private:
    void FollowMessages();
    void CustomerCharacterRemoved(ZVCharacterController& character);
    void RemoveCharacters();
    void Shift(engine::Vec3 by);
    void ChooseFigures();
    ItemEffectCasterController& Launch(engine::Vec3 from, engine::Object& target, const base::Text& targetUserId,
                                       const base::Text& itemDesignId);
    ItemEffectCasterController* FindCaster(std::string_view eventId) const;

    engine::Handle<MainScene> scene_;
    engine::Handle<engine::Object> overSigns_;  // the part of the screen for casters and texts
    double chooseAt_ = 0;
};

}  // namespace client
