#include "client/testing/fake_server.h"

#include "client/frame/feature_manager.h"
#include "client/net/api_controller.h"

FakeServer::FakeServer() {
    client::APIController::Instance()->transport = [this](web::Request request, auto done) {
        const std::string path = PathOf(request);
        requests.push_back(request);
        if (!replies.contains(path)) return;
        const web::Answer answer = replies[path](request);
        if (answer.outcome == web::Outcome::Success && request.prepare) request.prepare(answer);
        engine::App::Current().world.mainQueue.Post([answer, done] { done(answer); });
    };
}

FakeServer::~FakeServer() {
    if (const auto api = client::APIController::Instance()) api->transport = [](auto, auto) {};
}

std::string FakeServer::PathOf(const web::Request& request) {
    const std::size_t start = client::FeatureManager::ApiUrl.size();
    return request.url.substr(start, request.url.find('?') - start);
}
