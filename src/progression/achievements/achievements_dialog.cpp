/*
 * Builds the rows of the achievements dialog, opens it from the HUD button and plays the rewards
 * of a claim. A row is a snapshot: AchievementUI::Setup reads the player's state and the manager's
 * answers once, and UpdateUI makes new rows to follow a change. What is active, claimable or
 * complete is decided by the manager, which also carries out the claim.
 */
#include "progression/achievements/achievements_dialog.h"

#include <algorithm>

#include "common/stable_sort.h"
#include "content/templates/components.h"
#include "player/features/achievement_tiers.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "progression/achievements/achievement_notices.h"
#include "progression/achievements/achievements_manager.h"
#include "progression/achievements/seasonal_achievements_manager.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/achievement_state.pb.h"
#include "ui/rewards/fly_up_text.h"
#include "ui/texts/format.h"
#include "ui/widgets/reward.h"

namespace Zedoza::Game {

static const QmlType<AchievementsDialog> dialogRegistered;
static const QmlType<AchievementsHUDButton> buttonRegistered;

namespace {

constexpr int RewardsInRow = 2;

// Grants of other kinds are passed over before the limit counts, so they take up no place; a third
// resource is left out.
QVariantList ListRewards(const GrantList& grants) {
    QVariantList rewards;
    for (const schema::Grant& grant : grants)
        if (grant.grant_type() == schema::ResourceGrant && rewards.size() < RewardsInRow)
            rewards << QVariant::fromValue(
                Reward{Reward::Of(grant).icon, Format::Times(grant.grant_amount())});
    return rewards;
}

// What can be claimed comes first, what is done last.
void SortAchievements(std::vector<AchievementUI>& rows) {
    // The keys are 0 for claimable, 1 for open and 2 for complete. The sort is stable, so rows
    // with the same key keep the manager's order.
    StableSort(rows, {}, [](const AchievementUI& row) { return row.isClaimable ? 0 : 1 + row.isComplete; });
}

std::vector<AchievementUI> ListTimedGoals() {
    std::vector<AchievementUI> rows;
    // Goes over the groups, not the active etids, because the end time is in the group's state.
    // The list it checks against is empty until the manager is ready.
    const auto achievements = ServiceLocator::Achievements;
    for (const AchievementGroup& group : achievements->AchievementGroups())
        if (std::ranges::count(achievements->GetActiveGroupAchievements(), group.ActiveAchievementEtid()))
            rows.emplace_back(AchievementUI::Setup(group.ActiveAchievementEtid())).endsAt =
                group.State()->refresh_timestamp().seconds();

    // The seasonal manager doesn't know whether achievements are ready, so the other one is asked
    // as well. Setup takes the name and icon from the achievement component, so a season without
    // one gets no row.
    const auto* season = ServiceLocator::SeasonalAchievements->GetActiveSeasonalAchievement();
    if (achievements->IsEnabled() && season &&
        ComponentsOf(*GameState::Player, season->etid).has_achievement())
        rows.emplace_back(AchievementUI::Setup(season->etid)).endsAt = season->EndTimeUtc().UnixSeconds();
    for (const std::int32_t etid : achievements->GetUnclaimedPastGoals())
        rows.push_back(AchievementUI::Setup(etid));
    return rows;
}

}

AchievementUI AchievementUI::Setup(std::int32_t etid) {
    const Player& player = *GameState::Player;
    const auto achievements = ServiceLocator::Achievements;
    const auto& presentation = ComponentsOf(player, etid).achievement().presentation();
    // Without a current goal the default instance gives no rewards and a goal score of 0, which
    // the progress below turns into a full bar instead of a division by zero. With a goal of 4, a
    // score of 3 gives 0.75 and a score of 5 is clamped to 1.
    const auto* current = AchievementTiers::GetCurrentTierGoal(player, etid);
    const auto& goal = current ? *current : schema::AchievementTierGoal::default_instance();
    const std::int32_t score = AchievementTiers::GetAchievementState(player, etid).score();
    return {.etid = etid,
            .icon = ToQt(presentation.icon().path()),
            .name = QLoc::alize(presentation.name()),
            .description = ToQt(achievements->GetDescriptionString(etid)),
            .progressText = QString("%1/%2").arg(score).arg(goal.score()),
            .progress = goal.score() > 0 ? std::clamp(1.0 * score / goal.score(), 0.0, 1.0) : 1,
            .rewards = ListRewards(goal.rewards()),
            .isClaimable = achievements->IsAchievementTierClaimable(etid),
            .isComplete = achievements->IsAchievementComplete(etid)};
}

QCoro::Task<> AchievementsDialog::Display() {
    return ShowDialog<AchievementsDialog>("UI/Dialogs/Achievements/AchievementsDialog");
}

void AchievementsDialog::Show() {
    KeepFresh([this] { UpdateUI(); });
    if (AchievementsTutorialDialog::ShouldDisplay()) OnHelpClicked();
}

void AchievementsDialog::OnHelpClicked() {
    TaskExtensions::WrapErrors(AchievementsTutorialDialog::Display());
}

void AchievementsDialog::UpdateUI() {
    std::vector<AchievementUI> rows;
    for (const std::int32_t etid : ServiceLocator::Achievements->GetActiveAchievements())
        rows.push_back(AchievementUI::Setup(etid));
    SortAchievements(rows);
    // QML holds both models as constant properties, so they are refilled in place.
    achievements_.Refresh(std::move(rows));
    timedGoals_.Refresh(ListTimedGoals());
}

ScreenTask AchievementsDialog::Claim(std::int32_t etid) {
    // Lives in the coroutine's frame, so it spans both the claim and the fly-up.
    const Action action = BeginAction();
    if (!action) co_return;
    if (const auto grants = co_await ServiceLocator::Achievements->ClaimAchievementTierRewards(etid))
        co_await FlyUpText::Play(*grants);
}

bool AchievementsHUDButton::CanShow() const { return ServiceLocator::Achievements->IsEnabled(); }

void AchievementsHUDButton::Render() {
    badge_ = ServiceLocator::Achievements->GetNumClaimableAchievements();
    BaseHUDButton::Render();
}

void AchievementsHUDButton::OnButtonClicked() {
    AchievementsManager::LogViewScreenStats("hud");
    TaskExtensions::WrapErrors(AchievementsDialog::Display());
}

}

#include "moc_achievements_dialog.cpp"
