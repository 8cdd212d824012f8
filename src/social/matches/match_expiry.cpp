/*
 * Turns a format's expiry settings into timed messages, and judges by the same settings whether an
 * idle match is close to its end.
 */
#include "social/matches/match_expiry.h"

#include <algorithm>

#include "common/texts/text.h"
#include "runtime/texts/loc.h"
#include "schema/content/localization.pb.h"

namespace Zedoza::Game {

using namespace Services::Social;

std::vector<ExpiryNotification> GenerateExpiryMessages(const FormatConfiguration& format,
                                                       std::int32_t stakes) {
    if (!format.enableExpiry) return {};
    const std::string kind =
        Text(stakes >= 1 ? "_stakes" : "", format.formatName == GameFormatFast ? "_fast" : "");
    std::vector<ExpiryNotification> notifications;
    for (const std::int32_t delay : format.expiryReminders) {
        // A reminder at 3600 in a fast match for gems looks for "expiry_3600_stakes_fast" and
        // falls back to "expiry_generic_stakes_fast".
        const std::string key = Text("expiry_", delay, kind);
        // The size counts the reminders already added, so the last two are urgent: of four, the
        // third and fourth. With one or two, all are.
        const bool isUrgent = notifications.size() + 2 >= format.expiryReminders.size();
        notifications.push_back(
            {.delay = delay,
             .copy = Loc::alize(Loc::HasKey(schema::General, key) ? key : "expiry_generic" + kind),
             .title = Loc::alize(isUrgent ? "expiry_title_match_expiry" : "expiry_title_match_reminder")});
    }
    notifications.push_back({.delay = format.expirySeconds,
                             .copy = Loc::alize("expiry_over"),
                             .isFinal = true,
                             .title = Loc::alize("expiry_title_match_expired")});
    return notifications;
}

std::vector<ExpiryNotification> GenerateExpiryMessages(const Match& match) {
    return GenerateExpiryMessages(match.formatConfiguration, match.stakesAmount);
}

bool ExpiresSoon(const Match& match, const std::vector<std::int32_t>& serviceReminders, DateTime now) {
    const FormatConfiguration& format = match.formatConfiguration;
    if (!format.enableExpiry || match.lastMoveOn <= 0 || !match.canBeExpired || match.IsPractice())
        return false;
    const std::int64_t idleSeconds = now.UnixSeconds() - match.lastMoveOn;
    // Comes before the look at the reminders, so a format without any still answers true once its
    // time is over.
    if (idleSeconds > format.expirySeconds) return true;

    const std::vector<std::int32_t>& reminders = format.expiryReminders;
    if (reminders.empty()) return false;
    if (reminders.size() == 1 && !serviceReminders.empty()) return idleSeconds > serviceReminders.front();
    // Picks the third reminder from the end, the last before the urgent ones: of five, index 2.
    // With three or fewer it is the first, and the maximum keeps the unsigned subtraction from
    // wrapping.
    return idleSeconds > reminders[std::max<std::size_t>(reminders.size(), 3) - 3];
}

}
