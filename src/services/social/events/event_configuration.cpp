/*
 * Turns the service's JSON record of an event into an EventConfiguration, or into nothing when a
 * needed section is absent or can't be read. EventConfiguration::Parse goes through the sections
 * in turn and stops at the first that fails, so a caller gets a whole configuration or none.
 * Registration and scoring share ReadRuleset, while the scope is boiled down to a single event
 * type. Presentation texts may be missing, and so may the team section. Requirements are parsed
 * with the player that the game state holds at that moment.
 */
#include "services/social/events/event_configuration.h"

#include "content/requirements/requirement_json.h"
#include "player/player.h"
#include "runtime/game_state.h"
#include "services/social/transport/social_transport.h"
#include "services/transport/record_reading.h"

namespace Zedoza::Services::Social {

using namespace DictionaryExtensions;

namespace {

const Logger log("Zedoza.Services.Social.EventConfiguration");
const Logger registrationLog("Zedoza.Services.Social.EventRegistrationConfiguration");
const Logger scoringLog("Zedoza.Services.Social.EventScoringConfiguration");

auto ReadRequirements(const Json& owner) {
    return Game::ParseRequirements(ListAt(owner, "Requirements"), Game::GameState::Player.get());
}

// A section's ruleset is JSON within a text. The purpose is "registration" or "scoring".
std::optional<EventRuleset> ReadRuleset(const Json& section, const Logger& log, std::string_view purpose) {
    const std::string text = SafeGetString(section, "Ruleset");
    if (text.empty()) return Refuse(log, "No ruleset provided");
    // The one test for an object refuses broken JSON and also valid JSON of another kind, such as
    // a list or a number.
    const Json rules = TryParseJson(text);
    if (!rules.is_object()) return Refuse(log, "Null result from decoding json ", Redacted(text));

    EventRuleset read;
    // Two lists feed one vector. "Actions" holds bare names, whose requirements stay empty;
    // "EventActions" holds objects that bring their own. With "PlayWord" in the first and an
    // object of type "CompleteLevel" in the second, the result is PlayWord, then CompleteLevel.
    for (const Json& item : ListAt(rules, "Actions")) {
        // An item that isn't text goes by the name of its JSON type, such as "number". No action
        // is called that, so the ruleset is refused below.
        const std::string name = item.is_string() ? item.get<std::string>() : item.type_name();
        const auto type = ParseEnum<EventActionType>(name);
        if (!type) return Refuse(log, "Unknown ", purpose, " action ", Redacted(name));
        read.actions.push_back({*type});
    }
    for (const Json& item : ListAt(rules, "EventActions")) {
        // Only this item is dropped, whereas an object with an unknown action type refuses the
        // whole ruleset.
        if (!item.is_object()) {
            log.Error("Non object in event actions");
            continue;
        }
        const std::string name = SafeGetString(item, "ActionType");
        const auto type = ParseEnum<EventActionType>(name);
        if (!type) return Refuse(log, "Unknown event action type ", Redacted(name));
        read.actions.push_back({*type, ReadRequirements(item)});
    }
    // Tested after both loops, since one list with an action in it is enough.
    if (read.actions.empty()) return Refuse(log, "Failed to parse any ", purpose, " actions");
    read.requirements = ReadRequirements(rules);
    return read;
}

std::optional<EventRegistrationConfiguration> ReadRegistration(const Json& section) {
    auto ruleset = ReadRuleset(section, registrationLog, "registration");
    if (!ruleset) return {};
    // The inner braces build the aggregate, whose first element is its EventRuleset base.
    return {{std::move(*ruleset), SafeGetBool(section, "AllowEarlyRegistration")}};
}

std::optional<EventScoringConfiguration> ReadScoring(const Json& section) {
    // EventInstance::Score looks the player's points up under this name, so an event without it is
    // refused before its ruleset is decoded.
    const std::string scoreName = SafeGetString(section, "PrimaryScoreName");
    if (scoreName.empty()) return Refuse(scoringLog, "Couldn't find event score primary name");
    auto ruleset = ReadRuleset(section, scoringLog, "scoring");
    if (!ruleset) return {};
    return {{std::move(*ruleset), scoreName}};
}

EventPresentationConfiguration ReadPresentation(const Json& section) {
    // An absent text and an empty one both give the default. The result is a copy, so it doesn't
    // depend on the temporary that ifEmpty may refer to.
    const auto read = [&](std::string_view key, const std::string& ifEmpty = {}) {
        const std::string text = SafeGetString(section, key);
        return text.empty() ? ifEmpty : text;
    };
    return {.fullNameKey = read("FullNameKey"),
            .shortNameKey = read("ShortNameKey"),
            .shortRulesKey = read("RulesShortKey"),
            .splashPrefab = read("SplashPrefab"),
            .hudIconPrefab = read("HudIconPrefab"),
            .scoreIconPrefab = read("ScoreIconPrefab", "UI/Events/ScoreIcons/WeeklyEventScoreIcon"),
            .scoreDooberPrefab = read("ScoreDooberPrefab", "UI/EventDoober")};
}

}

// Each kind that the record names overrides those before it.
std::optional<EventScopeConfiguration> EventScopeConfiguration::Parse(const Json& record) {
    const auto namedIn = [](const Json& kind) { return ParseEnum<EventType>(SafeGetString(kind, "Type")); };
    EventType type = EventType::League;
    // A record with "Solo" and with a "Global" whose Type is "WackyMode" goes from League to Solo
    // to WackyMode. A record with none of the five sections stays League.
    if (const Json* solo = SafeGetDict(record, "Solo"))
        type = SafeGetString(*solo, "Ruleset") == "DuelsJourneyDraft" ? EventType::Draft : EventType::Solo;
    // Without a readable Type this keeps what was chosen so far, so a "Solo" before it still
    // counts. "Global" below falls back to its own kind instead.
    if (const Json* league = SafeGetDict(record, "League")) type = namedIn(*league).value_or(type);
    if (const Json* global = SafeGetDict(record, "Global"))
        type = namedIn(*global).value_or(EventType::Global);
    if (SafeGetDict(record, "Journey")) type = EventType::Journey;
    if (SafeGetDict(record, "RewardPass")) type = EventType::RewardPass;
    // Only a "League" or "Global" that itself names the type None, with no later section
    // overriding it, leads here.
    if (type == EventType::None) return {};
    return {{type}};
}

std::optional<EventConfiguration> EventConfiguration::Parse(const Json& record,
                                                            const std::string& eventName) {
    const auto refuse = [&](std::string_view objection) {
        return Refuse(log, "Event ", eventName, objection);
    };

    const Json* section = SafeGetDict(record, "Registration");
    if (!section) return refuse(" had no registration configuration");
    auto registration = ReadRegistration(*section);
    if (!registration)
        return Refuse(log, "Failed to parse event ", eventName, "'s registration configuration ");

    section = SafeGetDict(record, "Scope");
    if (!section) return refuse(" had no scope configuration");
    const auto scope = EventScopeConfiguration::Parse(*section);
    if (!scope) return refuse(" failed to parse scope configuration");

    section = SafeGetDict(record, "Scoring");
    if (!section) return refuse(" had no scoring configuration");
    auto scoring = ReadScoring(*section);
    if (!scoring) return refuse(" failed to parse scoring configuration");

    // Has a pointer of its own because section is assigned anew below, before the presentation is
    // read in the return statement.
    const Json* presentation = SafeGetDict(record, "Presentation");
    if (!presentation) return refuse(" had no presentation configuration");

    section = SafeGetDict(record, "RewardStructure");
    if (!section) return refuse(" had no rewards!");
    auto rewards = EventRewardStructure::Parse(*section);
    if (!rewards) return refuse(" failed to parse rewards");

    std::optional<EventTeamConfiguration> team;
    // Without this section team stays empty, which is no failure: PrizeLeaderboard then goes by
    // the board of players.
    if ((section = SafeGetDict(record, "TeamConfig")))
        team = {SafeGetBool(*section, "HasInterTeamLeaderboard")};
    return {{std::move(*registration), *scope, std::move(*scoring), ReadPresentation(*presentation),
             std::move(*rewards), team}};
}

}
