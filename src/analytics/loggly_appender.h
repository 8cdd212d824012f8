#pragma once

#include <QCoroTask>
#include <deque>

#include "runtime/diagnostics/engine_log.h"
#include "runtime/network/back_off.h"

namespace Zedoza::Game {

// Ships error lines to the log-collection service, one request at a time, with what support needs to find
// the player. It outlives restarts. A line that doesn't arrive is lost without a word, which would be the
// next line to ship.
class LogglyAppender {
public:
    static constexpr double FlushRateSeconds = 5;
    static constexpr std::size_t MaxQueued = 200;   // later lines are dropped: the first tell the cause
    static constexpr std::size_t LinesAFlush = 10;  // so that an outage's lines don't all come at its end

    LogglyAppender();

    void Update();  // every frame

private:
    void HandleLog(const EngineError& error);
    QCoro::Task<> FlushNow();

    std::deque<EngineError> queue_;
    bool isFlushing_ = false;
    BackOff flushes_;
    Subscription errors_;
};

}
