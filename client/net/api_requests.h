// The way of every request to the game server.
//
//     api->PrivateApiRoutine(api::buyItemFromMapStore, request, WhileExists(*this, [this](const auto& answer, auto
//     state) {
//         if (state == ApiState::Success) Show(*answer.storeItem);
//     }));
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "api/envelope.h"
#include "base/json.h"
#include "client/net/failure_alerts.h"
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

// A request's JSON with stars in the place of keys, passwords, tokens and e-mail addresses.
std::string WithoutSecrets(std::string_view json);

// Sends requests and takes over what their answers change for the player, before anybody else sees the answer. Where a
// request fails it tells the player, unless the caller takes that on itself.
class APIControllerBase {
public:
    using ErrorHandler = std::function<void(const game::ApiResponseBase& answer)>;
    using Transport = std::function<void(web::Request request, std::function<void(web::Answer)> done)>;

    APIControllerBase();
    virtual ~APIControllerBase();

    // `action` gets an answer in any case; without a readable one its status tells what went wrong. Neither callback
    // runs after AbortAll. An `errorHandler` takes the place of the alert for the player. The request's reservation is
    // released however it ends.
    template <class Operation>
    void PrivateApiRoutine(const Operation& operation, const typename Operation::Request& request,
                           std::function<void(const typename Operation::Response& answer, ApiState state)> action = {},
                           ErrorHandler errorHandler = {}) {
        ApiRoutine(
            {operation.path, operation.method}, request,
            []() -> game::Ref<game::ApiResponseBase> { return std::make_shared<typename Operation::Response>(); },
            [action = std::move(action)](const game::ApiResponseBase& answer, ApiState state) {
                if (action) action(static_cast<const typename Operation::Response&>(answer), state);
            },
            std::move(errorHandler));
    }

    // A request beside the routine, with the session's token: neither alert nor merge. Not answered after AbortAll.
    void SendRaw(web::Request request, std::function<void(const web::Answer&)> done);
    // The same, but AbortAll does not touch it.
    void SendThroughRestarts(web::Request request, std::function<void(const web::Answer&)> done);

    // Tells the player of a failed answer, unless an alert for it is there already.
    void ShowFailure(const game::ApiResponseBase& answer, AfterFailure after = AfterFailure::GoOn);

    virtual void AbortAll();  // the game begins anew; what waits for an answer has to be forgotten, too
    std::size_t RunningAPIs() const { return running_.size(); }

    FailureAlerts failureAlerts;
    Transport transport;  // in the place of the network, for samples and tests; answers from the main queue

private:
    struct Endpoint {
        std::string_view path, method;
    };
    struct Run;
    using NewAnswer = game::Ref<game::ApiResponseBase> (*)();

    void ApiRoutine(Endpoint endpoint, const game::ApiRequestBase& request, NewAnswer newAnswer,
                    std::function<void(const game::ApiResponseBase&, ApiState)> action, ErrorHandler errorHandler);
    void Send(web::Request request, game::Ref<const game::ClientReservedResources> reservation,
              std::function<void(const web::Answer&)> done);
    // Without a `line` it is the one that AbortAll cuts.
    void Carry(web::Request request, std::function<void(web::Answer)> done, web::Requests* line = nullptr);
    void TransportFailed(const Run& run, const web::Answer& web);
    void Unreadable(const Run& run, int httpStatus, const std::string& error);
    void Answered(const Run& run, int httpStatus, const game::ApiResponseBase& answer);

    std::map<uint64_t, game::Ref<const game::ClientReservedResources>> running_;  // with what each holds back
    uint64_t lastId_ = 0;
    std::unique_ptr<web::Requests> requests_;  // made for the first request
};

}  // namespace client
