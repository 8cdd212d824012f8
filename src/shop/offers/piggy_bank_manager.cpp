/*
 * Puts savings into the player's piggy bank for won waves and sells them through the checkout.
 * Init must run once the player exists, as it reads the win streak and subscribes to the player's
 * waves. Changes to the bank itself go out as player commands.
 */
#include "shop/offers/piggy_bank_manager.h"

#include <QScopeGuard>
#include <utility>

#include "commands/economy/offer_commands.h"
#include "player/model_events.h"
#include "player/player.h"
#include "runtime/game_state.h"
#include "runtime/logging/stats.h"
#include "runtime/service_locator.h"
#include "schema/content/offer.pb.h"
#include "schema/player/model_event.pb.h"
#include "schema/player/player.pb.h"
#include "shop/store/checkout.h"
#include "shop/store/iap_manager.h"

namespace Zedoza::Game {

void PiggyBankManager::Init() {
    winStreak_ = GameState::Player->Record().win_streak();
    waves_ =
        WaveUpdateModelEvent::Subscribe(*GameState::Player, [this](const schema::WaveUpdateModelEvent& wave) {
            // The replay of a boss comes as a completed wave too, but leaves the streak as it is.
            const std::int32_t streak = GameState::Player->Record().win_streak();
            // The exchange comes first so that the remembered streak is updated after every wave,
            // lost ones included. A completed wave that takes it from 3 to 4 is a win; a replay
            // that leaves it at 4 is not, nor is a lost wave that changes it.
            const bool isWin = std::exchange(winStreak_, streak) != streak && wave.completed();
            if (isWin && !IsFull()) TaskExtensions::WrapErrors(Fill(SavingsPerWave));
        });
}

bool PiggyBankManager::IsFull() const {
    const schema::PiggyBankComponent* bank = PiggyBank::GetComponent(*GameState::Player);
    // The check for a bank guards the state, which is read without a test of its own.
    return bank && PiggyBank::GetState(*GameState::Player)->amount() >= bank->fill_amount();
}

bool PiggyBankManager::CanPurchase() const {
    const schema::PiggyBankComponent* bank = PiggyBank::GetComponent(*GameState::Player);
    return bank && PiggyBank::GetState(*GameState::Player)->amount() >= bank->purchase_amount() &&
           ServiceLocator::IapManager->IsSold(bank->iap_etid());
}

QCoro::Task<> PiggyBankManager::Fill(std::int32_t amount) {
    if (PiggyBank::GetComponent(*GameState::Player))
        co_await PlayerCommand::Enqueue(FillPiggyBankCommand::Create(amount));
}

QCoro::Task<bool> PiggyBankManager::Purchase() {
    if (isPurchasing_ || !CanPurchase()) co_return false;
    // Keeps the manager alive while the purchase is awaited, so it must be owned by a shared_ptr.
    // Declared before the guard, it is destroyed after it, and the flag is still there to be
    // reset.
    const auto self = shared_from_this();
    isPurchasing_ = true;
    const QScopeGuard done([this] { isPurchasing_ = false; });

    const schema::PiggyBankComponent& bank = *PiggyBank::GetComponent(*GameState::Player);
    // The amount is taken before the purchase, which empties the bank.
    const GrantList savings =
        MakeResourceGrants(bank.resource_etid(), PiggyBank::GetState(*GameState::Player)->amount());
    co_return (co_await Checkout::BuyProduct(bank.iap_etid(), Stats::FamilyPiggyBank, {}, savings))
        .Successful;
}

QCoro::Task<> PiggyBankManager::ResetPurchaseReminder() {
    if (PiggyBank::GetComponent(*GameState::Player))
        co_await PlayerCommand::Enqueue(ResetPiggyBankReminderCommand::Create());
}

}
