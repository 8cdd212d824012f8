/*
 * Gathers the experiment overrides stored with the player and with the rewarded user into one map,
 * lets the user edit that map, and writes it back on closing. Each edit ends in OnEdited, which
 * marks the dialog as changed and rebuilds the rows; nothing is stored at that point.
 * OnCloseCLicked then either just closes or starts BeginSaveAndClose, which splits the map by
 * experiment name again, saves the parts and restarts the application.
 */
#include "devtools/services/experiment_overrides_dialog.h"

#include <set>

#include "ads/rewarded_play/rewarded_play_manager.h"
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
    // The answer is set up front, so a plain Close needs no further step; the saving path ends in
    // a restart instead.
    SetAnswer(true);
    for (const auto& [name, variant] : GameState::Player->Record().experiment_overrides())
        overrides_[name] = variant;
    // Runs second, so where both sources hold the same name the rewarded user's variant wins.
    // Without a current user only the player's overrides are loaded.
    if (const RewardedUser* user = RewardedPlayManager::CurrentUser())
        for (const std::string& name : KnownRewardedExperiments::GetAllExperimentNames())
            if (user->ExperimentOverrides.contains(name))
                overrides_[name] = user->ExperimentOverrides.at(name);
    Render();
}

void ExperimentOverridesDialog::Render() {
    const RemoteConfigurationManager& configuration = *ServiceLocator::RemoteConfiguration;
    // The set drops duplicate names and sorts the rest in descending order.
    const std::set<std::string, std::greater<>> names(std::begin(ExperimentNames::All),
                                                      std::end(ExperimentNames::All));
    const auto overrideOf = [this](const std::string& name) {
        // Asks contains first, because operator[] alone would insert a 0 for each listed name, and
        // closing would then save those as overrides.
        return overrides_.contains(name) ? QString::number(overrides_[name]) : "-";
    };
    std::vector<ExperimentOverrideItem> items;
    if (const RewardedUser* user = RewardedPlayManager::CurrentUser())
        for (const std::string& name : KnownRewardedExperiments::GetAllExperimentNames())
            items.push_back({.experimentName = ToQt(name),
                             .quarvaneValue = user->Variants.contains(name) ? user->Variants.at(name) : 0,
                             .overrideValue = overrideOf(name),
                             .restrictedValue = "-"});
    for (const std::string& name : names) {
        const bool isRestricted =
            GameState::Player->Experiments()->IsExperimentDisabledByDeviceRestriction(name);
        items.push_back({.experimentName = ToQt(name),
                         .quarvaneValue = configuration.GetQuarvaneInt(name, 0),
                         .firebaseValue = configuration.GetFirebaseInt(name, 0),
                         .overrideValue = overrideOf(name),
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
    // The name is a by-value parameter because the string made in OnSetClicked is gone by the time
    // the prompt is answered.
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
    // OnEdited has just set didChange_, so this takes the saving path even if the map was empty
    // before.
    OnCloseCLicked();
}

void ExperimentOverridesDialog::OnCloseCLicked() {
    if (didChange_) BeginSaveAndClose();
    else Close();
}

ScreenTask ExperimentOverridesDialog::BeginSaveAndClose() {
    const Action action = BeginAction();
    if (!action) co_return;
    ExperimentVariants ofTheGame = overrides_;
    RewardedUser::ExperimentVariants ofRewardedPlay;
    // Moves the rewarded names out of the copy, so that what stays belongs to the game. With A=1
    // and B=2, where only B is a rewarded name, ofTheGame keeps A=1 and ofRewardedPlay gets B=2.
    for (const std::string& name : KnownRewardedExperiments::GetAllExperimentNames())
        if (const auto entry = ofTheGame.extract(name)) ofRewardedPlay[name] = entry.mapped();
    // An empty set is sent too: it clears the last override.
    if (const RewardedUser* user = RewardedPlayManager::CurrentUser();
        user && user->ExperimentOverrides != ofRewardedPlay)
        co_await ServiceLocator::RewardedPlay->DevSetExperimentOverrides(ofRewardedPlay);

    ServiceLocator::SimulationManager->PersistenceEnabled = true;
    co_await PlayerCommand::Enqueue(SetExperimentOverridesCommand::Create(ofTheGame));
    // Comes after both awaits, so the restart does not overtake the saving.
    Application::Restart();
}

}

#include "moc_experiment_overrides_dialog.cpp"
