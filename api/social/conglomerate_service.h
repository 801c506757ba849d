#pragma once

#include "api/envelope.h"

namespace game {

struct ApproveJoinConglomerateRequest : ApiRequestBase {
    FIELDS(ApproveJoinConglomerateRequest, ApiRequestBase,
        (Text, userId)
        (Text, conglomerateId)
    )
};

struct ApproveJoinConglomerateResponse : ApiResponseBase {
    FIELDS(ApproveJoinConglomerateResponse, ApiResponseBase)
};

struct CreateConglomerateRequest : ApiRequestBase {
    FIELDS(CreateConglomerateRequest, ApiRequestBase,
        (Text, conglomerateName)
        (Text, iconAssetDesignId)
    )
};

struct CreateConglomerateResponse : ApiResponseBase {
    FIELDS(CreateConglomerateResponse, ApiResponseBase,
        (Ref<ZVConglomerate>, conglomerate)
    )
};

struct DeleteMemberFromConglomerateRequest : ApiRequestBase {
    FIELDS(DeleteMemberFromConglomerateRequest, ApiRequestBase,
        (Text, conglomerateId)
        (Text, userId)
    )
};

struct DeleteMemberFromConglomerateResponse : ApiResponseBase {
    FIELDS(DeleteMemberFromConglomerateResponse, ApiResponseBase)
};

struct QueryConglomerateDetailRequest : ApiRequestBase {
    FIELDS(QueryConglomerateDetailRequest, ApiRequestBase,
        (Text, conglomerateId)
    )
};

struct QueryConglomerateDetailResponse : ApiResponseBase {
    FIELDS(QueryConglomerateDetailResponse, ApiResponseBase,
        (Ref<ZVConglomerate>, conglomerate)
        (int64_t,             rank)
    )
};

struct QuitConglomerateRequest : ApiRequestBase {
    FIELDS(QuitConglomerateRequest, ApiRequestBase)
};

struct QuitConglomerateResponse : ApiResponseBase {
    FIELDS(QuitConglomerateResponse, ApiResponseBase)
};

struct RequestJoinConglomerateRequest : ApiRequestBase {
    FIELDS(RequestJoinConglomerateRequest, ApiRequestBase,
        (Text, conglomerateId)
    )
};

struct RequestJoinConglomerateResponse : ApiResponseBase {
    FIELDS(RequestJoinConglomerateResponse, ApiResponseBase,
        (Ref<ZVConglomerateMember>, pendingMember)
    )
};

struct SearchConglomerateRequest : ApiRequestBase {
    FIELDS(SearchConglomerateRequest, ApiRequestBase,
        (Text, searchString)
    )
};

struct SearchConglomerateResponse : ApiResponseBase {
    FIELDS(SearchConglomerateResponse, ApiResponseBase,
        (List<ZVConglomerate>, conglomerates)
    )
};

}  // namespace game

namespace api {

inline constexpr Operation<ApproveJoinConglomerateRequest, ApproveJoinConglomerateResponse> approveJoinConglomerate{
    "/v1/ConglomerateService/ApproveJoinConglomerate"};
inline constexpr Operation<CreateConglomerateRequest, CreateConglomerateResponse> createConglomerate{
    "/v1/ConglomerateService/CreateConglomerate"};
inline constexpr Operation<DeleteMemberFromConglomerateRequest, DeleteMemberFromConglomerateResponse>
    deleteMemberFromConglomerate{"/v1/ConglomerateService/DeleteMemberFromConglomerate"};
inline constexpr Operation<QueryConglomerateDetailRequest, QueryConglomerateDetailResponse> queryConglomerateDetail{
    "/v1/ConglomerateService/QueryConglomerateDetail", "GET"};
inline constexpr Operation<QuitConglomerateRequest, QuitConglomerateResponse> quitConglomerate{
    "/v1/ConglomerateService/QuitConglomerate"};
inline constexpr Operation<RequestJoinConglomerateRequest, RequestJoinConglomerateResponse> requestJoinConglomerate{
    "/v1/ConglomerateService/RequestJoinConglomerate"};
inline constexpr Operation<SearchConglomerateRequest, SearchConglomerateResponse> searchConglomerate{
    "/v1/ConglomerateService/SearchConglomerate"};

}  // namespace api
