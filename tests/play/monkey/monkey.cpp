/*
 * Plays the game at random from a seed: each step draws one weighted deed, which touches the
 * screen or changes the world around the game, and lets frames pass. Each frame that Pass() steps
 * ends in Check(), which holds logged errors against the faults that last or still echo, and lets
 * the watchers of towers, payments, gates and loading screens compare what they remember. Step and
 * frame counters are shared state: steps decide when faults end, frames how long their echoes go
 * on. Deeds that close or kill the game lift the finger before it goes and apply the faults again
 * after the next launch. A standard exception leaves Play() with the seed and the last noted steps
 * added.
 */
#include "play/monkey/monkey.h"

#include <QRegularExpression>
#include <algorithm>
#include <cmath>
#include <iostream>
#include <numeric>
#include <tuple>

#include "ads/display/ad_presenters.h"
#include "ads/rewarded_play/rewarded_play_manager.h"
#include "commands/battle/tower_commands.h"
#include "commands/battle/wave_commands.h"
#include "commands/economy/purchase_commands.h"
#include "commands/economy/resource_commands.h"
#include "common/texts/qt_text.h"
#include "content/experiments/experiment_names.h"
#include "content/templates/known_ets.h"
#include "core/main_game.h"
#include "platform/addresses/desktop_address_opener.h"
#include "platform/ads/desktop_ad_mediation.h"
#include "platform/consent/desktop_consent_platform.h"
#include "platform/pictures/desktop_pictures.h"
#include "platform/push/desktop_push_messaging.h"
#include "platform/store/desktop_purchase_service.h"
#include "play/monkey/faults.h"
#include "play/monkey/second_device.h"
#include "play/played_game.h"
#include "play/quiet_adverts.h"
#include "play/screen_tour.h"
#include "player/features/progressive_ltv_bar.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "prompts/village_greeting.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "runtime/network/http_request_manager.h"
#include "runtime/resources.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "schema/content/stage.pb.h"
#include "schema/player/player.pb.h"
#include "simulation/game_loop_manager.h"
#include "simulation/state/game_loop_state.h"
#include "social/event_scores.h"
#include "ui/error_watch.h"
#include "ui/tutorial/ux_script_manager.h"
#include "ui/ui_manager.h"
#include "ui/widgets/game_button.h"

