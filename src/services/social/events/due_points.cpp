/*
 * Gathers points and posts them one batch at a time, each under a token that it keeps until an
 * answer comes.
 */
#include "services/social/events/due_points.h"

#include <algorithm>
#include <utility>

#include "common/guid.h"
#include "common/numbers/integer.h"

namespace Zedoza::Services::Social {

void DuePoints::Add(std::int32_t points) {
    // Added in 64 bits, so the sum can't overflow before it is clamped. Negative points count as
    // 0.
    waiting_ = Saturate(std::int64_t{waiting_} + std::max(points, 0));
}

QCoro::Task<bool> DuePoints::Send(Post post) {
    // A second call leaves its points to the loop that is already running.
    if (std::exchange(isUnderWay_, true)) co_return false;
    bool areCounted = true, isAnswered = true;
    while (HasAny() && isAnswered) {
        // An unanswered batch skips this and keeps its amount and token.
        if (sent_ == 0) {
            sent_ = std::exchange(waiting_, 0);
            token_ = NewGuid();
        }
        const ServiceReply reply = co_await post(sent_, token_);
        isAnswered = !reply.content.is_null();
        areCounted &= reply.successful;
        if (isAnswered) sent_ = 0;  // a refusal is an answer, too
    }
    isUnderWay_ = false;
    co_return areCounted;
}

}
