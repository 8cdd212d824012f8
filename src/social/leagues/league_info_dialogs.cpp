/*
 * Fills two dialogs from the league configuration: the ladder of tiers, and the actions that earn
 * points. Display names the QML to open, and Show copies configuration entries into the rows that
 * it lists. The league service and its configuration must be there before either Show runs.
 */
#include "social/leagues/league_info_dialogs.h"

#include "commands/rules/feature.h"
#include "content/templates/known_ets.h"
#include "presentation/qml/qml_type.h"
#include "runtime/logging/stats.h"
#include "runtime/service_locator.h"
#include "social/leagues/game_league_manager.h"
#include "social/leagues/league_dialog.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using namespace Services::Social;

static const QmlType<LeagueDivisionsDialog> divisionsRegistered;
static const QmlType<LeagueActionsDialog> actionsRegistered;

static const LeagueConfiguration& Configuration() {
    return *ServiceLocator::Leagues->Service().Configuration();
}

// In HTML the alpha comes last; Qt reads it first.
static QColor ParseTint(const QString& html) {
    // Nine characters with the hash are #RRGGBBAA: "#11223380" becomes "#80112233". Other text
    // goes to QColor as it is, and what QColor can't read ends up transparent.
    const QColor color(html.size() == 9 && html[0] == '#' ? '#' + html.right(2) + html.mid(1, 6) : html);
    return color.isValid() ? color : Qt::transparent;
}

static QString BonusText(float fraction) { return fraction > 0 ? Format::Gain(fraction) : QString(); }

QCoro::Task<> LeagueDivisionsDialog::Display() {
    return ShowDialog<LeagueDivisionsDialog>("UI/Leagues/LeagueDivisionsDialog");
}

void LeagueDivisionsDialog::Show() {
    me_ = ShownProfile::Mine();
    hasFrames_ = Feature::IsUnlocked(KnownETs::FeatureLeagues);
    // Inserting at the front turns the configured order around, so the last tier configured is on
    // top. The player's own tier is found by address, so CurrentTier must point into this same
    // configuration; a null one marks no row.
    for (const LeagueTier& tier : Configuration().tiers)
        rows_.Insert(0, {{.tierId = ToQt(tier.id),
                          .name = LeagueName(tier.id),
                          .tint = ParseTint(ToQt(tier.tintColor)),
                          .bonus = BonusText(tier.bonusRewardPercentage),
                          .isMine = &tier == ServiceLocator::Leagues->CurrentTier()}});
    Stats::Count(StatsAction::leagues_view_divisions);
}

QCoro::Task<> LeagueActionsDialog::Display() {
    return ShowDialog<LeagueActionsDialog>("UI/Leagues/LeagueActionsDialog");
}

void LeagueActionsDialog::Show() {
    Stats::Count(StatsAction::leagues_view_how_to_earn_points);
    // The binding goes by position, so it must follow the order of the action's fields. An action
    // "Win" without an icon gets "Action_Win".
    for (const auto& [name, points, icon, isHidden] : Configuration().scoringActions)
        if (!isHidden)
            rows_.Append({.title = QLoc::alize("LeagueAction_" + name),
                          .description = QLoc::alize("LeagueActionDesc_" + name),
                          .icon = ToQt("UI/Leagues/Actions/" + (icon.empty() ? "Action_" + name : icon)),
                          .points = points});
}

}

#include "moc_league_info_dialogs.cpp"
