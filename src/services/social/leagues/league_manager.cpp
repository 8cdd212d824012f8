/*
 * Keeps the player's league standing in step with the league service. The requests all run through
 * PostAndApply, which replaces the profile, the rewards and then the leaderboard from the reply,
 * unless order_ turns it away. The constructor sets the profile, so it is there before Init adds
 * the configuration and the first leaderboard. Pointers and references to this state may dangle
 * once another reply is applied, so they must not be kept across a request.
 */
#include "services/social/leagues/league_manager.h"

#include <algorithm>

#include "common/guid.h"
#include "runtime/clock/time_manager.h"
#include "runtime/service_locator.h"
#include "services/social/profiles/player_profile.h"
#include "services/social/transport/social_transport.h"
#include "services/transport/record_reading.h"

namespace Zedoza::Services::Social {

using namespace DictionaryExtensions;

namespace {

const Logger log("Zedoza.Services.Social.LeagueManager");

// By its "AdToken" the service knows a repeated request, and counts it once.
constexpr CommandFamily LeagueCommand{"League", "LeagueAction"};

ServiceCommand RegisterForLeaguesCommand() { return LeagueCommand("Register"); }

// The token comes from the caller, so that the same points can be sent again under the same token.
// Refreshing and claiming make a new one at each call, which makes each call a request of its own.
ServiceCommand IncrementLeagueScoreCommand(std::int32_t amount, const std::string& token) {
    return LeagueCommand("IncrementScore", {{"AdToken", token}, {"Amount", amount}});
}

ServiceCommand RefreshLeagueCommand() { return LeagueCommand("Refresh", {{"AdToken", NewGuid()}}); }

ServiceCommand ClaimLeagueRewardsCommand(std::int32_t season) {
    return LeagueCommand("ClaimRewards", {{"AdToken", NewGuid()}, {"Season", season}});
}

ServiceCommand LeagueAdminCommand(const std::string& actionType) {
    return LeagueCommand("AdminAction", {{"AdminActionType", actionType}});
}

// Gives the first match or null. The pointer leads into the vector and is lost when that is
// refilled.
template <class Record>
const Record* Find(const std::vector<Record>& records, const auto& value, auto Record::*member) {
    const auto found = std::ranges::find(records, value, member);
    return found == records.end() ? nullptr : &*found;
}

}

LeagueManager::LeagueManager(const SocialTransport& transport, std::shared_ptr<PlayerProfile> me)
    : transport_(transport) {
    // Goes through the same path as a reply, so the rewards are filled from the start. The profile
    // is dereferenced there and must not be null.
    UpdateMyState(std::move(me));
}

void LeagueManager::Init(const Json& initReply) {
    const Json* record = SafeGetDict(initReply, "League");
    if (!record) return;
    configuration_ = LeagueConfiguration::Parse(*record);
    // A configuration that can't be read leaves the manager disabled, and the leaderboard isn't
    // loaded either.
    if (!configuration_) return log.Error("Failed to parse league configuration");
    log.Info("Successfully parsed league configuration - current season is ", CurrentSeason(),
             " player current season is ", PlayerSeason(), " and tier ", CurrentLeague());
    LoadLeagueLeaderboard(SafeGetDict(initReply, "LeagueLeaderboard"));
}

const LeagueTier* LeagueManager::GetLeagueTier(const std::string& id) const {
    return configuration_ ? Find(configuration_->tiers, id, &LeagueTier::id) : nullptr;
}

std::int32_t LeagueManager::CurrentSeason() const {
    if (!configuration_) return -1;
    const std::int64_t now = Game::ServiceLocator::Time->GetGameTime().UnixSeconds();
    // Counts the whole seasons since the base time, plus one. With base 1000 and a length of 100
    // seconds, 1000 and 1099 give season 1, and 1100 gives season 2.
    return static_cast<std::int32_t>((now - configuration_->recurBaseTime) / configuration_->recurSeconds +
                                     1);
}

const std::string& LeagueManager::CurrentLeague() const { return me_->currentLeague; }

std::int32_t LeagueManager::PlayerSeason() const { return me_->leagueSeason; }

const LeagueReward* LeagueManager::GetRewardForSeason(std::int32_t season) const {
    return Find(rewards_, season, &LeagueReward::season);
}

// Goes by the order in which the profile lists the rewards, not by season number.
const LeagueReward* LeagueManager::GetFirstUnclaimedReward() const {
    return Find(rewards_, false, &LeagueReward::claimed);
}

QCoro::Task<bool> LeagueManager::RegisterForLeagues() {
    log.Info("Beginning global registration");
    const bool isRegistered = co_await Post(RegisterForLeaguesCommand());
    log.Info("Finished registration ", isRegistered);
    co_return isRegistered;
}

QCoro::Task<ScoreAnswer> LeagueManager::UpdateScore(std::int32_t amount, std::string token) {
    log.Info("Updating league score by amount ", amount);
    // Callers need more than a bool here: None leaves open whether the points were counted, while
    // Refused is an answer.
    co_return AnswerIn(co_await PostAndApply(IncrementLeagueScoreCommand(amount, token)));
}

QCoro::Task<bool> LeagueManager::RefreshLeaderboard() {
    log.Info("Refreshing Leaderboard");
    return Post(RefreshLeagueCommand());
}

QCoro::Task<bool> LeagueManager::ClaimLeagueReward(std::int32_t season) {
    log.Info("Claiming league reward ", season);
    const bool isClaimed = co_await Post(ClaimLeagueRewardsCommand(season));
    log.Info("Finished claiming league reward ", isClaimed);
    co_return isClaimed;
}

QCoro::Task<bool> LeagueManager::AdminAction(std::string actionType) {
    log.Info("Taking admin action ", actionType);
    return Post(LeagueAdminCommand(actionType));
}

// True where the service accepted the command, even if its reply came too late to be applied.
QCoro::Task<bool> LeagueManager::Post(ServiceCommand command) {
    co_return (co_await PostAndApply(std::move(command))).successful;
}

QCoro::Task<ServiceReply> LeagueManager::PostAndApply(ServiceCommand command) {
    // Taken before the request goes out, because replies are ordered by when they were asked for,
    // not by when they arrive.
    const auto asked = ReplyOrder::Ask();
    ServiceReply reply = co_await transport_.PostCommand(std::move(command));
    // Noted before the content is looked at, so a successful reply without a "Player" still counts
    // as a success for the pace.
    pace_.Note(reply.successful);
    if (reply.content.is_null()) co_return reply;
    // When requests overlap, the reply to an older one must not put an earlier standing back. The
    // caller still learns how its own command ended.
    if (!order_.Admit(asked)) {
        if (LeagueLeaderboard) LeagueLeaderboard->MarkDirty();  // so that a refresh tells the whole
        co_return reply;
    }
    const Json* player = SafeGetDict(reply.content, "Player");
    // Without a player there is no standing to apply, so the command is reported as failed and the
    // leaderboard stays as it was.
    if (!player) {
        log.Error("Failed to deserialize current player json correctly");
        reply.successful = false;
        co_return reply;
    }
    // The profile goes first because loading the leaderboard uses its player id.
    UpdateMyState(PlayerProfile::Parse(*player));
    LoadLeagueLeaderboard(SafeGetDict(reply.content, "Leaderboard"));
    co_return reply;
}

void LeagueManager::UpdateMyState(std::shared_ptr<PlayerProfile> profile) {
    me_ = std::move(profile);
    rewards_.clear();
    // A reward that can't be read is left out, and the others are kept.
    for (const Json& record : me_->leagueRewards) {
        if (!record.is_object())
            log.Error("Attempted to parse league rewards, but what was provided wasn't an object");
        else if (auto reward = LeagueReward::Parse(me_->playerId, record))
            rewards_.push_back(std::move(*reward));
    }
    // Raised last, so that subscribers find the new rewards in place. The leaderboard of the same
    // reply is loaded only afterwards, so during this call they still see the previous one.
    OnMyProfileUpdated.Raise(*me_);
}

void LeagueManager::LoadLeagueLeaderboard(const Json* record) {
    // Checked before emplace, which destroys the present leaderboard. A missing or unreadable
    // record thus leaves the old one standing.
    if (!record || !EventLeaderboard::IsReadable(*record, log)) return;
    if (!LeagueLeaderboard.emplace().Load(*record, me_->playerId))
        log.Error("Failed to parse league leaderboard");
}

}
