#pragma once

#include <string>

namespace client {

// How many characters of a line with markup the player reads.
std::size_t CountCharacters(const std::string& line);

// The line with all but its first characters invisible: they keep their place, so no word jumps to the next row while
// it is written. Never cuts through a character or a tag.
std::string ShowCharacters(const std::string& line, std::size_t count);

}  // namespace client
