/*
 * Lets team members ask for help, answer each other's requests and claim the rewards, and takes in
 * the updates that arrive as chat messages. CreateRequest, ClickRequest and ClaimRequest each post
 * a command and turn its reply into a response for the caller. Requests from a click's reply and
 * from chat both end in AddOrUpdateRequest, which merges them into the roster of myTeam_. The
 * merge goes by player id, so a click that arrives both ways is counted once.
 */
#include "services/social/chat/chat_records.h"
#include "services/social/teams/team_manager.h"
#include "services/social/teams/team_member_request.h"
#include "services/social/transport/social_transport.h"
#include "services/transport/record_reading.h"

namespace Zedoza::Services::Social {

using namespace DictionaryExtensions;

static const Logger log("Zedoza.Services.Social.TeamManager");

// Null for a failed reply; a successful one without its request is rejected.
static std::shared_ptr<TeamMemberRequest> ReadNewRequest(ServiceReply& reply) {
    if (!reply.successful) return nullptr;
    const Json* record = SafeGetDict(reply.content, "NewRequest");
    if (auto request = record ? TeamMemberRequest::Parse(*record) : std::nullopt)
        return std::make_shared<TeamMemberRequest>(std::move(*request));
    log.Error(record ? "Failed to parse json correctly - new team couldn't be parsed properly"
                     : "Failed to parse response correctly, reply did not have a new request attached to it");
    // The reply is the caller's own, so the rejection shows in the response that is built from it
    // afterwards.
    Reject(reply);
    return nullptr;
}

// Payload and signature are passed on as text, unparsed. Clicks and claims keep the payload under
// different keys.
static SignedRewardResponse ReadReward(const ServiceReply& reply, std::string_view payloadKey) {
    if (!reply.successful) return {reply};
    return {reply, SafeGetString(reply.content, payloadKey), SafeGetString(reply.content, "Signature")};
}

QCoro::Task<CreateRequestResponse> TeamManager::CreateRequest(std::string requestType,
                                                              GameSpecificData data) {
    log.Info("Beginning created request of type ", requestType);
    ServiceReply reply = co_await Post(CreateRequestCommand(requestType, data));
    // Has to run before the response copies the reply, since it may still reject it. The request
    // goes to the caller only and isn't added to the roster here.
    const auto request = ReadNewRequest(reply);
    co_return CreateRequestResponse{reply, request};
}

QCoro::Task<SignedRewardResponse> TeamManager::ClickRequest(std::shared_ptr<TeamMemberRequest> request,
                                                            GameSpecificData data) {
    log.Info("Clicking request of type ", Redacted(request->type));
    ServiceReply reply = co_await Post(ClickRequestCommand(*request, data));
    // Comes before ReadReward, so that a reply rejected for its missing request yields no reward.
    if (const auto clicked = ReadNewRequest(reply)) AddOrUpdateRequest(clicked);
    co_return ReadReward(reply, "ClickPayload");
}

QCoro::Task<SignedRewardResponse> TeamManager::ClaimRequest(std::shared_ptr<TeamMemberRequest> request,
                                                            std::int64_t clickingPlayerId,
                                                            GameSpecificData data) {
    log.Info("Claiming request of type ", Redacted(request->type));
    // Checked against the request held here, so a claim for somebody who never clicked isn't sent
    // at all.
    if (!request->GetClicker(clickingPlayerId)) {
        log.Error("Failed to claim request, clicking player could not be found");
        co_return {};
    }
    co_return ReadReward(co_await Post(ClaimRequestRewardCommand(*request, clickingPlayerId, data)),
                         "Payload");
}

void TeamManager::ProcessTeamRequestUpdate(const ChatMessage& message) {
    log.Info("Received team request update!");
    if (message.sentBy < 0) return log.Error("Couldn't process team request update, no sent by was provided");
    if (!myTeam_)
        return log.Error("Received a team request update, but we were not in a team. Dropping on floor");
    // The sender need not be the one who asked. If player 7 sends an update on a request of player
    // 3, 7 has to be on the roster here, and AddOrUpdateRequest then looks for 3.
    if (!myTeam_->GetMember(message.sentBy))
        return log.Error("Received a team request for an unknown member ", message.sentBy);
    if (message.gameMetaData.empty())
        return log.Error("Couldn't parse game meta team request update, no meta data was provided");

    const Json record = TryParseJson(message.gameMetaData);
    // The suffix is for valid JSON of another kind, such as a list. Broken text and a plain null
    // are logged without it.
    if (!record.is_object())
        return log.Error("Failed to process team request update, couldn't json parse the payload",
                         record.is_discarded() || record.is_null() ? "" : " - wasn't a dictionary");
    auto request = TeamMemberRequest::Parse(record);
    if (!request) return log.Error("Failed to parse team request properly");
    AddOrUpdateRequest(std::make_shared<TeamMemberRequest>(std::move(*request)));
}

// A request that the team holds only gains answers: whatever else may have changed waits for a refresh.
void TeamManager::AddOrUpdateRequest(const std::shared_ptr<TeamMemberRequest>& request) {
    // The team is looked up anew, as ClickRequest gets here after a wait in which the player may
    // have left it.
    TeamMember* poster = myTeam_ ? myTeam_->GetMember(request->playerId) : nullptr;
    if (!poster) return;
    refresh_.order.Change();
    const auto held = poster->GetTeamMemberRequest(request->uniqueId);
    if (!held) {
        // A request that is new here comes in whole: the clickers it already has don't raise
        // recentHelps.
        poster->outstandingRequests.push_back(request);
        return OnNewRequestPosted.Raise(*poster, request);
    }

    // If the held request has clickers 4 and 5 and the update brings 4, 5 and 6, only 6 is added,
    // recentHelps rises by 1 and the event names 6. The same update again changes neither and
    // raises nothing.
    std::vector<RequestClicker> newClickers;
    for (const RequestClicker& clicker : request->clickers)
        if (!held->GetClicker(clicker.playerId)) newClickers.push_back(clicker);
    held->clickers.insert(held->clickers.end(), newClickers.begin(), newClickers.end());
    myTeam_->recentHelps += static_cast<std::int32_t>(newClickers.size());
    if (!newClickers.empty()) OnNewRequestClickers.Raise(*poster, held, newClickers);
}

}
