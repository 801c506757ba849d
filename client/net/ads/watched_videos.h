#pragma once

#include <string>

namespace client {

// In the place of those who sell videos: the device remembers each one that was watched until the server has heard of
// it.
namespace WatchedVideos {
void Add(const std::string& customer, const std::string& purpose);
void TellServer();
}  // namespace WatchedVideos

}  // namespace client
