#pragma once

#include <QCoroTask>
#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <random>
#include <string>
#include <vector>

#include "content/configuration_values.h"
#include "content/requirements/requirement_manager.h"

namespace google::protobuf {
template <class Key, class Value>
class Map;
}
namespace schema {
class ExperimentState;
class Player;
class PlayerCommand;
namespace discovery {
class ExperimentConfiguration;
class RemoteConfigurationInstance;
}
}

namespace Zedoza::Game {

class ExperimentManager;
class IEntityTemplateProvider;
struct ExperimentTreatment;

// The player as experiments see it.
struct ExperimentSubject {
    const schema::Player& record;
    const IGetRequirementsValue& values;
    const IEntityTemplateProvider& templates;
};

// Answers configuration values by key. They come from the maker's service, with the reply of service
// discovery, and from the outside configuration service. For one key an experiment's treatment or an override
// wins, then the maker's value, then the outside one, whichever arrives first.
class RemoteConfigurationManager {
public:
    // The outside service always answers, even with nothing: the player's experiments wait for it.
    using FetchValues = std::function<QCoro::Task<ConfigurationValues>()>;
    // Runs a command on the local player, unawaited.
    using SendCommand = std::function<void(const schema::PlayerCommand&)>;

    explicit RemoteConfigurationManager(SendCommand sendCommand, FetchValues fetchValues = {});

    // The maker's values are there when this returns, the others when the task ends.
    using MakerValues = google::protobuf::Map<std::string, schema::discovery::RemoteConfigurationInstance>;
    QCoro::Task<bool> Init(const MakerValues& makerValues);
    bool HasRemoteConfigLoaded() const { return hasRemoteConfigLoaded_; }

    // Hands over what has arrived, and the rest when it comes. The experiments must last as long as the run.
    void OnPlayerLoaded(ExperimentManager& experiments);

    // The default also stands in for a text that the operator has cleared.
    std::string GetString(const std::string& key, const std::string& defaultValue) const;
    std::optional<std::string> TryGetString(const std::string& key) const;
    std::int32_t GetInt(const std::string& key, std::int32_t defaultValue) const;
    // Waits for a switch in the remote configuration, like the next ones.
    bool GetBool(const std::string& key, bool defaultValue) const;  // any positive integer is true
    // From one source alone, for developers. The maker's include what experiments changed.
    std::int32_t GetQuarvaneInt(const std::string& key, std::int32_t defaultValue) const;
    std::int32_t GetFirebaseInt(const std::string& key, std::int32_t defaultValue) const;
    bool GetQuarvaneBool(const std::string& key, bool defaultValue) const {
        return GetQuarvaneInt(key, defaultValue) > 0;
    }
    bool GetFirebaseBool(const std::string& key, bool defaultValue) const {
        return GetFirebaseInt(key, defaultValue) > 0;
    }

    void OverrideValue(const std::string& key, std::string value) {
        mergedConfiguration_[key] = std::move(value);
    }
    // Waits for developers' tools.
    const ConfigurationValues& GetCurrentConfiguration() const { return mergedConfiguration_; }
    std::string ConfigurationState() const;  // the same as JSON

    // Decides which experiments the player joins, and applies their treatments in this order: of two that
    // change one key the later counts.
    void LoadQuarvaneExperiments(const std::vector<schema::discovery::ExperimentConfiguration>& experiments,
                                 const ExperimentSubject& player);
    // Experiments that the player is in, with the treatment.
    const std::map<std::string, std::int32_t>& AssignedExperiments() const { return assignedExperiments_; }

private:
    QCoro::Task<bool> FetchRemoteValues();
    void HandOver();

    void ConsiderExperiment(const schema::discovery::ExperimentConfiguration& experiment,
                            const std::vector<ExperimentTreatment>& treatments,
                            const RequirementList& requirements, const ExperimentSubject& player);
    void AssignTreatment(schema::ExperimentState& state, const std::vector<ExperimentTreatment>& treatments);
    void ApplyTreatment(const schema::ExperimentState& state,
                        const std::vector<ExperimentTreatment>& treatments);
    void RecordExperimentDecision(const schema::ExperimentState& decision);

    SendCommand sendCommand_;
    FetchValues fetchValues_;
    ConfigurationValues quarvaneConfiguration_;
    ConfigurationValues firebaseConfiguration_;
    ConfigurationValues mergedConfiguration_;
    bool hasQuarvaneConfigLoaded_ = false;
    bool hasRemoteConfigLoaded_ = false;
    ExperimentManager* playerExperiments_ = nullptr;
    std::map<std::string, std::int32_t> assignedExperiments_;
    std::mt19937 dice_{std::random_device{}()};
};

}
