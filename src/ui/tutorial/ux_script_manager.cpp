/*
 * Chooses the tutorial script that may run and keeps track of it while it does. Init sorts the
 * scripts of the active series by context; a search takes the first one listed for the context
 * that isn't complete and whose requirements are met. A new driver then runs the script, fetches
 * the two halves of each step from here and reports the end to OnScriptCompleted. Until that
 * report activeScript_ makes further searches come back empty. Init reads the player and the view
 * events, so both must exist before it.
 */
#include "ui/tutorial/ux_script_manager.h"

#include <algorithm>

#include "commands/session/flag_commands.h"
#include "content/requirements/requirement_manager.h"
#include "content/requirements/view_requirements_manager.h"
#include "player/player.h"
#include "player/saved_names.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_constants.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/view_event_bus.h"
#include "schema/content/entity_template.pb.h"
#include "ui/base_scene.h"
#include "ui/tutorial/generic_steps.h"
#include "ui/tutorial/ux_script_driver.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.UXScriptManager");

static std::string NameOf(const schema::EntityTemplate& script) {
    return GameState::Player->GetEntityTemplateName(script.entity_template_id());
}

static bool CanStartUxScript(const schema::EntityTemplate& et, const UXScriptModifiers& modifiers) {
    const Player& player = *GameState::Player;
    if (player.IsUXScriptComplete(et.entity_template_id())) return false;

    const schema::UxScriptComponent& script = et.components().uxscript();
    // What an entry leaves empty, zero or negative matches anything, so a request with modifiers
    // also finds scripts that name none. An entry with a context_modifier_int of 3 needs a
    // contextParamInt of 3, and the default of -1 fails it.
    const auto matches = [&](const schema::UxScriptComponentContext& entry) {
        return (entry.context_modifier_int() <= 0 ||
                entry.context_modifier_int() == modifiers.contextParamInt) &&
               (entry.context_modifier().empty() || entry.context_modifier() == modifiers.contextParamStr) &&
               (entry.context_modifier_int_2() <= 0 ||
                entry.context_modifier_int_2() == modifiers.contextParamInt2);
    };
    // One reading of the clock serves both checks, so they judge the same moment.
    const DateTime now = GameTime::Now();
    return std::ranges::any_of(script.contexts(), matches) &&
           RequirementManager::CheckVisibleAndUnlocked(GetRequirements(script), player, now) &&
           (!script.has_view_requirements() ||
            RequirementManager::CheckVisibleAndUnlocked(&script.view_requirements(),
                                                        *ServiceLocator::ViewRequirements, now));
}

bool UXScriptManager::IsScriptRunning() {
    return ServiceLocator::UXScripts && ServiceLocator::UXScripts->ActiveScript();
}

bool UXScriptManager::Ask(schema::UxScriptContext context) {
    return ServiceLocator::UXScripts && ServiceLocator::UXScripts->LookForAndStartScripts(context);
}

UXScriptManager::UXScriptManager() { AddGenericSteps(*this); }

// The driver refers to this manager, so it is deleted at once and not left to the event loop.
// Deleting a null pointer does nothing.
UXScriptManager::~UXScriptManager() { delete activeDriver_; }

void UXScriptManager::Init() {
    const Player& player = *GameState::Player;
    const auto& activeSeries = player.Tuning().active_ux_script_series();
    int loaded = 0;
    for (const Script* script : player.GetEntityTemplatesByTag(schema::UXScript, true)) {
        const schema::ComponentSet& parts = script->components();
        if (!parts.has_uxscript() || std::ranges::count(activeSeries, parts.uxscript().series_id()) == 0)
            continue;
        // A script is listed under the context of each of its entries, while the count below takes
        // it once.
        for (const auto& entry : parts.uxscript().contexts())
            relevantUXScriptsByContext_[entry.context()].push_back(script);
        ++loaded;
    }
    log.Info("Initialized ux script manager - ", loaded, " scripts loaded");
    // The handler captures this manager, which therefore keeps the subscription itself.
    Keep(ServiceLocator::ViewEvents->Subscribe(
        ViewEventBus::Case::kButtonClicked,
        [this](const schema::ViewEvent& event) { NoteTap(event.button_clicked().button_id()); }));
}

