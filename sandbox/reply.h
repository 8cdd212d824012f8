#pragma once

#include <nlohmann/json.hpp>
#include <string>

#include "common/files/json.h"

namespace Zedoza::Sandbox {

struct Reply {
    int status = 200;
    std::string body = "";
    std::string type = "application/octet-stream";
};

enum class ErrorCode {
    Ok = 0,
    UnreadableRequest = 1002,
    InvalidSessionToken = 1004,
    ExpiredSessionToken = 1005,
    InvalidEmail = 1105,
    UnknownEmail = 1108,
    AccountNotFound = 1112,
    AccountDeleted = 1114,
};

// Services refuse with status 200: clients take any other status for an outage and try again.
inline Json Success() { return {{"Successful", true}, {"ErrorCode", ErrorCode::Ok}}; }
inline Json Failure(ErrorCode code) { return {{"Successful", false}, {"ErrorCode", code}}; }

}
