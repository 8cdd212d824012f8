/*
 * Shows the device's preferences and leads to the dialogs for profile, language, support and
 * account. Values such as volumes and switches are read straight from the preferences, so each
 * setter has to emit changed for QML to read them again. What can change from outside, such as
 * score, chat state and offers, is copied into shown members by Render, which KeepFresh repeats.
 * Closing saves the preferences once for all changes made meanwhile.
 */
#include "settings/settings_dialog.h"

#include "commands/rules/feature.h"
#include "common/texts/number_text.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "presentation/haptics_manager.h"
#include "presentation/locale_utils.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/application.h"
#include "runtime/configuration/environment.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/device/real_time.h"
#include "runtime/diagnostics/trace.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "services/social/chat/chat_manager.h"
#include "services/social/social_manager.h"
#include "services/social/social_network_manager.h"
#include "settings/delete_account_dialog.h"
#include "settings/locale_dialog.h"
#include "shop/dialog/promotion_code_entry_dialog.h"
#include "shop/store/iap_manager.h"
#include "shop/subscription/subscription_information_dialog.h"
#include "social/profile/connect_facebook.h"
#include "social/profile/edit_profile_dialogs.h"
#include "social/team_home/player_details_dialog.h"
#include "ui/dialogs/confirm_dialog.h"
#include "ui/screen_guards.h"
#include "ui/support/support_email.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<SettingsDialog> registered;

static PlayerPreferencesManager& Preferences() { return *ServiceLocator::Preferences; }

// Does nothing where the haptics service is missing.
static void PlayHaptics(HapticsExpression expression) {
    if (const auto haptics = ServiceLocator::Haptics) haptics->PlayExpression(expression);
}

// Null while social play is offline.
static Services::Social::FacebookBindings* Facebook() {
    auto* networks = ServiceLocator::Social->SocialNetworks();
    return networks ? &networks->Facebook() : nullptr;
}

// Empty in release builds, without a chat, and until a first latency has been measured. The
// reading is turned into milliseconds: 0.085 seconds gives 85.
static std::string DescribeChat() {
    const auto* chat = ServiceLocator::Social->Chat();
    if (GameConstants::IsReleaseBuild || !chat || !chat->LastLatencyReading()) return {};
    return Text(chat->SocketStatus(), ": ", GroupedText(chat->LastCCUCount()), " players online. ",
                LocalText(ToSeconds(*chat->LastLatencyReading()) * 1000), "ms latency.");
}

QCoro::Task<> SettingsDialog::Display() { return ShowDialog<SettingsDialog>("UI/Dialogs/SettingsDialog"); }

void SettingsDialog::Show() {
    Trace::LogOnce("Opened Settings Dialog");
    // A volume of 0 isn't remembered. If the dialog opens muted, the member keeps its 1 and
    // unmuting gives full volume.
    if (SoundVolume() > 0) restoreSoundVolume_ = SoundVolume();
    if (MusicVolume() > 0) restoreMusicVolume_ = MusicVolume();
    language_ = ToQt(LocaleUtils::GetLocaleNameInNativeLanguage(Preferences().Locale()));
    // Twice a second is enough for score and chat numbers. The language is set once above, since a
    // change of it restarts the game.
    KeepFresh([this] { Render(); }, std::chrono::milliseconds(500));
}

void SettingsDialog::Render() {
    profile_ = ShownProfile::Mine();
    score_ = Format::Number(ShownProfile::MyScore());
    chatDebug_ = ToQt(DescribeChat());
    // The switch is offered between two unlocks: from AutoMergeFeature on, until AutoAutoMerge is
    // unlocked too.
    offersAutoMerge_ =
        Feature::IsUnlocked(KnownETs::AutoMergeFeature) && !Feature::IsUnlocked(KnownETs::AutoAutoMerge);
    offersPromoCodes_ = Feature::IsUnlocked(KnownETs::FeaturePromoCodes);
    // The null test must come first, since Facebook() gives null while social play is offline.
    offersSocialNetwork_ = Facebook() && !Facebook()->IsConnected() &&
                           Feature::IsUnlocked(KnownETs::FeatureFacebookSettingsButton);
}

void SettingsDialog::OnClosing() { Preferences().Save(); }

float SettingsDialog::SoundVolume() const { return Preferences().SoundVolume(); }
float SettingsDialog::MusicVolume() const { return Preferences().MusicVolume(); }
bool SettingsDialog::IsHapticsOn() const { return Preferences().HapticsEnabled(); }
bool SettingsDialog::IsAutoMergeOn() const { return Preferences().AutoMergeEnabled(); }

// Handed over as text, since a number in QML is a double and holds whole numbers exactly just up
// to 2^53.
QString SettingsDialog::PlayerId() const { return QString::number(GameState::Player->Id()); }

QString SettingsDialog::AppVersion() const {
    return ToQt(Environment::Current->AppVersion.ToVersionString());
}

void SettingsDialog::SetSoundVolume(float volume) {
    Preferences().SetSoundVolume(volume);
    emit changed();
}

void SettingsDialog::SetMusicVolume(float volume) {
    Preferences().SetMusicVolume(volume);
    emit changed();
}

