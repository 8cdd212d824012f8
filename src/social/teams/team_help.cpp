/*
 * Runs help between teammates: asking for it, clicking a teammate's request and claiming what the
 * clicks of others brought. Limits are set for each request type and compared with the sends and
 * clicks in the player's member state. Clicks and claims take the same path: mark the attempt in
 * clicks_ or claims_, wait for the service's signed reward, then pay it through a player command.
 * HasHelpPaid tells from the player what was paid already, while the two maps know just the
 * attempts of this run.
 */
#include <algorithm>

#include "commands/social/team_commands.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "player/progression.h"
#include "player/rules/grant_manager.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "schema/commands/player_command.pb.h"
#include "schema/content/stage.pb.h"
#include "services/social/profiles/team_member_state.h"
#include "services/social/teams/team_member_request.h"
#include "social/teams/game_chat_manager.h"
#include "social/teams/game_team_manager.h"

namespace Zedoza::Game {

using namespace Services::Social;

namespace {

const Logger log("Zedoza.Game.GameTeamManager");

std::int64_t Now() { return GameTime::Now().UnixSeconds(); }

TeamMember* FindMe(const std::shared_ptr<Team>& team) {
    return team ? team->GetMember(GameState::Player->Id()) : nullptr;
}

// Of the player's own. A lost reply leaves it to the team to tell whether it was posted.
std::shared_ptr<TeamMemberRequest> FindNewRequest(const std::shared_ptr<Team>& before,
                                                  const std::shared_ptr<Team>& now,
                                                  const std::string& requestType) {
    // Needs the team as it was before the post. If it held request A and now holds A and B of this
    // type, B is the new one. Without the player in both teams there is nothing to compare, so the
    // post counts as failed.
    const TeamMember *then = FindMe(before), *me = FindMe(now);
    if (!then || !me) return nullptr;
    for (const auto& request : me->outstandingRequests)
        if (request->type == requestType && !then->GetTeamMemberRequest(request->uniqueId)) return request;
    return nullptr;
}

// Null for an unknown type. Both cool-down checks then answer true, so such a type can be neither
// sent nor newly clicked.
const TeamRequestConfiguration* FindLimits(const TeamManager& service, const std::string& requestType) {
    const TeamRequestConfiguration* limits = service.GetRequestConfiguration(requestType);
    if (!limits) log.Error("Failed to find configuration for request type ", requestType);
    return limits;
}

void Count(StatsAction action, const TeamMemberRequest& request) {
    Stats::Count(action, StatsProp::request_type, request.type);
}

PlayerCommandResult LoggedError(const std::string& message) {
    log.Error(message);
    return Error(message);
}

// Turns a refused command into an error that names it, so that callers need to check just one
// result for both the service and the payment.
QCoro::Task<PlayerCommandResult> Pay(PlayerCommand command, std::string commandName) {
    const PlayerCommandResult result = co_await PlayerCommand::Enqueue(command);
    co_return result->successful() ? result : Error(Text(commandName, " failed: ", result->error_message()));
}

// Coins that don't buy a single tower between them are no reason to call anybody.
bool AreWorthACall(const GrantList& gifts) {
    const Player& me = *GameState::Player;
    const schema::StageComponent* stage = me.CurStage();
    // Without a stage there is no tower price to compare with, so the gifts count as worth it.
    if (!stage) return true;
    BigDouble coins;
    for (const schema::Grant& gift : gifts) {
        // A single gift of anything but coins settles it, whatever the coins add up to.
        if (gift.grant_subject_id() != KnownETs::Coins) return true;
        coins += gift.grant_amount();
    }
    // With a tower at 100 coins, two gifts of 40 make 80 and are not worth a call, while three
    // make 120 and are.
    return coins >= Progression::CalcTowerCost(*stage, me.CurWaveNumber());
}

// A key that was never tried matches no state, so it is neither under way nor failed.
template <class Attempts>
bool Is(const Attempts& attempts, const typename Attempts::key_type& key,
        typename Attempts::mapped_type state) {
    const auto attempt = attempts.find(key);
    return attempt != attempts.end() && attempt->second == state;
}

}

// --- Asking

bool GameTeamManager::IsOnSendCoolDown(const std::string& requestType) const {
    const auto* limits = FindLimits(service_, requestType);
    // The window slides with the clock. With a limit of 2 in 3600 seconds, two sends within the
    // last hour block a third until the older one drops out.
    return !limits || CountRequestsSinceTime(requestType, Now() - limits->receiverLimitFreq) >=
                          limits->receiverLimitCount;
}

std::int32_t GameTeamManager::CountRequestsSinceTime(const std::string& requestType,
                                                     std::int64_t unixSeconds) const {
    const TeamMemberState* state = service_.MyState();
    return state ? state->requestState.CountSendsSince(requestType, unixSeconds) : 0;
}

QCoro::Task<CreateRequestResponse> GameTeamManager::PostTeamRequest(std::string requestType) {
    // Kept for FindNewRequest, which needs the team from before the post to recognize what is new
    // after a lost reply.
    const auto before = MyTeam();
    CreateRequestResponse response = co_await service_.CreateRequest(requestType);
    if (!response.successful && co_await service_.RefreshMyTeam())
        if (const auto request = FindNewRequest(before, MyTeam(), requestType))
            response = {{.successful = true}, request};
    if (!response.successful) co_return response;

    // The state is fetched after the waits, since the refresh may have replaced it. Recording the
    // send here starts the cool-down at once, without waiting for another refresh.
    if (TeamMemberState* state = service_.MyState()) state->requestState.RecordSend(requestType, Now());
    // A refresh may already have brought the request, and adding it again would list it twice.
    if (TeamMember* me = FindMe(MyTeam()); me && !me->GetTeamMemberRequest(response.newRequest->uniqueId))
        me->outstandingRequests.push_back(response.newRequest);
    Count(StatsAction::teams_request_create, *response.newRequest);
    co_return response;
}

// --- Helping

bool GameTeamManager::IsOnClickCoolDown(const std::string& requestType) const {
    const auto* limits = FindLimits(service_, requestType);
    return !limits ||
           CountClicksSinceTime(requestType, Now() - limits->clickerLimitFreq) >= limits->clickerLimitCount;
}

std::int32_t GameTeamManager::CountClicksSinceTime(const std::string& requestType,
                                                   std::int64_t unixSeconds) const {
    const TeamMemberState* state = service_.MyState();
    return state ? state->requestState.CountClicksSince(requestType, unixSeconds) : 0;
}

bool GameTeamManager::IsOpenToMe(const TeamMemberRequest& request) const {
    const Player& me = *GameState::Player;
    // Nobody helps themselves, and the one who asked must still be in the player's team.
    if (request.playerId == me.Id() || !MyTeam() || !MyTeam()->GetMember(request.playerId)) return false;
    if (IsBeingClicked(request) || HasHelpPaid(me, request.uniqueId, request.playerId)) return false;
    // This comes before the checks for free places and expiry, so a reward still owed can be
    // fetched from a full or expired request.
    if (request.GetClicker(me.Id())) return true;  // the reward for it got lost
    return std::ssize(request.clickers) < request.clickersMax && Now() < request.expiresOn;
}

bool GameTeamManager::CanClickRequest(const TeamMemberRequest& request) const {
    // A click that the request already lists is not new help, so the cool-down doesn't hold back
    // its reward.
    return IsOpenToMe(request) &&
           (request.GetClicker(GameState::Player->Id()) || !IsOnClickCoolDown(request.type));
}

std::optional<TimeSpan> GameTeamManager::ClickCoolDown(const TeamMemberRequest& request) const {
    // What passes here is open to the player and held back by the cool-down alone.
    if (!IsOpenToMe(request) || CanClickRequest(request)) return {};
    const auto* limits = FindLimits(service_, request.type);
    if (!limits || limits->clickerLimitCount < 1) return {};
    // Once this one no longer counts, the later ones leave room.
    std::vector clicks = service_.MyState()->requestState.stateByType[request.type].recentClicks;
    const auto oldest = clicks.begin() + limits->clickerLimitCount - 1;
    // Puts the click that decides in its place, counted from the newest. With a limit of 2 in 3600
    // seconds and clicks at 100, 500 and 900, that is 500. At 1000 the answer is 500 + 3600 + 1 -
    // 1000 = 3101 seconds; the extra second moves the window's start past that click.
    std::ranges::nth_element(clicks, oldest, std::greater());
    return std::chrono::seconds(*oldest + limits->clickerLimitFreq + 1 - Now());
}

// A reply may have been lost, or the save that had the reward.
QCoro::Task<> GameTeamManager::CollectRewardsForHelp() {
    if (!MyTeam()) co_return;
    // Gathered before any wait, because the roster may change while a click is under way. The
    // shared pointers keep the requests alive.
    std::vector<std::shared_ptr<TeamMemberRequest>> unpaid;
    for (const TeamMember& member : MyTeam()->roster)
        for (const auto& request : member.outstandingRequests)
            if (request->GetClicker(GameState::Player->Id()) && CanClickRequest(*request))
                unpaid.push_back(request);
    for (const auto& request : unpaid)
        if (CanClickRequest(*request)) co_await ClickRequest(request);
}

QCoro::Task<PlayerCommandResult> GameTeamManager::ClickRequest(std::shared_ptr<TeamMemberRequest> request) {
    if (!MyTeam()) co_return LoggedError("Wanted to click a request but was not in a team");
    if (!MyTeam()->GetMember(request->playerId))
        co_return LoggedError(
            Text("Wanted to click a request, but could not find the underlying player ", request->playerId));

    // Marked before the wait, so that IsOpenToMe refuses a second click meanwhile. The reference
    // stays valid across the waits because a std::map doesn't move its entries when others are
    // added; erasing this entry during a wait would break it.
    Attempt& attempt = clicks_[request->uniqueId] = Attempt::UnderWay;
    const SignedRewardResponse reward = co_await service_.ClickRequest(request);
    PlayerCommandResult result = Error(Text("Click request failed: ", reward.errorCode));
    // A success without a payload holds no reward to pay, so it ends as a failed attempt.
    if (reward.successful && !reward.payload.empty())
        result = co_await Pay(RecordRequestClickedCommand::Create(request->uniqueId, reward.payload,
                                                                  request->playerId, reward.signature),
                              "RecordRequestClickedCommand");
    attempt = result->successful() ? Attempt::Succeeded : Attempt::Failed;
    // A failed attempt uses up none of the click limit, and since only UnderWay blocks a new
    // click, it can be tried again.
    if (!result->successful()) co_return result;
    if (TeamMemberState* state = service_.MyState()) state->requestState.RecordClick(request->type, Now());
    Count(StatsAction::teams_request_donate, *request);
    co_return result;
}

bool GameTeamManager::IsBeingClicked(const TeamMemberRequest& request) const {
    return Is(clicks_, request.uniqueId, Attempt::UnderWay);
}

bool GameTeamManager::ClickFailedThisSession(const TeamMemberRequest& request) const {
    return Is(clicks_, request.uniqueId, Attempt::Failed);
}

// --- Claiming

std::int32_t GameTeamManager::NumOutstandingClicks() const {
    const TeamMember* me = FindMe(MyTeam());
    if (!me) return 0;
    std::int32_t count = 0;
    GrantList gifts;
    for (const auto& request : me->outstandingRequests)
        for (const RequestClicker& clicker : request->clickers)
            if (!HasHelpPaid(*GameState::Player, request->uniqueId, clicker.playerId) &&
                Now() - clicker.clickedOn < MaxClickDisplaySeconds) {
                ++count;
                gifts.MergeFrom(request->receiverGrants);
            }
    return AreWorthACall(gifts) ? count : 0;
}

QCoro::Task<PlayerCommandResult> GameTeamManager::ClaimRequest(std::shared_ptr<TeamMemberRequest> request,
                                                               std::int64_t clickingPlayerId) {
    // Checked before the mark below, which would otherwise overwrite the attempt that is still
    // under way.
    if (IsBeingClaimed(*request, clickingPlayerId) ||
        HasHelpPaid(*GameState::Player, request->uniqueId, clickingPlayerId))
        co_return Error("Already claimed request");
    // The key includes who clicked, as the help of each teammate is claimed and paid separately.
    // As in ClickRequest, the reference relies on the entry staying in the map during the waits.
    Attempt& attempt = claims_[{request->uniqueId, clickingPlayerId}] = Attempt::UnderWay;
    const SignedRewardResponse reward = co_await service_.ClaimRequest(request, clickingPlayerId);
    PlayerCommandResult result = Error(Text("Claim request failed: ", reward.errorCode));
    if (reward.successful)
        result = co_await Pay(RecordRequestClaimedCommand::Create(request->uniqueId, reward.payload,
                                                                  clickingPlayerId, reward.signature),
                              "RecordRequestClaimedCommand");
    attempt = result->successful() ? Attempt::Succeeded : Attempt::Failed;
    if (result->successful()) Count(StatsAction::teams_request_claim, *request);
    co_return result;
}

bool GameTeamManager::IsBeingClaimed(const TeamMemberRequest& request, std::int64_t clickingPlayerId) const {
    return Is(claims_, {request.uniqueId, clickingPlayerId}, Attempt::UnderWay);
}

bool GameTeamManager::ClaimFailedThisSession(const TeamMemberRequest& request) const {
    // The map is searched whole because the clicker isn't given. A new try at the failed claim
    // overwrites its state, so the sign of failure goes away while it runs.
    return std::ranges::any_of(claims_, [&](const auto& claim) {
        return claim.first.first == request.uniqueId && claim.second == Attempt::Failed;
    });
}

void GameTeamManager::SendGenericTeamsChat(const schema::LocalizationBlob& text,
                                           ChatMessageSubType subType) const {
    // Without chat, or before the team's room has loaded, the message is dropped and not kept for
    // later.
    if (const auto room = ServiceLocator::Chat ? ServiceLocator::Chat->TeamChat() : nullptr)
        room->SendLocalizedTypedUserMessage(text, subType);
}

}
