/*
 * Keeps one state per bonus template in the player's record and answers what can be claimed from
 * it. DoUpdate has to create the state before anything can be claimed, and
 * DailyBonusUpdateRequired tells when it is due again. ClaimDailyBonusReward marks the reward as
 * claimed in that state and then passes its grant to GrantManager. CanClaim and the questions
 * about claimable rewards demand a bonus that is visible and unlocked, while DoUpdate and
 * ClaimDailyBonusReward don't, so their caller has to ask first. When something falls due is left
 * to DailyBonusClaimPolicy.
 */
#include "player/features/daily_bonus_manager.h"

#include <algorithm>
#include <chrono>

#include "content/requirements/requirement_manager.h"
#include "content/templates/components.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "player/record_values.h"
#include "player/rules/loot_table_manager.h"
#include "runtime/logging/logger.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.DailyBonusManager");

namespace {

using Bonus = schema::DailyBonusSystemComponent;
using Cards = schema::DailyBonusRandomCardsPersistentState;

const Bonus* FindBonus(const Player& player, std::int32_t etid) {
    const schema::EntityTemplate* et = player.GetEntityTemplateById(etid);
    if (et && et->components().has_daily_bonus()) return &et->components().daily_bonus();
    log.Error(et ? "Daily bonus was null!" : "Couldn't find daily bonus manager by id ", etid);
    return nullptr;
}

const Bonus* FindOpenBonus(const Player& player, std::int32_t etid, DateTime time) {
    const Bonus* bonus = FindBonus(player, etid);
    return bonus && RequirementManager::CheckVisibleAndUnlocked(GetRequirements(*bonus), player, time)
               ? bonus
               : nullptr;
}

// The saved state may be of the kind that the template once was.
bool HasCards(const Bonus& bonus, const schema::DailyBonusState* state) {
    return bonus.has_random_cards() && state && state->has_random_cards();
}

// When the kinds don't match, both helpers say no, and DailyBonusUpdateRequired then asks for a
// new state.
bool HasLadder(const Bonus& bonus, const schema::DailyBonusState* state) {
    return bonus.has_rv_ladder() && state && state->has_rv_ladder();
}

// --- Cards

Cards Deal(const schema::DailyBonusRandomCards& table, Player& player) {
    // Settles both prizes at the deal, before the player picks. Each later draw is given the
    // prizes so far.
    const std::int32_t lootTable = table.loot_table_entity_template_id();
    std::vector<schema::Grant> prizes;
    // Only the first resource of a roll counts, and a roll without one is skipped. If just the
    // second roll succeeds, its prize becomes the first card, so a second card never stands
    // without a first.
    for (int card = 0; card < 2; ++card)
        if (const auto roll = player.Loot().Process(lootTable, prizes); roll && !roll->resourceGrants.empty())
            prizes.push_back(roll->resourceGrants[0]);

    Cards cards;
    if (prizes.size() > 0) *cards.mutable_first_card() = prizes[0];
    if (prizes.size() > 1) *cards.mutable_second_card() = prizes[1];
    *cards.mutable_missed_cards() =
        player.Loot().Fill(lootTable, std::max(table.card_count() - 2, 0), prizes).resourceGrants;
    return cards;
}

// Points into the given cards rather than at a copy, since ClaimCard tells by the address which
// card it got.
const schema::Grant* FindNextCard(const Cards& cards) {
    if (cards.has_first_card() && !cards.first_card_claimed()) return &cards.first_card();
    return cards.has_second_card() && !cards.second_card_claimed() ? &cards.second_card() : nullptr;
}

// The picked index doesn't choose the prize: the cards are handed out in their dealt order, and
// the index is only stored with the claimed one.
std::optional<GrantResult> ClaimCard(schema::DailyBonusState& state, Player& player, DateTime time,
                                     std::int32_t pickedIndex) {
    if (!state.has_random_cards()) {
        log.Error("Had no random card state");
        return {};
    }
    Cards& cards = *state.mutable_random_cards();
    const schema::Grant* card = FindNextCard(cards);
    if (!card) {
        log.Error("Failed to claim reward, could not match grant provided ", state.ShortDebugString());
        return {};
    }
    if (card == &cards.first_card()) {
        cards.set_first_card_claimed(true);
        cards.set_first_card_player_index(pickedIndex);
    } else {
        cards.set_second_card_claimed(true);
        cards.set_second_card_player_index(pickedIndex);
    }
    // The day counts from the date that DoUpdate gave the offer, not from the moment of the deal.
    // For an offer dated 09:00, a claim at 08:59 the next day still raises the streak; one at
    // 09:00 leaves it as it was.
    if (player.CommandTime - ToDateTime(state.state_generation_date()) < std::chrono::days(1))
        state.set_streak(state.streak() + 1);
    return GrantManager::ProcessGrant(*card, player, time, GrantContextType::DailyBonus);
}

// --- The ladder

bool IsNextRung(const schema::DailyBonusRvLadder& ladder, const schema::DailyBonusState& state,
                std::int32_t index) {
    // Rungs can be neither skipped nor repeated. With 5 rungs and 1 as the last one claimed, only
    // 2 is accepted; after 4, the size refuses 5.
    return index == state.rv_ladder().last_rv_ladder_index_claimed() + 1 && index >= 0 &&
           index < ladder.rv_reward_ladder_size();
}

std::optional<GrantResult> ClaimFromLadder(const schema::DailyBonusRvLadder& ladder,
                                           schema::DailyBonusState& state, Player& player, DateTime time,
                                           std::int32_t index) {
    const bool isFree = index == DailyBonusManager::FreeRewardIndex;
    // Whether the free reward is due isn't tested here but in CanClaim, by way of
    // HasClaimableFreeReward.
    if (!state.has_rv_ladder() || !(isFree || IsNextRung(ladder, state, index))) return {};
    // Only the free reward sets the claim date, from which a last-claim cool-down runs, so
    // climbing the ladder doesn't delay it.
    if (isFree) *state.mutable_last_claim_date() = ToTimestamp(time);
    else state.mutable_rv_ladder()->set_last_rv_ladder_index_claimed(index);
    // The first rung starts the ladder's lifetime, after which DailyBonusUpdateRequired asks for a
    // reset.
    if (index == 0) *state.mutable_rv_ladder()->mutable_first_rv_ladder_claimed_at() = ToTimestamp(time);

    // Analytics knows the rungs, too, by the free reward's reason.
    return GrantManager::ProcessGrant(isFree ? ladder.free_reward() : ladder.rv_reward_ladder(index), player,
                                      time, GrantContextType::DailyBonusRvLadderFree);
}

}

