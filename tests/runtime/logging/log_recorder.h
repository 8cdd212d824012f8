/*
 * Sends log messages to the recorder constructed last: a single appender, added once per process,
 * looks up a static pointer that the constructor sets and the destructor clears.
 */
#pragma once

#include <string>
#include <vector>

#include "runtime/logging/logger.h"

namespace Zedoza {

// Collects what the loggers accept while it lives.
class LogRecorder {
public:
    LogRecorder() {
        static const bool isAdded = [] {
            Logger::AddAppender([](const Logger&, LogLevel level, const std::string& message) {
                if (current_) current_->lines.push_back({level, message});
            });
            return true;
        }();
        (void)isAdded;
        // Recorders do not nest: the end of either one stops the recording for both.
        current_ = this;
    }
    ~LogRecorder() { current_ = nullptr; }

    struct Line {
        LogLevel level;
        std::string message;
        bool operator==(const Line&) const = default;
    };
    std::vector<Line> lines;

private:
    static inline LogRecorder* current_ = nullptr;
};

}
