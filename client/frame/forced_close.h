#pragma once

namespace client {

// Of a menu panel whose CloseMenu may ask the player first. When all panels have to go, it gets no say.
class AsksBeforeClosing {
public:
    virtual ~AsksBeforeClosing() = default;
    virtual void CloseWithoutAsking() = 0;
};

}  // namespace client
