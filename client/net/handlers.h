// What callers of operations hand over to hear of the outcome:
//
//     api->CollectTask(task, {*this, [this](bool success) { ... }});
//
// The callback runs once at most, and only while the component's object exists. Leave the handler out where nobody
// waits.
#pragma once

#include "base/record.h"
#include "client/frame/completion_handler.h"

namespace client {

template <class Handler> class HandlerRef : public std::shared_ptr<Handler> {
public:
    HandlerRef() = default;
    HandlerRef(std::nullptr_t) {}
    template <std::derived_from<Handler> Other> HandlerRef(std::shared_ptr<Other> handler)
        : std::shared_ptr<Handler>(std::move(handler)) {}
    template <class F> HandlerRef(engine::Object& owner, F callback)
        : std::shared_ptr<Handler>(std::make_shared<Handler>(owner, std::move(callback))) {}
    template <class F> HandlerRef(engine::Component& owner, F callback)
        : HandlerRef(owner.GetObject(), std::move(callback)) {}
};

using PlainHandler = HandlerRef<DownloadCompletionHandler>;  // message, success, error code
using FlagHandler = HandlerRef<TypedActionCompletionHandler<bool>>;
template <class T> using ValueHandler = HandlerRef<TypedActionCompletionHandler<T>>;
// The record or records first, then as a PlainHandler.
template <class T> using RecordHandler = HandlerRef<DownloadObjectCompletionHandler<game::Ref<T>>>;
template <class T> using ListHandler = HandlerRef<DownloadObjectCompletionHandler<game::List<T>>>;

}  // namespace client
