#include "base/compare.h"

#include "base/texts.h"

namespace base {

int32_t CompareExtension::GetDeterministicHashCode(std::string_view text) {
    uint32_t hashes[2] = {352654597, 352654597};  // of the units at even and at odd positions
    size_t at = 0;
    for (const char16_t unit : ToUtf16(text)) {
        uint32_t& hash = hashes[at++ % 2];
        hash = (hash * 33) ^ unit;
    }
    return int32_t(hashes[0] + hashes[1] * 1566083941);
}

}  // namespace base
