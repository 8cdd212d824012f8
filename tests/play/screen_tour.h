#pragma once

#include <functional>
#include <string>
#include <vector>

#include "play/played_game.h"

namespace Zedoza::Game {

// Every dialog, panel and scene that a player can meet, each with its real content. The player has everything
// open, leads a team and takes part in all contests. A test says when a dialog is missing.
class ScreenTour {
public:
    struct Stop {
        std::function<void()> open;
        std::function<void()> prepare = [] {};  // what would have happened before, in play
        std::string name = {};                  // a dialog goes by its layout
        bool isScene = false;
    };

    explicit ScreenTour(PlayedGame& game);

    const std::vector<Stop>& Stops() const { return stops_; }
    std::string NameOf(const Stop& opened) const;  // empty when nothing has opened
    void GoBack();                                 // to the battle

private:
    void MakeAVeteran();
    void AddBattleStops();
    void AddShopStops();
    void AddRewardStops();
    void AddSocialStops();
    void AddOtherStops();

    PlayedGame& game_;
    std::vector<Stop> stops_;
};

}
