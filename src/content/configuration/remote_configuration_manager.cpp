/*
 * Keeps the maker's values, the outside service's values and a merged map from which the general
 * getters answer. Init fills in the maker's values at once and starts the fetch of the others,
 * which only fill keys still free. Overrides go straight into the merged map. The player's
 * experiments get the merged values as soon as both the player and the fetch are there, whichever
 * comes last.
 */
#include "content/configuration/remote_configuration_manager.h"

#include <nlohmann/json.hpp>

#include "common/files/json.h"
#include "common/texts/parse.h"
#include "content/experiments/experiment_manager.h"
#include "runtime/configuration/environment.h"
#include "runtime/service_locator.h"
#include "schema/commands/player_command.pb.h"
#include "schema/services/discovery.pb.h"

namespace Zedoza::Game {

namespace {

// What is left of a value whose text the operator has cleared: the number beside it.
constexpr std::string_view EmptiedText = "0";

// A missing key and a text that isn't a whole number look the same to callers: both lead to their
// default.
std::optional<std::int32_t> FindInt(const ConfigurationValues& values, const std::string& key) {
    const auto found = values.find(key);
    return found == values.end() ? std::nullopt : ParseInteger<std::int32_t>(found->second);
}

std::int32_t ReadRemoteInt(std::string_view key, std::int32_t missing) {
    const auto& manager = ServiceLocator::RemoteConfiguration;
    return manager ? manager->GetInt(std::string(key), missing) : missing;
}

}

RemoteConfigurationManager::RemoteConfigurationManager(SendCommand sendCommand, FetchValues fetchValues)
    : sendCommand_(std::move(sendCommand)), fetchValues_(std::move(fetchValues)) {
    // Lets code ask for a number without knowing this class. The function goes through the
    // ServiceLocator rather than this object, and answers the default while no manager is
    // registered there.
    Environment::RemoteInt = ReadRemoteInt;
}

QCoro::Task<bool> RemoteConfigurationManager::Init(const MakerValues& makerValues) {
    for (const auto& [key, instance] : makerValues) {
        // An empty text with the number 25 beside it becomes "25". With nothing beside it, it
        // becomes "0", which GetString takes for cleared.
        const std::string value =
            instance.string_val().empty() ? std::to_string(instance.int_val()) : instance.string_val();
        quarvaneConfiguration_[key] = value;
        // Replaces what the key held, so overrides and treatments must come after Init or they are
        // lost.
        mergedConfiguration_[key] = value;
    }
    hasQuarvaneConfigLoaded_ = true;
    // Init is itself no coroutine, so the loop above is done when it returns, and makerValues
    // needn't outlive the call.
    return FetchRemoteValues();
}

QCoro::Task<bool> RemoteConfigurationManager::FetchRemoteValues() {
    // Members are used after the wait, so the manager must outlive the task.
    if (fetchValues_) firebaseConfiguration_ = co_await fetchValues_();
    // insert leaves existing keys alone: if the maker says "5" and the outside service "9", "5"
    // stays.
    mergedConfiguration_.insert(firebaseConfiguration_.begin(), firebaseConfiguration_.end());
    hasRemoteConfigLoaded_ = true;
    if (playerExperiments_) HandOver();
    co_return true;
}

void RemoteConfigurationManager::OnPlayerLoaded(ExperimentManager& experiments) {
    playerExperiments_ = &experiments;
    if (hasRemoteConfigLoaded_) HandOver();
    if (hasQuarvaneConfigLoaded_) experiments.ReceiveQuarvaneConfig(quarvaneConfiguration_);
}

// The experiments must receive the values before they are asked for their variants, which are then
// reported in a single command.
void RemoteConfigurationManager::HandOver() {
    playerExperiments_->ReceiveRemoteConfig(mergedConfiguration_);
    schema::PlayerCommand command;
    auto& state = *command.mutable_log_experiment_state()->mutable_experiment_state();
    for (const auto& [experiment, variant] : playerExperiments_->GetAllVariants())
        state[experiment] = variant;
    sendCommand_(command);
}

std::optional<std::string> RemoteConfigurationManager::TryGetString(const std::string& key) const {
    const auto found = mergedConfiguration_.find(key);
    return found == mergedConfiguration_.end() ? std::nullopt : std::optional(found->second);
}

std::string RemoteConfigurationManager::GetString(const std::string& key,
                                                  const std::string& defaultValue) const {
    const auto value = TryGetString(key);
    // A value that really reads "0" gives the default too; TryGetString returns it as it is.
    return value && *value != EmptiedText ? *value : defaultValue;
}

std::int32_t RemoteConfigurationManager::GetInt(const std::string& key, std::int32_t defaultValue) const {
    return FindInt(mergedConfiguration_, key).value_or(defaultValue);
}

bool RemoteConfigurationManager::GetBool(const std::string& key, bool defaultValue) const {
    return GetInt(key, defaultValue) > 0;
}

std::int32_t RemoteConfigurationManager::GetQuarvaneInt(const std::string& key,
                                                        std::int32_t defaultValue) const {
    return FindInt(quarvaneConfiguration_, key).value_or(defaultValue);
}

std::int32_t RemoteConfigurationManager::GetFirebaseInt(const std::string& key,
                                                        std::int32_t defaultValue) const {
    return FindInt(firebaseConfiguration_, key).value_or(defaultValue);
}

std::string RemoteConfigurationManager::ConfigurationState() const {
    return Json(mergedConfiguration_).dump();
}

}
