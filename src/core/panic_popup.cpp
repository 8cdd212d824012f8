/*
 * Turns a start-up failure into the texts of the last screen and the player's click into a signal.
 * Show fills everything from one failure, and the kept solution then decides the button, the
 * secondary action and which signal is sent. The popup neither restarts nor opens the store
 * itself; whoever listens does.
 */
#include "core/panic_popup.h"

#include "common/texts/qt_text.h"
#include "core/startup/parallel_dependency_executor.h"
#include "presentation/qml/qml_type.h"
#include "runtime/configuration/environment.h"
#include "runtime/logging/logger.h"
#include "runtime/texts/loc.h"
#include "schema/content/localization.pb.h"

namespace Zedoza::Game {

static const QmlType<PanicPopup> registered;
static const Logger log("Zedoza.Game.PanicPopup");

static std::string ButtonText(PanicSolution solution) {
    switch (solution) {
        case PanicSolution::Update: return Loc::alize(schema::System, "panic_go_to_store");
        case PanicSolution::Restart:
        case PanicSolution::AppDown: return Loc::alize(schema::System, "panic_restart");
        case PanicSolution::Unknown:
        case PanicSolution::None: return {};
    }
    // Reached only by a value outside the enumerators. The switch has no default, so a compiler
    // can warn when a new one isn't handled.
    return {};
}

void PanicPopup::Show(const StartupFailure& failure) {
    log.Info("Panicking game for reason ", failure.message);
    // Set before the texts, because IsUpdate reads it below.
    solution_ = failure.solution;
    // While the service is down, only developers read the operators' own words.
    const bool isForPlayers =
        solution_ == PanicSolution::AppDown && Environment::Current && Environment::Current->IsProduction();
    const auto say = [](const char* key) { return Loc::alize(schema::System, key); };
    header_ = ToQt(IsUpdate() ? failure.header : say("panic_type") + failure.header);
    body_ = ToQt(isForPlayers ? failure.body : failure.message);
    // The short form of BaseDependencyAction::OnFailed fills the body with this very text, so
    // equality means that the step gave no explanation of its own. Both sides must use the same
    // key and language.
    const bool isUnexplained = !IsUpdate() && failure.body == say("load_failed_body");
    advice_ = ToQt(!isUnexplained                        ? failure.body
                   : solution_ == PanicSolution::AppDown ? say("panic_maintenance")
                                                         : say("panic_outage"));
    buttonText_ = ToQt(ButtonText(solution_));
    emit changed();
}

bool PanicPopup::HasSecondaryAction() const {
    return solution_ == PanicSolution::Restart && !GameConstants::IsReleaseBuild;
}

// Every solution but Update asks for a restart, even those without a button text.
void PanicPopup::OnActionClicked() {
    if (IsUpdate()) emit updateWanted();
    else emit restartWanted();
}

}

#include "moc_panic_popup.cpp"
