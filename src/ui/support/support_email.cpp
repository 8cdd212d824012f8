/*
 * Builds the support mail and hands it to the device's mail composer. Prompt awaits
 * PrepareMailMessage, opens the composer, starts the log upload without waiting for it, and shows
 * an alert with the address if the composer answers false. The body is a run of HTML lines made by
 * Line, with the Describe functions giving the blocks on player, device and play. TodaysLogId
 * serves both the log line of the mail and the upload, so the two name logs by the same rule.
 */
#include "ui/support/support_email.h"

#include <QString>

#include "analytics/adjust_manager.h"
#include "common/texts/date_text.h"
#include "common/texts/qt_text.h"
#include "common/texts/string_extensions.h"
#include "common/texts/string_utils.h"
#include "platform/mail/mail_composer.h"
#include "player/player.h"
#include "player/record_values.h"
#include "player/rules/spending.h"
#include "runtime/clock/game_time.h"
#include "runtime/configuration/environment.h"
#include "runtime/configuration/settings.h"
#include "runtime/device/device.h"
#include "runtime/device/device_clock.h"
#include "runtime/diagnostics/log_spooler.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "runtime/texts/loc.h"
#include "schema/player/player.pb.h"
#include "schema/services/discovery.pb.h"
#include "services/social/profiles/player_profile.h"
#include "services/social/profiles/profile_manager.h"
#include "services/social/push_notification_manager.h"
#include "services/social/social_manager.h"
#include "ui/dialogs/alert_dialog.h"

namespace Zedoza::Game {

constexpr int EmptyLines = 9;  // for the player's words

// Names and countries come from outside.
static std::string Line(const auto&... parts) {
    // The parts are joined and escaped before the break is added. A name typed as <b> thus shows
    // as typed, while the break still works as markup.
    return ToQt(Text(parts...)).toHtmlEscaped().toStdString() + "<br/>";
}

static std::string DescribePlayer(const Player& player) {
    std::string lines = Line("Player Id: ", player.Id());
    // Each test guards the next access. Without a social service, offline or without profiles, the
    // screen name line is left out, and the rest of the block stays.
    if (const auto& social = ServiceLocator::Social; social && !social->IsOffline() && social->Profiles())
        lines += Line("Screen Name: ", social->Profiles()->Me()->screenName);
    return lines + Line("App Version: ", Environment::Current->AppVersion.ToVersionString()) +
           Line("Player Since: ", ShortDateText(ToDateTime(player.Record().install_date()))) +
           Line("Sent On: ", ShortDateText(GameTime::Now()));
}

static std::string DescribeDevice(const Player& player) {
    const Device& device = Device::Current();
    return Line("Platform: ", Environment::Platform()) + Line("Device: ", device.model) +
           Line("Country: ", GameState::GeoIp ? GameState::GeoIp->country() : "") +
           Line("OS: ", device.operatingSystem, " ", GetRevCode(player));
}

static std::string DescribePlay(const Player& player) {
    AdjustManager& adjust = *ServiceLocator::Adjust;
    // Lower case comes before the reversal, so "Organic" and "organic" give the same INR line.
    const std::string network = ToQt(adjust.InstallNetwork()).toLower().toStdString();
    return Line("TPT: ",
                StringUtils::FormatTimeDigital(std::chrono::seconds(player.Record().session_seconds()))) +
           Line("TAS: ", player.Record().player_history().forced_interstitials_seen()) +
           Line("INR: ", StringExtensions::Reverse(network)) + Line("Registered: ", adjust.IsIncentivized());
}

// The day is that of UTC, not of the player's time zone: at 23:30 on the 5th, five hours behind
// UTC, the log is already that of the 6th.
static std::string TodaysLogId() { return IsoDateText(DeviceClock::Current().UtcNow()); }

QCoro::Task<MailMessage> SupportEmail::PrepareMailMessage(std::string subject) {
    const auto player = GameState::Player;
    std::string body;
    // An empty Line is a bare break, so nine of them leave the space above the info block.
    for (int line = 0; line < EmptyLines; ++line) body += Line("");
    body += Line("------- My Info -------") + DescribePlayer(*player) + DescribeDevice(*player) +
            DescribePlay(*player);
    body += Line("Logs: ", GameConstants::AppId, "/", player->Id(), "/Logs-", TodaysLogId(), ".txt");
    body += Line("Signature: ", Environment::Current->DeviceId());
    // The mail isn't complete until this token has come, so the composer opens only after the
    // wait.
    const std::string pushToken = co_await Services::Social::PushNotificationManager::GetFirebaseTokenAsync();
    body += Line("Firebase Token: ", pushToken);
    // This moment is read after the wait, from the device's clock and in local time. The line of
    // the same name in DescribePlayer takes GameTime, so the two may differ.
    const DateTime local = ToLocalTime(DeviceClock::Current().UtcNow());
    body += Line("Sent On: ", ShortDateText(local), " ", ShortTimeText(local));

    if (subject.empty()) subject = Text(GameConstants::AppDisplayName, " Support Request");
    co_return MailMessage{Settings::Current().supportMailbox, std::move(subject), std::move(body)};
}

// Under the name that the mail gives, even if the run began yesterday.
static QCoro::Task<> UploadTodaysLogs() {
    if (co_await LogSpooler::LoadStorageLink(TodaysLogId())) co_await LogSpooler::UploadLogs();
}

QCoro::Task<bool> SupportEmail::Prompt(std::string subject) {
    const MailMessage message = co_await PrepareMailMessage(std::move(subject));
    const bool isOpen = MailComposer::Current().Compose(message, Loc::alize("support_choose_app"));
    // Not awaited: neither the alert nor the answer is held up by the upload.
    TaskExtensions::WrapErrors(UploadTodaysLogs());
    if (!isOpen)
        co_await AlertDialog::Display(
            Loc::alize("support_no_mail_header"),
            Loc::alize("support_no_mail_body",
                       {{"mailbox", message.recipient}, {"player", Text(GameState::Player->Id())}}));
    co_return isOpen;
}

}
