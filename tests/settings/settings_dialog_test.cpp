/*
 * Works the settings dialog in a running game and checks what arrives in the preferences, in the
 * desktop forms of the platform services and in the sandbox backend. A test opens the game, taps
 * the settings button and then an entry, and reads the effect from ServiceLocator::Preferences,
 * from a DesktopForm object or from the dialog on top. Refusals, lost requests and slow answers
 * are arranged just before the tap that should meet them.
 */
#include "settings/settings_dialog.h"

#include <QScopeGuard>
#include <QUrl>
#include <QUrlQuery>

#include "common/texts/qt_text.h"
#include "core/main_game.h"
#include "platform/addresses/desktop_address_opener.h"
#include "platform/haptics/desktop_haptic_feedback.h"
#include "platform/notifications/desktop_notification_center.h"
#include "platform/social_network/desktop_social_network.h"
#include "play/game_test.h"
#include "player/player.h"
#include "presentation/haptics_manager.h"
#include "runtime/application.h"
#include "runtime/device/device.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/network/http_request_manager.h"
#include "runtime/service_locator.h"
#include "sandbox/core/database.h"
#include "schema/player/player.pb.h"
#include "ui/scenes/scene_bindings.h"

using namespace Zedoza;
using namespace Zedoza::Game;
using namespace std::chrono_literals;

using SettingsDialogTest = GameTest;

TEST_F(SettingsDialogTest, SetsSoundMusicAndHaptics) {
    Open();
    PlayerPreferencesManager& preferences = *ServiceLocator::Preferences;
    // The two start on opposite sides, so one tap on each switch shows both directions: sound goes
    // from 0 to full, music from 0.6 to silence. The odd 0.6 proves that the second tap restores
    // the earlier volume and not a default.
    preferences.SetSoundVolume(0);
    preferences.SetMusicVolume(0.6f);
    preferences.SetHapticsEnabled(true);
    Tap("settingsButton");
    Picture("Settings");

    Tap("soundSwitch");
    Tap("musicSwitch");
    EXPECT_EQ(preferences.SoundVolume(), 1);
    EXPECT_EQ(preferences.MusicVolume(), 0);
    Tap("musicSwitch");
    EXPECT_FLOAT_EQ(preferences.MusicVolume(), 0.6f) << "the volume comes back";

    // The tap lands in the middle of the slider, hence one half, give or take a little for whole
    // pixels.
    Tap("soundSlider");
    EXPECT_NEAR(preferences.SoundVolume(), 0.5, 0.02);

    Tap("hapticsSwitch");
    EXPECT_FALSE(preferences.HapticsEnabled());
    // With haptics off this must not get through. The latest effect is still the one that was
    // played when the switch went off.
    ServiceLocator::Haptics->PlayExpression(HapticsExpression::ImpactHeavy);
    // A reference, so that the check after the second tap reads the new effect and not a copy of
    // the old one.
    const auto& felt = DesktopForm<DesktopHapticFeedback>().Latest;
    EXPECT_EQ(felt, HapticsExpression::NotificationFailure) << "the farewell, and nothing after it";
    Tap("hapticsSwitch");
    EXPECT_TRUE(preferences.HapticsEnabled());
    EXPECT_EQ(felt, HapticsExpression::NotificationSuccess);
}

