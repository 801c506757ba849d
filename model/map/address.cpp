/*
 * Builds display text from a place name and an address, either of which may be missing, and tells
 * whether two ranking regions differ.
 */
#include "base/translate.h"
#include "model/division/division.h"

namespace game {

std::string ReadableAddress(std::string_view placeName, const ZVAddress* address) {
    if (!placeName.empty() && address)
        return std::string(placeName) + "," + address->suburb.str() + " " + address->postCode.str();
    if (!placeName.empty()) return std::string(placeName);
    return address && !address->address.empty() ? address->address.str() : Translate("Unknown location");
}

std::string ZVDivision::ReadableAddress() const { return game::ReadableAddress(placeName, address.get()); }

std::string ZVDivision::ShortCutAddress() const {
    // Unlike ReadableAddress, a named place yields the bare name, without suburb and post code.
    return placeName.empty() ? game::ReadableAddress({}, address.get()) : placeName.str();
}

bool AddressData::IsLeaderBoardChange(const AddressData* other) const {
    // A null other counts as a change, so the fields are read only when it exists.
    return !other || other->country != country || other->city != city || other->suburb != suburb ||
           other->postCode != postCode;
}

}  // namespace game
