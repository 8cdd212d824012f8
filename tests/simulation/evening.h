#pragma once

#include <functional>
#include <string>

#include "schema/player/player.pb.h"
#include "simulation/finger_in_rules.h"
#include "simulation/newcomer.h"

namespace Zedoza::Game {

class EntityTemplateManager;

// One wave from its banner to its end.
struct Bout {
    int wave = 0;
    bool isBoss = false;
    bool isWon = false;
    double seconds = 0;  // of battle
    float furthest = 0;  // the share of the path that any enemy walked
    std::string towers;  // merge levels on the placements when it ended
    double coins = 0;
    int moves = 0;
    double longestWatch = 0;  // seconds of the fight without a move to make

    bool operator==(const Bout&) const = default;
};

// The authored game, played wave after wave without a screen by somebody who takes the village's
// gifts, but never pays or watches an advert.
class Evening {
public:
    enum class Style {
        Idle,      // only ever asks for the next wave
        Beginner,  // takes two and a half seconds for a move
        Steady,    // one and a half
    };

    static schema::Player NewSave(const EntityTemplateManager& templates, int seed);

    Evening(const EntityTemplateManager& templates, const schema::Player& save, Style style);

    void SetHyperMode(float multiplier);
    Bout PlayWave();  // throws when it doesn't end
    // Until that wave is won; false when the player gives up before.
    bool PlayThrough(
        int lastWave, const std::function<void(const Bout&)>& onBout = [](const Bout&) {});
    void Prestige();  // and spends the scrolls

    const Player& ActivePlayer() const { return *game_.player; }
    schema::Player Save() const;

private:
    void Act();
    void VisitVillage();
    void VisitMenus();
    bool FirePowerUp();
    void Watch(const GameLoopState& state);

    BattleGame game_;
    FingerInRules finger_{game_};
    Style style_;
    Newcomer newcomer_;
    Bout bout_;
    bool hasEnded_ = false;
    double watched_ = 0;  // seconds without a move to make, so far
    Subscription waveUpdates_;
};

}
