/*
 * Names the numbers that a social reply can carry as its errorCode, on top of those shared by the
 * services. The struct inherits CommonErrorCodes and its enum is unscoped, so
 * SocialErrorCodes::ResponseParseError and SocialErrorCodes::TeamsNotAMember are reached the same
 * way, and both turn into the std::int32_t of BaseResponse without a cast.
 */
#pragma once

#include "services/transport/base_response.h"

namespace Zedoza::Services::Social {

struct SocialErrorCodes : CommonErrorCodes {
    // The values are spelled out one by one, so adding or moving a line shifts no other code.
    enum : std::int32_t {
        ScreennameTooShort = 9001,
        ScreennameProfane = 9002,
        ScreennameTaken = 9003,
        ScreennameTooFrequent = 9004,
        ScreennameTooLong = 9005,
        FailedToRetrievePlayerProfile = 9100,  // also of a reply that lacks the profiles it must carry
        InvalidPlayerProfileReturned = 9101,
        SocialConnectAlreadyConnected = 13005,

        TeamsNotSupported = 15000,
        TeamsCannotJoinSecond = 15001,
        TeamsStorageError = 15002,
        TeamsCannotJoinFull = 15003,
        TeamsNotAMember = 15004,
        TeamsAdminCantLeave = 15005,
        TeamsInsufficientLevel = 15006,
        TeamsPendingApproval = 15007,
        TeamsNameTooShort = 15008,
        TeamsNameTooLong = 15009,
        TeamsNameProfane = 15010,
        TeamsBadEmblem = 15011,
        TeamsBadPerms = 15012,
        TeamsNameChangedTooRecently = 15013,
        TeamsCantEditNewbieTeam = 15014,

        MatchMakingTooManyActiveMatches = 16001,
        MatchMakingBlockedByPlayer = 16017,
        // The game's own, never on the wire.
        MatchMakingPassTurnWrongMatchId = 90000,
        MatchMakingPassTurnSaveFailed = 90001,
    };
};

}
