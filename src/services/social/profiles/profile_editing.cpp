/*
 * Posts the player's changes to their own profile and works out what the profile is afterwards.
 * PostChange and UploadCustomProfilePicture go through PostAndLook, which posts the command and,
 * if no usable reply comes, can look the profile up instead; Settle then takes the result over.
 * Each change carries a question drawn from ReplyOrder before it is posted, by which Settle
 * notices that another one overtook it and has LookAgain fetch the profile anew. When even a look
 * gets no reply, LookLater repeats it in the background. Meta updates and picture reports are
 * posted without any of this.
 */
#include <algorithm>
#include <cmath>

#include "commands/social/team_commands.h"
#include "presentation/pictures/fetched_picture.h"
#include "runtime/clock/game_time.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"
#include "runtime/network/back_off.h"
#include "runtime/service_locator.h"
#include "services/social/profiles/profile_commands.h"
#include "services/social/profiles/profile_image_cache.h"
#include "services/social/profiles/profile_manager.h"
#include "services/social/transport/social_transport.h"

namespace Zedoza::Services::Social {

using namespace Game;

static const Logger log("Zedoza.Services.Social.ProfileManager");

static void LogUpdateScreenName(const std::string& newScreenName, const std::string& avatarUrl) {
    // Any avatar but a canned one is counted as "custom", which keeps the addresses of pictures
    // out of the stats.
    const bool isCanned = avatarUrl.starts_with(PlayerProfile::CannedAvatarPrefix);
    Stats::Count(StatsAction::profile_updated, StatsProp::name, newScreenName, StatsProp::photo,
                 isCanned ? avatarUrl : "custom");
}

QCoro::Task<bool> ProfileManager::UpdatePlayerMeta(std::string clientMeta, std::int32_t level,
                                                   std::int32_t progressionScore) {
    if (!IsEnabled()) co_return false;
    const ServiceReply reply =
        co_await transport_.PostCommand(UpdateClientMetaDataCommand(clientMeta, level, progressionScore));
    co_return reply.successful;
}

QCoro::Task<UpdateProfileResult> ProfileManager::UpdateScreenName(std::string newScreenName,
                                                                  std::string avatarUrl) {
    LogUpdateScreenName(newScreenName, avatarUrl.empty() ? me_->avatarUrl : avatarUrl);
    // This is no coroutine, so its parameters are gone while the task still runs; the check
    // therefore captures copies.
    return PostChange(UpdateScreenNameCommand(newScreenName, avatarUrl), [=](const PlayerProfile& me) {
        return me.ScreenNameWithoutSuffix() == newScreenName &&
               (avatarUrl.empty() || me.avatarUrl == avatarUrl);
    });
}

QCoro::Task<UpdateProfileResult> ProfileManager::UpdatePrivateProfile(std::string privateName,
                                                                      std::string avatarUrl) {
    // No check goes along, because ReadMyself takes over neither the private name nor the followed
    // players: such a change counts as failed when its reply gets lost.
    return PostChange(UpdatePrivateProfileCommand(privateName, avatarUrl));
}

QCoro::Task<UpdateProfileResult> ProfileManager::UpdateFollowingStatus(bool isFollowing,
                                                                       std::int64_t playerId,
                                                                       bool sendPushNotif) {
    return PostChange(UpdateFollowingCommand(playerId, isFollowing, sendPushNotif));
}

QCoro::Task<bool> ProfileManager::UploadCustomProfilePicture(QImage picture) {
    if (!IsEnabled() || picture.isNull()) co_return false;
    const auto url = co_await GetCustomProfilePicturePostUrl();
    if (!url) co_return false;
    const std::string bytes = EncodeToPng(picture);
    log.Info("Uploading profile picture to ", WithoutQuery(url->fullUrl));
    if (!(co_await ServiceLocator::Requests->Execute(*url, bytes)).success) co_return false;

    // The old timestamp is kept now, as me_ may change during the wait. Any other timestamp counts
    // as made, not just the one sent.
    const auto isNew = [old = me_->profilePictureTimestamp](const PlayerProfile& me) {
        return me.profilePictureTimestamp != old;
    };
    const ChangeReply reply =
        co_await PostAndLook(UpdateProfilePictureCommand(GameTime::Now().UnixSeconds()), isNew);
    // Success implies a profile here: given a check, PostAndLook reports success only together
    // with one.
    if (!reply.successful) co_return false;
    // Before anybody hears of the change and asks for the picture.
    images_->CacheIcon(reply.me->UploadedPictureKey(), picture);
    images_->SaveToDevice(bytes, reply.me->UploadedPictureKey(), reply.me->UploadedPictureId());
    Settle(reply);
    co_return true;
}

QCoro::Task<bool> ProfileManager::ReportProfilePicture(std::int64_t playerId) {
    co_await PlayerCommand::Enqueue(ProfilePictureReportedCommand::Create(playerId));
    co_return (co_await transport_.PostCommand(ReportProfilePictureCommand(playerId))).successful;
}

QCoro::Task<UpdateProfileResult> ProfileManager::PostChange(ServiceCommand command, IsMade isMade) {
    if (!IsEnabled()) co_return UpdateProfileResult{};
    const ChangeReply reply = co_await PostAndLook(std::move(command), std::move(isMade));
    Settle(reply);
    co_return UpdateProfileResult{reply, reply.successful ? me_ : nullptr};
}

// Everybody else sees a change whose reply got lost. So unless the service has refused it, the profile as
// they see it tells whether it was made.
QCoro::Task<ProfileManager::ChangeReply> ProfileManager::PostAndLook(ServiceCommand command, IsMade isMade) {
    const auto asked = ReplyOrder::Ask();
    ServiceReply reply = co_await transport_.PostCommand(std::move(command));
    // Content without success is a refusal, null content a lost reply. This is settled before
    // ReadCurrentPlayer, which may itself reject a successful reply; that is no refusal, and the
    // look below still follows.
    const bool isRefused = !reply.successful && !reply.content.is_null();
    const auto profile = reply.successful ? ReadCurrentPlayer(reply) : nullptr;
    if (profile || isRefused || !isMade) co_return ChangeReply{reply, profile, asked};

    const auto me = co_await Look(asked);
    // The look decides in place of the reply. The profile is handed on even if the change wasn't
    // made, so that Settle can still take it over.
    reply.successful = me && isMade(*me);
    co_return ChangeReply{reply, me, asked};
}

// Of changes that were under way together, such as one that got no reply for long and the player's next one,
// only the service knows which it made last.
void ProfileManager::Settle(const ChangeReply& reply) {
    // Worked out before Change below notes this very reply. If A is posted before B but B is
    // answered first, B's Change marks A as overtaken, and A's reply then leads to another look.
    const bool isInDoubt =
        reply.successful && (myOrder_.IsOvertaken(reply.asked) || answeredChanges_.IsOvertaken(reply.asked));
    if (reply.successful) answeredChanges_.Change();
    if (reply.me) UpdateMyProfile(reply.me, reply.asked);
    if (isInDoubt) TaskExtensions::WrapErrors(LookAgain());
}

QCoro::Task<> ProfileManager::LookAgain() {
    const auto asked = ReplyOrder::Ask();
    const auto me = co_await Look(asked);
    if (!me) co_return;
    images_->RemoveImageFromCache(me->UploadedPictureKey());  // it may be the wrong one of two
    UpdateMyProfile(me, asked);
}

QCoro::Task<std::shared_ptr<PlayerProfile>> ProfileManager::Look(ReplyOrder::Question asked) {
    ServiceReply seen = co_await transport_.PostCommand(ResolveProfilesCommand({me_->playerId}));
    // Only a missing reply is tried again later; a refused look just gives null.
    if (seen.content.is_null()) TaskExtensions::WrapErrors(LookLater(asked));
    co_return ReadMyself(seen);
}

// The line is still broken.
QCoro::Task<> ProfileManager::LookLater(ReplyOrder::Question asked) {
    constexpr double PauseAfterFailure = 10;
    // One loop serves all questions, and 0 means that none runs. If question 5 started it and 8
    // comes during the wait, 8 is stored, its call returns, and the loop settles with 8.
    if (std::exchange(openChange_, asked) != 0) co_return;
    ServiceReply seen;
    for (BackOff pace; seen.content.is_null();) {
        pace.Note(false);
        co_await Delay(std::chrono::seconds(std::lround(pace.Stretch(PauseAfterFailure))));
        seen = co_await transport_.PostCommand(ResolveProfilesCommand({me_->playerId}));
    }
    // Cleared before Settle, whose LookAgain may fail in turn and must then be able to start a new
    // loop.
    asked = std::exchange(openChange_, 0);
    images_->RemoveImageFromCache(me_->UploadedPictureKey());  // the service may have a newer one
    const auto me = ReadMyself(seen);
    Settle({seen, me, asked});
}

// The player's own profile with what others see of it; null if the reply doesn't tell.
std::shared_ptr<PlayerProfile> ProfileManager::ReadMyself(ServiceReply& reply) const {
    if (!reply.successful) return nullptr;
    const auto profiles = ReadProfiles(reply, "Results");
    const auto seen = std::ranges::find(profiles, me_->playerId, &PlayerProfile::playerId);
    if (seen == profiles.end()) return nullptr;
    // A copy, since others may hold the object in me_. Only what others see is replaced below; the
    // private name, the followed players and the rest stay as we knew them.
    const auto me = std::make_shared<PlayerProfile>(*me_);
    me->screenName = (*seen)->screenName;
    me->hasCustomScreenName = (*seen)->hasCustomScreenName;
    me->avatarUrl = (*seen)->avatarUrl;
    me->profilePictureTimestamp = (*seen)->profilePictureTimestamp;
    me->profilePictureReports = (*seen)->profilePictureReports;
    return me;
}

}
