#pragma once

#include <QCoroTask>
#include <cstdint>
#include <map>
#include <memory>
#include <vector>

namespace Zedoza::Services::Social {
struct PlayerProfile;
}

namespace Zedoza::Game {

// Writes the player's results on the named boards. Each call posts at once, and answers whether it was taken.
class GameLeaderboardManager {
public:
    static constexpr const char* ProgressionScoreBoard = "progression_score";

    QCoro::Task<bool> RecordLevelBegan() const;  // waits for boards of single stages, like the next three
    QCoro::Task<bool> RecordStageCompleted() const;
    QCoro::Task<bool> RecordLevelCompleted(std::int64_t durationMs) const;
    QCoro::Task<bool> UpdateValidWordSubmittedAndProgressionScore() const;

    // Other players who lately finished one of the ten stages before or after this one, by the stage that
    // they have moved on to.
    using PlayersByStage =
        std::map<std::int32_t, std::vector<std::shared_ptr<Services::Social::PlayerProfile>>>;
    // Waits for a map that shows other players.
    QCoro::Task<PlayersByStage> FetchWorldMapAroundStage(std::int32_t stage) const;
};

}
