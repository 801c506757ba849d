#pragma once

#include <string>
#include <vector>

namespace client::StoryStringHelper {

// The lines of an event's text, which "|" separates, with the player put in. They have markup.
std::vector<std::string> AnaylyseString(std::string text);

}  // namespace client::StoryStringHelper
