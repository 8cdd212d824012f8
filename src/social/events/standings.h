#pragma once

#include <QtQml/qqmlregistration.h>

#include "social/profile/shown_profile.h"
#include "ui/lists/list_model.h"

namespace Zedoza::Services::Social {
struct EventLeaderboardMember;
struct EventRewardStructure;
struct TeamSummary;
}

namespace Zedoza::Game {

// One place on the board of an event or a league, or a line between two places.
struct StandingRow {
    Q_GADGET

public:
    using Member = Services::Social::EventLeaderboardMember;

    // A player without a profile reads "Unknown".
    static StandingRow OfPlayer(const Member& member);
    static StandingRow OfTeam(const Member& member, const Services::Social::TeamSummary* team);

    // Shows the prize of this place, if there is one and it has a picture. That lies in the given folder.
    void AddPrize(const Services::Social::EventRewardStructure& prizes, std::string_view iconFolder,
                  bool mayHideQuantity);

    FIELD(QString, kind);  // "player", "team", or a line: "promotion", "demotion"
    FIELD(int, place);     // from 1
    FIELD(int, score);
    FIELD(QString, name);
    FIELD(bool, isMine);
    FIELD(ShownProfile, profile);
    FIELD(QString, emblem);
    FIELD(QString, prizeIcon);  // an asset
    FIELD(QString, prizeAmount);
};

// What a StandingsList shows.
class Standings : public ListModel<StandingRow> {
    Q_OBJECT

public:
    Q_INVOKABLE void OnRowClicked(int index) const;
};

}
