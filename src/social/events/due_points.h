#pragma once

#include <QCoroTask>
#include <cstdint>
#include <functional>
#include <set>
#include <string>

#include "runtime/network/back_off.h"
#include "services/social/events/score_answer.h"

namespace Zedoza::Game {

// Points on their way to an event's or the league's service, which counts each token once. Until it answers
// the save keeps them, so that neither a bad line nor the end of the game loses any. Points that come while
// others are under way wait, and follow together.
class DuePoints {
public:
    using Post =
        std::function<QCoro::Task<Services::Social::ScoreAnswer>(std::int32_t points, std::string token)>;

    static constexpr std::int64_t League = 0;  // has the place of an event's id
    static std::set<std::int64_t> Events();    // the ids of those that have any

    explicit DuePoints(std::int64_t eventId) : eventId_(eventId) {}

    QCoro::Task<> Add(std::int32_t points);
    bool HasAny() const { return Events().contains(eventId_); }
    std::int32_t Sum() const;
    // Until none is left or no answer comes; then it rests for a while. True if the service has counted them
    // all.
    QCoro::Task<bool> Send(Post post);

private:
    std::int64_t eventId_;
    std::string waitingToken_;  // of those that no request has named yet
    bool isUnderWay_ = false;
    BackOff attempts_;
};

}
