#pragma once

#include "services/transport/service_command.h"

namespace Zedoza::Services::Social {

// What a contest's service says to points.
enum class ScoreAnswer {
    None,  // it may have counted them
    Refused,
    Counted,
};

inline ScoreAnswer AnswerIn(const ServiceReply& reply) {
    if (reply.content.is_null()) return ScoreAnswer::None;
    return reply.successful ? ScoreAnswer::Counted : ScoreAnswer::Refused;
}

}
