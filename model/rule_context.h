// What the rules need of their surroundings. They ask nothing else: no globals, no clock. The client's store provides
// one context, the practice server one for each player, so that a process can serve many.
//
// Rules take it first: `division.TotalRent(context)`.
#pragma once

#include <stdexcept>
#include <string>
#include <vector>

#include "base/values.h"

namespace game {

struct Designs;
struct ZVDefaultConfig;
struct ZVDeliveryTruck;
struct ZVDivision;
struct ZVLocation;
struct ZVPlace;
struct ZVPlayableLocation;
struct ZVUser;
struct ZVUserIapInfo;
struct ZVUserResearch;
struct ZVUserStoryline;
struct ZVUserTenant;
struct ZVUserUnlock;

// A rule was asked something that makes no sense, such as the price of an unknown design. Whoever reports it goes on
// as if nothing were there: with zero, false or an empty value.
struct RuleError {
    std::string message;
    int32_t statusCode = 99999;
};

// The same where the rule cannot go on.
class RequestProcessException : public std::runtime_error {
public:
    explicit RequestProcessException(const RuleError& error)
        : std::runtime_error(error.message), statusCode(error.statusCode) {}
    const int32_t statusCode;
};

class RuleContext {
public:
    virtual ~RuleContext() = default;

    virtual const Designs& GetDesigns() const = 0;
    const ZVDefaultConfig& Config() const;

    virtual UtcTime UtcNow() const = 0;  // game time

    // The player concerned; null before login.
    virtual ZVUser* CurrentUser() const = 0;

    // Where the player is; null while unknown.
    virtual Ref<const ZVLocation> PlayerLocation() const = 0;
    // The S2 cell of level 13 around the player; 0 while unknown.
    virtual uint64_t PlayerRegionCellId() const = 0;
    // Whether a part of the tutorial leads the player by the hand.
    virtual bool IsTutorialRunning() const = 0;

    // The player's side tables; null where the player has none.
    virtual ZVUserIapInfo* UserIapInfo() const = 0;
    virtual ZVUserResearch* UserResearch() const = 0;
    virtual ZVUserStoryline* UserStoryline() const = 0;
    virtual ZVUserTenant* UserTenant() const = 0;
    virtual ZVUserUnlock* ItemDesignUnlocked() const = 0;
    virtual ZVUserUnlock* BuildingDesignUnlocked() const = 0;
    virtual ZVUserUnlock* CosmeticDesignUnlocked() const = 0;

    // Among the records that are loaded, in the order in which they came; null when there is none.
    virtual Ref<ZVPlace> FindPlace(std::string_view googlePlaceId) const = 0;
    virtual Ref<ZVDivision> FindDivision(std::string_view divisionId) const = 0;
    virtual std::vector<Ref<ZVDivision>> AllDivisions() const = 0;
    virtual std::vector<Ref<ZVDivision>> DivisionsOfPlace(std::string_view googlePlaceId) const = 0;
    virtual std::vector<Ref<ZVDivision>> CurrentUserDivisions() const = 0;
    virtual std::vector<Ref<ZVDeliveryTruck>> AllDeliveryTrucks() const = 0;

    virtual void Report(const RuleError& error) const = 0;
};

}  // namespace game
