#include "devtools/services/experiment_overrides_dialog.h"

#include <set>

#include "commands/pipeline/simulation_manager.h"
#include "content/configuration/remote_configuration_manager.h"
#include "content/experiments/experiment_manager.h"
#include "content/experiments/experiment_names.h"
#include "devtools/ask_for_number.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "runtime/application.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/player/player.pb.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<ExperimentOverridesDialog> registered;

QCoro::Task<bool> ExperimentOverridesDialog::Display() {
    return ShowDialog<ExperimentOverridesDialog>("UI/Dialogs/ExperimentOverridesDialog");
}

void ExperimentOverridesDialog::Show() {
    SetAnswer(true);
    for (const auto& [name, variant] : GameState::Player->Record().experiment_overrides())
        overrides_[name] = variant;
    Render();
}

void ExperimentOverridesDialog::Render() {
    const RemoteConfigurationManager& configuration = *ServiceLocator::RemoteConfiguration;
    const std::set<std::string, std::greater<>> names(std::begin(ExperimentNames::All),
                                                      std::end(ExperimentNames::All));
    std::vector<ExperimentOverrideItem> items;
    for (const std::string& name : names) {
        const bool isRestricted =
            GameState::Player->Experiments()->IsExperimentDisabledByDeviceRestriction(name);
        items.push_back({.experimentName = ToQt(name),
                         .quarvaneValue = configuration.GetQuarvaneInt(name, 0),
                         .firebaseValue = configuration.GetFirebaseInt(name, 0),
                         .overrideValue = overrides_.contains(name) ? QString::number(overrides_[name]) : "-",
                         .restrictedValue = isRestricted ? "0" : "-"});
    }
    experiments_.Refresh(std::move(items));
}

void ExperimentOverridesDialog::OnEdited() {
    didChange_ = true;
    Render();
    emit changed();
}

ScreenTask ExperimentOverridesDialog::EnterOverride(std::string name) {
    const auto variant = co_await AskForNumber<std::int32_t>();
    if (!variant) co_return;
    overrides_[name] = *variant;
    OnEdited();
}

void ExperimentOverridesDialog::OnClearClicked(const QString& name) {
    overrides_.erase(name.toStdString());
    OnEdited();
}

void ExperimentOverridesDialog::OnClearClick() {
    overrides_.clear();
    OnEdited();
    OnCloseCLicked();
}

void ExperimentOverridesDialog::OnCloseCLicked() {
    if (didChange_) BeginSaveAndClose();
    else Close();
}

ScreenTask ExperimentOverridesDialog::BeginSaveAndClose() {
    const Action action = BeginAction();
    if (!action) co_return;
    ServiceLocator::SimulationManager->PersistenceEnabled = true;
    co_await PlayerCommand::Enqueue(SetExperimentOverridesCommand::Create(overrides_));
    Application::Restart();
}

}

#include "moc_experiment_overrides_dialog.cpp"
