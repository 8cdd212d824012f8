/*
 * Offers boosters in return for a rewarded video, for one fixed booster or, after a lost wave, for
 * one drawn at random. Each static Display gives ShowDialog a layout path and arguments that match
 * the parameters of Show. The shared booster dialog keeps them in params_, and SetupUI derives the
 * shown fields from the player again and again, choosing between locked, switched off, subscriber
 * and offer. Activation is a coroutine: it begins an action, plays the video, checks the player
 * once more, enqueues the command and waits for the video to close before it shows the result.
 */
#include "battle/dialogs/booster_dialogs.h"

#include <cmath>

#include "ads/display/ad_presenters.h"
#include "commands/battle/booster_commands.h"
#include "commands/rules/feature.h"
#include "common/texts/number_text.h"
#include "content/requirements/requirement_manager.h"
#include "content/templates/components.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "player/random_manager.h"
#include "player/saved_names.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/game_state.h"
#include "runtime/logging/stats.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "shop/subscription/subscription_signup_flow.h"
#include "ui/rewards/fly_up_text.h"
#include "ui/texts/format.h"
#include "ui/tutorial/ux_script_manager.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const QmlType<ActivateBoosterDialog> baseRegistered;
static const QmlType<ActivateCoinBoosterDialog> coinsRegistered;
static const QmlType<ActivateTowerBoosterDialog> towersRegistered;
static const QmlType<ActivateAutoMergeBoosterDialog> autoMergeRegistered;
static const QmlType<WaveFailedDialog> waveFailedRegistered;

bool IsWorthOffering(schema::Booster booster) {
    const Player& player = *GameState::Player;
    // A full purse rules out the coin booster alone; the tower booster is judged by the next line
    // only.
    if (booster == schema::BoosterCoins && player.HasFullPurse()) return false;
    return player.CanActiveBooster(booster) && !player.IsBoosterActive(booster);
}

// While a UX script runs the booster costs no video, so Activate skips it and SetupOfferUI hides
// the icon.
static bool IsFreeGrant() { return UXScriptManager::IsScriptRunning(); }

// Reads the first grant alone; an empty list gives 0.
static std::int32_t GetBoosterChainGems() {
    const auto& grants = ComponentsOf(*GameState::Player, KnownETs::BoosterChainGrant).grant_list().grants();
    return grants.empty() ? 0 : grants[0].grant_amount();
}

// Searches depth first and returns the amount of the first wave requirement it meets, which need
// not be the smallest. A requirement of another kind counts only through its children, and an
// empty list ends the recursion without a value.
static std::optional<std::int32_t> RecursiveFindWaveNumberRequirement(const RequirementList& requirements) {
    for (const schema::Requirement& requirement : requirements) {
        if (requirement.requirement_type() == schema::WaveNumberRequirement ||
            requirement.requirement_type() == schema::WaveReachedRequirement)
            return requirement.check_amount();
        // This tests the optional and not the number, so a wave of 0 would still count as found.
        if (const auto wave = RecursiveFindWaveNumberRequirement(requirement.sub_requirements())) return wave;
    }
    return {};
}

// --- The dialog of each booster

QCoro::Task<> ActivateCoinBoosterDialog::Display(bool waveLost) {
    return ShowDialog<ActivateCoinBoosterDialog>(
        "UI/GameScene/ActivateCoinsBoosterDialog",
        Params{schema::BoosterCoins, waveLost, Player::BoosterChainAmt});
}

QCoro::Task<> ActivateTowerBoosterDialog::Display(bool waveLost) {
    return ShowDialog<ActivateTowerBoosterDialog>(
        "UI/GameScene/ActivateTowersBoosterDialog",
        Params{schema::BoosterTowers, waveLost, Player::BoosterChainAmt});
}

QCoro::Task<> ActivateAutoMergeBoosterDialog::Display() {
    // fullChain keeps its default. The two lambdas are what lets this dialog be switched off:
    // IsSwitchedOff is false for params without getPref.
    return ShowDialog<ActivateAutoMergeBoosterDialog>(
        "UI/GameScene/ActivateAutoMergeBoosterDialog",
        Params{.booster = schema::BoosterAutoMerge,
               .featureEtid = KnownETs::AutoMergeFeature,
               .getPref = [] { return ServiceLocator::Preferences->AutoMergeEnabled(); },
               .setPref = [](bool isOn) { ServiceLocator::Preferences->SetAutoMergeEnabled(isOn); }});
}