const schema::DailyBonusState* DailyBonusManager::GetState(const Player& player, std::int32_t etid) {
    const auto state = player.Record().daily_bonus().find(etid);
    return state == player.Record().daily_bonus().end() ? nullptr : &state->second;
}

// The policy holds the state pointer found now: one made before the first deal would go on seeing
// no state, so get a new one after an update.
DailyBonusClaimPolicy DailyBonusManager::GetClaimPolicy(const Player& player, std::int32_t etid) {
    return {ComponentsOf(player, etid).daily_bonus(), player, GetState(player, etid)};
}

bool DailyBonusManager::HasClaimableFreeReward(const Player& player, std::int32_t etid, DateTime time) {
    const Bonus* bonus = FindOpenBonus(player, etid, time);
    if (!bonus) return false;
    const schema::DailyBonusState* state = GetState(player, etid);
    if (HasCards(*bonus, state)) return !state->random_cards().first_card_claimed();
    if (HasLadder(*bonus, state)) return TimeUntilClaimable(player, etid, time) <= TimeSpan();
    // A state that is left over from another kind offers nothing until the next update.
    return !state;
}

bool DailyBonusManager::HasClaimableReward(const Player& player, std::int32_t etid, DateTime time) {
    return GetState(player, etid) ? GetNumClaimableRewards(player, etid, time) > 0
                                  : FindOpenBonus(player, etid, time) != nullptr;
}

std::int32_t DailyBonusManager::GetNumClaimableRewards(const Player& player, std::int32_t etid,
                                                       DateTime time) {
    const Bonus* bonus = FindOpenBonus(player, etid, time);
    if (!bonus) return 0;
    const schema::DailyBonusState* state = GetState(player, etid);
    if (HasCards(*bonus, state))
        return !state->random_cards().first_card_claimed() + !state->random_cards().second_card_claimed();
    if (!HasLadder(*bonus, state)) return 0;
    // With 5 rungs and 1 as the last one claimed, 5 - 1 - 1 = 3 are left. If the template's ladder
    // has since become shorter, the result can be negative and would eat up the free reward in the
    // sum, hence the floor of 0.
    const std::int32_t rungsLeft =
        bonus->rv_ladder().rv_reward_ladder_size() - 1 - state->rv_ladder().last_rv_ladder_index_claimed();
    return HasClaimableFreeReward(player, etid, time) + std::max(rungsLeft, 0);
}

