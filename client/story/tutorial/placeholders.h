#pragma once

#include <string>

namespace client {

// Names the gift for "[itemDesign]", and what it can make of the player's room for "[buildingdesign]".
std::string ReplaceTutorialCustomiseString(const std::string& text);

}  // namespace client
