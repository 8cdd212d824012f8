#include "commands/social/team_commands.h"
#include "presentation/pictures/fetched_picture.h"
#include "runtime/clock/game_time.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"
#include "runtime/service_locator.h"
#include "services/social/profiles/profile_commands.h"
#include "services/social/profiles/profile_image_cache.h"
#include "services/social/profiles/profile_manager.h"
#include "services/social/transport/social_transport.h"

namespace Zedoza::Services::Social {

using namespace Game;

static const Logger log("Zedoza.Services.Social.ProfileManager");

static void LogUpdateScreenName(const std::string& newScreenName, const std::string& avatarUrl) {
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
    return PostChange(UpdateScreenNameCommand(newScreenName, avatarUrl));
}

QCoro::Task<UpdateProfileResult> ProfileManager::UpdatePrivateProfile(std::string privateName,
                                                                      std::string avatarUrl) {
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

    const auto asked = ReplyOrder::Ask();
    ServiceReply reply =
        co_await transport_.PostCommand(UpdateProfilePictureCommand(GameTime::Now().UnixSeconds()));
    const auto profile = reply.successful ? ReadCurrentPlayer(reply) : nullptr;
    if (!profile) co_return false;
    // Before anybody hears of the change and asks for the picture.
    images_->CacheIcon(profile->UploadedPictureKey(), picture);
    images_->SaveToDevice(bytes, profile->UploadedPictureKey(), profile->UploadedPictureId());
    UpdateMyProfile(profile, asked);
    co_return true;
}

QCoro::Task<bool> ProfileManager::ReportProfilePicture(std::int64_t playerId) {
    co_await PlayerCommand::Enqueue(ProfilePictureReportedCommand::Create(playerId));
    co_return (co_await transport_.PostCommand(ReportProfilePictureCommand(playerId))).successful;
}

QCoro::Task<UpdateProfileResult> ProfileManager::PostChange(ServiceCommand command) {
    if (!IsEnabled()) co_return UpdateProfileResult{};
    const auto asked = ReplyOrder::Ask();
    ServiceReply reply = co_await transport_.PostCommand(std::move(command));
    const auto profile = reply.successful ? ReadCurrentPlayer(reply) : nullptr;
    if (profile) UpdateMyProfile(profile, asked);
    co_return UpdateProfileResult{reply, profile ? me_ : nullptr};
}

}
