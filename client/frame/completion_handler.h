#pragma once

#include <functional>
#include <string>
#include <utility>

#include "engine/object.h"

namespace client {

// What shall happen when some work is done. It happens once at most, and only while the object that asked for it
// exists. A caller who no longer wants the result calls Invalidate.
//
// Who does the work shares the handler with who asked for it:
//
//     picture_ = std::make_shared<DownloadCompletionHandler>(GetObject(), [this](const std::string& message,
//                                                                                bool success, int errorCode) {...});
class CompletionHandler {
public:
    enum class State { Waiting = 0, Invalidated = 1, Completed = 2 };

    CompletionHandler() = default;
    CompletionHandler(engine::Object& object, std::function<void()> completionAction)
        : AttachedObject(object), _completionAction(std::move(completionAction)) {}
    virtual ~CompletionHandler() = default;

    virtual void Invoke() { Deliver(_completionAction); }
    virtual void Invalidate() {
        if (CurrentState != State::Completed) CurrentState = State::Invalidated;
        _completionAction = nullptr;
        AttachedObject = {};
    }

    State CurrentState = State::Waiting;
    engine::Handle<engine::Object> AttachedObject;

protected:
    template <class... Args> void Deliver(std::function<void(Args...)>& callback, const Args&... args) {
        // The state changes first: a callback that invokes us again gets nothing.
        if (CurrentState == State::Waiting && callback && AttachedObject) {
            CurrentState = State::Completed;
            const auto action = std::move(callback);
            action(args...);
        }
        Invalidate();
    }

private:
    std::function<void()> _completionAction;
};

class DownloadCompletionHandler : public CompletionHandler {
public:
    using DownloadDelegate = std::function<void(std::string message, bool success, int errorCode)>;

    DownloadCompletionHandler() = default;
    DownloadCompletionHandler(engine::Object& object, DownloadDelegate downloadDelegate)
        : CompletionHandler(object, {}), downloadDelegate(std::move(downloadDelegate)) {}

    void Invoke() override { Invoke("", true, -1); }
    virtual void Invoke(const std::string& message, bool success, int errorCode) {
        Deliver(downloadDelegate, message, success, errorCode);
    }
    void Invalidate() override {
        CompletionHandler::Invalidate();
        downloadDelegate = nullptr;
    }

private:
    DownloadDelegate downloadDelegate;
};

template <class T> class DownloadObjectCompletionHandler : public DownloadCompletionHandler {
public:
    using DownloadDelegate = std::function<void(T theObject, std::string message, bool success, int errorCode)>;

    DownloadObjectCompletionHandler(engine::Object& object, DownloadDelegate downloadObjectDelegate)
        : DownloadCompletionHandler(object, {}), downloadObjectDelegate(std::move(downloadObjectDelegate)) {}

    using DownloadCompletionHandler::Invoke;
    void Invoke(const std::string& message, bool success, int errorCode) override {
        Invoke(T(), message, success, errorCode);
    }
    void Invoke(const T& theObject, const std::string& message, bool success, int errorCode) {
        Deliver(downloadObjectDelegate, theObject, message, success, errorCode);
    }
    void Invalidate() override {
        DownloadCompletionHandler::Invalidate();
        downloadObjectDelegate = nullptr;
    }

private:
    DownloadDelegate downloadObjectDelegate;
};

template <class T> class TypedActionCompletionHandler : public CompletionHandler {
public:
    TypedActionCompletionHandler() = default;
    TypedActionCompletionHandler(engine::Object& object, std::function<void(T)> completionAction)
        : CompletionHandler(object, {}), completionAction(std::move(completionAction)) {}

    void Invoke() override { Invoke(T()); }
    void Invoke(const T& theObject) { Deliver(completionAction, theObject); }
    void Invalidate() override {
        CompletionHandler::Invalidate();
        completionAction = nullptr;
    }

private:
    std::function<void(T)> completionAction;
};

}  // namespace client
