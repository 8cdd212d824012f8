/*
 * Keeps the game's view of the player's account with the rewarded service and completes offers
 * there. Start publishes a manager and signs in through Init. Replies pass through PostAndApply,
 * which stores config, catalog and user and tells the subscribers; the queries combine these with
 * the game's own component and the player's record. Completions come two ways, from milestones
 * remembered as flags and from queued bar events, and both end in ForceCompleteAndCelebrateOffer,
 * which credits first and celebrates afterwards.
 */
#include "ads/rewarded_play/rewarded_play_manager.h"

#include <QScopeGuard>
#include <cmath>

#include "ads/mediation/ad_rules.h"
#include "ads/rewarded_play/offer_celebrations.h"
#include "analytics/analytics_manager.h"
#include "commands/ads/rewarded_play_commands.h"
#include "commands/rules/feature.h"
#include "commands/session/flag_commands.h"
#include "content/experiments/experiment_names.h"
#include "content/requirements/requirement_manager.h"
#include "content/templates/components.h"
#include "content/templates/known_ets.h"
#include "platform/addresses/address_opener.h"
#include "player/player.h"
#include "player/saved_names.h"
#include "presentation/sound_manager.h"
#include "runtime/clock/game_time.h"
#include "runtime/configuration/dictionary_extensions.h"
#include "runtime/configuration/environment.h"
#include "runtime/device/device.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/network/back_off.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/patience.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"
#include "schema/services/discovery.pb.h"
#include "services/identity/user_account_manager.h"

