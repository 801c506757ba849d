// What lists, cells and sums ask of records without knowing their type.
//
// A record names these before Record among its bases: the table of its fields starts right behind the record base.
//
//     struct ZVUserItem : IAttribute, IRarity, IItem, Record { FIELDS(ZVUserItem, Record, ...) ... };
#pragma once

#include "base/values.h"
#include "model/enums.h"

namespace game {

class RuleContext;
struct UserLookConfig;
struct ZVAddress;
struct ZVDivision;
struct ZVItemDesign;
struct ZVRoomCard;
struct ZVTenantDesign;

class IAttribute {
public:
    virtual ~IAttribute() = default;
    virtual int32_t Comfort(const RuleContext& context) const = 0;
    virtual int32_t Commerce(const RuleContext& context) const = 0;
    virtual int32_t Entertainment(const RuleContext& context) const = 0;
    virtual int32_t Food(const RuleContext& context) const = 0;
    virtual int32_t Industry(const RuleContext& context) const = 0;
    virtual int32_t Luxury(const RuleContext& context) const = 0;
    virtual int32_t Technology(const RuleContext& context) const = 0;
};

class IDivision {
public:
    virtual ~IDivision() = default;
    virtual std::string_view DivisionBuildingDesignId() const = 0;
    virtual double DivisionArea(const RuleContext& context) const = 0;  // square metres
    virtual std::string_view DivisionId() const = 0;
    virtual Ref<ZVRoomCard> DivisionRoomCard() const = 0;
    virtual std::string DivisionReadableAddress(const RuleContext& context) const = 0;
    virtual Ref<ZVAddress> DivisionPlaceAddress() const = 0;
    virtual std::string_view DivisionPlaceName() const = 0;
    virtual int32_t DivisionSubLevel() const = 0;
};

class IItem {
public:
    virtual ~IItem() = default;
    virtual Ref<const ZVItemDesign> ItemDesign(const RuleContext& context) const = 0;  // null when unknown
    virtual int64_t Quantity() const = 0;
};

class IRarity {
public:
    virtual ~IRarity() = default;
    virtual RarityType GetRarityType(const RuleContext& context) const = 0;
};

class ITaggable {
public:
    virtual ~ITaggable() = default;
    virtual const List<Text>& Tags() const = 0;
};

class ITenant {
public:
    virtual ~ITenant() = default;
    virtual Ref<const ZVTenantDesign> ZvTenantDesign(const RuleContext& context) const = 0;  // null when there is none
    virtual const ZVDivision* ZvDivision() const = 0;                                        // null when there is none
};

class IUserId {
public:
    virtual ~IUserId() = default;
    virtual std::string_view UserName(const RuleContext& context) const = 0;
    virtual std::string_view UserId(const RuleContext& context) const = 0;
};

class IUser : public IUserId {
public:
    virtual Ref<const UserLookConfig> GetUserLookConfig() const = 0;  // null when there is none
    virtual GenderType GetGenderType() const = 0;
};

}  // namespace game
