#include "ui/error_watch.h"

#include <QRegularExpression>
#include <algorithm>
#include <gtest/gtest.h>
#include <mutex>
#include <set>

#include "runtime/logging/logger.h"

namespace Zedoza::Game {

namespace {

std::mutex mutex;  // the sandbox and Qt also log from their own threads
std::set<std::string> lines;
QtMessageHandler earlierHandler = nullptr;

void Note(std::string line) {
    const std::scoped_lock lock(mutex);
    lines.insert(std::move(line));
}

std::set<std::string> TakeLines() {
    const std::scoped_lock lock(mutex);
    return std::exchange(lines, {});
}

// What Qt says about the machine's sound card, display and folders is no fault of the game.
bool IsAboutTheMachine(const QMessageLogContext& context, const QString& message) {
    const std::string_view category = context.category ? context.category : "";
    return category.starts_with("qt.multimedia") || category.starts_with("qt.qpa") ||
           message.contains(
               QRegularExpression("PulseAudio|QSoundEffect|QStandardPaths|This plugin does not"));
}

void OnQtMessage(QtMsgType type, const QMessageLogContext& context, const QString& message) {
    if (type != QtDebugMsg && type != QtInfoMsg && !IsAboutTheMachine(context, message))
        Note(message.toStdString());
    earlierHandler(type, context, message);
}

}

ErrorWatch::ErrorWatch() {
    static std::once_flag isListening;
    std::call_once(isListening, [] {
        Logger::AddAppender([](const Logger& logger, LogLevel level, const std::string& message) {
            if (level >= LogLevel::Error) Note(Text("[", logger.Name(), "] ", message));
        });
        earlierHandler = qInstallMessageHandler(OnQtMessage);
    });
    TakeLines();
}

ErrorWatch::~ErrorWatch() {
    const std::set<std::string> logged = TakeLines();
    const auto has = [](const std::string& line, const std::string& words) {
        return line.find(words) != line.npos;
    };
    for (const std::string& words : expected_)
        if (std::ranges::none_of(logged, [&](const std::string& line) { return has(line, words); }))
            ADD_FAILURE() << "No error said: " << words;
    for (const std::string& line : logged) {
        const bool isAboutALayout = has(line, ".qml:");
        const auto isInLine = [&](const std::string& words) {
            return words.empty() ? !isAboutALayout : has(line, words);
        };
        if (std::ranges::none_of(expected_, isInLine) && std::ranges::none_of(allowed_, isInLine))
            ADD_FAILURE() << "Unexpected error: " << line;
    }
}

}
