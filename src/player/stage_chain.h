#pragma once

#include <cstdint>
#include <vector>

namespace schema {
class WaveConfig;
}

namespace Zedoza::Game {

class Player;

// The road: all stages in the order in which they are played, and where a player stands on it.
class StageChain {
public:
    struct Stage {
        std::int32_t etid = 0;
        std::int32_t start = 0, end = 0;  // the waves before it, and with it

        std::int32_t Waves() const { return end - start; }
        operator std::int32_t() const { return etid; }  // wherever its id will do
        bool operator==(const Stage&) const = default;
    };
    using Stages = std::vector<Stage>;

    // Of the player's content, which has one stage at least. A chain that comes back to a stage ends there.
    explicit StageChain(const Player& player);
    // Of other content, as the player's save remembers it.
    StageChain(const Player& player, Stages stages);

    Stages::const_iterator begin() const { return stages_.begin(); }
    Stages::const_iterator end() const { return stages_.end(); }
    Stages::const_iterator Find(std::int32_t stageEtid) const;
    Stages::const_iterator FindByWave(std::int32_t waveNumber) const;
    std::int32_t CountWaves() const { return stages_.back().end; }
    std::vector<const schema::WaveConfig*> FirstWaves(std::int32_t count) const;
    // Whom somebody beats in so many waves, rounds of the last one included.
    std::int32_t CountBosses(std::int32_t wonWaves) const;

    Stages::const_iterator FindOpen() const;  // the stage that is being won; end() if all are complete
    std::int32_t CountWonWaves() const;       // since the last new beginning, each once
    // The last wave of the last stage has no next one: it is played again and again, and each round won
    // counts as an extra wave.
    bool IsOnFinalWave() const;
    // They count only there: anywhere else they would make the first wave as hard as the last.
    std::int32_t ExtraWaveIndex(std::int32_t waveIndex) const;
    std::int32_t CurExtraWaveIndex() const;
    // The furthest since the player last began anew, which neither a lost round nor a journey takes back: a
    // prestige pays for it.
    std::int32_t FurthestWaveNumber() const;

private:
    bool IsFinalWave(std::int32_t waveIndex) const;

    const Player* player_;
    Stages stages_;
};

}