TEST_F(SettingsDialogTest, ShowsEachEntryOnlyWhereItLeadsSomewhere) {
    UseSocialOffline();
    Open();
    Tap("settingsButton");
    for (const char* entry : {"autoMergeSwitch", "connectButton", "chatDebug"})
        EXPECT_FALSE(IsOnScreen(entry)) << entry;
    Tap("editProfileButton");
    EXPECT_EQ(TopDialog(), "EditPlayerProfileDialog");
    PressBack();
    // Leaving the profile editor doesn't lead back to the settings, so they are opened again.
    Tap("settingsButton");
    Tap("profileRow");
    EXPECT_EQ(TopDialog(), "PlayerDetailsDialog");
    Picture("ProfileOffline");

    // The switch for merging appears with progress. The prestige given below takes it away again
    // together with its booster.
    Given([](Player& player) { player.ProgressWaves(20); });
    Tap("settingsButton");
    Tap("autoMergeSwitch");
    EXPECT_FALSE(ServiceLocator::Preferences->AutoMergeEnabled());

    Given([](Player& player) {
        player.ProgressWaves(20);
        player.Record().set_prestige_count(1);
    });
    Step(0.6);
    EXPECT_TRUE(IsOnScreen("coin_booster"));
    EXPECT_FALSE(IsOnScreen("auto_merge_booster")) << "towers merge by themselves for good";
    Tap("settingsButton");
    EXPECT_FALSE(IsOnScreen("autoMergeSwitch"));
}

TEST_F(SettingsDialogTest, LeadsToTheShopsDialogs) {
    Open();
    // Calls a handler of the dialog by its name. The settings are opened first, because findChild
    // needs a living dialog and invokeMethod does nothing on null. The name is looked up at run
    // time, so a renamed handler shows up here and not when compiling.
    const auto invoke = [this](const char* handler) {
        Tap("settingsButton");
        QMetaObject::invokeMethod(SceneBindings::Instance()->findChild<SettingsDialog*>(), handler);
    };
    Tap("settingsButton");
    Tap("promoCodesButton");
    EXPECT_EQ(TopDialog(), "PromotionCodeEntryDialog");
    PressBack();
    Step();

    invoke("OnSubscriptionInformationClicked");
    EXPECT_EQ(TopDialog(), "SubscriptionInformationDialog");
    PressBack();
    Step();

    invoke("OnRestorePurchasesClicked");
    // Restoring purchases ends in a wish to restart, not in a dialog.
    WaitUntil([this] { return Game().IsRestartWanted(); });
}

TEST_F(SettingsDialogTest, ConnectsTheSocialNetworkAndTellsOnlyOfRealFailures) {
    AllowError("");
    Open();
    Tap("settingsButton");
    // Declining at the network's own prompt is the player's choice and no failure, so the settings
    // stay on top and no alert appears.
    DesktopForm<DesktopSocialNetwork>().PlayerAgrees = false;
    Tap("connectButton");
    Step(0.1);
    EXPECT_EQ(TopDialog(), "SettingsDialog");

    DesktopForm<DesktopSocialNetwork>().PlayerAgrees = true;
    // Now the player agrees, but the request to the game's own service is lost. That is a real
    // failure and is told.
    SetBackend({.losesRequestsOf = "/Social/SocialNetwork"});
    Tap("connectButton");
    WaitUntil([this] { return Shows("Not connected"); });
    PressBack();

    SetBackend({});
    Tap("connectButton");
    // The button disappears once the account is connected.
    WaitUntil([this] { return !Find("connectButton"); });
}

