/*
 * Runs the card game of a daily bonus as a chain of phases: a pick is claimed by command, its card
 * is revealed, then the others, and the player is offered a second pick or waits for the next
 * deal. The faces come from the player's persistent state, which was settled before the pick, so
 * the tapped position decides only where a reward appears. Each coroutine checks or sets the phase
 * before it waits, which keeps further taps out while one is being played.
 */
#include "progression/daily_bonus/daily_bonus_random_cards_dialog.h"

#include "ads/display/ad_presenters.h"
#include "commands/progression/reward_commands.h"
#include "common/guid.h"
#include "common/numbers/shuffle.h"
#include "content/templates/components.h"
#include "player/features/daily_bonus_manager.h"
#include "player/player.h"
#include "presentation/haptics_manager.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "progression/daily_bonus/daily_bonus.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "runtime/logging/stats.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const QmlType<DailyBonusRandomCardsDialog> registered;

static Reward FaceOf(const schema::Grant& grant) {
    return {Reward::Of(grant).icon, Format::Times(grant.grant_amount())};
}

QCoro::Task<bool> DailyBonusRandomCardsDialog::Display(std::int32_t entityTemplateId) {
    DailyBonus::UpdateIfRequired(entityTemplateId);
    return ShowDialog<DailyBonusRandomCardsDialog>("UI/Dialogs/DailyBonus/DailyBonusRandomCardsDialog",
                                                   entityTemplateId);
}

// Without a state it gives the shared default instance, in which no card is claimed, so callers
// need no null check and the reference stays valid.
const schema::DailyBonusRandomCardsPersistentState& DailyBonusRandomCardsDialog::State() const {
    const schema::DailyBonusState* state = DailyBonusManager::GetState(*GameState::Player, etid_);
    return state ? state->random_cards() : schema::DailyBonusRandomCardsPersistentState::default_instance();
}

// Also called by DealWhenDue for a new deal, so it builds all cards anew, face down, and then
// turns up those already picked. The missed cards stay face down when the dialog is reopened.
void DailyBonusRandomCardsDialog::Show(std::int32_t entityTemplateId) {
    etid_ = entityTemplateId;
    const Player& player = *GameState::Player;
    isSubscriber_ = player.IsSubscriptionActive() || player.Record().gratis_account();
    nextDealAt_ =
        DailyBonusManager::GetClaimPolicy(player, etid_).NextClaimDate(GameTime::Now()).UnixSeconds();
    const int count = ComponentsOf(player, etid_).daily_bonus().random_cards().card_count();
    // A negative count would turn into a huge vector size.
    cards_.Populate(std::vector<DailyBonusRandomCard>(std::max(count, 0)));

    if (!State().first_card_claimed()) return;
    RevealPicked(State().first_card_player_index(), State().first_card());
    if (State().second_card_claimed())
        RevealPicked(State().second_card_player_index(), State().second_card());
    RestAfterPick();
}

// Whoever has watched an advert for the second card picks it first.
void DailyBonusRandomCardsDialog::OnEscapePressed() {
    // The answer is false from PlayAgain until the second card is revealed, so Escape is held back
    // just for that stretch, and only while a claim is still possible.
    const bool awaitsPaidCard = !isSubscriber_ && State().first_card_claimed() && !Answer() &&
                                ClaimDailyBonusCommand::CanClaim(*GameState::Player, etid_, 0);
    if (!awaitsPaidCard) Close();
}

void DailyBonusRandomCardsDialog::Enter(Phase phase) {
    phase_ = phase;
    emit changed();
}

// Picks the resting phase by whether another claim is possible, both after a pick and when Show
// restores an earlier one. Only the end of the picks starts the wait for a new deal.
void DailyBonusRandomCardsDialog::RestAfterPick() {
    Enter(ClaimDailyBonusCommand::CanClaim(*GameState::Player, etid_, 0) ? Phase::OfferingAgain
                                                                         : Phase::Over);
    if (phase_ == Phase::Over) DealWhenDue();
}

