// The names under which client and server meet elsewhere: channels, chats, files. Both build them from the same ids.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/values.h"
#include "model/enums.h"

namespace game {

struct ZVFileDesign;
struct ZVFriendship;
struct ZVLocation;
struct ZVUser;

// "zhCN", as in file names.
std::string_view LanguageName(LanguageType language);

namespace PusherHelper {

inline constexpr std::string_view BroadcastChannel = "private-GlobalBroadcastChannel",
                                  GlobalMarketChannel = "private-GlobalMarketChannel",
                                  UserFriendLocationSharingChannelNamePrefix = "private-location-sharing-";

std::string PrivateUserChannelName(std::string_view userId);
std::string UserFriendLocationSharingChannelName(std::string_view userId);
std::string RegionChannelName(uint64_t regionId);
std::string PlaceChannelName(std::string_view placeId);
std::string AuctionChannelName(std::string_view auctionId);
std::string PlayableLocationChannelName(std::string_view placeId);
std::string PrivateConglomerateChannelName(std::string_view conglomerateId);
std::string CountryChannelName(std::string_view country);

// All that a player listens to: everybody's channel, the regions around, the own one, those of mutual friends.
std::vector<std::string> ChannelsToSubscribe(const ZVUser& player, const List<ZVFriendship>& friendships, double lat,
                                             double lng);

}  // namespace PusherHelper

namespace ChatHelper {

std::string LanguageChannelName(std::string_view language);
std::string LanguageChannelName(LanguageType language);
std::string CountryChannelName(std::string_view country);
std::string CityChannelName(std::string_view country, std::string_view city);
std::string ChatChannelAppendIndex(std::string_view channelName, int64_t index);
// "United_States-New_York@2" reads "United States New York @2".
std::string ChatChannelNameToReadableName(std::string_view channelName);
std::string ToPlayerChannelName(std::string_view receiverUserId);

}  // namespace ChatHelper

// Addresses in the file store. The first argument is the store's own address, with its slash.
namespace S3StorageHelper {

std::string GetAndroidBundleUrl(std::string_view assetUrl, std::string_view bundleFileName);
std::string GetiOSBundleUrl(std::string_view assetUrl, std::string_view bundleFileName);
std::string GetAvatarUrl(std::string_view assetUrl, std::string_view userId);
std::string GetFileUrl(std::string_view assetUrl, const ZVFileDesign& file);
std::string GetFileUrl(std::string_view assetUrl, std::string_view uri);
std::string GetPlayableLocationPhotoUrl(std::string_view assetUrl, std::string_view placeId);

}  // namespace S3StorageHelper

namespace FirebaseHelper {

inline constexpr std::string_view EventPurchaseProperty = "purchase_property", EventSellProperty = "sell_property",
                                  EventCompleteTutorial = "complete_tutorial", EventCollectRent = "collect_rent",
                                  EventCompleteOnboading = "complete_onboarding";

inline constexpr std::string_view NotificationTopic = "ZVNotificationTopic";
// Empty for languages without news of their own.
std::string_view GlobalNotificationTopicLanguage(LanguageType language);

}  // namespace FirebaseHelper

namespace CryptographyHelper {
// 32 hexadecimal digits in lower case. Throws std::invalid_argument for an empty text.
std::string CreateMD5(std::string_view text);
}  // namespace CryptographyHelper

namespace SesEmailHelper {
bool IsValidEmail(std::string_view text);
}

}  // namespace game
