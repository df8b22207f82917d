#pragma once
#include <cstdint>

// Result codes of requests that somebody asks for by name. The others are passed on as numbers.
namespace ResponseCode {

inline constexpr int32_t OK = 1000;
inline constexpr int32_t EXCEPT = -1000;  // a failure on this device, not the server's

// Made by the client when no answer came.
inline constexpr int32_t BAD_DATA = -30002;
inline constexpr int32_t HTTP_FAIL = -32002;
inline constexpr int32_t TIMEOUT = -32003;
inline constexpr int32_t TIMEOUT_DISPOSE = -32004;  // and the request is older than its dispose time

inline constexpr int32_t RETRY = -1004;
inline constexpr int32_t MAINTENANCE = -1008;
inline constexpr int32_t ASSET_UPDATED = -2002;
inline constexpr int32_t CLIENT_UPDATED = -2003;  // also made by the client for a reply that it can't decrypt

// Signing in.
inline constexpr int32_t ACCESSTOKEN_EXPIRED = -3000;
inline constexpr int32_t NOT_EXIST_AUTH_INFO = -3001;
inline constexpr int32_t AUTH_PROVIDER_FAIL = -3002;
inline constexpr int32_t INVALID_EMAIL_EXPRESSION = -3008;
inline constexpr int32_t DUPLICATE_LOGIN = -3009;
inline constexpr int32_t LOGIN_RESTRICTION = -3011;
inline constexpr int32_t LOGIN_RESTRICTION_ETC = -3012;
inline constexpr int32_t APPLE_ID_TOKEN_EXPIRED = -3108;
inline constexpr int32_t APPLE_ID_INVALID_SCOPE = -3117;
inline constexpr int32_t QUARV_SSO_CONNECTION_FAIL = -3123;
inline constexpr int32_t QUARV_SSO_ALREADY_CONNECTION = -3124;
inline constexpr int32_t QUARV_SSO_ALREADY_UNLINKED = -3125;
inline constexpr int32_t QUARV_SSO_DIFFER_UID = -3126;
inline constexpr int32_t QUARV_SSO_TRY_UNLICKED_FAIL = -3127;
inline constexpr int32_t SNS_PLATFORM_LOGIN_FAIL = -31003;

// The player.
inline constexpr int32_t DUPLICATE_NICKNAME = -5000;
inline constexpr int32_t BAD_NICKNAME = -5001;
inline constexpr int32_t NOT_EXIST_USER = -5002;
inline constexpr int32_t AUTH_INFO_CREATE_FAIL = -5006;
inline constexpr int32_t DUPLICATE_ACCOUNT = -5007;

// Features.
inline constexpr int32_t TOO_FEW_DIAMONDS = -6001;
inline constexpr int32_t TOO_FEW_RHYTHM_POINTS = -6004;
inline constexpr int32_t TOO_FEW_COINS = -6031;
inline constexpr int32_t NOT_AVAILABLE_MYSTORE = -6050;
inline constexpr int32_t MISS_MATCH_INTENSIFY_PRICE = -7012;
inline constexpr int32_t AD_ALREADY_TAKE_REWARD = -9004;
inline constexpr int32_t AD_NOT_AVAILABLE = -9007;
inline constexpr int32_t NOT_MATCH_EVENT_VALUE = -9014;
inline constexpr int32_t NOT_EXISTS_MISSION = -13002;
inline constexpr int32_t ARENA_IS_NOT_PROGRESS = -14015;
inline constexpr int32_t NOT_STARPASS_PERIOD = -15001;
inline constexpr int32_t IapExcept = -30001;

}  // namespace ResponseCode
