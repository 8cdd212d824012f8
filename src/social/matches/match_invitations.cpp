// Quiet invitations: the service pairs keen players with those who queue for a match.

#include <QScopedValueRollback>
#include <algorithm>

#include "ads/mediation/ad_mediation_manager.h"
#include "commands/rules/feature.h"
#include "content/templates/known_ets.h"
#include "player/features/ad_tuning.h"
#include "player/player.h"
#include "runtime/clock/game_time.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "runtime/texts/loc.h"
#include "schema/content/global_tuning.pb.h"
#include "schema/player/player.pb.h"
#include "services/social/profiles/profile_manager.h"
#include "services/social/social_manager.h"
#include "social/matches/game_match_manager.h"

namespace Zedoza::Game {

using namespace Services::Social;

namespace {

const Logger log("Zedoza.Game.GameMatchManager");

const schema::GlobalTuningComponent& Tuning() { return GameState::Player->Tuning(); }

bool IsPowerUser() {
    const schema::Player& player = GameState::Player->Record();
    // Whole-number division: 29 turns in 10 days count as 2 a day. No days yet count as 0 turns,
    // which also avoids dividing by zero.
    const std::int32_t turnsADay = player.dau_count() > 0 ? player.turns_completed() / player.dau_count() : 0;
    // Without the ad manager nobody is a power user, which leaves a player only the queue.
    return ServiceLocator::Ads &&
           ServiceLocator::Ads->Frequency.PlayerProgression() == AdTuningProgression::High &&
           turnsADay >= Tuning().invitation_power_user_threshold();
}

// Each strike makes the wait longer by its first length.
bool IsCoolingDown(std::int64_t since, std::int64_t rateSeconds, std::int64_t strikes) {
    // A time of 0 means it has not happened yet, so there is no wait. At a rate of 3600 seconds,
    // two strikes make the wait 10800.
    return since > 0 && GameTime::Now().UnixSeconds() - since < rateSeconds * (1 + strikes);
}

}

// The conditions shared by sending and queueing. One running match that came from a silent
// invitation blocks both.
bool GameMatchManager::MayUseQuietInvites(std::int32_t featureEtid) const {
    return Feature::IsUnlocked(featureEtid) &&
           ServiceLocator::Preferences->Locale() == PlayerPreferencesManager::DefaultLocale &&
           GameState::Player->Record().dau_count() >= Tuning().invitation_queue_retention_days() &&
           std::ranges::none_of(AllMatches(), [](const auto& match) {
               return match->IsInProgress() && match->wasSilentInvite;
           });
}

QCoro::Task<bool> GameMatchManager::SendQuietInvitesIfNecessary() {
    const MatchParticipant& me = service_.Me();
    // Sending requires a power user and queueing requires the opposite, so a player is on one side
    // at a time. Reaching the strike limit stops the sending however long ago the last invitation
    // was.
    if (!MayUseQuietInvites(KnownETs::QuietInvitesSend) || !IsPowerUser() ||
        me.inviteAcceptStrikes >= Tuning().invitation_accept_strike_limit() ||
        IsCoolingDown(me.lastInviteSent, Tuning().invitation_send_cooldown_rate(), me.inviteAcceptStrikes))
        co_return false;
    co_return (co_await SendInvites()).successful;
}

QCoro::Task<bool> GameMatchManager::EnqueueForQuietInvitesIfNecessary() {
    const MatchParticipant& me = service_.Me();
    if (!MayUseQuietInvites(KnownETs::QuietInvitesQueue) || IsPowerUser() ||
        me.inviteStrikes >= Tuning().invitation_strike_limit() ||
        IsCoolingDown(me.lastInviteReceived, Tuning().invitation_receive_cooldown_rate(), me.inviteStrikes))
        co_return false;
    co_return co_await RegisterForInvitations();
}

QCoro::Task<bool> GameMatchManager::RegisterForInvitations(std::optional<std::int32_t> delaySeconds,
                                                           bool force) {
    // Holds even when forced; force skips only the waiting time below.
    if (!service_.Me().pendingInvitations.empty()) {
        log.Info("Player already had a pending invitation");
        co_return false;
    }
    const std::int64_t queuedSeconds = GameTime::Now().UnixSeconds() - service_.Me().lastQueuedForInvites;
    if (!force && queuedSeconds < Tuning().invitation_queue_retry_seconds()) {
        log.Info("Not re-registering for invites since its only been ", queuedSeconds,
                 " since we last reqeueud");
        co_return false;
    }
    // A delay of 0 given by the caller is kept, as the tuning replaces only a missing one.
    const std::int32_t delay = delaySeconds.value_or(Tuning().invitation_default_delay_seconds());
    co_return (co_await service_.RegisterForInvitations(delay)).successful;
}

QCoro::Task<MatchResponse> GameMatchManager::SendInvites(std::int32_t batchSize) {
    const std::string name = ServiceLocator::Social->Profiles()->Me()->ScreenNameWithoutSuffix();
    return service_.SendInvites(
        batchSize >= 1 ? batchSize : Tuning().invitation_batch_size(),
        {Loc::alize("quiet_invite_title", {{"screenName", name}}), Loc::alize("quiet_invite_body")});
}

QCoro::Task<std::int32_t> GameMatchManager::ActivatePendingInvitations() {
    // Puts the flag back however the coroutine ends, even by an exception.
    const QScopedValueRollback activating(isActivatingPendingInvitations_, true);
    // A copy, because each activation is awaited and the participant's own list may change before
    // the loop is through.
    const std::vector<PendingInvitation> invitations = service_.Me().pendingInvitations;
    for (const PendingInvitation& invitation : invitations)
        invitationActivating_.Note(co_await ActivateInvite(invitation));
    // Counts the invitations tried, not the matches that came of them; single failures are told
    // only to the back-off.
    co_return static_cast<std::int32_t>(invitations.size());
}

QCoro::Task<bool> GameMatchManager::ActivateInvite(PendingInvitation invitation) {
    // The terms stay empty, since the challenge already names the opponent, and the invitation's
    // id goes along with it. The invitation is taken by value so that it outlives the wait.
    const CreateMatchResult created =
        co_await CreateCustomMatch({}, {.opponentPlayerId = invitation.fromPlayer,
                                        .source = "invitation",
                                        .invitationId = invitation.uniqueId});
    co_return created.matchState != nullptr;
}

}
