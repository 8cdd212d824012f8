/*
 * Keeps recent log lines in a text file and sends the end of it to storage. Init chooses the file
 * and whether to continue it; Log then adds lines through WriteLine, which shortens the file once
 * it has grown past its limit. GrabLogs and UploadLogs both take their text from ReadEnd. Threads
 * share one stream, and streamInUse guards its writes and reopenings.
 */
#include "runtime/diagnostics/log_spooler.h"

#include <QDateTime>
#include <QLocale>
#include <QTimeZone>
#include <algorithm>
#include <cerrno>
#include <cstring>
#include <fstream>
#include <mutex>
#include <ranges>

#include "common/texts/date_text.h"
#include "runtime/clock/time_utils.h"
#include "runtime/device/device_clock.h"
#include "runtime/device/device_preferences.h"
#include "runtime/diagnostics/engine_log.h"
#include "runtime/network/http_request_manager.h"
#include "runtime/service_locator.h"

namespace Zedoza::Game {

namespace fs = std::filesystem;

namespace {

constexpr int LineBreaksRead = 1000;              // from the end, the last line's included
constexpr std::streamoff LargestFile = 16 << 20;  // bytes; then the latest lines begin a new one

fs::path logPath;
std::ofstream stream;    // after a failed write it takes nothing more until it is opened again
std::mutex streamInUse;  // Qt and the sandbox write from threads of their own

LogSpooler::SignedUrl logFileUrl;
std::string logBlobId;

// Callers hold streamInUse. A failure to open is told to the console, since the log file itself is
// what failed.
void Reopen(std::ios::openmode mode) {
    stream.close();
    stream = std::ofstream(logPath, mode | std::ios::binary);
    if (!stream)
        return WriteToConsole(LogLevel::Error, Text("Failed to setup log spooler ", strerror(errno)));
    if (stream.tellp() == 0) stream << "\xEF\xBB\xBF" << std::flush;  // marks the text as UTF-8
}

std::string TimeText() {  // Thu, 18 Dec 2025 09:50:00 GMT
    const auto now =
        QDateTime::fromSecsSinceEpoch(DeviceClock::Current().UtcNow().UnixSeconds(), QTimeZone::utc());
    return QLocale::c().toString(now, u"ddd, dd MMM yyyy HH:mm:ss 'GMT'").toStdString();
}

void Open(std::ios::openmode mode) {
    const std::scoped_lock lock(streamInUse);
    Reopen(mode);
}

// What follows the last so many line breaks; the file may be long.
std::string ReadEnd(int lineBreaks) {
    // Opened at its end, so that tellg gives the size. For a file that can't be opened it gives
    // -1, the loop is skipped and the result is empty.
    std::ifstream file(logPath, std::ios::binary | std::ios::ate);
    std::string end;
    for (std::streamoff start = file.tellg(); start > 0;) {
        // Blocks of at most 65,536 bytes are read from the back: a file of 150,000 bytes comes as
        // 65,536, 65,536 and then the first 18,928.
        std::string block(std::min<std::streamoff>(start, 1 << 16), '\0');
        start -= std::ssize(block);
        file.seekg(start).read(block.data(), std::ssize(block));
        // The break that brings the count to 0 is left out, with all before it. With lineBreaks 2,
        // "a\nb\nc\n" gives "c\n"; a file with fewer breaks is returned whole.
        for (std::size_t i = block.size(); i-- > 0;)
            if (block[i] == '\n' && --lineBreaks == 0) return block.substr(i + 1) + end;
        end.insert(0, block);
    }
    return end;
}

// At once: the last lines before a crash are those that are wanted.
void WriteLine(std::string_view level, std::string_view message, std::string_view stackTrace = {}) {
    // Put together before the lock is taken, so that other threads wait for the file work alone.
    const std::string line = Text(TimeText(), " - ", level, " - ", message, "\n", stackTrace);
    const std::scoped_lock lock(streamInUse);
    if (stream.tellp() > LargestFile) {
        // Has to be read before Reopen empties the file. Earlier lines were flushed as they were
        // written, so a second stream on the same path sees them.
        const std::string latest = ReadEnd(LineBreaksRead);
        Reopen(std::ios::trunc);
        // A few huge lines can fill the limit by themselves. Such an end is dropped, or else each
        // further line would cause another rewrite.
        if (std::ssize(latest) < LargestFile) stream << latest;
    }
    stream << line << std::flush;
}

}

void LogSpooler::Init(const fs::path& folder) {
    // A restart drops the link and the blob name of the run before; until RequestUrl is set again,
    // LoadStorageLink returns false.
    RequestUrl = {};
    logFileUrl.reset();
    logBlobId.clear();
    const std::int32_t today = DateTimeExtensions::DayIndex(DeviceClock::Current().UtcNow());
    const bool isNewDay = DevicePreferences::Get("LogDayIndex", 0) != today;
    DevicePreferences::Set("LogDayIndex", today);
    const std::scoped_lock lock(streamInUse);
    logPath = folder / "RecentLogs.txt";
    // With ate the position starts at the file's end instead of 0, so Reopen doesn't put a second
    // UTF-8 mark into a file it continues.
    Reopen(isNewDay ? std::ios::trunc : std::ios::app | std::ios::ate);
}

void LogSpooler::Log(LogLevel level, const std::string& message) {
    if (level >= MaxLogLevel()) WriteLine(Text(level), message);
}

void LogSpooler::Log(const EngineError& error) {
    WriteLine(NameOf(error.type), error.text, error.stackTrace);
}

LogLevel LogSpooler::MaxLogLevel() {
    return static_cast<LogLevel>(DevicePreferences::Get("MaxLogLevel", static_cast<int>(LogLevel::Error)));
}

void LogSpooler::SetMaxLogLevel(LogLevel level) {
    DevicePreferences::Set("MaxLogLevel", static_cast<int>(level));
}

std::vector<std::string> LogSpooler::GrabLogs() {
    const std::string end = ReadEnd(LineBreaksRead);
    WriteToConsole(LogLevel::Error, Text("Fetched ", end.size(), " from local log file ", logPath.string()));
    std::vector<std::string> lines;
    // A text that ends with a line break yields an empty last entry: "a\nb\n" becomes "a", "b" and
    // "".
    for (const auto line : std::views::split(end, '\n')) lines.emplace_back(line.begin(), line.end());
    return lines;
}

void LogSpooler::ClearLogs() { Open(std::ios::trunc); }

QCoro::Task<bool> LogSpooler::LoadStorageLink(std::string blobId) {
    if (blobId.empty()) blobId = IsoDateText(DeviceClock::Current().UtcNow());
    SignedUrl url;
    if (RequestUrl) url = co_await RequestUrl(blobId);
    // A refusal leaves the earlier link and blob name as they were.
    if (!url) co_return false;
    logFileUrl = std::move(url);
    logBlobId = std::move(blobId);
    co_return true;
}

std::string LogSpooler::GetLogFileUrl() { return logFileUrl ? logFileUrl->fullUrl : ""; }

QCoro::Task<bool> LogSpooler::UploadLogs() {
    // The first upload passes an empty name and so gets the UTC date; later ones reuse the name
    // that the first left in logBlobId.
    if (!co_await LoadStorageLink(logBlobId)) co_return false;  // an address serves once, and not for long
    const HttpResponse response =
        co_await ServiceLocator::Requests->Execute(*logFileUrl, ReadEnd(LineBreaksRead));
    co_return response.success;
}

}
