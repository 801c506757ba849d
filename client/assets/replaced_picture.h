#pragma once

#include <string>

namespace client {

// The file store has another picture under this address now: the next LoadSprite fetches it again.
void ForgetSprite(const std::string& url);

}  // namespace client
