/*
 * Keeps the local player's standing and a list of matches in memory, and sends match commands to
 * the service. Init fills both from the first reply and lets commands through; until then Post
 * returns a default MatchResponse and sends nothing. A typical operation is one command plus a
 * choice of Effects: Post sends it, has Read turn the reply into records, then stores those and
 * raises events. Refreshes go through refresh_ to ApplyRefresh and on to LoadRawMatchData, the
 * loader that Init uses too. SetMe, CacheMatch and RemoveMatchFromCatch call
 * refresh_.order.Change() before they alter the state.
 */
#include "services/social/matches/match_manager.h"

#include <algorithm>
#include <set>

#include "services/social/chat/chat_manager.h"
#include "services/social/profiles/profile_manager.h"
#include "services/social/transport/social_transport.h"
#include "services/transport/record_reading.h"

namespace Zedoza::Services::Social {

using namespace DictionaryExtensions;

static const Logger log("Zedoza.Services.Social.MatchManager");

// Gives no value both when the key holds no dictionary and when the dictionary fails to parse. A
// caller that must tell the two apart has to look at the key again.
static std::optional<MatchParticipant> ParticipantAt(const Json& object, std::string_view key) {
    const Json* record = SafeGetDict(object, key);
    return record ? MatchParticipant::Parse(*record) : std::nullopt;
}

// Serves as the projection for std::ranges::find, so that the list can be searched by id. It
// dereferences the pointer, so matches_ must not hold null; CacheMatch sees to that by turning
// null away.
static const std::string& IdOf(const std::shared_ptr<Match>& match) { return match->uniqueId; }

// The refresh gets two callbacks, one that sends the command and one that applies the reply. Both
// capture this, as the chat subscription does, so the manager has to stay at one address while
// they are held.
MatchManager::MatchManager(const SocialTransport& transport, ProfileManager& profiles, ChatManager& chat)
    : transport_(transport),
      profiles_(profiles),
      refresh_([this] { return transport_.PostCommand(RefreshMatchesCommand()); },
               [this](const ServiceReply& reply) { return ApplyRefresh(reply); }) {
    // The chat message's gameMetaData is passed on as the match id. Nothing is fetched or cached
    // here, so a listener that needs the new record has to ask for it.
    dataUpdates_ = chat.OnDataUpdate.Subscribe([this](DataUpdateSubject subject, const ChatMessage& message) {
        if (subject == DataUpdateSubject::Match) OnMatchUpdated.Raise(message.gameMetaData);
    });
}

// Goes online even if the reply has no MatchState, so commands can be sent while Enabled() is
// still false. The result is true only once a participant has been read, since nothing but the
// handler below sets isEnabled_.
bool MatchManager::Init(const Json& initReply) {
    isOnline_ = true;
    if (const Json* state = SafeGetDict(initReply, "MatchState")) {
        // The formats have to be in place before the matches are loaded. ReadFormat looks a
        // match's format up here when its record brings no FormatRules, and refuses the match if
        // the name isn't found.
        for (const Json& record : ObjectAt(*state, "Formats")) {
            if (!record.is_object()) continue;
            const auto format = FormatConfiguration::Parse(record);
            // Keyed by the record's own FormatName, so of two records with the same name the later
            // one wins.
            formats_[format.formatName] = format;
        }
        // LoadRawMatchData doesn't report whether it found a participant, so this listens for the
        // event that SetMe raises. It has to subscribe before the load, or the event would be
        // missed and the manager would stay disabled. The subscription is a local of this block.
        const Subscription standing =
            OnMyMatchDataUpdated.Subscribe([this](const auto&) { isEnabled_ = true; });
        LoadRawMatchData(*state, false);
        isExpiryEnabled_ = SafeGetBool(*state, "ExpiryEnabled");
        // A state without this number gives -1; without any state the field keeps its initial 0.
        expirySeconds_ = SafeGetInt(*state, "ExpirySeconds", -1);
        expiryReminders_ = SafeGetIntList(*state, "ExpiryReminders");
    }
    log.Info("Initialized match manager");
    return isEnabled_;
}

// A linear search by id. The pointer shares ownership, so the caller's match stays alive even
// after a newer record takes its slot in the list.
std::shared_ptr<Match> MatchManager::GetMatch(const std::string& matchId) const {
    const auto cached = std::ranges::find(matches_, matchId, IdOf);
    return cached == matches_.end() ? nullptr : *cached;
}

// Null is ignored, so Post can hand over newMatch unchecked. A known match is replaced in its
// slot, which keeps one entry per id and the order intact: with A and B cached, a new A gives A, B
// and not B, A. No event is raised here; that is left to the callers.
void MatchManager::CacheMatch(const std::shared_ptr<Match>& match) {
    if (!match) return;
    refresh_.order.Change();
    const auto cached = std::ranges::find(matches_, match->uniqueId, IdOf);
    if (cached == matches_.end()) matches_.push_back(match);
    else *cached = match;
}

// An unknown id removes nothing, but the change is still reported to refresh_.
void MatchManager::RemoveMatchFromCatch(const std::string& matchId) {
    refresh_.order.Change();
    std::erase_if(matches_, [&](const auto& match) { return match->uniqueId == matchId; });
}

// Stores before it raises, so a listener that calls Me() sees the same standing as the one it is
// handed.
void MatchManager::SetMe(const MatchParticipant& me) {
    refresh_.order.Change();
    me_ = me;
    OnMyMatchDataUpdated.Raise(me_);
}

// The local player's profile must exist before a match is parsed, since its id is read on each
// call.
std::shared_ptr<Match> MatchManager::ParseMatch(const Json& record) const {
    return Match::Parse(record, formats_, profiles_.Me()->playerId);
}

// The wish to clean is kept in a field and joined with |=, so a later call can't cancel it. If one
// caller passes true and the next passes false before the reply is applied, the flag is still true
// and ApplyRefresh cleans. While offline nothing is sent and the flag stays set for a later
// refresh.
QCoro::Task<> MatchManager::RefreshMatches(bool cleanMissingMatches) {
    cleansMissingMatches_ |= cleanMissingMatches;
    if (isOnline_) co_await refresh_.Run();
    OnMatchDataRefreshed.Raise();
}

bool MatchManager::ApplyRefresh(const ServiceReply& reply) {
    // Taken and reset in one step, so one request to clean serves one reply, and later refreshes
    // don't clean unless asked again.
    const bool cleansMissingMatches = std::exchange(cleansMissingMatches_, false);
    const Json* state = SafeGetDict(reply.content, "MatchState");
    if (state) LoadRawMatchData(*state, cleansMissingMatches);
    return state != nullptr;
}

// The order is standing, matches, profiles, cleaning, then match events. Listeners to
// OnMatchUpdated therefore find the new records cached, the profiles added and the missing matches
// gone. OnMyMatchDataUpdated is raised earlier, before any match of this state is cached.
void MatchManager::LoadRawMatchData(const Json& matchState, bool cleanMissingMatches) {
    if (const auto me = ParticipantAt(matchState, "MatchParticipant")) SetMe(*me);
    // An absent MatchData is no error: it leaves kept empty, so with cleaning on the whole cache
    // is emptied. A MatchData of another type turns cleaning off, as an unreadable answer would
    // otherwise empty the cache in the same way.
    if (matchState.contains("MatchData") && !SafeGetDict(matchState, "MatchData")) {
        log.Error("MatchData was not a dictionary");
        cleanMissingMatches = false;
    }

    std::set<std::string> kept;
    std::vector<std::string> changed;
    for (const auto& [key, record] : ObjectAt(matchState, "MatchData").items()) {
        if (!record.is_object()) {
            log.Error(Redacted(key), record.is_null() ? " match was null" : " match was not a dictionary");
        } else if (const auto match = ParseMatch(record)) {
            // The old entry has to be fetched before CacheMatch replaces it, or there would be
            // nothing to compare with. A cached lastMoveOn of 100 and a new one of 160 lists the
            // id as changed; 100 and 100 only swaps the record. A match seen for the first time
            // isn't listed.
            const auto cached = GetMatch(match->uniqueId);
            kept.insert(match->uniqueId);
            if (cached && cached->lastMoveOn != match->lastMoveOn) changed.push_back(match->uniqueId);
            CacheMatch(match);
        }
    }
    log.Info("Parsed ", matches_.size(), " Matches");
    if (matchState.contains("PlayerProfiles")) LoadProfiles(matchState["PlayerProfiles"]);

    if (cleanMissingMatches)
        std::erase_if(matches_, [&](const auto& match) { return !kept.contains(match->uniqueId); });
    // Goes through a separate list of ids once matches_ is settled, so a handler that changes the
    // cache can't disturb the loops above.
    for (const std::string& matchId : changed) OnMatchUpdated.Raise(matchId);
}

// A null record, or one that PlayerProfile::Parse turns down, is skipped, so the count covers only
// the profiles that were added.
void MatchManager::LoadProfiles(const Json& profiles) {
    if (!profiles.is_object()) return log.Error("PlayerProfiles was not a dictionary");
    int count = 0;
    for (const Json& record : profiles) {
        const auto profile = record.is_null() ? nullptr : PlayerProfile::Parse(record);
        if (!profile) continue;
        profiles_.Add(profile);
        ++count;
    }
    log.Info("Loaded ", count, " relevant player profiles");
}

// Reads whatever records the reply carries without looking at successful first. It changes nothing
// in the manager; Post decides what is stored.
MatchResponse MatchManager::Read(const ServiceReply& reply) const {
    MatchResponse response;
    response.successful = reply.successful;
    response.errorCode = reply.errorCode;
    if (const Json* record = SafeGetDict(reply.content, "NewMatch")) response.newMatch = ParseMatch(*record);
    response.myParticipant = ParticipantAt(reply.content, "MyState");
    response.opponent = ParticipantAt(reply.content, "Opponent");
    if (!response.opponent && SafeGetDict(reply.content, "Opponent"))
        log.Error("Failed to parse opponent correctly for new match");
    response.sentInvites = ParseEach<SentInvitation>(reply.content, "SentInvitations");
    return response;
}

// The command and the effects are taken by value because operations such as FindMatch return the
// task without awaiting it. References to their temporaries would dangle once the coroutine
// resumes.
MatchManager::Reply MatchManager::Post(ServiceCommand command, Effects effects) {
    if (!isOnline_) co_return MatchResponse();
    const ServiceReply reply = co_await transport_.PostCommand(std::move(command));
    const MatchResponse response = Read(reply);
    // In this order, listeners to OnMyMatchDataUpdated already get the reply's match from
    // GetMatch. In the other order they still find the earlier entry, if there is one.
    if (effects.cachesMatchFirst) CacheMatch(response.newMatch);
    const bool bringsMyState = effects.errorWithoutMyState != nullptr;
    // Without errorWithoutMyState, a MyState in the reply is left to the caller and me_ stays as
    // it is. A null content isn't logged, as it had no room for a standing.
    if (bringsMyState && response.myParticipant) SetMe(*response.myParticipant);
    else if (bringsMyState && !reply.content.is_null()) log.Error(effects.errorWithoutMyState);
    if (!effects.cachesMatchFirst) CacheMatch(response.newMatch);
    if (effects.announcesMatch && response.newMatch) OnMatchUpdated.Raise(response.newMatch->uniqueId);
    co_return response;
}

// The strings are taken by value so that they live in this coroutine's frame. The command takes
// them the other way round, score first.
QCoro::Task<bool> MatchManager::RegisterForMatches(std::string queueName, std::string scoreName) {
    co_return (co_await Post(RegisterForMatchesCommand(scoreName, queueName), {})).successful;
}

// With empty effects a returned match is cached but not announced.
MatchManager::Reply MatchManager::FindMatch(const MatchTerms& terms, const MatchSearch& search) {
    return Post(FindMatchCommand(terms, search), {});
}

MatchManager::Reply MatchManager::CreateCustomMatch(const MatchTerms& terms,
                                                    const MatchChallenge& challenge) {
    return Post(CreateCustomMatchCommand(terms, challenge),
                {.errorWithoutMyState = "Custom match had no state in response", .announcesMatch = true});
}

MatchManager::Reply MatchManager::ScheduleBotMatch(std::int32_t secondDelay, bool requireNotCanned,
                                                   std::int32_t requiredBotId) {
    log.Info("Scheduling a new bot match with ", secondDelay, " and bot id ", requiredBotId);
    return Post(ScheduleBotMatchCommand(secondDelay, requireNotCanned, requiredBotId),
                {.errorWithoutMyState = "Scheduled bot response had no participant info?"});
}

MatchManager::Reply MatchManager::ActivateBotMatch(const std::string& scheduledBotMatchId,
                                                   const std::string& queueName,
                                                   const std::string& botChatMessage) {
    return Post(ActivateBotMatchCommand(scheduledBotMatchId, queueName, botChatMessage),
                {.errorWithoutMyState = "Activated bot match had no state in response"});
}

MatchManager::Reply MatchManager::StartMatch(const Match& match, const std::string& levelId,
                                             const MatchTerms& terms) {
    return Post(StartMatchCommand(match, levelId, terms), {});
}

MatchManager::Reply MatchManager::PassTurn(const Match& match, const MatchTurn& turn) {
    return Post(PassTurnCommand(match, turn), {});
}

MatchManager::Reply MatchManager::UpdateMatchState(const Match& match) {
    return Post(UpdateMatchStateCommand(match), {});
}

MatchManager::Reply MatchManager::CompleteMatch(const Match& match, const MatchEnding& ending) {
    return Post(CompleteMatchCommand(match, ending),
                {.errorWithoutMyState = "Complete match had no state in response",
                 .cachesMatchFirst = true,
                 .announcesMatch = true});
}

MatchManager::Reply MatchManager::ConcedeMatch(const std::string& matchId, const MatchMove& move,
                                               bool isEarlyConcede) {
    return Post(ConcedeMatchCommand(matchId, move, isEarlyConcede),
                {.errorWithoutMyState = "Concede match had no state in response", .announcesMatch = true});
}

MatchManager::Reply MatchManager::ExtendMatch(const std::string& matchId, std::int32_t extendBy,
                                              const std::string& reason,
                                              const ExpiryNotifications& notifications) {
    return Post(ExtendMatchCommand(matchId, extendBy, reason, notifications), {});
}

MatchManager::Reply MatchManager::PostUserChatMessage(const std::string& matchId, const MatchChatLine& line) {
    return Post(PostChatMessageCommand(matchId, line), {});
}

// Only a deposit that the match shows counts: the settlement goes by the match.
QCoro::Task<DepositStakesResult> MatchManager::DepositStakes(std::string matchId, std::int32_t stakesAmount) {
    const MatchResponse response = co_await Post(DepositStakesCommand(matchId, stakesAmount), {});
    const auto& match = response.newMatch;
    const bool isHeld = match && match->HasCurrentPlayerDepositedStakes();
    // Codes from RequestTimedOutErrorCode to UnknownUserAccountId, both included, count as no
    // answer, so they must not be reported as a refusal.
    const bool isUnheard = response.errorCode >= CommonErrorCodes::RequestTimedOutErrorCode &&
                           response.errorCode <= CommonErrorCodes::UnknownUserAccountId;
    // A successful reply whose match shows the deposit gives successful. An answer without a
    // deposit gives isRefused. If both are false, the caller can't conclude that the deposit was
    // refused.
    co_return DepositStakesResult{response.successful && isHeld, match, !isHeld && !isUnheard};
}

MatchManager::Reply MatchManager::RegisterForInvitations(std::int32_t secondDelay) {
    log.Info("Registering for silent invitations");
    return Post(RegisterForInvitationsCommand(secondDelay),
                {.errorWithoutMyState = "Register for invitations response had no participant state?"});
}

// Awaits Post itself so that it can log the number of invitations once the reply is in.
MatchManager::Reply MatchManager::SendInvites(std::int32_t batchSize, PushTexts push) {
    log.Info("Sending invitations");
    const MatchResponse response =
        co_await Post(SendInvitesCommand(batchSize, push),
                      {.errorWithoutMyState = "Send invitations response had no participant state?"});
    log.Info("Parsed ", response.sentInvites.size(), " sent invitations");
    co_return response;
}

MatchManager::Reply MatchManager::SimulateInvite() {
    log.Info("Simulating an invite");
    return Post(SimulateInviteCommand(),
                {.errorWithoutMyState = "Simulating an invite response had no participant state?"});
}

MatchManager::Reply MatchManager::SetMatchLimit(std::int32_t newMatchLimit) {
    return Post(SetMatchLimitCommand(newMatchLimit),
                {.errorWithoutMyState = "Set match limit had no state in response?"});
}

// Blocking and unblocking share one command and differ in its flag. The block list isn't edited
// here: the new one arrives with the standing in the reply.
MatchManager::Reply MatchManager::BlockPlayer(std::int64_t playerId) {
    return Post(UpdateBlockListCommand(playerId, true),
                {.errorWithoutMyState = "Block player had no state in response?"});
}

MatchManager::Reply MatchManager::UnblockPlayer(std::int64_t playerId) {
    return Post(UpdateBlockListCommand(playerId, false),
                {.errorWithoutMyState = "Unblock player had no state in response?"});
}

MatchManager::Reply MatchManager::ClearRecentMatches() {
    log.Info("Clearing recent matches");
    return Post(ClearRecentMatchesCommand(),
                {.errorWithoutMyState = "Clear matches had no participant in response?"});
}

MatchManager::Reply MatchManager::AdminSetELO(std::int32_t newEloAmount) {
    log.Error("Setting new admin elo ", newEloAmount);
    return Post(AdminSetELOCommand(newEloAmount),
                {.errorWithoutMyState = "Admin set elo had no state in response?"});
}

}