// --- What they share

// A text that has a form for whole hours and one for minutes.
static QString TextFor(double seconds, const std::string& key) {
    // 7200 s leaves no remainder, so the plain key gets hours = 2. 5400 s leaves 1800, so the
    // "_minutes" key gets minutes = 90; its hours would round from 1.5 to 2, so a "_minutes" text
    // can't rely on them.
    return QLoc::alize(std::fmod(seconds, 3600) == 0 ? key : key + "_minutes",
                       {{"hours", GroupedText(std::llround(seconds / 3600))},
                        {"minutes", GroupedText(std::llround(seconds / 60))}});
}

void ActivateBoosterDialog::Show(const Params& params) {
    // Stored before KeepFresh is set up, because SetupUI and its branches read everything from
    // params_.
    params_ = params;
    fromWaveLost_ = params.fromWaveLost;
    KeepFresh([this] { SetupUI(); }, 100ms);
}

void ActivateBoosterDialog::SetupUI() {
    const Player& player = *GameState::Player;
    const bool isSubscriber = player.IsSubscriptionActive();
    // A subscription overrides the gate, and Feature::IsUnlocked is asked only about a real
    // feature id.
    const bool isLocked =
        !isSubscriber && params_.featureEtid != -1 && !Feature::IsUnlocked(params_.featureEtid);
    showsChainRewards_ = !isSubscriber && !isLocked;
    // fullChain is a double, so the fraction survives: a counter of 3 out of 9 fills a third of
    // the bar.
    chainFill_ = player.GetCounterValue(SavedCounters::BoosterChain) / params_.fullChain;
    chainGems_ = GetBoosterChainGems();
    // Set before the branches below, as SetupOfferUI picks its texts by it. A running booster
    // whose effect is switched off on the device counts as inactive.
    isActive_ = !isLocked && !IsSwitchedOff() && player.IsBoosterActive(params_.booster);
    showsSubscribeButton_ = SubscriptionSignupFlow::IsOffered();
    // Only the locked and the subscriber branch fill this, so a text from an earlier pass has to
    // go first.
    bottomText_.clear();

    // The order decides: a lock hides the device switch, and the switch comes before the
    // subscription, so that a subscriber who turned the effect off still gets the button to turn
    // it on.
    if (isLocked) {
        SetupLockedUI();
    } else if (IsSwitchedOff()) {
        SetupDisabledUI();
    } else if (isSubscriber) {
        timerText_ = QLoc::alize("activate_booster_active");
        bottomText_ = QLoc::alize("activate_booster_unlocked_for_subs");
    } else {
        SetupOfferUI();
    }
}

void ActivateBoosterDialog::SetupLockedUI() {
    // Without a wave among the unlock requirements, the text names the subscription instead.
    const auto wave = RecursiveFindWaveNumberRequirement(
        ComponentsOf(*GameState::Player, params_.featureEtid).feature().requirements().unlock());
    timerText_ = QLoc::alize("activate_booster_locked");
    bottomText_ = wave ? QLoc::alize("activate_booster_unlocks_at_wave", {{"wave", std::to_string(*wave)}})
                       : QLoc::alize("activate_booster_unlocked_for_subs");
}

void ActivateBoosterDialog::SetupDisabledUI() {
    timerText_ = QLoc::alize("activate_booster_disabled");
    activateText_ = QLoc::alize("activate_booster_enable_pref");
    // The button only flips the preference here, so neither room for another stack nor a video
    // matters.
    canActivate_ = true;
    showsSubscribeButton_ = showsVideoIcon_ = false;
}

void ActivateBoosterDialog::SetupOfferUI() {
    const Player& player = *GameState::Player;
    const double duration = player.GetBoosterDuration(params_.booster);  // seconds
    const TimeSpan remaining = player.GetBoosterRemainingDuration(params_.booster);
    canActivate_ = player.CanActiveBooster(params_.booster);
    showsVideoIcon_ = !IsFreeGrant();
    timerText_ = isActive_ ? Format::Clock(remaining) : QLoc::alize("activate_booster_activate");

    if (canActivate_) {
        activateText_ =
            TextFor(duration, isActive_ ? "activate_booster_add_time" : "activate_booster_activate_button");
    } else {
        // At the limit, the time left modulo the length of one stack tells when the next stack
        // runs out. With stacks of 7200 s and 30000 s left, that is 1200 s, or 20 minutes.
        const TimeSpan untilFreeStack = FromSeconds(std::fmod(ToSeconds(remaining), duration));
        // Below one hour the first three characters are cut, which relies on Clock starting with
        // two hour digits and a separator.
        const QString time = Format::Clock(untilFreeStack).mid(untilFreeStack < 1h ? 3 : 0);
        activateText_ = QLoc::alize("activate_booster_max_time", {{"time", time.toStdString()}});
    }
}