TEST_F(SettingsDialogTest, WritesToSupportWithTheDetailsAndUploadsTheLog) {
    // Markup and an ampersand would break the mail's address if they went in unescaped, or be lost
    // if the model were treated as rich text.
    Device::Current().model = "Owl <b>7</b> & Co";
    Open();
    Tap("settingsButton");
    Tap("supportButton");
    auto& opener = DesktopForm<DesktopAddressOpener>();
    WaitUntil([&] { return !opener.Opened.empty(); });
    Step();

    // In a mailto address the path is the recipient, and the subject and body are query items.
    // They are decoded fully, so that the checks compare what the mail program would show.
    const QUrl mail(ToQt(opener.Opened[0]));
    const QUrlQuery query(mail);
    EXPECT_EQ(mail.path(), "support@localhost");
    EXPECT_EQ(query.queryItemValue("subject", QUrl::FullyDecoded), "Gorvin Hollows Support Request");
    const std::string body = query.queryItemValue("body", QUrl::FullyDecoded).toStdString();
    EXPECT_TRUE(body.starts_with("\r\n\r\n"));
    for (const char* line : {"Player Id: 5001\r\nScreen Name: ", "Device: Owl <b>7</b> & Co\r\n",
                             "INR: nwonknu\r\nRegistered: False", "Logs: 65/5001/Logs-2026-01-01.txt\r\n"})
        EXPECT_NE(body.find(line), body.npos) << line << " in " << body;
    // Reads the backend's own database to see that the log named in the mail was really uploaded,
    // and just once.
    Sandbox::Database backend(Application::DataFolder() / "sandbox/sandbox.db");
    EXPECT_EQ(backend.Number("SELECT count(*) FROM blobs WHERE Blob LIKE '%LogFile%2026-01-01%'"), 1);

    // Without a mail program the player is shown the address to write to instead.
    opener.HasApplication = false;
    Tap("supportButton");
    WaitUntil([this] { return Shows("write to support@localhost"); });
}

TEST_F(SettingsDialogTest, DeletesTheAccountOnlyByItsWordAndThoughTheAnswerGetsLost) {
    for (const char* words : {"Failed to", "ChatClient"}) AllowError(words);
    Given([](Player& player) { player.ProgressWaves(3); });
    Tap("settingsButton");
    Tap("deleteAccountButton");
    Picture("DeleteAccountWarning");
    Tap("confirmButton");
    // The keys are pointers, so the map runs in no meaningful order. The cases don't depend on it,
    // since each word replaces the one before. An empty field and " delete" with its leading blank
    // leave the button disabled, while the French and German words enable it.
    for (const auto& [word, isEnough] : std::map<const char*, bool>{
             {"", false}, {" delete", false}, {"Supprimer", true}, {"LÖSCHEN", true}}) {
        Type("deleteWordField", word);
        EXPECT_EQ(IsEnabled("deleteButton"), isEnough) << word;
    }
    Type("deleteWordField", "DELETE");
    Picture("DeleteAccount");

    // Here the request arrives and only its answer is lost. The account may be gone already, so
    // the dialog may claim neither success nor failure and must not restart the game.
    SetBackend({.losesRepliesOf = "/Identity/DeleteAccount"});
    Tap("deleteButton");
    WaitUntil([this] { return Shows("We don't know yet"); });
    EXPECT_FALSE(Game().IsRestartWanted());
    PressBack();
    WaitFor("deleteButton");

    SetBackend({});
    HttpRequestManager::AddedLatency = 40s;
    // The latency is static and would slow down later tests. The guard resets it on whichever way
    // the test ends.
    const auto reset = qScopeGuard([] { HttpRequestManager::AddedLatency = 0s; });
    Tap("deleteButton");
    // With 40 seconds of latency no answer can have come after 31, and by then the dialog has
    // admitted that it doesn't know.
    Step(31);
    EXPECT_TRUE(Shows("We don't know yet"));
    HttpRequestManager::AddedLatency = 0s;
    // Nothing is tapped after the latency is gone. The dialog finds out by itself that the account
    // was deleted.
    WaitFor("startOverButton");
    Picture("AccountDeleted");
    // Another device may have deleted it, so that this one has left its reminders.
    auto& reminders = DesktopForm<DesktopNotificationCenter>().Notifications;
    // Due in a day, so the reminder can't simply have gone off before the check. It must have been
    // removed by the start that finds the account deleted.
    reminders[1].fireTime = Clock().UtcNow() + 24h;
    Game().Restart();
    Step();
    WaitFor("startOverButton");
    EXPECT_TRUE(reminders.empty());
    // Going back must not lead past this screen, as the next tap still finds its button.
    PressBack();
    Tap("startOverButton");
    WaitForBattle();
    EXPECT_NE(ActivePlayer().Id(), 5001);
    EXPECT_EQ(ActivePlayer().CurWaveNumber(), 1);
}