ScreenTask DailyBonusRandomCardsDialog::DealWhenDue() {
    do co_await Delay(2s);
    // Both must hold: the time worked out in Show has passed, and the player's state really asks
    // for an update. They are tested every two seconds.
    while (GameTime::Now().UnixSeconds() < nextDealAt_ ||
           !DailyBonusManager::DailyBonusUpdateRequired(*GameState::Player, etid_, GameTime::Now()));
    DailyBonus::UpdateIfRequired(etid_);
    SetAnswer(false);
    // Comes before Show, which moves the phase on by itself if a card of the state it reads is
    // already claimed.
    Enter(Phase::Picking);
    Show(etid_);
    emit changed();
}

// An index outside the cards turns none of them up, but the dialog still answers true, as the
// reward was claimed.
void DailyBonusRandomCardsDialog::RevealPicked(int index, const schema::Grant& grant) {
    if (index >= 0 && index < cards_.Count()) cards_.Set(index, {FaceOf(grant), true, true});
    SetAnswer(true);
}

void DailyBonusRandomCardsDialog::RevealOthers() {
    std::vector<Reward> missed;
    for (const schema::Grant& grant : State().missed_cards()) missed.push_back(FaceOf(grant));
    // After the first pick the second card is still to be had, yet it is shown among the missed
    // ones. With nine cards and seven missed, that makes eight faces for the eight cards left;
    // after the second pick, seven for seven.
    if (State().has_second_card() && !State().second_card_claimed())
        missed.push_back(FaceOf(State().second_card()));
    Shuffle(missed);
    for (int index = 0; index < cards_.Count() && !missed.empty(); ++index) {
        if (cards_[index].isSelected) continue;
        cards_.Set(index, {missed.back(), true, false});
        missed.pop_back();
    }
}

ScreenTask DailyBonusRandomCardsDialog::Pick(int index) {
    if (phase_ != Phase::Picking || cards_[index].isSelected ||
        !ClaimDailyBonusCommand::CanClaim(*GameState::Player, etid_, index))
        co_return;
    // Leaves Picking before the command is awaited, so a second tap meanwhile fails the phase
    // check above.
    Enter(Phase::Revealing);
    // Chosen and copied before the claim, since the claim changes the flag that tells the first
    // card from the second.
    const schema::Grant grant = State().first_card_claimed() ? State().second_card() : State().first_card();
    co_await PlayerCommand::Enqueue(ClaimDailyBonusCommand::Create(etid_, &grant, index));

    ServiceLocator::Sound->PlayClip("DailyBonusCardFlip");
    ServiceLocator::Sound->PlayClip("DailyBonusReveal", 0.15f);  // as its face comes into sight
    ServiceLocator::Haptics->PlayExpression(HapticsExpression::ImpactMedium);
    RevealPicked(index, grant);
    co_await Delay(900ms);
    ServiceLocator::Sound->PlayClip("DailyBonusCardRestReveal");
    RevealOthers();
    co_await Delay(100ms);
    RestAfterPick();
}

ScreenTask DailyBonusRandomCardsDialog::PlayAgain() {
    if (phase_ != Phase::OfferingAgain) co_return;
    // Set before the advert, so that another tap can't ask for a second one.
    Enter(Phase::TurningBack);
    SetAnswer(false);
    // An advert that can't be shown costs the player nothing.
    if (!isSubscriber_)
        co_await SpawnInterstitial::Spawn({true, "Show an ad to non subscribers for daily puzzle"}, NewGuid(),
                                          Stats::PhylumDailyPuzzle);

    ServiceLocator::Sound->PlayClip("DailyBonusCardRestReveal");
    // The cards keep their faces while they turn back; the one picked first stays up and can't be
    // picked again.
    for (int index = 0; index < cards_.Count(); ++index)
        if (!cards_[index].isSelected) cards_.Set(index, {cards_[index].reward, false, false});
    co_await Delay(400ms);
    ServiceLocator::Sound->PlayClip("DailyBonusCardShuffle");
    Enter(Phase::Shuffling);
    // With nine cards this waits 200 + 2 * 50 * 9 = 1100 ms.
    co_await Delay(200ms + 2 * 50ms * cards_.Count());  // each flies there and back, 50 ms after the last
    Enter(Phase::Picking);
}

}

#include "moc_daily_bonus_random_cards_dialog.cpp"