// Each step of a drag sets the volume, but the sample click is held back to one per 0.3 seconds.
// Steps at 1.0, 1.1 and 1.35 seconds set three volumes and play at the first and the third.
void SettingsDialog::OnSoundSliderVolumeChanged(float volume) {
    constexpr double SoundClipRepeatTime = 0.3;  // seconds
    SetSoundVolume(volume);
    const double now = RealTime();
    // As lastClipTime_ begins at -1, even a step at time 0 is 1 second late and plays.
    if (now - lastClipTime_ <= SoundClipRepeatTime) return;
    lastClipTime_ = now;
    if (const auto sound = ServiceLocator::Sound) sound->PlayClip("ButtonClick");
}

void SettingsDialog::OnSoundIconClicked() {
    Trace::LogOnce("Toggled SFX Off");
    // Read before the volume becomes 0, or the mute would remember silence.
    restoreSoundVolume_ = SoundVolume();
    SetSoundVolume(0);
}

void SettingsDialog::OnSoundMutedIconClicked() {
    Trace::LogOnce("Toggled SFX On");
    // Dragging the slider to 0 doesn't touch the remembered value. Opened at 0.7 and dragged to 0,
    // the sound comes back at 0.7.
    SetSoundVolume(restoreSoundVolume_);
}

void SettingsDialog::OnMusicSliderVolumeChanged(float volume) { SetMusicVolume(volume); }

void SettingsDialog::OnMusicIconClicked() {
    Trace::LogOnce("Toggled Music Off");
    // As with the sound, the old volume has to be kept before it is overwritten.
    restoreMusicVolume_ = MusicVolume();
    SetMusicVolume(0);
}

void SettingsDialog::OnMusicMutedIconClicked() {
    Trace::LogOnce("Toggled Music On");
    SetMusicVolume(restoreMusicVolume_);
}

void SettingsDialog::OnHapticsOnClicked() {
    Trace::LogOnce("Toggled Haptics Off");
    PlayHaptics(HapticsExpression::NotificationFailure);  // as long as they can be felt
    Preferences().SetHapticsEnabled(false);
    emit changed();
}

void SettingsDialog::OnHapticsOffClicked() {
    Trace::LogOnce("Toggled Haptics On");
    // The reverse order of switching off: haptics must be on before the sample can be felt.
    Preferences().SetHapticsEnabled(true);
    PlayHaptics(HapticsExpression::NotificationSuccess);
    emit changed();
}

void SettingsDialog::OnProfileClicked() {
    Close();
    // profile_ is read after Close, so this relies on Close leaving the object alive until the
    // method returns.
    TaskExtensions::WrapErrors(PlayerDetailsDialog::Display(profile_.Source()));
}

void SettingsDialog::OnEditProfileClicked() {
    Close();
    TaskExtensions::WrapErrors(EditPlayerProfileDialog::Display());
}

void SettingsDialog::OnAutoMergeOnClicked() {
    Trace::LogOnce("Toggled Auto Merge Off");
    Preferences().SetAutoMergeEnabled(false);
    emit changed();
}

void SettingsDialog::OnAutoMergeOffClicked() {
    Trace::LogOnce("Toggled Auto Merge On");
    Preferences().SetAutoMergeEnabled(true);
    emit changed();
}

// --- Where it leads

void SettingsDialog::OnLocaleButtonClicked() { TaskExtensions::WrapErrors(LocaleDialog::Display()); }

void SettingsDialog::OnPromotionCodeClicked() {
    Close();
    TaskExtensions::WrapErrors(PromotionCodeEntryDialog::Display());
}

// A free function, so it needs nothing from the dialog while the store answers. If
// RecoverPurchases throws, the restart is skipped and WrapErrors receives the exception.
static QCoro::Task<> RestorePurchases() {
    const ShownLoadingScreen loading(Loc::alize("restoring_purchases"));
    co_await ServiceLocator::IapManager->RecoverPurchases();
    Application::Restart();
}

void SettingsDialog::OnRestorePurchasesClicked() {
    Trace::LogOnce("Restored Purchases");
    TaskExtensions::WrapErrors(RestorePurchases());
}

void SettingsDialog::OnSubscriptionInformationClicked() {
    Trace::LogOnce("Opened Subscription Info");
    Close();
    TaskExtensions::WrapErrors(SubscriptionInformationDialog::Display());
}

ScreenTask SettingsDialog::WriteToSupport() {
    // Declared in the condition, the action lasts until the awaited prompt has ended and keeps the
    // dialog busy that long.
    if (const Action action = BeginAction()) co_await SupportEmail::Prompt();
}

ScreenTask SettingsDialog::ConnectSocialNetwork() {
    const Action action = BeginAction();
    // Tested again, since social play may have gone offline after the last Render showed the
    // button.
    if (!action || !Facebook()) co_return;
    co_await ConnectFacebook();
    // Rendered at once, so that the button goes without waiting for the next half second. Render
    // sets members but emits nothing itself, hence the signal after it.
    Render();
    emit changed();
}

// The first of two hurdles: a yes here merely opens the dialog in which the word must be typed.
ScreenTask SettingsDialog::ConfirmDeletion() {
    if (co_await ConfirmDialog::Display(
            ConfirmDisposition::Warning, Loc::alize("confirm_delete_account_header"),
            Loc::alize("confirm_delete_account_body"), Loc::alize("confirm_delete_account_confirm"),
            Loc::alize("confirm_delete_account_cancel")))
        DeleteAccountDialog::Display();
}

}

#include "moc_settings_dialog.cpp"
