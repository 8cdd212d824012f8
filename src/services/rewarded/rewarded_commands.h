#pragma once

#include <QCoroTask>
#include <nlohmann/json.hpp>

#include "services/rewarded/rewarded_app_catalog.h"
#include "services/rewarded/rewarded_play_config.h"
#include "services/rewarded/rewarded_user.h"
#include "services/transport/base_response.h"
#include "services/transport/service_session.h"

namespace Zedoza::Services::Rewarded {

struct RewardedErrorCodes : CommonErrorCodes {
    static constexpr std::int32_t RegionLocked = 40021;
};

// A failure carries no documents.
struct RewardedCommandResult : BaseResponse {
    std::optional<RewardedUser> Me = {};
    std::optional<RewardedAppCatalog> Catalog = {};  // of Init and Refresh
    std::optional<RewardedPlayConfig> Config = {};   // likewise
    Json Content = {};                               // the whole reply, for what only one action says
};

// One request to the rewarded service, and how its reply is read.
struct RewardedCommand {
    std::string ActionName;
    Json Args;  // after those that all requests begin with
    RewardedCommandResult (*ParseResponse)(const Json& reply);
};

RewardedCommand InitRewardedCommand(const std::string& appVersion, const std::string& country,
                                    const std::string& language, const std::string& deviceModel);
RewardedCommand RefreshUserCommand();
RewardedCommand CollectRewardOfferCommand(std::int64_t offerId, std::int64_t rewardedAppId);
RewardedCommand DirectCompleteOfferCommand(std::int64_t playerId, std::int64_t offerId, DateTime now);
RewardedCommand MarkOffersExtendedCommand(const std::vector<std::int64_t>& offerIds);
RewardedCommand CashoutCommand();
RewardedCommand WithdrawCommand(const std::string& email, const std::string& fullName,
                                const std::string& productId, const std::string& campaignId);
RewardedCommand DevRewardedActionCommand(const std::string& action, const Json& parameters);
RewardedCommand DevSetExperimentsCommand(const RewardedUser::ExperimentVariants& overrides);

QCoro::Task<RewardedCommandResult> PostCommand(ServiceSession session, std::string deviceLanguage,
                                               RewardedCommand command);

}
