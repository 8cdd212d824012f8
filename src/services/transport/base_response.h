#pragma once

#include <cstdint>

namespace Zedoza::Services {

// The codes that mean the same in every service; each service has further ones.
struct CommonErrorCodes {
    enum : std::int32_t {
        OK = 0,
        UnknownErrorCode = 1000,  // also of a success whose reply names no code
        RequestTimedOutErrorCode = 1001,
        RequestParseError = 1002,
        ResponseParseError = 1003,
        InvalidUserSessionToken = 1004,
        ExpiredUserSessionToken = 1005,
        UnknownUserAccountId = 1006,
    };
};

// What every answer of a service says first. Only `successful` tells a success.
struct BaseResponse {
    bool successful = false;
    std::int32_t errorCode = CommonErrorCodes::UnknownErrorCode;
};

}
