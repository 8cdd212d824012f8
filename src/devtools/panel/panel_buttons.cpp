/*
 * Holds two tables that pair a button's label with the function it runs, and hands them out as
 * spans. Many rows need no handler of their own: small templates take a dialog, a command factory,
 * a resource or a league method as a template argument, and each instantiation is a plain function
 * that fits the row's callback pointer. Other rows name handlers declared in the included headers.
 * The tables are compile-time constants, so the spans stay valid for as long as the program runs.
 */
#include "devtools/panel/panel_buttons.h"

#include "ads/rewards/scratch_card_dialog.h"
#include "battle/dialogs/booster_dialogs.h"
#include "battle/dialogs/wave_start_dialog.h"
#include "commands/session/admin_command.h"
#include "content/templates/known_ets.h"
#include "devtools/game/debug_achievements_dialog.h"
#include "devtools/game/enemy_test_dialog.h"
#include "devtools/game/inventory_debug_dialog.h"
#include "devtools/game/locale_test_dialog.h"
#include "devtools/game/sound_test_dialog.h"
#include "devtools/game/time_test_dialog.h"
#include "devtools/game/tower_pictures_dialog.h"
#include "devtools/panel/cheats.h"
#include "devtools/panel/developer_settings_dialog.h"
#include "devtools/panel/sample_screens.h"
#include "devtools/panel/session_actions.h"
#include "devtools/services/ads_test_dialogs.h"
#include "devtools/services/debug_followers_dialog.h"
#include "devtools/services/debug_log_dialog.h"
#include "devtools/services/experiment_overrides_dialog.h"
#include "devtools/services/match_debug_dialog.h"
#include "devtools/services/pn_test_dialog.h"
#include "devtools/stage_editor/stage_editor_dialog.h"
#include "prompts/opt_in/opt_in_dialogs.h"
#include "runtime/service_locator.h"
#include "shop/subscription/subscription_information_dialog.h"
#include "social/leagues/game_league_manager.h"
#include "social/profile/edit_profile_dialogs.h"
#include "social/profile/profile_picture_upload.h"

