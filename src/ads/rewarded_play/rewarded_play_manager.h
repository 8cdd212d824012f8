#pragma once

#include <QCoroTask>
#include <functional>
#include <memory>
#include <set>

#include "common/subscription.h"
#include "services/rewarded/rewarded_commands.h"
#include "services/transport/shared_refresh.h"

namespace schema {
class RewardedAppComponent;
class RewardedAppOfferData;
class RewardedAppProgressiveLtvBar;
}

namespace Zedoza::Game {

using Services::Rewarded::GiftCardProduct;
using Services::Rewarded::KnownRewardedExperiments;
using Services::Rewarded::RewardedApp;
using Services::Rewarded::RewardedAppCatalog;
using Services::Rewarded::RewardedAppOffer;
using Services::Rewarded::RewardedCommandResult;
using Services::Rewarded::RewardedPlayConfig;
using Services::Rewarded::RewardedUser;

struct CashoutResult {
    bool Successful = false;
    std::int32_t CoinsDeducted = 0;
    std::int32_t PenniesAdded = 0;
    bool LimitHit = false;
};

struct WithdrawResponse {
    bool RequiresApproval = false;
    std::string OrderId;
};

// The client of rewarded play, in which players earn gift cards. The service keeps the balance; the game
// shows it, and completes the offers that it can observe itself. A request that fails changes nothing here.
// Whatever it hands out by pointer lasts only until the next reply.
class RewardedPlayManager {
public:
    // Fills the slot and signs in whoever is in the experiment, or was, and so may have a balance. Only a
    // returning player in it waits for that, for some seconds.
    static QCoro::Task<> Start();
    static const RewardedUser* CurrentUser();  // who may earn; null while there is none

    RewardedPlayManager();

    QCoro::Task<RewardedCommandResult> Init(Services::ServiceSession session, std::string deviceLanguage);
    QCoro::Task<bool> RefreshData();
    bool InitSuccess() const { return initSuccess_; }

    // --- What is known. Each is null until the service has said it.
    const RewardedUser* Me() const { return me_ ? &*me_ : nullptr; }
    const RewardedAppCatalog* Catalog() const { return catalog_ ? &*catalog_ : nullptr; }
    const RewardedPlayConfig* Config() const { return config_ ? &*config_ : nullptr; }
    const schema::RewardedAppComponent* RewardedAppComponent() const { return component_; }
    const RewardedApp* GetApp(std::int64_t rewardedAppId) const;
    const RewardedAppOffer* GetOffer(std::int64_t offerId) const;  // of this game only
    Subscribers<const RewardedUser&> OnUserDataChanged;

    // Whoever has a balance keeps it until that is cashed out, also when the experiment is over.
    bool HasWallet() const;
    std::int32_t Balance() const { return me_ ? me_->USDPenniesBalance() : 0; }
    std::int32_t MinCashout() const;
    [[nodiscard]] bool CanCashOut(std::int32_t pennies) const {
        return me_ && component_ && pennies >= MinCashout();
    }
    std::int64_t PenniesFor(std::int64_t coins) const { return config_ ? config_->ToPennies(coins) : 0; }

    bool IsProgressiveLtv() const;  // the player earns by bars in place of milestones
    bool HasLtvPayouts() const;     // by neither: the service pays by itself
    const schema::RewardedAppProgressiveLtvBar* CurrentBar() const;  // null when none is left that would pay
    // Of all apps, in the catalog's order. Left out are levels that were passed before the wallet opened, and
    // a level's further offers, of which only the first pays.
    std::vector<const RewardedAppOffer*> GetVisibleOffers() const;
    std::vector<const RewardedAppOffer*> GetOpenOffers() const;  // those of them not yet completed

    // --- Offers
    QCoro::Task<bool> CollectOffer(std::int64_t offerId, std::int64_t rewardedAppId);
    QCoro::Task<bool> DirectCompleteOffer(std::int64_t offerId);
    QCoro::Task<bool> TrackNewlyVisibleOffers(const std::vector<std::int64_t>& offerIds);
    void ClickOnRewardedApp(std::int64_t rewardedAppId) const;
    static std::string GetAdjustLinkWithLabel(std::string_view link);

    // --- Celebrations. There is one only for what the service has credited.
    struct BarRewards {
        std::int32_t pennies;
        std::int32_t nextPennies;
    };
    QCoro::Task<bool> ForceCompleteAndCelebrateOffer(std::int64_t offerId,
                                                     std::optional<BarRewards> bar = {});
    QCoro::Task<> TryCelebrateLevelUp(std::int32_t level);
    QCoro::Task<> TryCelebrateIap(std::int32_t pennies);
    // Those that a bad line has kept from being credited are tried again.
    QCoro::Task<> CompleteReachedMilestones();
    // Shows what the progressive bar has queued. An offer that can't be completed leaves the queue as it is.
    QCoro::Task<> FlushRewardedProgressiveQueuedEvents();
    bool HasBarNews() const;  // the queue has grown since the last attempt

    // --- Money
    QCoro::Task<CashoutResult> Cashout();  // turns coins into cents
    QCoro::Task<std::optional<WithdrawResponse>> Withdraw(std::string email, std::string fullName,
                                                          std::string campaignId, std::string productId);

    // --- For developers
    QCoro::Task<bool> DevAction(const std::string& action, const Json& parameters = Json::object());
    // Waits for developers' buttons, like the next.
    QCoro::Task<bool> DevMarkOfferCompleted(std::int64_t offerId);
    QCoro::Task<std::string> DevGetOfferCompleteString(std::int64_t offerId, std::string attributionId,
                                                       std::string advertisingId, bool dropLabel);
    QCoro::Task<bool> DevSetExperimentOverrides(const RewardedUser::ExperimentVariants& overrides);

private:
    QCoro::Task<RewardedCommandResult> Post(Services::Rewarded::RewardedCommand command);
    QCoro::Task<RewardedCommandResult> PostAndApply(Services::Rewarded::RewardedCommand command);
    QCoro::Task<bool> Perform(Services::Rewarded::RewardedCommand command);
    using Milestone = std::function<bool(const schema::RewardedAppOfferData&)>;
    QCoro::Task<> Reach(Milestone isReached);
    bool IsPaid(std::int64_t offerId) const;
    bool IsOutOfReach(const RewardedAppOffer& offer) const;
    [[nodiscard]] bool CanComplete(std::int64_t offerId) const;
    bool CompletesMilestones() const { return component_ && !IsProgressiveLtv(); }

    const bool isOn_;  // the experiment, for this player
    Services::ServiceSession session_;
    std::string deviceLanguage_;
    bool initSuccess_ = false;
    const schema::RewardedAppComponent* component_ = nullptr;
    std::optional<RewardedUser> me_;
    Services::ReplyOrder order_;
    std::optional<RewardedAppCatalog> catalog_;
    std::optional<RewardedPlayConfig> config_;
    std::map<std::int64_t, const RewardedAppOffer*> offerCache_;  // into the catalog
    std::set<std::int64_t> completing_;                           // offers whose request is under way
    bool isFlushing_ = false;
    int eventsLeftQueued_ = 0;
    Subscription propertyUpdates_;
};

}
