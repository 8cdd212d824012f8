/*
 * Turns the members of an event's or league's board into rows that a list can show. One of the two
 * factories builds the row from a member, for a player or for a team. AddPrize comes after that,
 * since it reads the place, kind and profile set there. A click leads from a row to the details of
 * its player, if its profile has a source.
 */
#include "social/events/standings.h"

#include "player/player.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "services/social/events/event_leaderboard.h"
#include "services/social/events/event_rewards.h"
#include "social/team_home/player_details_dialog.h"
#include "social/teams/game_team_manager.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using namespace Services::Social;

StandingRow StandingRow::OfPlayer(const Member& member) {
    const ShownProfile profile = ShownProfile::Cached(member.playerId);
    return {.kind = "player",
            .place = member.rank + 1,
            .score = member.score,
            .name = profile.Name(),
            .isMine = member.playerId == GameState::Player->Id(),
            .profile = profile};
}

StandingRow StandingRow::OfTeam(const Member& member, const TeamSummary* team) {
    const auto myTeam = ServiceLocator::Teams->MyTeam();
    StandingRow row{.kind = "player",
                    .place = member.rank + 1,
                    .score = member.score,
                    .name = ShownProfile().Name(),
                    .isMine = myTeam && myTeam->teamId == member.playerId};
    // Without a summary the row stays of kind "player" with the name of an empty profile.
    if (!team) return row;
    row.kind = "team";
    row.name = ToQt(team->TeamNameWithoutSuffix());
    row.emblem = ToQt(team->teamEmblem);
    return row;
}

void StandingRow::AddPrize(const EventRewardStructure& prizes, std::string_view iconFolder,
                           bool mayHideQuantity) {
    // Places count from 1 and this lookup from 0, so place 1 asks for position 0.
    const EventRewardTier* tier = prizes.GetRewardForPosition(place - 1);
    const bool isKnown = kind == "team" || profile.IsKnown();
    if (!isKnown || !tier || tier->rewards.empty() || tier->iconPrefab.empty()) return;
    prizeIcon = ToQt(iconFolder) + ToQt(tier->iconPrefab);
    // The amount is left out when the caller allows it and the tier wants it. The picture stays
    // either way.
    if (!mayHideQuantity || !tier->hideQuantity)
        prizeAmount = Format::Number(tier->rewards[0].grant_amount());
}

void Standings::OnRowClicked(int index) const {
    if (const auto profile = Rows().at(index).profile.Source())
        TaskExtensions::WrapErrors(PlayerDetailsDialog::Display(profile));
}

}

#include "moc_standings.cpp"
