/*
 * Runs a tutorial script as a chain of steps: it finds the next one that isn't skipped, waits out
 * its delay, sets the underlay, begins the action and lets the criterion watch. The criterion
 * reports through AdvanceScript, which ends the step and starts the next inside the same call.
 * When no step is left, or the script is forced to its end, the completion command is sent and
 * then the manager is told. hasCompleted_ keeps that end from happening twice and stops a step
 * whose delay outlasts it.
 */
#include "ui/tutorial/ux_script_driver.h"

#include <QChar>

#include "commands/session/complete_ftue_script_command.h"
#include "common/texts/qt_text.h"
#include "content/requirements/requirement_manager.h"
#include "player/player.h"
#include "runtime/clock/game_time.h"
#include "runtime/configuration/environment.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"
#include "schema/content/entity_template.pb.h"
#include "ui/tutorial/highlight_stage.h"
#include "ui/tutorial/ux_script_manager.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.UXScriptDriver");

static bool IsSkipped(const auto& stateOrAction) {
    return RequirementManager::CheckSkip(GetRequirements(stateOrAction), *GameState::Player, GameTime::Now())
        .successful;
}

// Null for a step without an action.
static const google::protobuf::FieldDescriptor* ActionField(const schema::UXScriptAction& step) {
    // The case of a oneof is the number of the field that is set. It is 0 when none is, which no
    // field has.
    return step.GetDescriptor()->FindFieldByNumber(step.Action_case());
}

// "TutorialOverlay"
static std::string StepName(const schema::UXScriptAction& step) {
    std::string name = ActionField(step) ? ActionField(step)->camelcase_name() : "hold";
    name[0] = static_cast<char>(QChar::toUpper(char32_t(name[0])));
    return name;
}

void IAdvancementCriteria::BeginWatch(UXScriptDriver& driver, const schema::UXScriptAction& step) {
    driver_ = &driver;
    // A criterion that is met already ends the step here and doesn't subscribe. driver_ must be
    // set by then, since OnAchieved reports through it.
    if (IsAchieved(step)) OnAchieved();
    else watch_ = Watch(step);
}

void IAdvancementCriteria::OnAchieved() {
    const auto self = shared_from_this();  // an event that the next step raises still reaches this handler
    // EndWatch has cleared driver_ once the step is over, so a second report does nothing.
    if (driver_) driver_->AdvanceScript();
}

void IAdvancementCriteria::OnMissed() {
    // This comes first because OnAchieved looks for the next step inside its call, and FindStep
    // reads the flag.
    if (driver_) driver_->StopPointing();
    OnAchieved();
}

UXScriptDriver::UXScriptDriver(UXScriptManager& manager, const schema::EntityTemplate& script)
    : manager_(manager), script_(script) {
    setObjectName("ActiveTutorial");
}

std::string UXScriptDriver::ScriptName() const {
    return GameState::Player->GetEntityTemplateName(script_.entity_template_id());
}

void UXScriptDriver::Init() {
    log.Write(LogLevel::Debug, "Starting FTUE script ", ScriptName());
    StepAction();
}

// The first from here on that isn't skipped. A state is judged once, when it is entered.
const schema::UXScriptAction* UXScriptDriver::FindStep() {
    const auto& states = script_.components().uxscript().states();
    // Going on to another state also resets the action index. After the second of two actions in
    // state 0 the position is 0:2, the inner loop finds nothing, and the search goes on at 1:0.
    for (; currentStateIndex_ < states.size(); ++currentStateIndex_, currentActionIndex_ = 0) {
        const schema::UXScriptState& state = states[currentStateIndex_];
        if (currentActionIndex_ == 0 && IsSkipped(state)) continue;
        for (; currentActionIndex_ < state.actions_size(); ++currentActionIndex_) {
            const schema::UXScriptAction& step = state.actions(currentActionIndex_);
            if ((isPointing_ || !step.has_gesture()) && !IsSkipped(step)) return &step;
        }
    }
    return nullptr;
}

void UXScriptDriver::StepAction() {
    if (const schema::UXScriptAction* step = FindStep()) StartAction(*step);
    else OnScriptComplete();
}

ScreenTask UXScriptDriver::StartAction(const schema::UXScriptAction& step) {
    ShowDebugText(step);
    if (step.delay_ms() > 0) co_await Delay(std::chrono::milliseconds(step.delay_ms()));
    // ForceComplete may have ended the script during the delay, and the step must not begin after
    // that.
    if (hasCompleted_) co_return;
    if (script_.components().uxscript().log_actions())
        Stats::Count(StatsAction::ftue_start_step, StatsProp::entity_template_name, ScriptName(),
                     StatsProp::step_name, StepName(step), StatsProp::step_index, currentActionIndex_);

    HighlightStage& stage = HighlightStage::Instance();
    // The stage wants opacity: a transparency of 0.3 becomes 0.7.
    if (step.show_underlay()) stage.ShowClickCatch(1 - step.underlay_transparency());
    else stage.HideClickCatchIfNecessary();

    action_ = manager_.ExtractAction(step);
    // The local copy keeps the criterion alive if the step ends inside BeginWatch, where EndAction
    // empties criteria_.
    const auto criteria = criteria_ = manager_.ExtractAdvancementCriteria(step);
    // The action begins before the watch, because a criterion that is met already would start the
    // next step before this one had shown anything.
    action_->Begin(step);
    stage.HighlightRelevantItems(step);
    if (criteria) criteria->BeginWatch(*this, step);
    else AdvanceScript();
}

void UXScriptDriver::EndAction() {
    // Both members are emptied before the calls, so nothing is ended twice if one of them leads
    // back here. The criterion stops watching first, so what the action raises while it is taken
    // down can't advance the script again.
    if (const auto criteria = std::exchange(criteria_, nullptr)) criteria->EndWatch();
    if (const auto action = std::exchange(action_, nullptr)) action->OnActionMarkedComplete();
    HighlightStage::Instance().ClearHighlightedElements();
}

void UXScriptDriver::AdvanceScript() {
    if (hasCompleted_) return;
    EndAction();
    ++currentActionIndex_;
    StepAction();
}

void UXScriptDriver::ForceComplete() {
    EndAction();
    OnScriptComplete();
}

ScreenTask UXScriptDriver::OnScriptComplete() {
    if (std::exchange(hasCompleted_, true)) co_return;
    log.Write(LogLevel::Debug, "Completed FTUE script ", ScriptName());
    HighlightStage::Instance().SetDebugText({});
    HighlightStage::Instance().HideClickCatchIfNecessary();
    // Until this returns, the manager still holds the script as active and its searches find no
    // other.
    co_await PlayerCommand::Enqueue(CompleteFTUEScriptCommand::Create(script_));
    manager_.OnScriptCompleted(script_);
    deleteLater();
}

void UXScriptDriver::ShowDebugText(const schema::UXScriptAction& step) const {
    if (!Environment::FTUEDebugEnabled()) return;
    std::string text = Text(ScriptName(), " - ", currentStateIndex_, ":", currentActionIndex_);
    if (const auto* field = ActionField(step)) text += " - " + field->message_type()->name();
    HighlightStage::Instance().SetDebugText(ToQt(text));
}

}
