// The way to the server in a repeatable run. Requests travel between two frames and one at a time, and the channels
// have told all their news before the next frame, so nothing depends on which thread is quicker.
#pragma once

#include <deque>
#include <functional>
#include <map>

#include "engine/web/requests.h"

namespace client {

class SteadyLine {
public:
    struct Fate {
        enum class Loss { None, Request, Answer, ServerFails, Refused };
        double delay = 0;  // seconds until the answer
        Loss loss = Loss::None;
    };

    SteadyLine();
    ~SteadyLine();

    void Carry(double seconds);  // before each frame, with its length
    bool IsIdle() const { return sent_.empty() && answers_.empty(); }

    std::function<Fate(const web::Request&)> fateOf;  // empty: all goes well

private:
    web::Answer Ask(web::Request request, Fate::Loss loss);

    double now_ = 0;
    std::deque<std::pair<web::Request, web::Requests::Done>> sent_;
    std::multimap<double, std::function<void()>> answers_;  // by when they are due
    engine::MainQueue queue_;
    web::Requests requests_{queue_};
};

}  // namespace client
