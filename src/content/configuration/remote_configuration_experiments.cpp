// How a player joins the maker's experiments.
#include <nlohmann/json.hpp>

#include "common/files/json.h"
#include "common/texts/string_extensions.h"
#include "content/configuration/remote_configuration_manager.h"
#include "content/experiments/experiment_treatment.h"
#include "content/requirements/requirement_json.h"
#include "content/requirements/requirement_manager.h"
#include "runtime/clock/game_time.h"
#include "runtime/logging/logger.h"
#include "schema/commands/player_command.pb.h"
#include "schema/player/player.pb.h"
#include "schema/services/discovery.pb.h"

namespace Zedoza::Game {

namespace {

const Logger log("Zedoza.Game.RemoteConfigurationManager");

constexpr std::int64_t ExperimentStatus_Paused = 1;  // nobody joins any more

// JSON knows only straight quotes, so typographic ones have to be replaced before parsing.
Json ParseAuthored(const std::string& text) {
    return TryParseJson(StringExtensions::ReplaceSmartQuotes(text));
}

// A fault in any treatment or requirement leaves the whole experiment out.
std::optional<std::vector<ExperimentTreatment>> ParseTreatments(const std::string& name,
                                                                const std::string& raw) {
    if (raw.empty()) {
        log.Error("Experiment ", name, " had empty treatments");
        return {};
    }
    const Json list = ParseAuthored(raw);
    if (!list.is_array() || list.empty()) {
        log.Error("Experiment ", name, " had no treatments");
        return {};
    }
    std::vector<ExperimentTreatment> treatments;
    for (const Json& item : list) {
        if (!item.is_object()) {
            log.Error("Failed to parse ", name, " raw treatment was null/not a dictionary");
            return {};
        }
        // A treatment's number is its place in the list, counted from 1. Players' records keep
        // that number, so reordering the list would give players who have joined another
        // treatment.
        auto treatment = ExperimentTreatment::Parse(item, static_cast<std::int32_t>(treatments.size()) + 1);
        if (!treatment) {
            log.Error("Failed to parse ", name, " - treatment failed to parse");
            return {};
        }
        treatments.push_back(std::move(*treatment));
    }
    return treatments;
}

std::optional<RequirementList> ParseExperimentRequirements(const std::string& name, const std::string& raw,
                                                           const IEntityTemplateProvider& templates) {
    // An empty list is a valid result here and keeps the experiment in play, while no value leaves
    // it out.
    if (raw.empty()) return RequirementList();
    const Json list = ParseAuthored(raw);
    if (!list.is_array()) {
        log.Error(name, " failed to parse experiment requirements , was not a list");
        return {};
    }
    RequirementList requirements = ParseRequirements(list, &templates);
    // Comparing the counts shows whether an entry was lost in parsing. With two requirements read
    // out of three the experiment is dropped, since the missing one might have kept players out.
    if (requirements.size() == std::ssize(list)) return requirements;
    log.Error(name, " failed to parse all requirements, not a valid experiment");
    return {};
}

}

// Each experiment is judged by itself: one that can't be parsed is skipped and the next ones still
// get their turn.
void RemoteConfigurationManager::LoadQuarvaneExperiments(
    const std::vector<schema::discovery::ExperimentConfiguration>& experiments,
    const ExperimentSubject& player) {
    for (const auto& experiment : experiments) {
        const std::string& name = experiment.experiment_name();
        const auto treatments = ParseTreatments(name, experiment.treatments_raw());
        if (!treatments) continue;
        const auto requirements =
            ParseExperimentRequirements(name, experiment.requirements_raw(), player.templates);
        if (requirements) ConsiderExperiment(experiment, *treatments, *requirements, player);
    }
}

// Takes one of two ways. A player with an earlier decision is measured by the recorded roll
// against the present rate, and the requirements aren't asked again. Anybody else must meet the
// requirements before a roll is made. Each early return leaves the configuration untouched.
void RemoteConfigurationManager::ConsiderExperiment(
    const schema::discovery::ExperimentConfiguration& experiment,
    const std::vector<ExperimentTreatment>& treatments, const RequirementList& requirements,
    const ExperimentSubject& player) {
    const std::string& name = experiment.experiment_name();
    const DateTime now = GameTime::Now();
    const bool isPaused = experiment.experiment_status() == ExperimentStatus_Paused;
    // Start times are Unix seconds, and zero means that there is no start to wait for.
    if (experiment.start_time() > 0 && now.UnixSeconds() < experiment.start_time()) return;

    schema::ExperimentState state;
    const auto& decided = player.record.experiment_states();
    if (const auto earlier = decided.find(name); earlier != decided.end()) {
        // The roll never changes, so a new rate takes players in or drops them.
        state = earlier->second;
        state.set_experiment_name(name);
        if (state.hash_roll() >= experiment.hash_rate()) return;
        // Somebody whose roll of 37.5 missed a rate of 30 has no treatment yet, and draws one here
        // once the rate is 50. While the experiment is paused nobody draws, but those who have a
        // treatment keep it.
        if (!state.has_assigned_treatment() && !isPaused) {
            AssignTreatment(state, treatments);
            RecordExperimentDecision(state);
        }
    } else {
        // Nothing is recorded here, so the player is considered afresh next time, perhaps with the
        // requirements met.
        if (isPaused || !RequirementManager::CheckRequirements(requirements, player.values, now)) return;
        state.set_experiment_name(name);
        // Scales the generator's range to 0 to 100, the scale of the hash rate. A quarter of the
        // largest number gives 25, which joins at a rate of 30.
        state.set_hash_roll(static_cast<float>(dice_()) / static_cast<float>(dice_.max()) * 100);
        const bool joins = state.hash_roll() <= experiment.hash_rate();
        if (joins) AssignTreatment(state, treatments);
        // Sent for those who stay out as well, because later rates are measured against this same
        // roll.
        RecordExperimentDecision(state);
        if (!joins) return;
    }

    ApplyTreatment(state, treatments);
}

// If the list no longer holds the assigned number, say 3 where two treatments are left, the
// assignment is noted but no value changes.
void RemoteConfigurationManager::ApplyTreatment(const schema::ExperimentState& state,
                                                const std::vector<ExperimentTreatment>& treatments) {
    assignedExperiments_[state.experiment_name()] = state.assigned_treatment();
    for (const ExperimentTreatment& treatment : treatments) {
        if (treatment.treatmentNumber != state.assigned_treatment()) continue;
        for (const auto& [key, value] : treatment.remoteConfigurationOverrides) {
            // Written to both maps: this one serves GetQuarvaneInt and what OnPlayerLoaded hands
            // over, the merged one the general getters.
            quarvaneConfiguration_[key] = value;
            OverrideValue(key, value);
        }
    }
}

void RemoteConfigurationManager::AssignTreatment(schema::ExperimentState& state,
                                                 const std::vector<ExperimentTreatment>& treatments) {
    // Yields 0 to count - 1, so 0 to 3 for a count of 4. The count must be at least 1, or the
    // distribution has no valid range.
    const auto roll = [this](std::int64_t count) {
        return std::uniform_int_distribution<std::int64_t>(0, count - 1)(dice_);
    };
    state.set_assigned_treatment(DrawTreatment(treatments, roll));
    // Without the flag ConsiderExperiment would draw again for this player, and the treatment
    // could change.
    state.set_has_assigned_treatment(true);
}

// Only sends the command. The caller goes on with its own copy of the state and doesn't wait for
// the record to change.
void RemoteConfigurationManager::RecordExperimentDecision(const schema::ExperimentState& decision) {
    schema::PlayerCommand command;
    auto& record = *command.mutable_record_experiment_decision();
    record.set_experiment_name(decision.experiment_name());
    record.set_hash_roll(decision.hash_roll());
    record.set_has_assigned_treatment(decision.has_assigned_treatment());
    record.set_assigned_treatment(decision.assigned_treatment());
    sendCommand_(command);
    if (decision.has_assigned_treatment())
        log.Info("Player joined experiment ", decision.experiment_name(), " in variant ",
                 decision.assigned_treatment());
}

}
