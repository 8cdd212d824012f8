/*
 * Shows the game's clock beside the real one and lets a tester shift it by days, hours, minutes
 * and seconds. An edit goes through SaveTimeOffset, which hands the whole offset to the time
 * manager, and UpdateView then splits the stored offset into parts_ again. The next edit builds on
 * those parts, so they must agree with the stored offset.
 */
#include "devtools/game/time_test_dialog.h"

#include <algorithm>
#include <array>

#include "common/texts/date_text.h"
#include "common/texts/parse.h"
#include "common/texts/text.h"
#include "presentation/qml/qml_type.h"
#include "runtime/clock/time_manager.h"
#include "runtime/device/device_clock.h"
#include "runtime/service_locator.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const QmlType<TimeTestDialog> registered;

// The order matters: it is the meaning of the part index, and UpdateView needs the largest unit
// first to split by remainder.
constexpr std::array<std::chrono::seconds, 4> Units{24h, 1h, 1min, 1s};
constexpr std::chrono::seconds FurthestOffset = std::chrono::days(3650);

static QString ClockText(std::string_view caption, DateTime time) {
    return ToQt(Text(caption, ": \n", ShortDateText(time), " - ", LongTimeText(time)));
}

// [-][d.]hh:mm:ss
static QString SpanText(TimeSpan span) {
    // The sign is taken off first and written once in front, so minus 90061 seconds reads
    // -1.01:01:01.
    const auto days = std::chrono::duration_cast<std::chrono::days>(std::chrono::abs(span));
    return QString(span < 0s ? "-" : "") + (days > 0s ? QString("%1.").arg(days.count()) : "") +
           Format::Clock(std::chrono::abs(span) - days);
}

QCoro::Task<> TimeTestDialog::Display() { return ShowDialog<TimeTestDialog>("UI/Dialogs/TimeTestDialog"); }

void TimeTestDialog::Show() {
    KeepFresh([this] { UpdateView(); }, 100ms);
}

void TimeTestDialog::OnTyped(int part, const QString& text) {
    // A cleared field counts as 0, while text that does not parse leaves the offset alone.
    const auto value = text.isEmpty() ? 0 : ParseInteger<std::int32_t>(text.toStdString());
    if (value && *value != parts_[part]) SaveTimeOffset(part, *value);
}

void TimeTestDialog::PressResetOffsetButton() {
    ServiceLocator::Time->ResetTimeOffset();
    UpdateView();
}

void TimeTestDialog::SaveTimeOffset(int part, std::int64_t value) {
    std::chrono::seconds offset{};
    // Summing lets a part overflow into the next: at 0, 23, 59, 59 one more second makes 86400,
    // which UpdateView splits into 1, 0, 0, 0. A typed 5000 days is cut to 3650.
    for (int i = 0; i < std::ssize(Units); ++i) offset += Units[i] * (i == part ? value : parts_[i]);
    ServiceLocator::Time->SetTimeOffset(std::clamp(offset, -FurthestOffset, FurthestOffset));
    UpdateView();
}

void TimeTestDialog::UpdateView() {
    const DateTime game = ServiceLocator::Time->GameTime(), real = DeviceClock::Current().UtcNow();
    clocks_ = {ClockText("Game time local", ToLocalTime(game)),
               ClockText("Real time local", ToLocalTime(real)), ClockText("Game time UTC", game),
               ClockText("Real time UTC", real)};

    TimeSpan offset = ServiceLocator::Time->GetTimeOffset();
    timeOffset_ = "Time offset: " + SpanText(offset);
    parts_.clear();
    for (const std::chrono::seconds unit : Units) {
        // Division and remainder both round towards zero, so the parts share the offset's sign:
        // -90 seconds gives 0, 0, -1, -30.
        parts_ << static_cast<int>(offset / unit);
        offset %= unit;
    }
    emit changed();
}

}

#include "moc_time_test_dialog.cpp"