namespace Zedoza::Game {

namespace {

using Permission = DesktopPushMessaging::Permission;

constexpr double Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;  // seconds
constexpr int FramesASecond = 60;

// The experiments that change what a player meets.
const std::pair<std::string_view, std::vector<int>> Variants[] = {
    {ExperimentNames::RewardedApp, {0, 1, 1}},
    {ExperimentNames::OfferWall, {0, 1, 1}},
    {ExperimentNames::AppOpenAds, {0, 1, 2, 3, 4}},
    {ExperimentNames::MRecAds, {0, 1}},
    {ExperimentNames::TWAddBanner, {0, 1}},
    {ExperimentNames::InitialSubscriptionOffer, {1, 5, 6, 9, 10}},
    {ExperimentNames::SecondOfferSubscription, {0, 1}},
    {ExperimentNames::InterstitialFrequencyTW2, {0, 1, 2}},
    {ExperimentNames::OptimizeVideoAdsCPM, {0, 1}},
    {ExperimentNames::ConsentManagementPlatform, {0, 1}},
    {ExperimentNames::DailyBonusRvLadder, {0, 1}},
    {ExperimentNames::AutoAutoMerge, {0, 1}}};

// Looked up by what stands before the first space in a target's name. A field without an entry
// gets a plain default text.
const std::map<std::string, std::string> AptTexts = {{"DeleteAccountDialog", "delete"},
                                                     {"PromotionCodeEntryDialog", "WELCOME"},
                                                     {"RewardedAppCashoutDialog", "ann@example.org"}};
// Texts that tend to upset parsers, markup, placeholders and layout. The number is one below the
// least 32-bit integer, and the last text is one unbreakable line of 300 wide letters.
const std::string OddTexts[] = {"",
                                "   ",
                                "a",
                                "-2147483649",
                                "<b>bold</b><img src='x'>",
                                "%1 %s {name} {0",
                                "'; DROP TABLE teams; --",
                                "../\\\"",
                                "Сова 🦉 بومة",
                                std::string(300, 'W')};

// Empty when no script runs, and callers use just that to tell whether a lesson is on.
std::string Lesson() {
    if (!UXScriptManager::IsScriptRunning()) return "";
    return GameState::Player->GetEntityTemplateName(
        ServiceLocator::UXScripts->ActiveScript()->entity_template_id());
}

void LoadDice(Player& player, std::uint32_t seed) {
    // The result lies between 1 and 1,000,000, so a seed of 0 gives 1. The generator's saved state
    // is cleared as well, or it would stay beside a seed that it doesn't stem from.
    player.Record().set_global_rng_seed(seed % 1'000'000 + 1);
    player.Record().clear_rng_state();
}

}

// The role follows from seed % 3, and whether Begin() picks a latency from seed % 2, so six seeds
// in a row meet each pairing once.
Monkey::Monkey(PlayedGame& closedGame, ErrorWatch& errors, std::uint32_t seed)
    : game_(closedGame), errors_(errors), seed_(seed), role_(Role(seed % 3)), dice_(seed) {}

// The latency is static and outlives the monkey; left set, it would slow the replies of whatever
// runs next.
Monkey::~Monkey() { HttpRequestManager::AddedLatency = {}; }

void Monkey::Play(int steps) try {
    // Steps count on over several calls: one that starts at step 100 with 50 steps ends at 150.
    // The setup is skipped once a player is equipped, which is also how Join() takes over a game
    // as it stands.
    if (!equippedPlayer_) Begin();
    for (const int last = step_ + steps; step_ < last;) Act();
    GoHome();
} catch (const std::exception& error) {
    throw std::runtime_error(std::accumulate(lastSteps_.begin(), lastSteps_.end(),
                                             Text(error.what(), "\nSeed ", seed_, ", last steps:\n")));
}

void Monkey::Join(int steps) {
    for (const char* words : EverydayErrors()) errors_.AllowError(words);
    equippedPlayer_ = game_.ActivePlayer().Id();
    Play(steps);
    BePaid();
}

void Monkey::Begin() {
    for (const char* words : EverydayErrors()) errors_.AllowError(words);
    // Builds one JSON object such as {"a": {"intVal": 1}, "b": {"intVal": 0}}. A variant listed
    // twice is drawn twice as often, so {0, 1, 1} gives 1 in two of three games.
    for (const auto& [name, variants] : Variants)
        remoteConfig_ +=
            Text(remoteConfig_.empty() ? "" : ", ", '"', name, R"(": {"intVal": )", Pick(variants), "}");
    remoteConfig_ = Text("{", remoteConfig_, "}");
    Note(Text("seed ", seed_, " begins with ", remoteConfig_));
    game_.PlaysTutorials = role_ == Role::Learner;
    DesktopForm<DesktopPushMessaging>().PlayersPermission =
        Pick({Permission::Granted, Permission::WillBeGranted, Permission::WillBeDenied});
    if (role_ == Role::Leader) {
        Note("as a team's leader, in every contest");
        game_.Given([this](Player& player) { LoadDice(player, seed_); });
        const ScreenTour madeAVeteran(game_);
    }
    if (seed_ % 2 == 0) usualLatency_ = std::chrono::milliseconds(Pick({50, 200, 600}));
    Note(Text("replies take ", usualLatency_.count(), " ms"));
    // Reads the configuration and the usual latency, so it has to follow both, and comes before
    // Equip() so that the first player already meets them.
    ApplyFaults();

    QImage picture(300, 200, QImage::Format_RGB32);
    picture.fill(Qt::darkGreen);
    picture.save(pictures_.filePath("moss.png"));
    DesktopForm<DesktopFilePicker>().Folder = pictures_.path();
    Equip();
}

// A learner goes on from where it was.
void Monkey::Equip() {
    if (role_ != Role::Learner) wave_ = Pick({51, 54, 55, 60, 64, 65, 70, 78});
    else if (wave_ == 0) wave_ = Pick({1, 1, 6, 11, 18});
    else wave_ = std::min(wave_ + 1 + Roll(2 + wave_ / 4), 55);
    Note(Text("a player at wave ", wave_));
    LiftFinger();
    KeepAdvertsQuiet();
    game_.Given([this](Player& player) {
        LoadDice(player, seed_);
        if (wave_ > 1) Endow(player);
    });
    if (role_ != Role::Learner) ChooseTowers();
    equippedPlayer_ = game_.ActivePlayer().Id();
    // What these remember belongs to the save just replaced and would otherwise be compared with
    // the new one.
    towers_.Forget();
    ledger_.Forget();
    gates_.Forget();

    VillageGreeting::IsSilent = false;
    DesktopForm<DesktopAdMediation>().Unanswered.clear();
    DesktopForm<DesktopConsentPlatform>().Answer.reset();
    AllowPrompts();
}

void Monkey::Endow(Player& player) {
    const auto grant = [&](std::int32_t goods, double amount) {
        player.GrantResource(goods, amount, GameTime::Now(), GrantContextType::Admin);
    };
    player.ProgressWaves(wave_);
    grant(KnownETs::PremiumCurrency, Pick({300.0, 5e3, 5e4}));
    grant(KnownETs::UpgradeCurrency, 5e3);
    for (const char* cards : {"e_card_acorn_popper", "e_card_merge_board_slot"})
        grant(player.GetEntityTemplateByNameThisIsExpensive(cards)->entity_template_id(), 20);
    if (OneIn(4)) player.ClearPlacedTowers();  // so that waves are lost
    else grant(KnownETs::Coins, 1e15);
}

// Some like the very one that an update will take away.
void Monkey::ChooseTowers() {
    Player& player = game_.ActivePlayer();
    for (const schema::EntityTemplate* tower : player.GetEntityTemplatesByTag(schema::Tower)) {
        if (OneIn(2)) continue;
        const std::int32_t etid = tower->entity_template_id();
        // Unlocked before the command is queued, so that the command finds the tower owned. The
        // command names it by its class and its index there, not by its template.
        player.UnlockItem(etid);
        PlayerCommand::Enqueue(SetActiveTowerCommand::Create(tower->components().tower().tower_class(),
                                                             player.GetTowerIndexInClass(etid)));
    }
}

void Monkey::Act() {
    // clang-format off
    static constexpr std::pair<void (Monkey::*)(), int> Deeds[] = {  // in a thousand
        {&Monkey::TouchSomething, 800},    {&Monkey::TouchAnywhere, 20},      {&Monkey::Swipe, 20},
        {&Monkey::PressBack, 35},          {&Monkey::Linger, 20},             {&Monkey::Fight, 7},
        {&Monkey::GoHome, 7},              {&Monkey::VisitVillage, 8},        {&Monkey::Leave, 12},
        {&Monkey::Restart, 4},             {&Monkey::AdvanceDeviceDate, 2},   {&Monkey::InjectFault, 22},
        {&Monkey::CancelSubscriptions, 3}, {&Monkey::FinishOffers, 5},        {&Monkey::ScoreInEvents, 3},
        {&Monkey::LeapAhead, 2},           {&Monkey::Kill, 4},                {&Monkey::TakeOtherDevice, 4},
        {&Monkey::LoseWave, 4},            {&Monkey::Travel, 3},              {&Monkey::BeginAnew, 2},
        {&Monkey::PlayOnBothDevices, 3},   {&Monkey::BePaid, 4},              {&Monkey::UpdateContent, 2},
        {&Monkey::ChangeTimeZone, 2},      {&Monkey::SpendHammers, 2}};
    // clang-format on
    ++step_;
    // Comes before the deed, so that a fault due at this step no longer touches it.
    EndFaults(step_);
    // A learner so fights at steps 30, 90 and 150 and leaps ahead at 60, 120 and 180, each time on
    // top of the deed drawn below.
    if (role_ == Role::Learner && step_ % 60 == 30) Fight();  // most lessons wait for a few kills
    if (role_ == Role::Learner && step_ % 60 == 0) LeapAhead();
    // The roll is worn down along the table: 830 less 800 leaves 30, less 20 leaves 10, and the
    // next 20 takes it below zero, so the monkey swipes. The shares add up to 1000; a new deed has
    // to take its share from another, as with a smaller total some steps would do nothing.
    for (int roll = Roll(1000); const auto& [deed, share] : Deeds) {
        if ((roll -= share) >= 0) continue;
        (this->*deed)();
        break;
    }
    // Some deeds, such as cancelling subscriptions, let no frame pass and would otherwise go
    // unchecked until the next one.
    Check();
    // Asking clears the mark, and it is asked before the dice are thrown, so a payment that is
    // spared now isn't drawn for again.
    if (ledger_.TakeNewPayment() && OneIn(3)) Kill();  // the moment at which most can be lost
}

// --- Deeds

void Monkey::TouchSomething() {
    const Glance glance = Look();
    if (glance.fingertip && OneIn(4)) return FollowHand();
    if (glance.hasBoard && OneIn(3)) return TouchBoard();
    const Target* target = Choose(glance.targets);
    if (!target) return Pass(1);
    Touch(*target);
    // Before the next frame no reply has come, and whatever the touch began is still waiting.
    if (OneIn(8)) return (this->*Pick({&Monkey::PressBack, &Monkey::PressBack, &Monkey::TouchSomething}))();
    Pass(Pick({0.0, 0.1, 0.4, 0.4, 0.4, 1.0}));
    if (OneIn(6)) return;
    // Between two screens there may be nothing to see. Up to ten waits of 0.2 s let the next one
    // appear, so that leadsTo_ mostly learns the screen behind the touch and not the gap.
    for (int turn = 0; turn < 10 && Look().screen == "nothing"; ++turn) Pass(0.2);
    // Uses only names, which the glance holds itself; the touched item may be gone by now.
    if (const std::string screen = Look().screen; screen != glance.screen)
        leadsTo_[target->name].insert(screen);
}

void Monkey::TouchAnywhere() {
    const QPoint point = Anywhere();
    Note(Text("tap ", point.x(), ",", point.y(), " on ", Look().screen));
    Tap(point);
    Pass(0.1);
}

void Monkey::Swipe() {
    // Drawn in its own statement, because C++ leaves the order of arguments open and a seed should
    // give the same points with any compiler.
    const QPoint from = Anywhere();
    Drag(from, Anywhere());
}

void Monkey::PressBack() {
    const std::string screen = Look().screen;
    Note(Text("back key on ", screen));
    // In a lesson or a video ad the key isn't expected to close the loading screen, so no deadline
    // starts. Otherwise it must start before the press, while the screen that is to go can still
    // be found.
    const bool isIgnored = !Lesson().empty() || IsVideoAdRunning();
    if (screen.ends_with("LoadingScreen") && !isIgnored) loading_.ExpectToLeave();
    game_.PressBack();
    Pass(Pick({0.0, 0.4}));
}

void Monkey::Linger() {
    const double seconds = Look().hasBoard ? Pick({2, 10, 30}) : Pick({1, 2, 6});
    Note(Text("wait ", seconds, " s"));
    Pass(seconds);
}

// Long enough for bags to fall and waves to end.
void Monkey::Fight() {
    GoHome();
    Note("fight");
    // About a minute of game time, cut short as soon as something covers or pauses the battle;
    // that is left for the next deed to deal with.
    for (int seconds = 0; seconds < 60; ++seconds) {
        const Glance glance = Look();
        if (!IsInBattle(glance)) return;
        if (!game_.State().adBagInfos.empty()) TouchBoard();
        LetWaveRun();
    }
}

void Monkey::LetWaveRun() {
    game_.Look();  // the lost wave's offer of help may just be coming
    if (game_.IsOnScreen("waveContinueButton")) game_.TapContinueButton();
    Pass(1);
}

// Half of the game lies behind this one door.
void Monkey::VisitVillage() {
    GoHome();
    Note("visit the village");
    if (game_.IsOnScreen("villageButton")) game_.Tap("villageButton");
    Pass(1);
}

void Monkey::Leave() {
    const double seconds =
        Pick({1.0, 30.0, 3 * Minute, 10 * Minute, 20 * Minute, 5 * Hour, Day, 3 * Day, 8 * Day, 40 * Day});
    const bool isAsleep = OneIn(3);
    Note(Text(isAsleep ? "sleep " : "leave for ", seconds, " s"));
    if (isAsleep) game_.SleepFor(seconds);
    else game_.LeaveFor(seconds);
    PassLoading();
}

void Monkey::Restart() {
    if (OneIn(2)) {
        Note("restart");
        game_.Game().Restart();
    } else {
        Note("quit and open");
        LiftFinger();
        game_.Close();
        OpenLater();
    }
    PassLoading();
}

void Monkey::Kill() {
    Note("kill and open");
    LiftFinger();
    game_.Kill();
    // A kill may lose the last seconds, so the watchers are told before the next launch; the
    // frames of its loading already compare the save that it takes. An orderly close in Restart()
    // gets no such leave.
    towers_.Forget();
    gates_.Forget();
    ledger_.ExpectRollback();
    OpenLater();
    PassLoading();
}

void Monkey::TakeOtherDevice() {
    if (SecondDevice::IsThis()) return;
    if (GameState::Player) playerElsewhere_ = GameState::Player->Id();
    const bool isKilled = OneIn(3);
    Note(isKilled ? "kill it and take the other device" : "take the other device");
    LiftFinger();
    if (isKilled) game_.Kill();
    else Pass(5);  // until a slow line has taken along what is under way
    HttpRequestManager::AddedLatency = {};  // it waits for frames, of which a closing game has no more
    game_.ChangeDevice();
    towers_.Forget();
    gates_.Forget();
    // The ledger counts on the cloud having everything only if the game had time to send it and
    // nothing hindered it: not after a kill, nor while any fault lasts or echoes.
    ledger_.ChangeDevice(!isKilled && !IsExplained([](const Fault&) { return true; }));
    OpenLater();
    PassLoading();
}

// A process holds one game, so the second device is another process. This one stands still meanwhile, and
// then goes on with what it knew. Then each save has a payment that the other lacks, and one save is kept.
void Monkey::PlayOnBothDevices() {
    if (SecondDevice::IsThis() || !game_.Game().IsLoaded()) return;
    const std::int64_t player = game_.ActivePlayer().Id();
    if (playerElsewhere_ && playerElsewhere_ != player) return;  // the account that it knows was deleted
    playerElsewhere_ = player;
    EndFaults(std::numeric_limits<int>::max());
    Note("play on the other device as well");
    // The step is added so that a later visit plays other moves than an earlier one, while the
    // same seed still repeats the whole run.
    const auto payments = SecondDevice::Play(game_, seed_ + step_);
    if (!payments) return Restart();  // to hear that the account is gone; until then every service refuses it
    // All three must be told before BePaid(), whose frames already run the checks.
    ledger_.NoteOnOtherDevice(*payments);
    ledger_.ExpectEitherSave();
    towers_.ExpectEitherSave();
    BePaid();
    if (!OneIn(3)) TakeOtherDevice();
}

void Monkey::OpenLater() {
    game_.PassTime(FromSeconds(Pick({1.0, Hour, Day})));
    game_.Launch();
    // Also puts back the latency that TakeOtherDevice() has set to zero for the closing.
    ApplyFaults();
}

// To and fro, since the new one may also be withdrawn.
void Monkey::UpdateContent() {
    if (SecondDevice::IsThis()) return;
    // The exchange empties nextRelease_ and tells whether one was there. The first update
    // therefore makes a new release, the second drops it for the old content, and the third makes
    // another.
    const bool isNew = !std::exchange(nextRelease_, {});
    if (isNew) nextRelease_.emplace();
    Note(isNew ? "quit, and open with the next release's content" : "quit, and open with the old content");
    LiftFinger();
    game_.Close();
    ledger_.ExpectUpdate();
    game_.Content = isNew ? nextRelease_->Folder() : ProgramFolder() / "../content";
    OpenLater();
    PassLoading();
}

// As a gift code does that the service has accepted.
void Monkey::BePaid() {
    if (!game_.Game().IsLoaded()) return;
    // The frame makes the code new: Pass() below moves it on, so two codes of one monkey differ
    // and each counts as a payment of its own.
    const std::string code = Text("MOTHS-", seed_, "-", frame_);
    Note(Text("redeem ", code));
    PlayerCommand::Enqueue(ApplyTrustedPromotionCodeCommand::Create(code, {}, false));
    Pass(0.1);
}

// As for another card, so that what a lesson points at can't be paid any more.
void Monkey::SpendHammers() {
    if (!game_.Game().IsLoaded()) return;
    const std::int32_t held =
        game_.ActivePlayer().GetResourceValue(KnownETs::UpgradeCurrency, GameTime::Now(), true);
    Note("spend all hammers");
    PlayerCommand::Enqueue(GrantResourceCommand::Create(KnownETs::UpgradeCurrency, -held, "monkey"));
    Pass(0.1);
}

void Monkey::ChangeTimeZone() {
    // In this POSIX notation the offset counts westward: JST-9 is nine hours ahead of UTC, and
    // <-11>11 eleven behind. One zone has daylight saving, and one is off the full hour.
    const char* zone = Pick({"UTC0", "JST-9", "PST8PDT,M3.2.0,M11.1.0", "<+1345>-13:45", "<-11>11"});
    Note(Text("fly to where the clocks go by ", zone));
    zone_.MoveTo(zone);
    Pass(0);
}

void Monkey::AdvanceDeviceDate() {
    const double seconds = Pick({Hour, Day, 400 * Day});
    Note(Text("put the device's date ahead by ", seconds, " s"));
    game_.Clock().SetDate(game_.Clock().UtcNow() + FromSeconds(seconds));
    Pass(0);
}

void Monkey::InjectFault() {
    const Fault& fault = AllFaults()[Roll(std::ssize(AllFaults()))];
    Note(Text("from now on ", fault.name));
    // Injected at step 100, a fault ends at one of the steps 102 to 126, so at least one whole
    // deed meets it. Drawn again while it lasts, it gets a new end, which may be earlier. The key
    // is the address in AllFaults(), so that list must stay in place.
    faultsUntil_[&fault] = step_ + 2 + Roll(25);
    ApplyFaults();
}

void Monkey::CancelSubscriptions() {
    Note("cancel the subscriptions");
    DesktopForm<DesktopPurchaseService>().CancelSubscriptions();
}

// In rewarded play, where the service hears of it first.
void Monkey::FinishOffers() {
    const auto rewarded = ServiceLocator::RewardedPlay;
    if (!rewarded || !rewarded->InitSuccess() || !game_.Game().IsLoaded()) return;
    if (OneIn(3)) {
        Note("earn by bars, of which one is nearly full");
        TaskExtensions::WrapErrors(rewarded->DevSetExperimentOverrides({{"progressive_ltv", 1}}));
        DEBUG_IncrementProgressiveLtvBarNearlyFull(game_.ActivePlayer(), GameTime::Now());
    } else {
        Note("finish some offers");
        for (const auto* offer : rewarded->GetOpenOffers())
            if (!OneIn(3)) TaskExtensions::WrapErrors(rewarded->DevMarkOfferCompleted(offer->OfferId));
    }
    Pass(0.1);
}

// More than the waves of so short a game bring.
void Monkey::ScoreInEvents() {
    if (role_ == Role::Learner || !game_.Game().IsLoaded()) return;
    Note("score in the events");
    // Inside this method the bare name would find the method itself; the namespace leads to the
    // free function.
    TaskExtensions::WrapErrors(Game::ScoreInEvents(Pick({1, 100, 1000})));
    Pass(0.1);
}

void Monkey::LeapAhead() {
    // The way out is sought though the player is about to be replaced, so that the screen it
    // stands on is tried for an exit too.
    FindWayOut(Keys::WithBack);
    Equip();
}

void Monkey::LoseWave() {
    GoHome();
    Note("lose a wave");
    PlayerCommand::Enqueue(WaveLostCommand::Create());
    Pass(1);
}

void Monkey::Travel() {
    GoHome();
    Note("travel");
    FollowPath({"mapButton", "worldButton"});
    if (!game_.IsOnScreen("stages")) return;
    QQuickItem* stage = game_.Row("stages", Roll(game_.CountRows("stages")));
    if (const auto middle = game_.Aim(*stage)) Tap(*middle);
    Pass(2);
}

void Monkey::BeginAnew() {
    GoHome();
    Note("begin anew by a prestige");
    FollowPath({"towerMenuButton", "prestigeButton", "prestigeSelectButton", "prestigeSelectButton"});
}

void Monkey::FollowPath(std::initializer_list<const char*> buttons) {
    // Stops without a word at the first button that is missing or can't be aimed at. A caller that
    // needs the end of the path has to look for it, as Travel() does with the stages.
    for (const char* button : buttons) {
        QQuickItem* item = game_.IsOnScreen(button) ? game_.Find(button) : nullptr;
        const auto middle = item ? game_.Aim(*item) : std::nullopt;
        if (!middle) return;
        Tap(*middle);
        Pass(0.5);
    }
}

void Monkey::GoHome() {
    Pass(0);
    FindWayOut(Pick({Keys::WithBack, Keys::TouchAlone}));
    Pass(0.1);
    if (IsInBattle(Look())) TowerCensus::FindAllOnBoard(game_.State());
    gates_.Count();
    // The account may have changed on the way, for example by being deleted. The new player then
    // gets a wave and goods as the first one did.
    if (game_.ActivePlayer().Id() != equippedPlayer_) Equip();
}

// --- The way out

bool Monkey::IsInBattle(const Glance& glance) const {
    // A board in sight is not enough: while a lesson runs or the game is paused, FindWayOut() has
    // to go on. The services are asked only after IsLoaded() has held.
    return glance.hasBoard && glance.screen == "GameScene" && game_.Game().IsLoaded() &&
           !ServiceLocator::UI->IsLoadingScene() && !ServiceLocator::GameLoopManager->IsGamePaused() &&
           !UXScriptManager::IsScriptRunning();
}

// Mostly by a lesson's hand or by what looks like a way out, else by anything.
void Monkey::FindWayOut(Keys keys) {
    constexpr int Patience = 150;  // tries
    // Matched against what follows the first space of a target's name, so "ShopDialog closeButton"
    // is an exit by its "close", whatever its screen is called.
    static const QRegularExpression exit(
        "^(close|cancel|battle|(tutorial)?continue|forward|collect|panic|ok)",
        QRegularExpression::CaseInsensitiveOption);
    Note(Text("look for the battle", keys == Keys::TouchAlone ? " without the back key" : ""));
    EndFaults(std::numeric_limits<int>::max());
    LiftFinger();
    for (int turn = 0; turn < Patience; ++turn) {
        const Glance glance = Look();
        if (IsInBattle(glance)) return;
        std::vector<Target> exits;
        std::ranges::copy_if(glance.targets, std::back_inserter(exits), [](const Target& target) {
            return ToQt(target.name).section(' ', 1).contains(exit);
        });
        if (glance.fingertip && OneIn(2)) FollowHand();
        else if (glance.hasBoard) LetWaveRun();  // a lesson whose hand has nothing to show ends with it
        else if (keys == Keys::WithBack && turn < 30 && !OneIn(3)) PressBack();  // some screens ignore it
        else if (!glance.targets.empty()) Touch(Pick(exits.empty() || OneIn(5) ? glance.targets : exits));
        Pass(0.6);
    }
    throw std::runtime_error(Text("No way leads from ", Look().screen, " to a running battle",
                                  Lesson().empty() ? "" : ", in the lesson ", Lesson()));
}

// --- Eyes and fingers

Glance Monkey::Look() {
    game_.Look();  // whatever has just appeared changes what can be touched
    Glance glance(game_);
    reached_.insert(glance.screen);
    if (!Lesson().empty() && lessons_.insert(Lesson()).second) Note(Text("meet ", Lesson()));
    // An account's deletion takes its towers along, so the census is told at the dialog, before a
    // new player turns up without them.
    if (glance.screen == "AccountDeletedDialog") towers_.MayStartOver = true;
    for (const Target& target : glance.targets) seenOn_[glance.screen].insert(target.name);
    return glance;
}

// For what was seldom touched, and for the doors behind which such things lie.
double Monkey::Curiosity(const std::string& name, int doors) {
    double behind = 0;
    // Screens lead back to each other, so without the falling count of doors this recursion would
    // not end.
    if (doors > 0)
        for (const std::string& screen : leadsTo_[name])
            for (const std::string& other : seenOn_[screen]) behind += Curiosity(other, doors - 1);
    // An untouched target weighs 1, one touched once 0.25. A door touched twice that leads to one
    // screen with 20 untouched targets weighs 1/9 + 20/10, about 2.1, and so beats an untouched
    // button.
    return std::pow(1.0 + tries_[name], -2) +
           behind / (8 + tries_[name]) / std::max<int>(1, leadsTo_[name].size());
}

const Target* Monkey::Choose(const std::vector<Target>& targets) {
    std::map<std::string, int> namesakes;
    for (const Target& target : targets) ++namesakes[target.name];
    const Target* chosen = nullptr;
    double total = 0;
    for (const Target& target : targets) {
        // The root tempers long lists: 16 rows of one name weigh 4 together, not 16. The last
        // factor favours rows whose look is new.
        const double weight = Curiosity(target.name, 2) / std::sqrt(namesakes[target.name]) /
                              (1 + tries_[target.name + target.look]);
        total += weight;
        // Draws by weight in one pass: each target displaces the chosen one with its share of the
        // total so far. With weights 1 and 3 the second takes over in 3 of 4 cases. The first is
        // taken without fail, so null means that there was no target.
        if (Roll(1'000'000) < weight / total * 1'000'000) chosen = &target;
    }
    return chosen;
}

void Monkey::Touch(const Target& target) {
    // Counted before the aim is known, so a target that can't be reached loses weight too and
    // doesn't hold up the others.
    ++tries_[target.name], ++tries_[target.name + target.look];
    LiftFinger();
    const auto middle = target.item ? game_.Aim(*target.item) : std::nullopt;
    if (!middle) return;
    if (target.isField) {
        const auto apt = AptTexts.find(target.name.substr(0, target.name.find(' ')));
        const std::string text = OneIn(3)                ? Pick(OddTexts)
                                 : apt == AptTexts.end() ? "Moth Lantern"
                                                         : apt->second;
        Note(Text("type '", text.substr(0, 30), "' into ", target.name));
        game_.Type(*target.item, text);
        if (OneIn(2))
            for (const Target& other : Look().targets)  // a form may want it twice
                if (other.isField && other.item && game_.Aim(*other.item)) game_.Type(*other.item, text);
        if (OneIn(2)) game_.PressEnter();
    } else if (target.item->inherits("QQuickFlickable") ||
               target.item->inherits("Zedoza::Game::ScratchSurface")) {
        Drag(*middle, Anywhere());
    } else {
        Note(Text("tap ", target.name, " ", target.look));
        if (target.name.ends_with("LoadingScreen leaveButton")) loading_.ExpectToLeave();
        TapControl(target, *middle);
        if (OneIn(15)) Tap(*middle);
    }
}

// On a screen that stands still, it waits for what the touch does.
void Monkey::TapControl(const Target& target, QPoint middle) {
    const bool isKnown = !qobject_cast<GameButton*>(target.item) || acting_.contains(target.name);
    // On a board things move by themselves, and a lesson changes the screen, so a difference there
    // would prove nothing about the button.
    if (isKnown || Look().hasBoard || !Lesson().empty()) return Tap(middle);
    // In the game or in another application.
    const auto state = [this] {
        return std::tuple(LookOf(game_), ledger_.CountCommands(),
                          DesktopForm<DesktopAddressOpener>().Opened.size());
    };
    const auto before = state();
    Tap(middle);
    Pass(1);  // by then the button itself has come back to rest
    if (state() != before) {
        acting_.insert(target.name);
        return;
    }
    ++vainTries_[target.name];
    Note(Text("no effect of ", target.name));
}

std::set<std::string> Monkey::VainControls() const {
    std::set<std::string> vain;
    // Three vain taps are needed, and a single tap that acted clears the button for good, since
    // one tap may just have come at a moment when it had nothing to do.
    for (const auto& [name, tries] : vainTries_)
        if (tries > 2 && !acting_.contains(name)) vain.insert(name);
    return vain;
}

void Monkey::TouchBoard() {
    const GameLoopState& battle = game_.State();
    std::vector<Vector2> places;
    for (const auto& cell : battle.mbCellInfos) places.push_back(cell.position);
    for (const auto& placement : battle.ActivePlayerInfo().towerPlacementInfos)
        places.push_back(placement.position);
    const auto& sale = battle.ActivePlayerInfo().stage->buy_button_position();
    places.push_back({sale[0], sale[1]});

    if (!battle.adBagInfos.empty()) {
        Note("tap a bag");
        Tap(game_.InWindow(battle.adBagInfos[0]->position));
        return Pass(0.4);
    }
    const Vector2 from = Pick(places);
    Vector2 to = Pick(places);
    // Two random places would seldom make a merge. If a tower stands at the start, the drag goes
    // to one that it can merge with; among several the last found wins.
    for (const auto& leaves : battle.activeTowerInfos)
        for (const auto& stays : battle.activeTowerInfos)
            if (AreSame(leaves->boardPosition, from) &&
                MergeTowersCommand::CanMerge(battle.ActivePlayer(), stays->towerId, leaves->towerId))
                to = stays->boardPosition;
    Drag(game_.InWindow(from), OneIn(8) ? Anywhere() : game_.InWindow(to));
}

// A hand that drags goes to and fro within two seconds; which end is which the monkey doesn't know.
void Monkey::FollowHand() {
    if (OneIn(15)) SpendHammers();
    std::vector<QPoint> way;
    for (int look = 0; look < 20; ++look, Pass(0.1)) {
        const std::optional<QPoint> fingertip = Look().fingertip;
        if (!fingertip) return;
        way.push_back(*fingertip);
        // Three equal looks mean a hand that points and doesn't drag, so the rest of the two
        // seconds is saved.
        if (look == 2 && way[0] == way[2] && way[0] == way[1]) break;
    }
    const auto farthestFrom = [&](QPoint point) {
        return std::ranges::max(way, {}, [=](QPoint other) { return (other - point).manhattanLength(); });
    };
    // From any point of a line the farthest is one end, and from there the farthest is the other.
    // On a way from 10 to 90, a pick of 40 gives a drag from 90 to 10, and one of 70 the reverse,
    // so repeated tries go both ways.
    const QPoint from = farthestFrom(Pick(way)), to = farthestFrom(from);
    if (from != to) return Drag(from, to);
    const std::string aim = Text(Lesson(), " points at ", from.x(), ",", from.y(), " on ", Look().screen);
    // The first tap at an aim counts 0, so the fourteenth in a row at the same point, screen and
    // lesson throws. Drags have returned above and don't count.
    vainAims_ = std::exchange(lastAim_, aim) == aim ? vainAims_ + 1 : 0;
    if (vainAims_ > 12) throw std::runtime_error(Text("A lesson's target doesn't act: ", aim));
    Note(Text("tap where the hand points on ", Look().screen));
    Tap(from);
    Pass(Pick({0.0, 0.4}));
}

void Monkey::Tap(QPoint point) {
    LiftFinger();
    game_.SendTouch(Screen::Touch::Press, point);
    game_.SendTouch(Screen::Touch::Release, point);
}

// Now and then the finger stays down through whatever comes next.
void Monkey::Drag(QPoint from, QPoint to) {
    LiftFinger();
    const bool staysDown = OneIn(4);
    Note(Text("drag ", from.x(), ",", from.y(), " to ", to.x(), ",", to.y(), " on ", Look().screen,
              staysDown ? " and hold" : ""));
    game_.SendTouch(Screen::Touch::Press, from);
    // A slight move comes first and each has a frame before it, so that the game sees a finger on
    // its way and not a jump.
    for (const double share : {0.01, 0.5, 1.0}) {
        Pass(0);
        game_.SendTouch(Screen::Touch::Move, from + (to - from) * share);
    }
    Pass(0);
    // Lets LiftFinger() release where the drag ended. The deeds picked below don't call it, so the
    // finger stays down through them.
    fingerDownAt_ = to;
    if (staysDown) (this->*Pick({&Monkey::PressBack, &Monkey::Linger, &Monkey::Linger, &Monkey::Leave}))();
    LiftFinger();
    Pass(0.1);
}

void Monkey::LiftFinger() {
    // The exchange forgets the point, so a second call, or one with no finger down, sends nothing,
    // and callers needn't ask first.
    if (const auto point = std::exchange(fingerDownAt_, {})) game_.SendTouch(Screen::Touch::Release, *point);
}

QPoint Monkey::Anywhere() {
    const int x = Roll(game_.Window().width());
    return {x, Roll(game_.Window().height())};
}

// --- Time, and what must hold all through it

void Monkey::ApplyFaults() {
    // Starts afresh each time and lets the lasting faults alter it, so a fault that has ended
    // needs no undoing: it is just left out.
    Circumstances world{.backend = {.remoteConfig = remoteConfig_}, .latency = usualLatency_};
    if (OneIn(2)) world.advert = DesktopAdMediation::Outcome::Watched;  // few are watched on screen
    for (const auto& [fault, until] : faultsUntil_) fault->inject(world);

    game_.SetBackend(world.backend);
    HttpRequestManager::AddedLatency = world.latency;
    DesktopForm<DesktopAdMediation>().HasFill = world.hasAdverts;
    DesktopForm<DesktopAdMediation>().Showing = world.advert;
    DesktopForm<DesktopAdMediation>().Unanswered =
        world.answersAdverts ? std::set<AdKind>() : std::set{AdKind::Rewarded, AdKind::Interstitial};
    DesktopForm<DesktopPurchaseService>().Purchasing = world.payment;
    DesktopForm<DesktopPurchaseService>().LosesConfirmations = world.losesConfirmations;
    if (world.payment != DesktopPurchaseService::Outcome::Deferred && GameState::Player)
        DesktopForm<DesktopPurchaseService>().ApproveDeferred();
    // Takes back the last shift before making the new one. A fault of one day sets the date back
    // once, leaves it alone when applied again, and gives the day back at its end; what
    // AdvanceDeviceDate() has added is kept.
    game_.Clock().SetDate(game_.Clock().UtcNow() + std::exchange(dateBehind_, world.dateBehind) -
                          world.dateBehind);
}

void Monkey::EndFaults(int dueByStep) {
    // Walks over a copy, because the loop erases from the map. Callers that want an end to all
    // faults pass the largest int, which no due step exceeds.
    for (const auto& [fault, until] : std::map(faultsUntil_)) {
        if (until > dueByStep) continue;
        Note(Text("no longer ", fault->name));
        faultsUntil_.erase(fault);
        // Read before ApplyFaults() changes it, since replies held up by the old latency are still
        // to come. With 12 s of it and an echo of 3 s, the fault excuses errors for 60 * (1 + 12 +
        // 3) = 960 more frames.
        const int underWay =
            std::chrono::ceil<std::chrono::seconds>(HttpRequestManager::AddedLatency).count();
        echoesUntil_[fault] = frame_ + FramesASecond * (1 + underWay + fault->echoSeconds);
        ApplyFaults();
    }
}

bool Monkey::IsExplained(const std::function<bool(const Fault&)>& explains) const {
    return std::ranges::any_of(AllFaults(), [&](const Fault& fault) {
        const auto echo = echoesUntil_.find(&fault);
        const bool lasts =
            faultsUntil_.contains(&fault) || (echo != echoesUntil_.end() && frame_ < echo->second);
        return lasts && explains(fault);
    });
}

void Monkey::Pass(double seconds) {
    // At least one frame, so Pass(0) means "the next frame"; 0.4 s are 24. Checking after each one
    // stops the run close to the cause.
    for (int frames = std::max(1, static_cast<int>(seconds * FramesASecond)); frames > 0; --frames) {
        ++frame_;
        game_.Step();
        Check();
    }
}

// Mostly to its end.
void Monkey::PassLoading() {
    Pass(0);
    // Ten seconds at most, and in one of four cases less than one, so that the next deed meets the
    // loading screen. Running out of frames is no failure here.
    for (int frames = OneIn(4) ? Roll(60) : 600; frames > 0 && !game_.Game().IsLoaded(); --frames) Pass(0);
}

void Monkey::Check() {
    const MainGame& run = game_.Game();
    const bool isStoppedByFault = run.IsPanicked() && !run.IsLoaded() && IsExplained(&Fault::stopsTheStart);
    // The session is remembered, so the ledger is told once, and the panic stays excused after the
    // fault's echo has died away. A panic in the next session needs an explanation of its own.
    if (isStoppedByFault && std::exchange(stoppedByFault_, GameState::SessionId) != GameState::SessionId)
        ledger_.ExpectRollback();  // a game that has panicked saves nothing more
    if (run.IsPanicked() && stoppedByFault_ != GameState::SessionId)
        throw std::runtime_error(Text("The game has panicked: ", game_.Read("panicHeader")));

    // Kept for the whole session, so that its errors about missing placements stay excused even if
    // consent comes later.
    if (!ConsentPlatform::Current().CanRequestAds()) withoutConsent_ = GameState::SessionId;

    std::string unexplained;
    for (const std::string& line : errors_.TakeUnexpected()) {
        const auto isInLine = [&](std::string_view words) { return line.find(words) != line.npos; };
        if (IsExplained([&](const Fault& fault) { return std::ranges::any_of(fault.errors, isInLine); }))
            continue;
        if (withoutConsent_ == GameState::SessionId && isInLine("no ad placements exist")) continue;
        unexplained += Text(unexplained.empty() ? "" : "\n", "Unexpected error: ", line);
    }
    if (!unexplained.empty()) throw std::runtime_error(unexplained);
    towers_.Count();
    ledger_.Count();
    if (frame_ % 30 == 0) gates_.Count();
    loading_.Count();
}

void Monkey::Note(const std::string& deed) {
    constexpr std::size_t Remembered = 20;
    // Deeds mostly note themselves before they act, so the last line names the one during which a
    // run ended.
    lastSteps_.push_back(Text("  ", step_, ": ", deed, "\n"));
    std::cout << "Monkey" << lastSteps_.back() << std::flush;  // a crash leaves nothing else
    if (lastSteps_.size() > Remembered) lastSteps_.pop_front();
}

}
