// The way of every request to the game server.
//
//     api->PrivateApiRoutine(api::buyItemFromMapStore, request, WhileExists(*this, [this](const auto& answer, auto state) {
//         if (state == ApiState::Success) Show(*answer.storeItem);
//     }));
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "api/envelope.h"
#include "base/json.h"
#include "engine/handle.h"

namespace web {
struct Answer;
struct Request;
class Requests;
}  // namespace web

namespace client {

using game::ApiState;

// A callback that does nothing once `owner` is gone.
template <class F> auto WhileExists(const engine::Mortal& owner, F callback) {
    return [owner = engine::Handle<const engine::Mortal>(owner), callback = std::move(callback)](auto&&... values) {
        if (owner) callback(values...);
    };
}

// Sends requests and takes over what their answers change for the player, before anybody else sees the answer. Where a
// request fails it tells the player, unless the caller takes that on itself.
class APIControllerBase {
public:
    using ErrorHandler = std::function<void(const game::ApiResponseBase& answer)>;

    APIControllerBase();
    ~APIControllerBase();

    // `action` gets an answer in any case; without a readable one its status tells what went wrong. Neither callback
    // runs after AbortAll. An `errorHandler` takes the place of the alert for the player.
    template <class Operation>
    void PrivateApiRoutine(const Operation& operation, const typename Operation::Request& request,
                           std::function<void(const typename Operation::Response& answer, ApiState state)> action = {},
                           ErrorHandler errorHandler = {}) {
        Send({operation.path, operation.method}, request, std::make_shared<typename Operation::Response>(),
             [action = std::move(action)](const game::ApiResponseBase& answer, ApiState state) {
                 if (action) action(static_cast<const typename Operation::Response&>(answer), state);
             },
             std::move(errorHandler));
    }

    void AbortAll();
    std::size_t RunningAPIs() const;

protected:
    // A request beside the routine: neither alert nor merge.
    void SendRaw(web::Request request, std::function<void(const web::Answer&)> done);

private:
    struct Endpoint {
        std::string_view path, method;
    };
    struct Run;

    void Send(Endpoint endpoint, const game::ApiRequestBase& request, std::shared_ptr<game::ApiResponseBase> answer,
              std::function<void(const game::ApiResponseBase&, ApiState)> action, ErrorHandler errorHandler);
    static void Finish(const Run& run, const web::Answer& web);

    std::unique_ptr<web::Requests> requests_;
};

}  // namespace client
