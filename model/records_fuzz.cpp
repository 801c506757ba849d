// Whatever a server sends: it is read, or refused with an error; what was read is written, read and copied again alike.
#include <cstdint>
#include <cstdlib>

#include "base/json.h"
#include "model/division/division.h"
#include "model/map/place.h"
#include "model/user/impacted_user_data.h"
#include "model/user/user.h"
#include "model/user/user_look.h"

using namespace game;

namespace {

template <class T> void ReadAndWrite(std::string_view json) {
    T record;
    try {
        ReadJson(record, json);
    } catch (const JsonError&) {
        return;
    }
    // A null is left out when written, and comes back as the field's initial value: only from then on all must stay.
    T second, third;
    ReadJson(second, ToJson(record));
    const std::string written = ToJson(second);
    ReadJson(third, written);
    if (ToJson(third) != written) std::abort();
    Clone(third);
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    if (size == 0) return 0;
    const std::string_view json(reinterpret_cast<const char*>(data) + 1, size - 1);
    switch (data[0] % 4) {
        case 0: ReadAndWrite<ZVUser>(json); break;
        case 1: ReadAndWrite<ImpactedUserData>(json); break;
        case 2: ReadAndWrite<ZVDivision>(json); break;
        case 3: ReadAndWrite<ZVPlace>(json); break;
    }
    return 0;
}