// Zero means due now, and also that there is no bonus or no dated state to wait for. A claim date
// in the past is raised to zero, so the answer is never negative.
TimeSpan DailyBonusManager::TimeUntilClaimable(const Player& player, std::int32_t etid, DateTime time) {
    const schema::DailyBonusState* state = GetState(player, etid);
    if (!FindBonus(player, etid) || !state || !state->has_state_generation_date()) return {};
    return std::max(GetClaimPolicy(player, etid).NextClaimDate(time) - time, TimeSpan());
}

bool DailyBonusManager::DailyBonusUpdateRequired(const Player& player, std::int32_t etid, DateTime time) {
    const Bonus* bonus = FindBonus(player, etid);
    if (!bonus) return false;
    const schema::DailyBonusState* state = GetState(player, etid);
    // Time alone doesn't replace the cards: an offer whose first card is unclaimed stays, however
    // old. Once that card is claimed and the time is over, a second one still unclaimed is lost
    // with the new deal.
    if (HasCards(*bonus, state)) {
        const Cards& cards = state->random_cards();
        // Where the table gave none, no claim would ever end the offer.
        return !cards.has_first_card() ||
               (cards.first_card_claimed() && GetClaimPolicy(player, etid).IsOfferOver(time));
    }
    if (HasLadder(*bonus, state)) {
        const std::chrono::seconds lifetime(bonus->rv_ladder().rv_ladder_reset_seconds());
        // An untouched ladder has no lifetime yet. The index is tested first because the date
        // means nothing before the first rung is claimed.
        return state->rv_ladder().last_rv_ladder_index_claimed() >= 0 &&
               time > ToDateTime(state->rv_ladder().first_rv_ladder_claimed_at()) + lifetime;
    }
    // No fitting state exists, so one must be made, but only for the two kinds that DoUpdate can
    // make; for another the answer would stay true forever.
    return bonus->has_random_cards() || bonus->has_rv_ladder();
}

bool DailyBonusManager::CanClaim(const Player& player, std::int32_t etid, DateTime time,
                                 std::int32_t claimedIndex) {
    const Bonus* bonus = FindOpenBonus(player, etid, time);
    if (!bonus) return false;
    const schema::DailyBonusState* state = GetState(player, etid);
    // For cards the index isn't tested, as any pick gets the next card.
    if (HasCards(*bonus, state)) return FindNextCard(state->random_cards()) != nullptr;
    if (!HasLadder(*bonus, state)) return false;
    return claimedIndex == FreeRewardIndex ? HasClaimableFreeReward(player, etid, time)
                                           : IsNextRung(bonus->rv_ladder(), *state, claimedIndex);
}

void DailyBonusManager::DoUpdate(Player& player, std::int32_t etid, DateTime time) {
    const Bonus* bonus = FindBonus(player, etid);
    if (!bonus) return;
    auto& states = *player.Record().mutable_daily_bonus();
    if (bonus->has_random_cards()) {
        // The date must be worked out before the state is touched, since the policy may take it
        // from the old one. The streak survives the deal, as only cards and date are replaced.
        const DateTime dealtAt = GetClaimPolicy(player, etid).TodaysClaimDate(time);
        Cards cards = Deal(bonus->random_cards(), player);
        *states[etid].mutable_random_cards() = std::move(cards);
        *states[etid].mutable_state_generation_date() = ToTimestamp(dealtAt);
    } else if (bonus->has_rv_ladder()) {
        // This must come before the next line, which creates the ladder and would make the test
        // fail. A reset thus keeps the first date, and the last claim date too, so it doesn't make
        // the free reward due.
        if (!states[etid].has_rv_ladder()) *states[etid].mutable_state_generation_date() = ToTimestamp(time);
        // -1 stands for no rung claimed, which makes 0 the next one that IsNextRung accepts.
        states[etid].mutable_rv_ladder()->set_last_rv_ladder_index_claimed(-1);
    }
}

std::optional<GrantList> DailyBonusManager::ClaimDailyBonusReward(Player& player, std::int32_t etid,
                                                                  DateTime time, std::int32_t claimedIndex) {
    const Bonus* bonus = FindBonus(player, etid);
    if (!bonus || !GetState(player, etid)) return {};
    // The lookup needs an existing entry, which the test above has made sure of.
    schema::DailyBonusState& state = player.Record().mutable_daily_bonus()->at(etid);
    const auto granted = bonus->has_rv_ladder()
                             ? ClaimFromLadder(bonus->rv_ladder(), state, player, time, claimedIndex)
                             : ClaimCard(state, player, time, claimedIndex);
    if (!granted) return {};
    return granted->ResourcesThenOthers();
}

}
