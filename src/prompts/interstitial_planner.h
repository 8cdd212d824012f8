#pragma once

#include <QCoroTask>
#include <limits>
#include <memory>
#include <optional>
#include <string>

#include "player/features/ad_tuning.h"

namespace Zedoza::Game {

struct XPromo;

// One decision of the planner.
struct InterstitialResult {
    AdTuningComponent::AdPromptResult AdPrompt;
    std::string Context;                // the moment
    std::int32_t EntityTemplateId = 0;  // which prompt
    std::string PlacementId = {};
    std::shared_ptr<const Game::XPromo> XPromo = {};
};

// Decides what, if anything, interrupts the player at a few fixed moments, and shows it. The prompts
// themselves are the rows of prompt_table.cpp.
class InterstitialPlanner {
public:
    using Choice = std::optional<InterstitialResult>;

    // The moments. None has anything while a tutorial runs.
    static Choice GetAutoHomeScenePrompt();  // after the start
    static Choice GetLevelAutoPrompt();      // after a wave
    static Choice GetBuyPageClosedPrompt();
    static Choice GetHomeSceneToLevelPrompt();  // waits for a village that asks on leaving
    static Choice GetLevelOverPrompt();         // waits for a battle that asks at its end
    static Choice GetEarlyATTPrompt(const std::string& /*context*/) { return {}; }  // Android doesn't ask

    // One prompt, if it applies, whatever the moment and the cooldown.
    static Choice GetPrompt(std::int32_t entityTemplateId, const std::string& context);

    // It counts as seen from the start, even if it then fails. Answers what its screen does.
    static QCoro::Task<bool> Display(InterstitialResult result, bool record = true);
    // Shows the moment's choice, unless a dialog or an advert is in the way.
    static void PromptInterstitial(Choice (*moment)());
    static void OnShopClosed();
    // Shows the start's choice, and once the player is free again what else waits for them: a league chest
    // behind a member's gift, or the gift, which may need the store's word, behind anything else.
    static QCoro::Task<> PromptAtStart();

    // Between two prompts, other than rewards that are waiting. Both outlive the game's restarts.
    static inline float GlobalCoolDownSeconds = 45;
    static inline float LastPromptTime = std::numeric_limits<float>::lowest();  // seconds since start
    static bool OnGlobalCooldown();

private:
    using Prompts = std::initializer_list<std::int32_t>;
    static Choice Choose(const std::string& context, Prompts anyTime, Prompts afterCooldown);
};

}
