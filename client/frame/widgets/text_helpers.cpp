#include "client/frame/widgets/text_helpers.h"

#include "client/frame/text/formatting.h"

namespace client {

// One character too many stays: the mark would take more room than it.
std::string TextLimiter::Shown() const {
    const auto* limit = GetObject().Find<TextLimit>();
    if (!limit || Truncate(Text(), limit->characterLimit + 1, "") == Text()) return Text();
    return Truncate(Text(), limit->characterLimit, limit->appendedText);
}

}  // namespace client
