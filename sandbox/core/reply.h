/*
 * Builds the JSON replies of actions and tells failures from successes. The router asks IsFailure
 * whether to keep the changes of an action, so the "Successful" member decides more than what the
 * client sees.
 */
#pragma once

#include <nlohmann/json.hpp>

#include "common/files/json.h"

namespace Zedoza::Sandbox {

// The numbers themselves travel in "ErrorCode", so a value that clients know must not change.
enum class ErrorCode {
    Ok = 0,
    Refused = 1000,  // for a reason that has no code of its own
    UnreadableRequest = 1002,
    InvalidSessionToken = 1004,
    ExpiredSessionToken = 1005,

    EmailTaken = 1100,
    NoPassword = 1104,
    InvalidEmail = 1105,
    CredentialTypeTaken = 1106,
    UnknownEmail = 1108,
    AccountNotFound = 1112,
    RecoveryFailed = 1113,
    AccountDeleted = 1114,

    ScreenNameTooShort = 9001,
    ScreenNameProfane = 9002,
    ScreenNameTaken = 9003,
    ScreenNameTooFrequent = 9004,
    ScreenNameTooLong = 9005,
    UnknownPlayer = 9100,
    AlreadyConnected = 13005,

    AlreadyInTeam = 15001,
    UnknownTeam = 15002,
    TeamFull = 15003,
    NotAMember = 15004,
    LeaderCannotLeave = 15005,
    LevelTooLow = 15006,
    ApprovalPending = 15007,
    TeamNameTooShort = 15008,
    TeamNameTooLong = 15009,
    TeamNameProfane = 15010,
    UnknownEmblem = 15011,
    RoleTooLow = 15012,
    TeamRenamedTooRecently = 15013,

    TooManyMatches = 16001,
    BlockedByPlayer = 16017,
};

inline Json Failure(ErrorCode code) { return {{"Successful", false}, {"ErrorCode", code}}; }

inline Json Success(const Json& members = Json::object()) {
    Json reply = {{"Successful", true}, {"ErrorCode", ErrorCode::Ok}};
    // Members of the same name replace the two above.
    reply.update(members);
    return reply;
}

// A reply without "Successful", such as a bare row, counts as a success. The reply must be an
// object, or value() throws.
inline bool IsFailure(const Json& reply) { return !reply.value("Successful", true); }

}
