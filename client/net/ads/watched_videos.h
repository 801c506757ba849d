#pragma once

#include <string>

namespace client {

// In the place of those who sell videos: the device remembers each one that was watched until the server has heard of
// it.
namespace WatchedVideos {
void Add(const std::string& customer, const std::string& purpose);
void TellServer();
bool MayEarn(const std::string& purpose);  // false: the server has paid for the last one of today
}  // namespace WatchedVideos

}  // namespace client
