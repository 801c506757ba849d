#include "client/app/samples.h"

#include "client/app/modules.h"

namespace client {

Samples::Samples() {
    for (const Module& module : Modules())
        for (const auto add : module.samples) add(*this);
}

engine::Object& Samples::Open(const std::string& file, engine::Object& parent) {
    engine::Object* object = parent.GetRect()->GetScreen().templates.Create(file, parent);
    if (!object) throw std::runtime_error("no template '" + file + "'");
    return *object;
}

}  // namespace client
