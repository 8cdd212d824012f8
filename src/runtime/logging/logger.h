#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "common/texts/text.h"

namespace Zedoza {

enum class LogLevel { On, Trace, Debug, Info, Warn, Error, Fatal, Off };
void AppendText(std::string& to, LogLevel level);  // "Warn"

// Writes a class's lines under its full name: static const Logger log("Zedoza.Game.MainGame");
class Logger {
public:
    explicit constexpr Logger(std::string_view name) : name_(name) {}

    std::string_view Name() const { return name_; }

    template <class... Parts>
    void Write(LogLevel level, const Parts&... parts) const {
        if (IsAccepted(level)) Append(level, Text(parts...));
    }
    void Debug(const auto&... parts) const { Write(LogLevel::Debug, parts...); }
    void Info(const auto&... parts) const { Write(LogLevel::Info, parts...); }
    void Warn(const auto&... parts) const { Write(LogLevel::Warn, parts...); }
    void Error(const auto&... parts) const { Write(LogLevel::Error, parts...); }

    using Appender = std::function<void(const Logger&, LogLevel, const std::string& message)>;
    // Accepted lines go to every appender; while there is none they go to the console.
    static void AddAppender(Appender appender);
    static void SetMinimumLevel(LogLevel level);

private:
    static bool IsAccepted(LogLevel level);
    void Append(LogLevel level, const std::string& message) const;

    std::string_view name_;
};

// The program's own output, where appenders write in the end.
void WriteToConsole(LogLevel level, const std::string& line);

}
