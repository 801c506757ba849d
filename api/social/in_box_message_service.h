#pragma once

#include "api/envelope.h"

namespace game {

struct ArchiveInBoxMessageRequest : ApiRequestBase {
    FIELDS(ArchiveInBoxMessageRequest, ApiRequestBase,
        (Text, inBoxMessageId)
    )
};

struct ArchiveInBoxMessageResponse : ApiResponseBase {
    FIELDS(ArchiveInBoxMessageResponse, ApiResponseBase)
};

}  // namespace game

namespace api {

inline constexpr Operation<ArchiveInBoxMessageRequest, ArchiveInBoxMessageResponse> archiveInBoxMessage{
    "/v1/InBoxMessageService/ArchiveInBoxMessage"};

}  // namespace api
