/*
 * Gathers errors from the game's logger and warnings from Qt in one shared set, and turns them
 * into test failures when a watch is destroyed. A new watch empties the set first, so it doesn't
 * answer for what was logged before it.
 */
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
// A set, so a repeated line fails the test once, and lines come out sorted rather than in the
// order logged.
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

// What Qt says about the machine's display and folders is no fault of the game.
bool IsAboutTheMachine(const QMessageLogContext& context, const QString& message) {
    const std::string_view category = context.category ? context.category : "";
    return category.starts_with("qt.qpa") ||
           message.contains(QRegularExpression("QStandardPaths|This plugin does not"));
}

void OnQtMessage(QtMsgType type, const QMessageLogContext& context, const QString& message) {
    if (type != QtDebugMsg && type != QtInfoMsg && !IsAboutTheMachine(context, message))
        Note(message.toStdString());
    earlierHandler(type, context, message);
}

}

ErrorWatch::ErrorWatch() {
    static std::once_flag isListening;
    // Installed once per process: a second install would make OnQtMessage its own earlier handler,
    // and it would call itself without end.
    std::call_once(isListening, [] {
        Logger::AddAppender([](const Logger& logger, LogLevel level, const std::string& message) {
            if (level >= LogLevel::Error) Note(Text("[", logger.Name(), "] ", message));
        });
        earlierHandler = qInstallMessageHandler(OnQtMessage);
    });
    TakeLines();
}

ErrorWatch::~ErrorWatch() {
    // This loop must come first, because TakeUnexpected also fills heard_, which the next loop
    // reads.
    for (const std::string& line : TakeUnexpected()) ADD_FAILURE() << "Unexpected error: " << line;
    for (const std::string& words : expected_)
        if (!heard_.contains(words)) ADD_FAILURE() << "No error said: " << words;
}

std::vector<std::string> ErrorWatch::TakeUnexpected() {
    std::vector<std::string> unexpected;
    for (const std::string& line : TakeLines()) {
        const auto isInLine = [&](const std::string& words) {
            return words.empty() ? line.find(".qml:") == line.npos : line.find(words) != line.npos;
        };
        // What was heard is kept across calls, so an expected line still counts if the test took
        // the lines midway.
        std::ranges::copy_if(expected_, std::inserter(heard_, heard_.end()), isInLine);
        if (std::ranges::none_of(expected_, isInLine) && std::ranges::none_of(allowed_, isInLine))
            unexpected.push_back(line);
    }
    return unexpected;
}

}
