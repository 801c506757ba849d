#pragma once

#include "api/envelope.h"

namespace game {

struct SalePurchaseRequest : ApiRequestBase {
    FIELDS(SalePurchaseRequest, ApiRequestBase,
        (int32_t,    sessionIndex)
        (Text,       bundleId)
        (Text,       receipt)
        (DeviceType, deviceType)
    )
};

struct SalePurchaseResponse : ApiResponseBase {
    FIELDS(SalePurchaseResponse, ApiResponseBase,
        (Date,    updatedVipExpiredDate)
        (int32_t, sessionIndex)
        (Text,    bundleId)
    )
};

}  // namespace game

namespace api {

inline constexpr Operation<SalePurchaseRequest, SalePurchaseResponse> purchase{"/v1/IapService/Purchase"};

}  // namespace api
