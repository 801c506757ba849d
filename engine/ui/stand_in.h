#pragma once

#include "engine/ui/widget.h"

namespace engine {

// Lies exactly over another widget, wherever that hangs, and shows and takes touches for it: what its object is in
// front of no longer hides the other one. The original stays in its list or row, which notices nothing.
//
//     shade.AddChild("lifted").Add<StandIn>().original = button;
class StandIn final : public Widget {
public:
    Handle<Object> original;

    // Null while the original or something around it is hidden.
    Object* Shown() const;
    // Places our rectangle over the original; happens by itself once a frame.
    void Follow();

    void OnLateUpdate(const Frame&) override { Follow(); }
};

}  // namespace engine
