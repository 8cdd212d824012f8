#pragma once

#include "services/transport/service_command.h"

namespace Zedoza::Services::Social {

// What a contest's service says to points.
enum class ScoreAnswer {
    None,  // it may have counted them, or the next start has to ask it with a new session
    Refused,
    Counted,
};

inline ScoreAnswer AnswerIn(const ServiceReply& reply) {
    const bool hasSessionEnded = reply.errorCode == CommonErrorCodes::InvalidUserSessionToken ||
                                 reply.errorCode == CommonErrorCodes::ExpiredUserSessionToken;
    if (reply.content.is_null() || hasSessionEnded) return ScoreAnswer::None;
    return reply.successful ? ScoreAnswer::Counted : ScoreAnswer::Refused;
}

}
