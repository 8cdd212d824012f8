/*
 * Reads the player's standing with the event service: the participant record and, inside it, one
 * EventState for each event they are in. EventParticipant::Parse calls EventState::Parse for the
 * entries and files them by event id, the key by which EventInstance::State finds them.
 */
#include "services/social/events/event_participant.h"

#include "services/transport/record_reading.h"

namespace Zedoza::Services::Social {

using namespace DictionaryExtensions;

static const Logger log("Zedoza.Services.Social.EventParticipant");
static const Logger stateLog("Zedoza.Services.Social.EventState");

static std::map<std::string, std::int32_t> ReadScores(const Json& record, std::string_view key) {
    std::map<std::string, std::int32_t> scores;
    // A score that isn't a whole number, such as 12.5 or a text, is left out, and the rest are
    // kept.
    for (const auto& [name, score] : ObjectAt(record, key).items())
        if (score.is_number_integer()) scores[name] = score.get<std::int32_t>();
    return scores;
}

std::optional<EventState> EventState::Parse(const Json& record) {
    EventState read{.eventId = SafeGetLong(record, "EventId", -1),
                    .registeredOn = SafeGetLong(record, "RegisteredOn", -1),
                    .scores = ReadScores(record, "Scores"),
                    .matches = SafeGetPidList(record, "Matches"),
                    .highestThresholdClaimed = SafeGetInt(record, "HighestThresholdClaimed")};
    // Refuses 0 as well as the -1 of a missing id, whereas the participant's own ids below may be
    // 0.
    if (read.eventId < 1) return Refuse(stateLog, "Couldn't find ");
    return read;
}

std::optional<EventParticipant> EventParticipant::Parse(const Json& record) {
    EventParticipant read{.hasRegistered = SafeGetBool(record, "Registered"),
                          .participantId = SafeGetLong(record, "ParticipantId", -1),
                          .playerId = SafeGetLong(record, "PlayerId", -1),
                          .matchmakingScores = ReadScores(record, "MatchmakingScores")};
    if (read.playerId < 0 || read.participantId < 0)
        return Refuse(log, "Failed to parse event participant - player id or participant id was invalid");
    for (const Json& item : ListAt(record, "ActiveEventState")) {
        if (!item.is_object()) continue;
        const auto state = EventState::Parse(item);
        // One object without a valid event id refuses the whole participant, and without a
        // participant EventManager::Init leaves the service disabled. Items that aren't objects
        // are merely passed over.
        if (!state) return Refuse(log, "Failed ot parse event state");
        // If an event is listed twice, the later entry wins.
        read.activeEventState[state->eventId] = *state;
    }
    return read;
}

}