// A lesson may ask by this flag whether the player has found its button alone.
void UXScriptManager::NoteTap(const std::string& buttonId) const {
    const std::string flag = SavedFlags::Tapped(buttonId);
    const auto asks = [&](const Script* script) {
        const auto& unlock = script->components().uxscript().requirements().unlock();
        // This counts the unlock requirements whose check_subject is the flag.
        return std::ranges::count(unlock, flag, &schema::Requirement::check_subject) > 0;
    };
    // Only the first tap needs a command; later ones stop here.
    if (GameState::Player->CheckFlag(flag)) return;
    // The flag is sent only if some loaded script asks for it, so taps on other buttons send
    // nothing. One such script is enough, and the return leaves both loops.
    for (const auto& [context, scripts] : relevantUXScriptsByContext_)
        if (std::ranges::any_of(scripts, asks)) return SetFlagCommand::Send(flag, 1);
}

const UXScriptManager::Script* UXScriptManager::FindScript(schema::UxScriptContext context,
                                                           const UXScriptModifiers& modifiers) const {
    const auto listed = relevantUXScriptsByContext_.find(context);
    if (GameConstants::IsSimulatorBuild || activeScript_ || listed == relevantUXScriptsByContext_.end())
        return nullptr;
    // The order of the list decides between scripts that could all start.
    for (const Script* script : listed->second)
        if (CanStartUxScript(*script, modifiers)) return script;
    return nullptr;
}

const schema::UxScriptComponent* UXScriptManager::Peek(schema::UxScriptContext context,
                                                       const UXScriptModifiers& modifiers) const {
    // The scene isn't asked here, so this may answer with a script that LookForAndStartScripts
    // would still refuse.
    const Script* script = FindScript(context, modifiers);
    return script ? &script->components().uxscript() : nullptr;
}

bool UXScriptManager::LookForAndStartScripts(schema::UxScriptContext context,
                                             const UXScriptModifiers& modifiers) {
    const BaseScene* scene = ServiceLocator::UI->ActiveScene;
    if (!scene || !scene->CanStartUXScript()) return false;
    const Script* script = FindScript(context, modifiers);
    // The answer is true even if the script has already run to its end inside this call.
    if (script) BeginUXScript(*script);
    return script;
}

void UXScriptManager::BeginUXScript(const Script& script) {
    Stats::Count(StatsAction::ftue_start, StatsProp::entity_template_name, NameOf(script));
    // This is set before the event is raised, so a handler that looks for another script finds
    // none.
    activeScript_ = &script;
    if (activeDriver_) log.Error("Active driver wasn't cleaned up");
    OnBeforeUXScriptBegin.Raise(script);
    // The driver is stored before Init, because a script that ends inside Init clears both
    // members. Storing it afterwards would bring back a finished driver.
    activeDriver_ = new UXScriptDriver(*this, script);
    activeDriver_->Init();  // which may run it to its end
}

UXScriptDriver* UXScriptManager::ActiveDriver() const { return activeDriver_; }

void UXScriptManager::ForceCompleteCurrentScript() {
    if (activeDriver_) activeDriver_->ForceComplete();
}

void UXScriptManager::OnScriptCompleted(const Script& script) {
    // The handlers still see the script as active, since it is cleared only further down.
    OnBeforeUXScriptEnded.Raise(script);
    Stats::Count(StatsAction::ftue_complete, StatsProp::entity_template_name, NameOf(script));
    // The end of a script other than the active one leaves the state alone.
    if (&script != activeScript_) return;
    activeScript_ = nullptr;
    // The driver deletes itself only later, so it is let go here and the next script finds the
    // place free.
    activeDriver_.clear();
}

std::shared_ptr<IUXScriptAction> UXScriptManager::ExtractAction(const schema::UXScriptAction& step) const {
    const auto maker = Actions.find(step.Action_case());
    // An unknown case gets the base action, which does nothing, so the driver can call it without
    // a check.
    return maker == Actions.end() ? std::make_shared<IUXScriptAction>() : maker->second();
}

std::shared_ptr<IAdvancementCriteria> UXScriptManager::ExtractAdvancementCriteria(
    const schema::UXScriptAction& step) const {
    const auto maker = Criteria.find(step.AdvancementCriteria_case());
    // Null makes the driver go on to the next step as soon as the action has begun.
    return maker == Criteria.end() ? nullptr : maker->second();
}

}
