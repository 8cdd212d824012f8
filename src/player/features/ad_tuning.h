#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "common/date_time.h"

namespace schema {
class AdTuningComponent;
}

namespace Zedoza::Game {

class Player;

// Whether an advert or a prompt that the player didn't ask for may be shown.
struct AdTuningComponent {
    struct AdPromptResult {
        bool shouldShow = false;
        std::string reason;  // for logs and analytics
    };

    // For the local player, now, by the template's first experimental tuning that applies or else by its own.
    static AdPromptResult ShouldShow(std::int32_t entityTemplateId);
    // The same by a given tuning, such as Player::AdBarTuning.
    static AdPromptResult ShouldShow(const schema::AdTuningComponent& tuning, std::int32_t entityTemplateId);
    // Asking about a forced presentation begins the player's record of it.
    static AdPromptResult ShouldShow(const schema::AdTuningComponent& tuning, Player& player,
                                     std::int32_t entityTemplateId, float secondsSinceAppStart,
                                     DateTime currentTime);
};

// The wait for the template's next presentation begins.
void RecordForcedPresentation(Player& player, std::int32_t entityTemplateId, DateTime time);

enum class AdTuningEngagement { Unknown, Low, Medium, High };
enum class AdTuningProgression { Unknown, Low, Medium, High };

// Sorts players into the buckets by which the backend paces interstitials.
struct GameAdTuning {
    static constexpr bool Enabled = true;

    static std::int32_t GetSteps(const Player& player);
    // The thresholds are the backend's lists, which may be too short.
    static AdTuningEngagement GetEngagementLevel(const Player& player,
                                                 const std::vector<std::int32_t>& thresholds);
    static AdTuningProgression GetProgressionLevel(const Player& player,
                                                   const std::vector<std::int32_t>& thresholds);
};

}