void ActivateBoosterDialog::OnActivateClicked() {
    if (IsSwitchedOff()) params_.setPref(true);
    else Activate();
}

void ActivateBoosterDialog::OnSubscribeClicked() {
    Close();
    TaskExtensions::WrapErrors(SubscriptionSignupFlow::Begin());
}

ScreenTask ActivateBoosterDialog::Activate() {
    const Player& player = *GameState::Player;
    const schema::Booster booster = params_.booster;
    // This local lives until the coroutine ends, so the action spans every co_await below.
    const Action action = BeginAction();
    if (!action || !player.CanActiveBooster(booster)) co_return;
    const std::string name = ActivateBoosterCommand::GetBoosterName(booster);
    if (!IsFreeGrant() && !co_await WatchVideo(name, Stats::PhylumActivateBooster, name, 1)) co_return;
    // The player can change while the video plays, so the earlier check no longer counts.
    if (!player.CanActiveBooster(booster)) co_return;

    // Worked out before the command, with the + 1 standing for the activation about to happen: in
    // a chain of 9, a counter of 8 completes it. Auto-merge never completes the chain.
    const bool isChainComplete =
        booster != schema::BoosterAutoMerge &&
        player.GetCounterValue(SavedCounters::BoosterChain) + 1 >= Player::BoosterChainAmt;
    co_await PlayerCommand::Enqueue(ActivateBoosterCommand::Create(booster));
    // The booster is already requested by now; the gems, the refresh and the sound wait until the
    // video is gone.
    co_await SpawnRewardedVideo::Closed();
    if (isChainComplete)
        TaskExtensions::WrapErrors(FlyUpText::Play(*player.GetEntityTemplateById(KnownETs::PremiumCurrency),
                                                   GetBoosterChainGems(), 250ms));
    // Refreshes at once instead of at the next timed pass, and announces it by hand. OnActivated
    // comes last because an override may close the dialog.
    SetupUI();
    emit changed();
    ServiceLocator::Sound->PlayClip("BoosterActivated");
    OnActivated();
}

// --- After a lost wave

QCoro::Task<> WaveFailedDialog::Display() {
    return ShowDialog<WaveFailedDialog>("UI/GameScene/WaveFailedDialog");
}

void WaveFailedDialog::Show() {
    Player& player = *GameState::Player;
    std::vector candidates{schema::BoosterCoins, schema::BoosterTowers};
    // Both can drop out, so the list is checked before the roll needs a valid index.
    std::erase_if(candidates, [](schema::Booster booster) { return !IsWorthOffering(booster); });
    if (candidates.empty()) return;
    // The upper bound is excluded, so the roll stays within the list; with one candidate it can
    // only be 0.
    const schema::Booster booster = candidates[player.Random().RollExclusive(0, std::ssize(candidates))];
    // Activate reads the drawn booster back from this flag, so the two flags must stay opposites.
    offersCoinBooster_ = booster == schema::BoosterCoins;
    offersTowerBooster_ = !offersCoinBooster_;
    activateText_ = TextFor(player.GetBoosterDuration(booster), "activate_booster_activate_button");
}

ScreenTask WaveFailedDialog::Activate() {
    const Action action = BeginAction();
    if (!action) co_return;
    const schema::Booster booster = offersCoinBooster_ ? schema::BoosterCoins : schema::BoosterTowers;
    const std::string name = ActivateBoosterCommand::GetBoosterName(booster);
    if (!co_await WatchVideo(name, Stats::PhylumWaveFailedDialog, name, 1)) co_return;
    // Checked after the video, since the room for a stack may be gone by then; the dialog closes
    // either way.
    if (GameState::Player->CanActiveBooster(booster))
        co_await PlayerCommand::Enqueue(ActivateBoosterCommand::Create(booster));
    co_await SpawnRewardedVideo::Closed();
    Close();
    ServiceLocator::Sound->PlayClip("BoosterActivated");
}

}

#include "moc_booster_dialogs.cpp"
