/*
 * Fills the developer's achievement dialog and carries out its two buttons. A timer-like refresh
 * rebuilds the summary and one list item per achievement from the manager and the player's state,
 * so changes made by scoring or claiming show up without further wiring. Scoring goes through the
 * normal TryScore call, for which this code invents values that satisfy the achievement's own
 * requirements.
 */
#include "devtools/game/debug_achievements_dialog.h"

#include <QRandomGenerator>

#include "common/texts/text.h"
#include "content/templates/components.h"
#include "player/features/achievement_tiers.h"
#include "player/player.h"
#include "player/record_values.h"
#include "presentation/qml/qml_type.h"
#include "progression/achievements/achievements_manager.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/achievement_state.pb.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const QmlType<DebugAchievementsDialog> registered;

// Finds a number that passes the check, or none if the kind of check is unknown. For a value of
// 10, the equal and or-equal checks give 10 itself, LessThan gives 9, and GreaterThan and
// NotEqualTo give 11.
static std::optional<std::int32_t> NumberThatMeets(
    const schema::AchievementScoreRequirementInt& requirement) {
    switch (requirement.check_type()) {
        case schema::EqualTo:
        case schema::LessThanOrEqualTo:
        case schema::GreaterThanOrEqualTo: return requirement.value();
        case schema::LessThan: return requirement.value() - 1;
        case schema::GreaterThan:
        case schema::NotEqualTo: return requirement.value() + 1;
        default: return {};
    }
}

std::vector<AchievementScoreValue> MakeUpScoreValues(const schema::AchievementScoreAction& action) {
    std::vector<AchievementScoreValue> values;
    // Adds the values for one requirement. A requirement with both a string and a number yields
    // two entries of the same type, and a number whose check is unknown yields none.
    const auto meet = [&values](const schema::AchievementScoreRequirement& requirement) {
        if (requirement.has_string_req())
            values.push_back({requirement.type(), requirement.string_req().value()});
        if (!requirement.has_int_req()) return;
        if (const auto number = NumberThatMeets(requirement.int_req()))
            values.push_back({requirement.type(), *number});
    };
    // These must hold together, so every one of them contributes.
    for (const auto& requirement : action.all_requirements()) meet(requirement);
    // One alternative is enough, so one is drawn at random. The upper bound is exclusive: three
    // alternatives give an index of 0, 1 or 2. The test for emptiness matters because an empty
    // list has no valid index to draw.
    if (const auto& any = action.any_requirements(); !any.empty())
        meet(any[QRandomGenerator::global()->bounded(any.size())]);
    return values;
}

static const schema::AchievementComponent& AchievementOf(std::int32_t etid) {
    return ComponentsOf(*GameState::Player, etid).achievement();
}

// Searches the groups for the one whose active achievement this is, and counts from the present to
// that group's refresh time. The group must also have a state, since the timestamp is read from
// it.
static QString CountdownOf(std::int32_t etid) {
    for (const AchievementGroup& group : ServiceLocator::Achievements->AchievementGroups())
        if (group.ActiveAchievementEtid() == etid && group.State())
            return ToQt(Text("Ends in: ",
                             ToSeconds(ToDateTime(group.State()->refresh_timestamp()) - GameTime::Now())));
    // An achievement that is no group's active one gets an empty text.
    return {};
}

static DebugAchievementsListItem Describe(std::int32_t etid) {
    const AchievementsManager& manager = *ServiceLocator::Achievements;
    const schema::AchievementState& state = AchievementTiers::GetAchievementState(*GameState::Player, etid);
    // Asked once and used twice, so the info text and the item's isClaimable flag agree within one
    // refresh.
    const bool isClaimable = manager.IsAchievementTierClaimable(etid);
    return {.etid = etid,
            .etidText = ToQt(GameState::Player->GetEntityTemplateName(etid)),
            .nameText = QLoc::alize(AchievementOf(etid).presentation().name()),
            .descText = ToQt(manager.GetDescriptionString(etid)),
            .infoText = ToQt(Text("Active: ", manager.IsAchievementActive(etid), " - Claimable: ",
                                  isClaimable, "\nCompleted: ", manager.IsAchievementComplete(etid),
                                  "\nScore: ", state.score(), "\nTier Index: ", state.tier_index())),
            .endsInTime = CountdownOf(etid),
            .isClaimable = isClaimable};
}

QCoro::Task<> DebugAchievementsDialog::Display() {
    return ShowDialog<DebugAchievementsDialog>(
        {.AssetName = "UI/Dialogs/Achievements/DebugAchievementsDialog", .IsSystemDialog = true});
}

void DebugAchievementsDialog::Show() {
    // Reads everything anew every 250 milliseconds, about four times a second, which also keeps
    // the countdowns moving.
    KeepFresh([this] { Refresh(); }, 250ms);
}

void DebugAchievementsDialog::Refresh() {
    const AchievementsManager& manager = *ServiceLocator::Achievements;
    summary_ = ToQt(Text("Is Achievements Unlocked: ", manager.IsEnabled(),
                         "\nTotal Achievements: ", manager.AllAchievementEts().size(),
                         "\nActive Achievements: ", manager.GetAllActiveAchievements().size(),
                         "\nClaimable Achievements: ", manager.GetNumClaimableAchievements()));
    std::vector<DebugAchievementsListItem> items;
    for (const std::int32_t etid : manager.AllAchievementEts()) items.push_back(Describe(etid));
    // The whole list is handed over each time; the model takes the items by move, so the local
    // vector is not used afterwards.
    achievements_.Refresh(std::move(items));
}

// Scores a single point for the achievement's action. The action is sent by type and values rather
// than by etid, so other achievements that accept the same action and values may score as well.
void DebugAchievementsDialog::OnIncScore(int etid) {
    const schema::AchievementScoreAction& action = AchievementOf(etid).score_action();
    TaskExtensions::WrapErrors(
        ServiceLocator::Achievements->TryScore(action.type(), MakeUpScoreValues(action), 1));
}

void DebugAchievementsDialog::OnClaim(int etid) {
    // The claim is not awaited; its effect appears with a later refresh.
    TaskExtensions::WrapErrors(ServiceLocator::Achievements->ClaimAchievementTierRewards(etid));
}

}

#include "moc_debug_achievements_dialog.cpp"
