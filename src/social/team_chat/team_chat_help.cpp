/*
 * Carries out what a player does with requests in the team's chat: asking for coins, helping
 * someone, claiming what a helper brought. Help and Claim begin their command, refresh the rows
 * while it runs, await it and leave the rest to Celebrate, which refreshes again and shows what
 * was won. The row is passed by value and its item as a QPointer, because the list may change and
 * the item may be gone before the answer comes.
 */
#include "commands/pipeline/command_result.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "presentation/haptics_manager.h"
#include "presentation/sound_manager.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "schema/commands/player_command.pb.h"
#include "services/social/teams/team_member_request.h"
#include "services/social/transport/social_transport.h"
#include "social/team_chat/team_chat_view.h"
#include "social/teams/game_team_manager.h"
#include "social/teams/team_texts.h"
#include "ui/rewards/fly_up_text.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.TeamChatView");

constexpr const char* CoinRequest = Services::Social::TeamMemberRequest::RequestTypeCoins;
constexpr int MaxFlyingCoins = 10;

ScreenTask TeamChatView::AskForCoins() {
    // The second flag is set before the await, so another click during the request ends here.
    if (isOnCoolDown_ || isAskingForCoins_) co_return;
    log.Info("Request clicked");
    Stats::Count(StatsAction::request_send, StatsProp::request_type, std::string(CoinRequest));
    isAskingForCoins_ = true;
    emit changed();

    const auto response = co_await ServiceLocator::Teams->PostTeamRequest(CoinRequest);
    // Cleared before the answer is looked at, so a failure frees the button as well.
    // UpdateCoolDown() then emits changed() for both flags.
    isAskingForCoins_ = false;
    UpdateCoolDown();
    if (!response.successful) co_return TeamTexts::TellOfFailure("guild_request_error");
    const auto team = ServiceLocator::Teams->MyTeam();
    // The team is looked up anew after the wait, and the player may not be in one any more. Then
    // the new request isn't handled here.
    const TeamMember* me = team ? team->GetMember(GameState::Player->Id()) : nullptr;
    if (me) HandleNewRequest(*me, response.newRequest);
}

void TeamChatView::UpdateCoolDown() {
    isOnCoolDown_ = ServiceLocator::Teams->IsOnSendCoolDown(CoinRequest);
    emit changed();
}

void TeamChatView::OnHelpInvalidClicked(int index) {
    log.Error("Help invalid clicked!");
    // The index must be that of a row with a request, as the pointer is used unchecked. If no
    // cool-down applies, the player is told nothing.
    if (const auto coolDown = ServiceLocator::Teams->ClickCoolDown(*rows_[index].Request()))
        TeamTexts::TellOfFailure("guild_help_cool_down",
                                 {{"time", Format::Duration(*coolDown).toStdString()}});
}

ScreenTask TeamChatView::Help(ChatItemData row, QPointer<QQuickItem> origin) {
    const Request request = row.Request();
    log.Error("Beginning help for request ", Services::Social::Redacted(request->uniqueId));
    Stats::Count(StatsAction::request_click, StatsProp::request_type, request->type);
    // Begun here and awaited only below: the refresh in between reads the rows again while the
    // click is under way, which is when Step() can answer "underWay".
    auto click = ServiceLocator::Teams->ClickRequest(request);
    rows_.Refresh();
    const PlayerCommandResult result = co_await click;
    // The team is fetched before Celebrate() refreshes the rows, so that they show who did answer
    // the request.
    if (!result->successful())  // others may have been faster
        co_await ServiceLocator::Teams->Service().RefreshMyTeam();
    Celebrate(result, row, origin);
}

ScreenTask TeamChatView::Claim(ChatItemData row, QPointer<QQuickItem> origin) {
    auto claim = ServiceLocator::Teams->ClaimRequest(row.Request(), row.author);
    rows_.Refresh();
    const PlayerCommandResult result = co_await claim;
    Celebrate(result, row, origin);
}

// Runs after failures, too. Without grants it does no more than refresh the rows, which takes the
// button out of "underWay".
void TeamChatView::Celebrate(const PlayerCommandResult& result, const ChatItemData& row, QQuickItem* origin) {
    rows_.Refresh();
    const GrantList grants = GetGrants(result);
    if (grants.empty()) return;
    const schema::Grant& grant = grants[0];
    // Coins can fly only if they are all there is. Several grants, or one of anything else, rise
    // as a text instead.
    if (grants.size() > 1 || grant.grant_type() != schema::ResourceGrant ||
        grant.grant_subject_id() != KnownETs::Coins) {
        ServiceLocator::Sound->PlayClip("CashRegister");
        return TaskExtensions::WrapErrors(FlyUpText::Play(grants));
    }
    // Ten coins still fly one by one; from eleven on only the shown count is brought up to date.
    if (grant.grant_amount() > MaxFlyingCoins) return emit coinsChanged();

    // The item may be gone by now, or show another request if the list has reused it, so its id is
    // compared with the row's.
    const bool isInSight = origin && origin->property("requestId") == row.RequestId();
    if (isInSight) {
        ServiceLocator::Sound->PlayClip("CashRegister");
        ServiceLocator::Haptics->PlayExpression(HapticsExpression::ImpactLight);
    }
    // Three coins give the indices 0, 1 and 2. Out of sight they are still announced, but without
    // an item to start from, and with neither sound nor haptics.
    for (int index = 0; index < grant.grant_amount(); ++index)
        emit coinWon(isInSight ? origin : nullptr, index);
}

}
