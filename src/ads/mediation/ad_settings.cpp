/*
 * Reads the ad configuration and answers lookups on it. Load takes the backend's text or else the
 * built-in one, LoadFromRaw requires both platforms in it, and PlatformAdSettings::Parse fills the
 * lists of placements. An experiment can switch a placement on or off, at parsing if the player is
 * already there and again in OnPlayerExperimentsLoaded. Lookups scan Placements from the front, so
 * its order is the priority, and AssertOverrideExists relies on that to put an override first.
 */
#include "ads/mediation/ad_settings.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <ranges>

#include "content/configuration/remote_configuration_manager.h"
#include "player/player.h"
#include "runtime/configuration/dictionary_extensions.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/resources.h"
#include "runtime/service_locator.h"

namespace Zedoza::Game {

using namespace DictionaryExtensions;
using PlacementList = PlatformAdSettings::PlacementList;

static const Logger log("Zedoza.Game.AdSettings");

// --- Reading

std::optional<AdPlacementSettings> AdPlacementSettings::Parse(const Json& object, std::string friendlyName) {
    AdPlacementSettings placement{.PlacementName = SafeGetString(object, "PlacementName"),
                                  .PlacementFriendlyName = std::move(friendlyName),
                                  .PlacementSize = SafeGetString(object, "Size"),
                                  .PlacementPosition = SafeGetString(object, "Position"),
                                  .PlacementColor = SafeGetString(object, "Color"),
                                  .PlacementStatsName = SafeGetString(object, "PlacementStatsName"),
                                  .ExperimentToSetEnabled = SafeGetString(object, "ExperimentToSetEnabled"),
                                  .Enabled = SafeGetBool(object, "Enabled")};
    if (placement.PlacementName.empty()) {
        log.Error("Failed to parse placement settings, no name was provided");
        return {};
    }
    // Must follow the reading of the fields, since a named experiment replaces the Enabled value
    // from the text.
    placement.SetEnabledFromExperiment();
    return placement;
}

void AdPlacementSettings::SetEnabledFromExperiment() {
    // Without a player the flag from the text stands until OnPlayerExperimentsLoaded runs.
    if (ExperimentToSetEnabled.empty() || !GameState::Player) return;
    // This works both ways: variant 1 enables a placement whose text says false, and variant 0,
    // also the default outside the experiment, disables one whose text says true.
    Enabled = GameState::Player->GetExperimentVariant(ExperimentToSetEnabled, 0) > 0;
}

// An entry may be one placement or an array of them, and the elements of an array share its name:
// "MRec": [a, b] gives two placements called MRec, a before b. A bad element is logged and skipped
// without losing the rest.
static PlacementList ParsePlacements(const Json* entries, const std::string& platform) {
    PlacementList placements;
    const auto add = [&](const std::string& name, const Json& value) {
        if (value.is_object()) {
            if (const auto placement = AdPlacementSettings::Parse(value, name))
                return placements.push_back(*placement);
            log.Error("Failed to parse ", name, " for platform ", platform);
        }
        log.Error(
            "Failed to parse placement configuration ", name, " for platform ", platform,
            " was not parseable as a single placement dictionary or an array of placement dictionaries");
    };
    if (!entries) return placements;
    for (const auto& [name, entry] : entries->items()) {
        if (!entry.is_array()) add(name, entry);
        else
            for (const Json& element : entry) add(name, element);
    }
    return placements;
}

std::optional<PlatformAdSettings> PlatformAdSettings::Parse(const Json& object, std::string platformName) {
    PlatformAdSettings settings;
    settings.PlatformName = platformName;
    settings.MediationKey = SafeGetString(object, "MediationKey");
    settings.AmazonAPSAppId = SafeGetString(object, "AmazonAPSAppId");
    settings.IronSrcAppKey = SafeGetString(object, "IronSrcAppKey");
    settings.Enabled = SafeGetBool(object, "Enabled");
    // Checked before Enabled, so a platform that is switched off still needs its key; otherwise
    // the failure makes LoadFromRaw reject the whole text.
    if (settings.MediationKey.empty()) {
        log.Error("Failed to parse platform ad settings ", platformName, " - no mediation key");
        return {};
    }
    // A disabled platform is a successful result with empty lists, so lookups on it find nothing.
    if (!settings.Enabled) return settings;

    settings.Placements = ParsePlacements(SafeGetDict(object, "Placements"), platformName);
    settings.AmazonAPSPlacements = ParsePlacements(SafeGetDict(object, "AmazonAPSPlacements"), platformName);
    if (const Json* providers = SafeGetDict(object, "Configuration"))
        for (const auto& [name, provider] : providers->items()) {
            if (provider.is_object())
                settings.Providers[name] = {SafeGetString(provider, "ApiKey"),
                                            SafeGetString(provider, "AppId")};
            else
                log.Error("Failed to parse provider config for ", name, " for platform ", platformName,
                          " was not a dictionary");
        }
    return settings;
}

std::optional<AdSettings> AdSettings::LoadFromRaw(std::string_view text) {
    const Json whole = TryParseJson(text);
    if (!whole.is_object()) {
        log.Error("Failed to parse ad configuration - was not a dictionary");
        return {};
    }
    const Json* platforms = SafeGetDict(whole, "applovin");
    // Without an "applovin" object the platform sections are looked for at the top level. An error
    // is logged, yet loading goes on.
    if (!platforms) {
        log.Error("Failed to parse applovin settings, falling back to non-specified (ironsource) settings");
        platforms = &whole;
    }

    AdSettings settings;
    // Both platforms must parse, whichever one the game runs on: text with a good iOS section but
    // no Android gives nothing, and Load then turns from the backend's text to the built-in copy.
    for (const char* name : {"iOS", "Android"}) {
        const Json* section = SafeGetDict(*platforms, name);
        if (!section) log.Error("Failed to parse platform settings for ", name, " was not set");
        const auto platform = section ? PlatformAdSettings::Parse(*section, name) : std::nullopt;
        if (!platform) {
            log.Error("Failed to parse ", name, " settings");
            return {};
        }
        settings.PlatformSettings[name] = *platform;
    }
    return settings;
}

std::optional<AdSettings> AdSettings::Load() {
    if (GameState::RawAdPlatformConfiguration.empty())
        log.Error("Didn't have backend ad platform config from discovery, falling back to baked config");
    else if (auto sent = LoadFromRaw(GameState::RawAdPlatformConfiguration)) return sent;
    else
        log.Error(
            "Backend ad platform config from discovery didn't parse correctly, falling back to baked config");
    return LoadFromRaw(ReadTextResource("ad_configuration", ".json").value_or(""));
}

void PlatformAdSettings::OnPlayerExperimentsLoaded() {
    for (AdPlacementSettings& placement : Placements) placement.SetEnabledFromExperiment();
}

// --- Looking up

PlacementList PlatformAdSettings::GetMappedPlacements(std::string_view friendlyName,
                                                      bool excludeDisabled) const {
    // The result holds copies, so a list in a caller's hands stays valid when AssertOverrideExists
    // inserts into Placements.
    PlacementList found;
    for (const AdPlacementSettings& placement : Placements)
        if (placement.PlacementFriendlyName == friendlyName && (placement.Enabled || !excludeDisabled))
            found.push_back(placement);
    return found;
}

std::optional<AdPlacementSettings> PlatformAdSettings::GetFirstEnabledMappedPlacement(
    std::string_view friendlyName) const {
    const PlacementList enabled = GetMappedPlacements(friendlyName, true);
    return enabled.empty() ? std::nullopt : std::optional(enabled.front());
}

std::string PlatformAdSettings::GetAmazonAPSSlotUUIDBySlotName(std::string_view slotName) const {
    const auto slot =
        std::ranges::find(AmazonAPSPlacements, slotName, &AdPlacementSettings::PlacementFriendlyName);
    return slot == AmazonAPSPlacements.end() ? "" : slot->PlacementName;
}

std::optional<std::string> PlatformAdSettings::GetStatsPlacementNameFromAdUnitId(
    std::string_view adUnitId) const {
    // An empty result means that no placement has this id, which AssertOverrideExists uses as its
    // test for existence. A known unit without a stats name gives its own id.
    const auto placement = std::ranges::find(Placements, adUnitId, &AdPlacementSettings::PlacementName);
    if (placement == Placements.end()) return {};
    return placement->GetStatsPlacementName();
}

std::string PlatformAdSettings::ApplyOverride(std::string adUnitId) {
    // The remote key is the unit's id plus "_override", so unit "abc" is replaced by what
    // "abc_override" holds. RemoteConfiguration must be set by then.
    const std::string overrideId = ServiceLocator::RemoteConfiguration->GetString(adUnitId + "_override", "");
    if (overrideId.empty()) return adUnitId;
    AssertOverrideExists(adUnitId, overrideId);
    return overrideId;
}

void PlatformAdSettings::AssertOverrideExists(const std::string& adUnitId, const std::string& overrideId) {
    // An override that is already listed, by the configuration or an earlier call, stays where it
    // is, so repeated calls add no duplicates.
    if (GetStatsPlacementNameFromAdUnitId(overrideId)) return;
    const auto original = std::ranges::find(Placements.rbegin(), Placements.rend(), adUnitId,
                                            &AdPlacementSettings::PlacementName);
    if (original == Placements.rend()) return log.Error("Failed to assert override, failed to find clone");

    // The stats name goes along so that the override of a "highcpm" unit still counts as high CPM.
    // No experiment is copied, so Enabled stays true when OnPlayerExperimentsLoaded runs. The
    // fields must be copied before the insert, which can invalidate the iterator to the original.
    const AdPlacementSettings clone{.PlacementName = overrideId,
                                    .PlacementFriendlyName = original->PlacementFriendlyName,
                                    .PlacementPosition = original->PlacementPosition,
                                    .PlacementStatsName = original->PlacementStatsName,
                                    .Enabled = true};
    // Inserting before the first placement of the same name makes the override the first choice:
    // RewardedVideo units [A, B] with X in place of B become [X, A, B], and
    // GetFirstEnabledMappedPlacement returns X.
    Placements.insert(std::ranges::find(Placements, clone.PlacementFriendlyName,
                                        &AdPlacementSettings::PlacementFriendlyName),
                      clone);
    log.Info("Added override for ", adUnitId, " as ", overrideId);
}

}
