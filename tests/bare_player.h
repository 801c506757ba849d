// For tests: a player without a game, who speaks to the server directly.
#pragma once

#include <doctest/doctest.h>

#include "api/account/pusher_service.h"
#include "api/account/quorbit_account_service.h"
#include "api/account/user_service.h"
#include "api/messages.h"
#include "design/names/place_helper.h"
#include "design/names/storage_names.h"
#include "engine/channels/client.h"
#include "engine/web/requests.h"
#include "model/map/location.h"
#include "model/user/user.h"
#include "server/records.h"
#include "tests/test_server.h"

namespace server {

// Logs in as a new device, shares the location, and listens to the region and to the own channel.
class BarePlayer {
public:
    // A prepared player keeps the file's name.
    explicit BarePlayer(TestServer& server, const std::string& name = "Bobby", double lat = 51.17575,
                        double lng = 71.43840)
        : url_(server.Url()),
          channels_({.address = {"127.0.0.1", server->Port(), false},
                     .key = "practice",
                     .authorise = std::bind_front(&BarePlayer::Authorise, this)},
                    queue_) {
        // Until this answer is in, token_ is empty and the bearer header carries nothing. The
        // requests below go out with this token, so logging in as a device has to stay the first
        // step.
        token_ = Do(api::deviceLogin, "{'deviceKey':'" + name + "'}")->jwt.str();
        login = Do(api::jwtLogin, "{'currentLocation':" + ToJson(ZVLocation(lat, lng)) + '}');
        id = login->user->userId.str();
        // The answer to the renaming is dropped, so `login` keeps the empty name of a new player.
        if (login->user->userName.empty()) Do(api::registerSetName, "{'username':'" + name + "','suburb':'Esil'}");
        Do(api::setLocationSharingType, "{'locationSharingType':2}");
        Do(api::heartBeat);
        // Connecting comes after the logins because Authorise sends token_, and the own channel's
        // name is built from id.
        channels_.Connect();
        Listen(PusherHelper::RegionChannelName(PlaceHelper::ToRegionId(lat, lng)));
        Listen(PusherHelper::PrivateUserChannelName(id));
    }

    // The request's members as JSON; single quotes stand for double ones.
    template <class Operation>
    Ref<typename Operation::Response> Try(const Operation& operation, std::string json = "{}") {
        // This replaces quotes inside values too, so a name with an apostrophe would break the
        // JSON.
        std::ranges::replace(json, '\'', '"');
        std::string path(operation.path);
        // A GET carries the members in its address. The exchange leaves json empty, so that they
        // are not sent a second time as the body.
        if (operation.method == "GET")
            path += '?' + ToUrlParameters(*FromJson<typename Operation::Request>(std::exchange(json, {})));
        std::optional<web::Answer> answer;
        Send(operation.method, path, json, [&](web::Answer web) { answer = std::move(web); });
        REQUIRE(RunUntil(queue_, [&] { return answer.has_value(); }));
        // A failed request ends the test here, while an answer without success goes back to the
        // caller, who may want to look at the refusal.
        REQUIRE_MESSAGE(!answer->HasError(), operation.path, ": ", answer->error);
        return FromJson<typename Operation::Response>(answer->body);
    }
    // The same, where it has to succeed.
    template <class Operation>
    Ref<typename Operation::Response> Do(const Operation& operation, const std::string& json = "{}") {
        const auto answer = Try(operation, json);
        REQUIRE_MESSAGE(answer->IsSuccess(), operation.path, ": ", answer->status->info.str());
        return answer;
    }

    // Blocks until the subscription is confirmed, so what is published afterwards can be waited
    // for with Hears. An event is unpacked twice, since its data is itself the JSON text of a
    // message.
    void Listen(const std::string& channel) {
        channels_.Subscribe(channel, [this](const std::string& event) {
            heard_.push_back(FromJson<PusherMessage>(FromJson<ChannelEvent>(event)->data));
        });
        REQUIRE(RunUntil(queue_, [&] { return channels_.IsSubscribed(channel); }));
    }

    // The next message of the type that mentions `text`.
    template <class Message> Ref<Message> Hears(MessageType type, const std::string& text) {
        // The first match in order of arrival wins, because found is set once and then left alone.
        // Messages that do not match stay in heard_ for later calls.
        Ref<PusherMessage> found;
        REQUIRE(RunUntil(queue_, [&] {
            for (const auto& message : heard_)
                if (!found && message->messageType == type && message->pusherMessageData.str().find(text) != text.npos)
                    found = message;
            return found != nullptr;
        }));
        // Without this the next call with the same type and text would get the same message again.
        std::erase(heard_, found);
        return FromJson<Message>(found->pusherMessageData);
    }

    std::string id;
    Ref<JwtLoginResponse> login;

private:
    void Send(std::string_view method, std::string_view path, const std::string& body, web::Requests::Done done) {
        requests_.Send({.url = url_ + std::string(path),
                        .method = std::string(method),
                        .headers = {"Authorization: Bearer " + token_},
                        .body = body},
                       std::move(done));
    }
    // Called by channels_ when a private channel needs permission. The server's answer is handed
    // on as it came, for the channel client to read.
    void Authorise(const std::string& channel, const std::string& socketId,
                   std::function<void(const std::string&)> reply) {
        Send("POST", api::pusherAuth, "channel_name=" + channel + "&socket_id=" + socketId,
             [reply](web::Answer answer) { reply(answer.body); });
    }

    std::string url_, token_;
    // Stands before requests_ and channels_, which are both built with it.
    engine::MainQueue queue_;
    web::Requests requests_{queue_};
    channels::Client channels_;
    std::vector<Ref<PusherMessage>> heard_;
};

}  // namespace server
