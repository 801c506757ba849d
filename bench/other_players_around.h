// Players in a square around the player, as the server would tell of them. Each moves every two seconds, five times as
// often as in life.
#pragma once

#include "api/messages.h"
#include "base/json.h"
#include "bench/map_frames.h"
#include "client/net/channels/message_manager.h"
#include "model/others/shared_user.h"

namespace client {

class OtherPlayersAround {
public:
    explicit OtherPlayersAround(std::uint32_t count, float side = 500) : count_(count), side_(side) {
        for (std::uint32_t i = 0; i < count; ++i) {
            game::UserJumpInMessage jump;
            jump.jumpedInUser = std::make_shared<game::ZVSharedUserData>();
            jump.jumpedInUser->userId = jump.jumpedInUser->userName = NameOf(i);
            jump.jumpedInUser->genderType = i % 2 ? game::GenderType::Female : game::GenderType::Male;
            Send(game::MessageType::UserJumpIn, jump);
            Move(i);
        }
    }

    // Before each frame. The messages are read in that frame, as those of a channel are.
    void Step() {
        constexpr std::uint32_t kFramesBetween = 120;
        for (std::uint32_t i = frame_++ % kFramesBetween; i < count_; i += kFramesBetween) Move(i);
    }

private:
    static std::string NameOf(std::uint32_t i) { return "Player " + std::to_string(i); }

    static void Send(game::MessageType type, const game::PusherMessageBase& body) {
        const auto message = std::make_shared<game::PusherMessage>();
        message->messageType = type;
        message->pusherMessageData = base::ToJson(body);
        engine::App::Current().world.mainQueue.Post([=] { MessageManager::Instance()->PushMessageReceived(*message); });
    }

    void Move(std::uint32_t i) const {
        const auto spread = [](std::uint32_t seed) {
            return engine::Vec3(engine::Chance(seed) - .5f, 0, engine::Chance(seed + 7000) - .5f);
        };
        const engine::LatLng place =
            City().ToLatLng(City().ToScene(middle_) + spread(i + 500) * side_ + spread(frame_ + i) * 20.f);
        game::UserMovingMessage move;
        move.userid = NameOf(i);
        move.location = std::make_shared<game::ZVLocation>(place.latitude, place.longitude);
        Send(game::MessageType::UserMoving, move);
    }

    const std::uint32_t count_;
    const float side_;  // metres
    const engine::LatLng middle_ = City().ToLatLng(TheScene().player->position);
    std::uint32_t frame_ = 0;
};

}  // namespace client
