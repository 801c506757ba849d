#pragma once

#include "engine/template.h"

namespace engine {

// What the Return key does with a text that has been written: <TextInput name="chat"><EnterKey
// pressed="Send"/></TextInput> Whoever takes the text away can be written to again at once.
class EnterKey : public Component {
public:
    Signal pressed;

    void Bind(Binder& binder) override { BIND(binder, pressed); }
};

}  // namespace engine
