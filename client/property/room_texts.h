#pragma once

#include "base/texts.h"
#include "client/frame/text/formatting.h"

namespace client {

inline std::string RoomName(int32_t floor, int32_t roomNumber) {
    return Translate("Level {0}, Room {1}", floor, ToAlphabetString(roomNumber));
}

// Addresses come without a space behind their commas.
inline std::string Spaced(const std::string& address) {
    return base::Replaced(base::Replaced(address, ", ", ","), ",", ", ");
}

}  // namespace client