namespace Zedoza::Game {

using namespace DictionaryExtensions;
using namespace Services::Rewarded;

namespace {

const Logger log("Zedoza.Game.RewardedPlayManager");

constexpr std::chrono::seconds SignInPatience{5};  // the start waits for it
constexpr double SecondsBetweenSignIns = 30;

bool IsInExperiment() { return PlayerVariant(ExperimentNames::RewardedApp) != 0; }

bool IsVisible(const auto& appOrOffer) {
    return static_cast<bool>(RequirementManager::CheckVisibility(appOrOffer.Requirements.get(),
                                                                 *GameState::Player, GameTime::Now()));
}

// Refers to the live record, so its size and entries may differ after each wait.
const auto& QueuedEvents() { return GameState::Player->Record().rewarded_progressive_queued_events(); }

// The offer of the full bar that a queued event leads up to.
std::optional<std::int64_t> FindNextCompletedOffer(int index) {
    // The search includes the index itself. With increments at 0 and 1 and a completion at 2, both
    // increments lead to the offer at 2. Increments of a bar that isn't full yet find nothing.
    for (; index < QueuedEvents().size(); ++index)
        if (const auto& event = QueuedEvents()[index]; event.has_rewarded_progressive_ltv_completed())
            return event.rewarded_progressive_ltv_completed().offer_completed();
    return {};
}

// The flag is saved with the player, so a milestone reached while the service can't be asked is
// not forgotten.
bool IsReached(std::int64_t offerId) {
    return GameState::Player->GetFlag(SavedFlags::RewardedOfferReached(offerId)) > 0;
}

// Each level above it will still have its dialog, which completes its offer.
std::int32_t GetSeenLevel() {
    // The record counts from zero: a seen index of 4 is level 5. A player without a track has seen
    // level 1.
    const auto& tracks = GameState::Player->Record().level_state();
    const auto track = tracks.find(KnownETs::FeaturePlayerLevel);
    return track == tracks.end() ? 1 : track->second.seen_level_index() + 1;
}

// Of several offers for one level only the first counts.
const schema::RewardedAppOfferData* FindOfferForLevel(const schema::RewardedAppComponent& component,
                                                      std::int32_t level) {
    // Returns the entry inside the component and not a copy, since callers compare addresses to
    // tell whether an offer is the one that counts for its level.
    const auto found = std::ranges::find_if(component.offers(), [level](const auto& offer) {
        return offer.has_type_level_up() && offer.type_level_up().level() == level;
    });
    return found == component.offers().end() ? nullptr : &*found;
}

QCoro::Task<> SignInLater(BackOff attempts);

// Answers after the first attempt. In the experiment further ones follow until the service has said
// something; later it may be gone for good.
QCoro::Task<bool> SignIn(BackOff attempts = {}) {
    const RewardedCommandResult result = co_await ServiceLocator::RewardedPlay->Init(
        ServiceLocator::UserAccountManager->Session(), Environment::Current->DeviceLanguageApproximate());
    // Only a timeout is tried again, and without waiting for it, so the caller has its answer now.
    // The first success is noted in the player's record, which makes the next Start treat the
    // player as known.
    if (result.errorCode == RewardedErrorCodes::RequestTimedOutErrorCode && IsInExperiment())
        TaskExtensions::WrapErrors(SignInLater(attempts));
    else if (result.successful && !GameState::Player->Record().rewarded_user_ever_init())
        co_await PlayerCommand::Enqueue(RewardedAppInitCommand::Create());
    co_return result.successful;
}

QCoro::Task<> SignInLater(BackOff attempts) {
    // The failure is noted before the delay is computed, so the stretch takes it into account. The
    // attempts travel by value from one sign-in to the next, which carries the count along.
    attempts.Note(false);
    co_await Delay(std::chrono::seconds(std::lround(attempts.Stretch(SecondsBetweenSignIns))));
    co_await SignIn(attempts);
}

void SetPlayerProperties(AnalyticsManager& analytics) {
    const RewardedUser* me = RewardedPlayManager::CurrentUser();
    // The analytics event may come before there is a user or a player, and then nothing is set.
    if (!me || !GameState::Player || !Feature::IsUnlocked(KnownETs::FeatureRewardedApp)) return;
    std::int64_t claimed = 0, completed = 0;
    for (const GiftcardRecord& card : me->GiftcardRecords) claimed += card.USDPenniesWithdrawn;
    for (const auto& [app, progression] : me->ProgressionByApp)
        completed += std::ssize(progression.CompletedOffers);
    analytics.SetPlayerProperty(StatsUserProp::gp_cash, me->USDPenniesBalance());
    analytics.SetPlayerProperty(StatsUserProp::gp_cash_claimed, static_cast<std::int32_t>(claimed));
    analytics.SetPlayerProperty(StatsUserProp::gp_milestone_completed, static_cast<std::int32_t>(completed));
}

}

QCoro::Task<> RewardedPlayManager::Start() {
    const auto manager = std::make_shared<RewardedPlayManager>();
    // The manager must be in the locator before SignIn runs, because SignIn calls Init through it.
    ServiceLocator::RewardedPlay = manager;
    const bool isKnown = GameState::Player->Record().rewarded_user_ever_init();
    // A known player in the experiment is waited for, but no longer than the patience allows. A
    // player who is only one of the two signs in behind the start: a newcomer, or someone who has
    // left the experiment but may still have a balance. Whoever is neither isn't signed in.
    if (isKnown && manager->isOn_) co_await AnswerWithin(SignInPatience, SignIn(), false);
    else if (isKnown || manager->isOn_) TaskExtensions::WrapErrors(SignIn());
    co_await PlayerCommand::Enqueue(RewardedInitProgressiveLtvCommand::Create());
}

const RewardedUser* RewardedPlayManager::CurrentUser() {
    const auto& manager = ServiceLocator::RewardedPlay;
    return manager && manager->isOn_ ? manager->Me() : nullptr;
}

RewardedPlayManager::RewardedPlayManager()
    : isOn_(IsInExperiment()),
      propertyUpdates_(AnalyticsManager::OnUpdatePlayerProperties.Subscribe(SetPlayerProperties)) {}

QCoro::Task<RewardedCommandResult> RewardedPlayManager::Post(RewardedCommand command) {
    return PostCommand(session_, deviceLanguage_, std::move(command));
}

QCoro::Task<RewardedCommandResult> RewardedPlayManager::PostAndApply(RewardedCommand command) {
    // The order is noted before sending, since replies may arrive in another order than the
    // requests went out.
    const auto asked = Services::ReplyOrder::Ask();
    const RewardedCommandResult result = co_await Post(std::move(command));
    if (result.Config) config_ = result.Config;
    if (result.Catalog) {
        catalog_ = result.Catalog;
        // The cache points into catalog_, so it must be rebuilt whenever the catalog is replaced,
        // and pointers from GetOffer must not be kept across a request. It holds the offers of
        // this game only, though the catalog lists other apps as well.
        offerCache_.clear();
        for (const RewardedApp& app : catalog_->Apps)
            if (app.IsThisGame())
                for (const RewardedAppOffer& offer : app.AppOffers) offerCache_[offer.OfferId] = &offer;
    }
    // A user that isn't admitted is not stored, and a fresh one is fetched instead. The caller
    // still gets the reply to its own command, so a completion that succeeded counts as such
    // whatever becomes of the refresh.
    if (result.Me && !order_.Admit(asked)) {
        co_await RefreshData();
    } else if (result.Me) {
        // Stored before the event is raised, because subscribers read the new user through the
        // manager.
        me_ = result.Me;
        OnUserDataChanged.Raise(*me_);
    }
    co_return result;
}

QCoro::Task<bool> RewardedPlayManager::Perform(RewardedCommand command) {
    const RewardedCommandResult result = co_await PostAndApply(std::move(command));
    co_return result.successful;
}

QCoro::Task<RewardedCommandResult> RewardedPlayManager::Init(Services::ServiceSession session,
                                                             std::string deviceLanguage) {
    session_ = std::move(session);
    deviceLanguage_ = std::move(deviceLanguage);
    initSuccess_ = false;
    const schema::ComponentSet& feature = ComponentsOf(*GameState::Player, KnownETs::FeatureRewardedApp);
    // Set before the request goes out, since the reply raises OnUserDataChanged and its
    // subscribers ask for things that depend on the component, such as the least cash-out.
    component_ = feature.has_rewarded_app() ? &feature.rewarded_app() : nullptr;

    const std::string country = GameState::GeoIp ? GameState::GeoIp->country() : "Unknown";
    const RewardedCommandResult result = co_await PostAndApply(
        InitRewardedCommand(session_.appVersion, country, deviceLanguage_, Device::Current().model));
    // Counts as a success only if the reply brought a user, whatever its own flag says.
    initSuccess_ = result.Me.has_value();
    co_return result;
}

QCoro::Task<bool> RewardedPlayManager::RefreshData() { return Perform(RefreshUserCommand()); }

const RewardedApp* RewardedPlayManager::GetApp(std::int64_t rewardedAppId) const {
    if (!catalog_) return nullptr;
    // Searches the whole catalog, other apps included, unlike GetOffer.
    const auto found = std::ranges::find(catalog_->Apps, rewardedAppId, &RewardedApp::RewardedAppId);
    return found == catalog_->Apps.end() ? nullptr : &*found;
}

const RewardedAppOffer* RewardedPlayManager::GetOffer(std::int64_t offerId) const {
    const auto found = offerCache_.find(offerId);
    return found == offerCache_.end() ? nullptr : found->second;
}

bool RewardedPlayManager::HasWallet() const {
    // Money left over keeps the wallet in view even when the feature is locked.
    return me_ && (Balance() > 0 || Feature::IsUnlocked(KnownETs::FeatureRewardedApp));
}

std::int32_t RewardedPlayManager::MinCashout() const {
    const std::int32_t minimum = component_ ? component_->min_cashout_usd_pennies() : 0;
    // Whoever can't earn up to it any more is held to the cards' own.
    return isOn_ || !config_ ? minimum : std::min(minimum, config_->RewardGiftCardConfig.LeastPayout());
}

bool RewardedPlayManager::IsProgressiveLtv() const {
    return isOn_ && component_ &&
           RequirementManager::CheckRequirements(component_->progressive_ltv_feature_requirements(),
                                                 *GameState::Player, GameTime::Now());
}

bool RewardedPlayManager::HasLtvPayouts() const {
    // This variant is set by the service on its user, apart from the game's own experiment behind
    // isOn_.
    return me_ && me_->GetExperimentVariant(KnownRewardedExperiments::LTVPayouts, 0) != 0;
}

const schema::RewardedAppProgressiveLtvBar* RewardedPlayManager::CurrentBar() const {
    // An empty list must be turned away first, because clamping to a last index of -1 would be
    // undefined.
    if (!me_ || !component_ || component_->progressive_ltv_bars().empty()) return nullptr;
    const auto& bars = component_->progressive_ltv_bars();
    const std::int32_t index = GameState::Player->Record().rewarded_progressive_ltv_bar_index();
    // With three bars an index of 5 gives the last one, at 2.
    const auto& bar = bars[std::clamp(index, 0, bars.size() - 1)];
    return IsPaid(bar.rewarded_offer_id()) ? nullptr : &bar;  // the last bar repeats, but an offer pays once
}

std::vector<const RewardedAppOffer*> RewardedPlayManager::GetVisibleOffers() const {
    std::vector<const RewardedAppOffer*> offers;
    // Everything the loop relies on must be there, including the component, which IsOutOfReach
    // follows without a check. Until then no offers are shown at all.
    if (!isOn_ || !me_ || !catalog_ || !config_ || !component_) return offers;
    for (const RewardedApp& app : catalog_->Apps)
        if (IsVisible(app))
            for (const RewardedAppOffer& offer : app.AppOffers)
                if (!offer.Hidden && IsVisible(offer) && !IsOutOfReach(offer)) offers.push_back(&offer);
    return offers;
}

std::vector<const RewardedAppOffer*> RewardedPlayManager::GetOpenOffers() const {
    auto offers = GetVisibleOffers();
    // The user is followed safely here only because the list is empty without one.
    std::erase_if(offers, [this](const auto* offer) {
        return me_->HasCompleted(offer->RewardedAppId, offer->OfferId);
    });
    return offers;
}

QCoro::Task<bool> RewardedPlayManager::CollectOffer(std::int64_t offerId, std::int64_t rewardedAppId) {
    return Perform(CollectRewardOfferCommand(offerId, rewardedAppId));
}

QCoro::Task<bool> RewardedPlayManager::DirectCompleteOffer(std::int64_t offerId) {
    return Perform(DirectCompleteOfferCommand(GameState::Player->Id(), offerId, GameTime::Now()));
}

QCoro::Task<bool> RewardedPlayManager::TrackNewlyVisibleOffers(const std::vector<std::int64_t>& offerIds) {
    return Perform(MarkOffersExtendedCommand(offerIds));
}

void RewardedPlayManager::ClickOnRewardedApp(std::int64_t rewardedAppId) const {
    const RewardedApp* app = GetApp(rewardedAppId);
    if (!app) return log.Error("click on null app");
    const bool isOnIOS = Environment::Platform() == "ios";
    const std::string link = GetAdjustLinkWithLabel(isOnIOS ? app->iOSClickUrl : app->AndroidClickUrl);
    // Store links are opened as addresses, and all others as web pages.
    if (link.starts_with("market:")) AddressOpener::Current().Open(link);
    else AddressOpener::Current().OpenWebPage(link);
}

std::string RewardedPlayManager::GetAdjustLinkWithLabel(std::string_view link) {
    // For player 42 of app 7 this appends "?label=7_42", which ties the click to the game and the
    // player.
    return Text(link, "?label=", Environment::AppId, "_", GameState::Player->Id());
}

bool RewardedPlayManager::IsPaid(std::int64_t offerId) const {
    // An offer missing from the cache counts as unpaid, and so does every offer while there is no
    // user.
    const RewardedAppOffer* offer = GetOffer(offerId);
    return offer && me_ && me_->HasCompleted(offer->RewardedAppId, offerId);
}

bool RewardedPlayManager::IsOutOfReach(const RewardedAppOffer& offer) const {
    const auto& own = component_->offers();
    const auto found = std::ranges::find(own, offer.OfferId, &schema::RewardedAppOfferData::offer_id);
    // Only level offers can go out of reach, and not once they are reached or paid: a reached one
    // is still to be completed, and a paid one stays listed.
    if (found == own.end() || !found->has_type_level_up() || IsReached(offer.OfferId) ||
        IsPaid(offer.OfferId))
        return false;
    const std::int32_t level = found->type_level_up().level();
    // With level 5 seen, an offer for level 5 is gone and the first one for level 6 is open. A
    // second offer for level 6 is out of reach as well, as it would never be completed.
    return level <= GetSeenLevel() || FindOfferForLevel(*component_, level) != &*found;
}

bool RewardedPlayManager::CanComplete(std::int64_t offerId) const {
    if (!HasWallet() || HasLtvPayouts()) return false;
    const RewardedAppOffer* offer = GetOffer(offerId);
    const auto& celebrated = GameState::Player->Record().rewarded_offers_celebrated();
    // The celebrated offers are recorded under 32-bit ids, hence the cast. They are checked
    // besides the service's own list, so an offer celebrated once isn't completed again even if
    // the user data lags behind.
    return offer && !offer->Hidden && !celebrated.contains(static_cast<std::int32_t>(offerId)) &&
           IsVisible(*offer) && !IsPaid(offerId);
}

QCoro::Task<bool> RewardedPlayManager::ForceCompleteAndCelebrateOffer(std::int64_t offerId,
                                                                      std::optional<BarRewards> bar) {
    // The id is inserted only if the offer can be completed, and a second call for the same offer
    // while the first one waits gets false. The guard comes after this check, so that a refused
    // call doesn't erase the id of the one still running.
    if (!CanComplete(offerId) || !completing_.insert(offerId).second) co_return false;
    const QScopeGuard ended([this, offerId] { completing_.erase(offerId); });
    // A copy, because the reply to the completion may bring a new catalog and leave the cached
    // pointer dangling before the dialog is shown.
    const RewardedAppOffer offer = *GetOffer(offerId);
    // Nothing is celebrated unless the service agreed. A milestone's flag remains set, so a later
    // pass tries again.
    if (!co_await DirectCompleteOffer(offerId)) co_return false;

    if (bar) {
        co_await RewardedProgressiveLtvRewardDialog::Display(bar->pennies, bar->nextPennies);
    } else {
        co_await RewardedAppOfferCelebrateDialog::Display(offer);
        co_await PlayerCommand::Enqueue(
            RewardedAppOfferCelebratedCommand::Create(static_cast<std::int32_t>(offerId)));
    }
    co_return true;
}

QCoro::Task<> RewardedPlayManager::TryCelebrateLevelUp(std::int32_t level) {
    return Reach([this, level](const schema::RewardedAppOfferData& offer) {
        // Comparing addresses leaves out further offers for the same level.
        return &offer == FindOfferForLevel(*component_, level);
    });
}

QCoro::Task<> RewardedPlayManager::TryCelebrateIap(std::int32_t pennies) {
    return Reach([pennies](const schema::RewardedAppOfferData& offer) {
        // One purchase may reach several offers: 999 pennies meet minimums of 499 and of 999
        // alike.
        return offer.has_type_iap() && offer.type_iap().min_value_pennies() <= pennies;
    });
}

QCoro::Task<> RewardedPlayManager::Reach(Milestone isReached) {
    if (!isOn_ || !CompletesMilestones()) co_return;
    for (const schema::RewardedAppOfferData& offer : component_->offers())
        if (isReached(offer) && (!me_ || CanComplete(offer.offer_id())))
            SetFlagCommand::Send(SavedFlags::RewardedOfferReached(offer.offer_id()), 1);
    co_await CompleteReachedMilestones();
}

QCoro::Task<> RewardedPlayManager::CompleteReachedMilestones() {
    if (!CompletesMilestones()) co_return;
    for (const schema::RewardedAppOfferData& offer : component_->offers())
        if (IsReached(offer.offer_id())) co_await ForceCompleteAndCelebrateOffer(offer.offer_id());
}

// Events that the last flush had to leave are no news: with 3 left behind, only a fourth makes
// this true.
bool RewardedPlayManager::HasBarNews() const { return QueuedEvents().size() > eventsLeftQueued_; }

QCoro::Task<> RewardedPlayManager::FlushRewardedProgressiveQueuedEvents() {
    // The exchange stands last, so the flag is taken only when there is work to do, and the guard
    // below gives it back. A call during a running flush leaves without touching the other's flag
    // in effect.
    if (!me_ || HasLtvPayouts() || QueuedEvents().empty() || std::exchange(isFlushing_, true)) co_return;
    const QScopeGuard ended([this] { isFlushing_ = false; });
    bool isSettled = true;
    for (int index = 0; isSettled && index < QueuedEvents().size(); ++index) {
        // Copied, since the queue may change while a dialog is open. The loop reads the size anew
        // for the same reason.
        const schema::ModelEvent event = QueuedEvents()[index];
        if (event.has_rewarded_progressive_ltv_incremented()) {
            const auto offerId = FindNextCompletedOffer(index);
            // Growth of a bar that is already paid isn't shown. Without a completion further on,
            // the event belongs to the bar in progress and needs one to exist.
            if (offerId ? IsPaid(*offerId) : !CurrentBar()) continue;
            co_await RewardedProgressiveLtvNotificationDialog::Display(
                event.rewarded_progressive_ltv_incremented());
        } else if (event.has_rewarded_progressive_ltv_completed()) {
            // A bar may be paid and still queued, after a lost reply or a restart. It must not hold up the
            // next.
            const auto& bar = event.rewarded_progressive_ltv_completed();
            if (IsPaid(bar.offer_completed())) continue;
            const BarRewards rewards{bar.reward_usd_pennies(), bar.next_reward_usd_pennies()};
            if (co_await ForceCompleteAndCelebrateOffer(bar.offer_completed(), rewards)) continue;
            // The completion may have gone through although its reply was lost, so the user is
            // fetched again. If the bar turns out to be paid the loop goes on; if not it stops,
            // and later bars wait their turn.
            co_await RefreshData();
            isSettled = IsPaid(bar.offer_completed());
        }
    }
    // Sent only when the whole queue was worked through, so an unpaid bar is met again by the next
    // flush.
    if (isSettled) co_await PlayerCommand::Enqueue(RewardedIncrementProgressiveLtvCommand::Create(true));
    // Counted after the command, so that HasBarNews compares with what is really left.
    eventsLeftQueued_ = QueuedEvents().size();
}

QCoro::Task<CashoutResult> RewardedPlayManager::Cashout() {
    const RewardedCommandResult result = co_await PostAndApply(CashoutCommand());
    // A failure gives a default result, without reading the content.
    if (!result.successful) co_return {};
    co_return {true, SafeGetInt(result.Content, "CoinsConsumed"),
               SafeGetInt(result.Content, "USDPenniesGenerated"), SafeGetBool(result.Content, "LimitHit")};
}

QCoro::Task<std::optional<WithdrawResponse>> RewardedPlayManager::Withdraw(std::string email,
                                                                           std::string fullName,
                                                                           std::string campaignId,
                                                                           std::string productId) {
    const RewardedCommandResult result =
        co_await PostAndApply(WithdrawCommand(email, fullName, productId, campaignId));
    // No value means the request failed. A success without an order id still gives a response,
    // with "unknown" in its place.
    if (!result.successful) co_return std::nullopt;
    co_return WithdrawResponse{SafeGetBool(result.Content, "RequiresApproval"),
                               SafeGetString(result.Content, "OrderId", "unknown")};
}

QCoro::Task<bool> RewardedPlayManager::DevAction(const std::string& action, const Json& parameters) {
    return Perform(DevRewardedActionCommand(action, parameters));
}

QCoro::Task<bool> RewardedPlayManager::DevMarkOfferCompleted(std::int64_t offerId) {
    ServiceLocator::Sound->PlayClip("AdminAction");
    return DevAction("CompleteOffer", {{"OfferId", Text(offerId)}});
}

QCoro::Task<std::string> RewardedPlayManager::DevGetOfferCompleteString(std::int64_t offerId,
                                                                        std::string attributionId,
                                                                        std::string advertisingId,
                                                                        bool dropLabel) {
    ServiceLocator::Sound->PlayClip("AdminAction");
    Json parameters = {{"OfferId", Text(offerId)}};
    // Sent only when asked for, and as text, like the other parameters.
    if (dropLabel) parameters["DropLabel"] = "true";
    parameters.update({{"adid", attributionId},
                       {"advertising_id", advertisingId},
                       {"Platform", Device::Current().ReportedPlatform()}});
    const RewardedCommandResult result =
        co_await Post(DevRewardedActionCommand("GenerateCompleteOfferUrl", parameters));
    co_return result.successful ? SafeGetString(result.Content, "ResponseString") : "";
}

QCoro::Task<bool> RewardedPlayManager::DevSetExperimentOverrides(
    const RewardedUser::ExperimentVariants& overrides) {
    return Perform(DevSetExperimentsCommand(overrides));
}

}
