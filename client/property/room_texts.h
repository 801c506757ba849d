#pragma once

#include "client/frame/text/formatting.h"

namespace client {

inline std::string RoomName(int32_t floor, int32_t roomNumber) {
    return Translate("Level {0}, Room {1}", floor, ToAlphabetString(roomNumber));
}

}  // namespace client