namespace Zedoza::Game {

namespace {

using Panel = DeveloperSettingsDialog;
using enum DeveloperSettingsButton::Kind;

// Shows a dialog and leaves the panel open. The arguments for Display are template arguments
// because a plain function pointer can't carry captured values, so they must be compile-time
// constants. OpenAbove<WaveStartDialog, nullptr>, for example, calls
// WaveStartDialog::Display(nullptr), and a row without Args calls Display().
template <class Dialog, auto... Args>
void OpenAbove(Panel&) {
    // A callback returns void and can't await the dialog, so the task is handed over here and the
    // press is over at once.
    TaskExtensions::WrapErrors(Dialog::Display(Args...));
}

// For dialogs that take the panel's place. It accepts no Args, so it suits only dialogs whose
// Display can be called without any.
template <class Dialog>
void OpenInstead(Panel& panel) {
    // Closing comes first, so that the panel is told to go before the new dialog is asked for.
    // OpenAbove doesn't use its parameter, so nothing here touches the panel after this line.
    panel.Close();
    OpenAbove<Dialog>(panel);
}

// Takes the factory and not a finished command, so every press builds and enqueues a new one. This
// goes straight to the queue, whereas SendAloud passes its command to Cheat.
template <PlayerCommand (*Create)()>
void Send(Panel&) {
    TaskExtensions::WrapErrors(PlayerCommand::Enqueue(Create()));
}

template <PlayerCommand (*Create)()>
void SendAloud(Panel&) {
    Cheat(Create());
}

// Both numbers are fixed by the row: Add<KnownETs::Coins, 10'000> passes
// ResourceGrant(KnownETs::Coins, 10'000) to Cheat. Each press makes a grant of its own, so three
// presses ask for 30,000 coins.
template <std::int32_t Etid, std::int32_t Amount>
void Add(Panel&) {
    Cheat(AdminCommand::ResourceGrant(Etid, Amount));
}

template <std::int32_t Etid>
void Zero(Panel&) {
    Cheat(AdminCommand::ZeroResource(Etid));
}

// Action is a pointer to a member function, which std::invoke calls on the league manager.
// TellLeague<&GameLeagueManager::UpdateScore, 100> comes to UpdateScore(100), while the rows
// without a number leave Args empty. The manager is looked up at the press and not when the table
// is built, so it has to exist only by then.
template <auto Action, auto... Args>
void TellLeague(Panel&) {
    // Played before the league is called, so the sound confirms the press and says nothing of the
    // outcome.
    PlayCheatSound();
    TaskExtensions::WrapErrors(std::invoke(Action, *ServiceLocator::Leagues, Args...));
}

// clang-format off
constexpr DeveloperSettingsButton Common[] = {
    {"Experiments",                 OpenAbove<ExperimentOverridesDialog>},
    {"+LeagueP",                    TellLeague<&GameLeagueManager::UpdateScore, 100>},
    {"Fill League",                 TellLeague<&GameLeagueManager::AdminFillLeagueWithBots>},
    {"End League",                  TellLeague<&GameLeagueManager::AdminFinishLeague>},
    {"+League Tier",                TellLeague<&GameLeagueManager::AdminIncreaseLeague>},
    {"-League Tier",                TellLeague<&GameLeagueManager::AdminDecreaseLeague>},
    {"Inventory",                   OpenInstead<InventoryDebugDialog>},
    {"Toggle Ads",                  OnToggleAdsClicked},
    {"Start Over",                  OnStartOverClicked, Dangerous},
    {"Forget Me",                   OnForgetMeClicked, Dangerous},
    {"Bind Advertising ID",         OnBindAdvertisingIdClicked},
    {"Push Notifs",                 OpenInstead<PNTestDialog>},
    {"Send Local Notif",            OnSendLocalNotifClicked},
    {"Zero Coins",                  Zero<KnownETs::Coins>},
    {"Panic",                       OnPanicClicked, Dangerous},
    {"Achievements",                OpenAbove<DebugAchievementsDialog>},
    {"Match Debug",                 OpenAbove<MatchDebugDialog>},
};

// A tool may stand in both tables, as "Zero Coins" does, so a label doesn't identify a row across
// the two. The lambda for the sample popup works as a callback because it captures nothing; one
// with captures wouldn't convert to the function pointer. The kind passes nothing on to a
// callback: a ReadsArgs handler gets the panel alone, just like an ordinary one.
constexpr DeveloperSettingsButton All[] = {
    {"Restart App",                 OnRestartClicked},
    {"Logs",                        OpenAbove<DebugLogDialog>},
    {"Inline Loot",                 Send<AdminCommand::TestInlineResource>},
    {"Test Ads",                    OpenAbove<AdsTestDialog>},
    {"Test Compliance",             OpenAbove<ComplianceTestDialog>},
    {"Sample Popup",                [](Panel& panel) { panel.ShowSamplePopup(); }},
    {"Locale Debug",                OpenInstead<LocaleTestDialog>},
    {"Sound Debug",                 OpenInstead<SoundTestDialog>},
    {"Time Override",               OpenInstead<TimeTestDialog>},
    {"Add Coins",                   Add<KnownETs::Coins, 10'000>},
    {"Zero Coins",                  Zero<KnownETs::Coins>},
    {"Add Gems",                    Add<KnownETs::PremiumCurrency, 10'000>},
    {"Zero Gems",                   Zero<KnownETs::PremiumCurrency>},
    {"Add Gears",                   Add<KnownETs::UpgradeCurrency, 10'000>},
    {"Zero Gears",                  Zero<KnownETs::UpgradeCurrency>},
    {"Add Cards",                   OnAddCardsClicked},
    {"Zero Cards",                  OnZeroCardsClicked},
    {"Add Scrolls",                 Add<KnownETs::Scrolls, 1000>},
    {"Zero Scrolls",                Zero<KnownETs::Scrolls>},
    {"Double Coins",                SendAloud<AdminCommand::DoubleCoins>},
    {"Unlock All Towers",           SendAloud<AdminCommand::UnlockAllTowers>},
    {"Inc Merge Level",             SendAloud<AdminCommand::IncMergeLevels>},
    {"Clear Cooldowns",             SendAloud<AdminCommand::ClearCooldowns>},
    {"Unlock Free Chests",          SendAloud<AdminCommand::UnlockFreeChests>},
    {"Toggle Merge Level Rotation", OnToggleMergeLevelRotationClicked},
    {"Toggle Tower Debug Mode",     OnToggleTowerDebugModeClicked},
    {"Set Wave",                    OnSetWave, ReadsArgs},
    {"Open Chest",                  OnOpenChestClicked, ReadsArgs},
    {"MP Test",                     OnMultiplayerTestClicked},
    {"Progress Waves",              OnProgressWavesClicked, ReadsArgs},
    {"Grant Resource",              OnGrantResourceClicked, ReadsArgs},
    {"Rate App",                    OnRateAppClicked},
    {"Bugsnag",                     OnBugsnagClicked, Dangerous},
    {"Follows",                     OpenAbove<DebugFollowersDialog>},
    {"Report Picture",              OnReportPictureClicked},
    {"+Team Event Score",           OnTeamEventScoreClicked},
    {"Scratch Card",                OpenAbove<ScratchCardDialog, KnownETs::FeatureScratchCard>},
    {"Ex Rwrd Offer",               OnExampleRewardedOfferClicked},
    {"Rwrd Ltv Logs",               OnRewardedLtvLogsClicked},
    {"Rwrd Ltv Prog++",             Send<AdminCommand::IncrementRewardedProgressiveLtvBar>},
    {"Reset Powerup Cooldowns",     OnResetPowerUpCooldownsClicked},
    {"Set Hyper Mode Multiplier",   OnSetHyperModeMultiplierClicked, ReadsArgs},
    {"Toggle Hyper Mode Debug",     OnToggleHyperModeDebugClicked},
    {"Test Enemies",                OpenInstead<EnemyTestDialog>},
    {"Tower Pictures",              OpenInstead<TowerPicturesDialog>},
    {"Stage Editor",                OpenInstead<StageEditorDialog>},
    {"Reset Daily Bonus",           Send<AdminCommand::ResetDailyBonus>},
    {"Bind Adjust ID",              OnBindAdjustIdClicked},
    {"Test Promo Code",             OnTestPromoCommandClicked},
    {"Command Test",                OnCommandTestClicked},
    // Screens to which nothing in the game leads.
    {"Confirm Spend",               OnConfirmSpendClicked},
    {"Chest Reveal",                OnChestRevealClicked},
    {"Video Prompt",                OnVideoPromptClicked},
    {"Tracking Prompt",             OpenAbove<ATTSoftPromptDialog>},
    {"Reminder Prompt",             OnReminderPromptClicked},
    {"Wave Start",                  OpenAbove<WaveStartDialog, nullptr>},
    {"Wave Failed",                 OpenAbove<WaveFailedDialog>},
    {"Subscription Terms",          OpenAbove<SubscriptionInformationDialog>},
    {"Screen Name",                 OpenAbove<EditScreenNameDialog>},
    {"Profile Picture",             OpenAbove<SetCustomProfilePictureDialog>},
    {"Noise Picture",               OnNoisePictureClicked},
};
// clang-format on

}

// The span takes its length from the array, so adding a row needs no change here.
std::span<const DeveloperSettingsButton> CommonTools() { return Common; }
std::span<const DeveloperSettingsButton> AllTools() { return All; }

}
