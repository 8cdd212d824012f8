/*
 * Lists the spooled log, changes its level, clears it and uploads it under an id made from the
 * time. The list is a snapshot taken by Show, so later lines are missing until it runs again. An
 * upload first needs a storage link, and each outcome is reported through Tell.
 */
#include "devtools/services/debug_log_dialog.h"

#include <QDateTime>
#include <QTimeZone>

#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "runtime/device/device_clock.h"
#include "runtime/diagnostics/log_spooler.h"
#include "runtime/game_constants.h"
#include "runtime/game_state.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<DebugLogDialog> registered;

// 12_18_2026_03_04_05, by a clock of twelve hours that doesn't say which twelve.
static std::string BlobIdOf(DateTime utc) {
    const QString text =
        QDateTime::fromSecsSinceEpoch(utc.UnixSeconds(), QTimeZone::utc()).toString("MM_dd_yyyy_hh_mm_ss AP");
    // Asking for AP is what makes Qt count hh in twelve hours. The marker is then cut off at the
    // space, so 15:04:05 ends as 03_04_05.
    return text.section(' ', 0, 0).toStdString();
}

QCoro::Task<> DebugLogDialog::Display() { return ShowDialog<DebugLogDialog>("UI/Dialogs/DebugLogDialog"); }

QStringList DebugLogDialog::LogLevels() {
    QStringList names;
    // Off is included. A name's place in the list is its level's number, which OnLogLevelChosen
    // casts back.
    for (int level = 0; level <= static_cast<int>(LogLevel::Off); ++level)
        names << ToQt(Text(static_cast<LogLevel>(level)));
    return names;
}

void DebugLogDialog::Show() {
    std::vector<DebugLogListItem> items;
    // The mark is removed before the test, so a line holding nothing else is dropped too.
    for (const std::string& line : LogSpooler::GrabLogs())
        if (QString text = ToQt(line).remove(QChar::ByteOrderMark); !text.isEmpty()) items.push_back({text});
    logs_.Populate(std::move(items));
    if (logs_.Count() > 0) logs_.SnapToCell(logs_.Count() - 1);
    maxLogLevel_ = static_cast<int>(LogSpooler::MaxLogLevel());
}

void DebugLogDialog::OnLogLevelChosen(int level) {
    // Choosing the current level again returns here, before the log is cleared.
    if (std::exchange(maxLogLevel_, level) == level) return;
    OnClearLogs();
    LogSpooler::SetMaxLogLevel(static_cast<LogLevel>(level));
    emit changed();
}

void DebugLogDialog::OnClearLogs() {
    LogSpooler::ClearLogs();
    logs_.Populate({});
}

ScreenTask DebugLogDialog::UploadLogs() {
    const Action action = BeginAction();
    if (!action) co_return;
    Tell({}, {});
    // Made once for both the link and the shown path, as a second look at the clock could give
    // another second.
    const std::string blobId = BlobIdOf(DeviceClock::Current().UtcNow());
    if (!co_await LogSpooler::LoadStorageLink(blobId)) co_return Tell("Failed to load storage link", {});
    if (!co_await LogSpooler::UploadLogs()) co_return Tell("Failed uploading logs", {});
    WriteToConsole(LogLevel::Info, "Uploaded logs to: " + WithoutQuery(LogSpooler::GetLogFileUrl()));
    Tell({}, ToQt(Text(GameConstants::AppId, "/", GameState::Player->Id(), "/Logs-", blobId, ".txt")));
}

void DebugLogDialog::Tell(QString errorMessage, QString logUrlText) {
    errorMessage_ = std::move(errorMessage);
    logUrlText_ = std::move(logUrlText);
    emit changed();
}

}

#include "moc_debug_log_dialog.cpp"
