/*
 * Sends log lines that reach the minimum level to the registered appenders, or to the console
 * while there are none. All Logger objects share the level and the list of appenders.
 */
#include "runtime/logging/logger.h"

#include <atomic>
#include <spdlog/sinks/stdout_color_sinks.h>
#include <spdlog/spdlog.h>
#include <vector>

namespace Zedoza {

namespace {

std::vector<Logger::Appender>& Appenders() {
    // Built on first use, so a static initializer elsewhere may already add an appender or log.
    static std::vector<Logger::Appender> appenders;
    return appenders;
}

std::atomic<LogLevel> minimumLevel = LogLevel::On;

// Trace and Debug are raised to info, because spdlog by default drops what lies below it.
spdlog::level::level_enum ConsoleLevel(LogLevel level) {
    switch (level) {
        case LogLevel::On:
        case LogLevel::Trace:
        case LogLevel::Debug:
        case LogLevel::Info: return spdlog::level::info;
        case LogLevel::Warn: return spdlog::level::warn;
        case LogLevel::Error:
        case LogLevel::Fatal:
        case LogLevel::Off: return spdlog::level::err;
    }
    return spdlog::level::err;
}

}

void AppendText(std::string& to, LogLevel level) {
    // In the order of LogLevel, whose value is the index: Warn is 4.
    constexpr std::string_view Names[] = {"On", "Trace", "Debug", "Info", "Warn", "Error", "Fatal", "Off"};
    to += Names[static_cast<std::size_t>(level)];
}

void Logger::AddAppender(Appender appender) { Appenders().push_back(std::move(appender)); }

void Logger::SetMinimumLevel(LogLevel level) { minimumLevel = level; }

bool Logger::IsAccepted(LogLevel level) { return level >= minimumLevel; }

void Logger::Append(LogLevel level, const std::string& message) const {
    // Only the console line gets the name put in front; appenders receive the logger itself and
    // the bare message.
    if (Appenders().empty()) return WriteToConsole(level, Text("-[", name_, "] ", message));
    for (const Appender& appender : Appenders()) appender(*this, level, message);
}

void WriteToConsole(LogLevel level, const std::string& line) {
    // Created once, since spdlog throws when a name is registered a second time.
    static const auto console = spdlog::stderr_color_mt("console");
    console->log(ConsoleLevel(level), line);
}

}
