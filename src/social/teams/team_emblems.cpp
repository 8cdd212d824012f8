/*
 * Finds the emblem to show beside a player's profile, and runs the dialog in which one is chosen.
 * In the dialog, a click on an option changes just the shown selection, and the OK button makes it
 * the answer.
 */
#include "social/teams/team_emblems.h"

#include "presentation/qml/qml_type.h"
#include "runtime/service_locator.h"
#include "services/social/profiles/player_profile.h"
#include "social/teams/game_team_manager.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<TeamEmblem> emblemRegistered;
static const QmlType<TeamEmblemSelectionDialog> dialogRegistered;

QString TeamEmblem::Emblem() const {
    const auto& profile = profile_.Source();
    const auto& teams = ServiceLocator::Teams;
    // Without a profile, a team or an unlocked team feature, the empty text tells QML to show
    // nothing.
    if (!profile || profile->guildId <= 0 || !teams || !teams->Enabled() || !teams->IsUnlocked()) return {};
    const auto mine = teams->MyTeam();  // fresher than any profile
    // The ids must match, because the profile may belong to a player from another team, whose
    // emblem only the profile knows.
    return ToQt(mine && mine->teamId == profile->guildId ? mine->emblem : profile->guildEmblem);
}

QCoro::Task<std::string> TeamEmblemSelectionDialog::Display(std::string currentSelection) {
    return ShowDialog<TeamEmblemSelectionDialog>("UI/Dialogs/TeamEmblemSelectionDialog",
                                                 std::move(currentSelection));
}

void TeamEmblemSelectionDialog::Show(const std::string& currentSelection) {
    // Set at the start, so that closing the dialog without OK answers the emblem it was opened
    // with.
    SetAnswer(currentSelection);
    currentSelection_ = ToQt(currentSelection);
}

QStringList TeamEmblemSelectionDialog::Options() const {
    QStringList options;
    for (const std::string& option : ServiceLocator::Teams->EmblemOptions()) options.append(ToQt(option));
    return options;
}

void TeamEmblemSelectionDialog::OnOptionSelected(const QString& option) {
    currentSelection_ = option;
    emit changed();
}

}

#include "moc_team_emblems.cpp"
