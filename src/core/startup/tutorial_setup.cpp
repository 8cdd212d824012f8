/*
 * Builds the manager of the tutorial scripts and wires it to its surroundings. The battle's steps
 * go in before Init, then two subscriptions report script events to the tracking services, and
 * finally the UI receives two hooks that consult the scripts.
 */
#include "core/startup/tutorial_setup.h"

#include "ads/mediation/conversion_events.h"
#include "analytics/adjust_manager.h"
#include "battle/tutorial/battle_steps.h"
#include "player/player.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "ui/tutorial/tutorial_overlay.h"
#include "ui/tutorial/ux_script_manager.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

// Called before a script begins; only the welcome reward script logs the event, and others pass
// through silently.
static void LookForAdjustStatsToLog(const schema::EntityTemplate& script) {
    if (GameState::Player->GetEntityTemplateName(script.entity_template_id()) == "e_ftue_v1_welcome_reward")
        ServiceLocator::Adjust->LogEvent(AdjustEvent::level15_grant);
}

void CreateUXScriptManager() {
    const auto scripts = std::make_shared<UXScriptManager>();
    AddBattleSteps(*scripts);
    scripts->Init();
    // Keep ties both subscriptions to the manager that raises the events.
    scripts->Keep(scripts->OnBeforeUXScriptBegin.Subscribe(LookForAdjustStatsToLog));
    scripts->Keep(scripts->OnBeforeUXScriptEnded.Subscribe(
        [](const auto&) { ConversionEvents::TrackTutorialComplete(); }));
    ServiceLocator::UXScripts = scripts;

    // The back key is ignored only while a script runs and its overlay has not given way;
    // otherwise it works as usual.
    ServiceLocator::UI->IsBackKeyIgnored = [] {
        return UXScriptManager::IsScriptRunning() && !TutorialOverlay::HasGivenWay();
    };
    ServiceLocator::UI->OnDialogsSettled = [] { UXScriptManager::Ask(schema::GameScriptContext); };
}

}
