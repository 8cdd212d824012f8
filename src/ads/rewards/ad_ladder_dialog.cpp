/*
 * Shows a ladder of rewards and lets the player claim its current tier, after a video unless the
 * tier is free. Show stores the ladder's id, through which everything else finds the content and
 * the player's state, and has Redraw repeated every half second. A touched row goes through
 * BeginAdWatch, which checks it and plays the video, to RewardAdLadderTier, which claims and then
 * celebrates. The HUD button opens the same dialog for its own ladder.
 */
#include "ads/rewards/ad_ladder_dialog.h"

#include "ads/display/ad_presenters.h"
#include "ads/rewards/ad_ladder_manager.h"
#include "analytics/adjust_manager.h"
#include "commands/ads/ad_reward_commands.h"
#include "commands/session/flag_commands.h"
#include "content/templates/components.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "player/saved_names.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "ui/rewards/fly_up_text.h"
#include "ui/rewards/reward_items.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;
using TaskExtensions::WrapErrors;

static const Logger log("Zedoza.Game.AdLadderDialog");
static const QmlType<AdLadderDialog> registered;
static const QmlType<AdLadderHUDButton> buttonRegistered;

// The rewards that a row shows; a tier's further grants are still paid but not drawn.
constexpr int RewardSlots = 2;

// The video is told of a single reward, the tier's last resource grant: for 50 of one resource and
// then 3 of another it is the second, with 3. A tier without resource grants is reported as
// Unknown, with 0.
static QCoro::Task<VideoAdDisplayResult> WatchVideo(const schema::AdLadderTier& tier, int tierNum) {
    log.Info("Starting to watch ad ad for tier ", tierNum);
    std::string rewardType = "Unknown";
    std::int32_t rewardCount = 0;
    for (const schema::Grant& grant : tier.grants()) {
        if (grant.grant_type() != schema::ResourceGrant) continue;
        rewardType = GameState::Player->GetEntityTemplateName(grant.grant_subject_id());
        rewardCount = grant.grant_amount();
    }
    return SpawnRewardedVideo::Spawn({true, Text("W2E Tier ", tierNum)}, Stats::PhylumAdLadder, rewardType,
                                     rewardCount);
}

// Plays one text for each grant that it can show, half a second apart. Grants of other types or
// without a template are skipped before the delay grows, so they leave no gap. Amounts of ad-free
// time are divided by 60 in whole numbers: 1800 is shown as 30.
static void FlyUp(const GrantList& grants) {
    for (auto delay = 0ms; const schema::Grant& grant : grants) {
        const bool isAdFreeTime = grant.grant_type() == schema::ExtendAdFreeGrant;
        const schema::EntityTemplate* et = GameState::Player->GetEntityTemplateById(
            isAdFreeTime ? KnownETs::FeatureAdFreeGameplay : grant.grant_subject_id());
        if (!et || (!isAdFreeTime && grant.grant_type() != schema::ResourceGrant)) continue;
        WrapErrors(FlyUpText::Play(*et, grant.grant_amount() / (isAdFreeTime ? 60 : 1), delay));
        delay += 500ms;
    }
}

QCoro::Task<> AdLadderDialog::Display(std::int32_t ladderEtid) {
    return ShowDialog<AdLadderDialog>("UI/Dialogs/AdLadderDialog", ladderEtid);
}

// Looks the ladder up anew on each call, so ladderEtid_ has to be set before.
const schema::AdLadderComponent& AdLadderDialog::Config() const {
    return ComponentsOf(*GameState::Player, ladderEtid_).ad_ladder();
}

void AdLadderDialog::Show(std::int32_t ladderEtid) {
    ladderEtid_ = ladderEtid;
    const auto now = static_cast<std::int32_t>(GameTime::Now().UnixSeconds());
    SetFlagCommand::Send(SavedFlags::AdLadderViewed, now);
    KeepFresh([this] { Redraw(); }, 500ms);
}

void AdLadderDialog::Redraw() {
    const auto rest = AdLadderManager::GetRestOfPeriod(*GameState::Player, ladderEtid_);
    // Whole hours only: 5400 seconds give 1.
    const QString hours = Format::Number(Config().duration_seconds() / 3600);
    isRunning_ = rest.has_value();
    timer_ = rest ? Format::Clock(*rest) : QLoc::alize("hour_amount", {{"amount", hours.toStdString()}});

    const int current = AdLadderManager::GetCurrentTier(*GameState::Player, ladderEtid_);
    // The exchange stores the new tier before the rows are drawn, as RenderTierContents reads
    // drawnTier_. That starts at -1, so the first call draws the rows even for tier 0. When the
    // period runs out the current tier falls back to 0, which draws them again.
    if (std::exchange(drawnTier_, current) != current) RenderTierContents();
}

void AdLadderDialog::RenderTierContents() {
    std::vector<AdLadderRow> rows;
    for (int tierNum = 0; const schema::AdLadderTier& tier : Config().tiers()) {
        QVariantList rewards;
        for (const schema::Grant& grant : tier.grants())
            if (rewards.size() < RewardSlots) rewards << QVariant::fromValue(RewardLineItem::Render(&grant));
        // With drawnTier_ at 2, rows 0 and 1 are granted and unlocked, row 2 is unlocked only, and
        // row 3 is neither.
        rows.push_back({tierNum, tierNum < drawnTier_, tierNum <= drawnTier_, tier.isfree(), rewards});
        ++tierNum;
    }
    tiers_.Refresh(std::move(rows));
}

ScreenTask AdLadderDialog::BeginAdWatch(int tierNum) {
    // A claim pays the ladder's current tier, whichever row was touched.
    const Action action = BeginAction();
    // The tier is asked for again here, because the period may have ended since the rows were last
    // drawn.
    if (!action || tierNum != AdLadderManager::GetCurrentTier(*GameState::Player, ladderEtid_) ||
        !ClaimAdLadderRewardCommand::CanClaim(*GameState::Player, ladderEtid_))
        co_return;
    // Taken before the video, so the claim carries the time of the offer and not that of the
    // video's end.
    const DateTime offeredOn = GameTime::Now();

    // A free tier skips the video and its analytics and goes straight to the claim.
    if (const schema::AdLadderTier& tier = Config().tiers(tierNum); !tier.isfree()) {
        const VideoAdDisplayResult video = co_await WatchVideo(tier, tierNum);
        WrapErrors(SpawnRewardedVideo::TellIfCutShort(video));
        if (!video.ShouldReward) co_return;
        // A video for tier 0 logs both events, one for a later tier just the second.
        if (tierNum == 0) ServiceLocator::Adjust->LogEvent(AdjustEvent::first_rewarded_ad);
        ServiceLocator::Adjust->LogEvent(AdjustEvent::rewarded_ad);
    }
    co_await RewardAdLadderTier(tierNum, offeredOn);
}

// The claim comes first and the celebration waits until the video has closed, or it would play
// behind it. The tier is passed in because the claim may move the current one on, and the texts
// must show what was paid.
ScreenTask AdLadderDialog::RewardAdLadderTier(int tierNum, DateTime offeredOn) {
    co_await PlayerCommand::Enqueue(ClaimAdLadderRewardCommand::Create(ladderEtid_, offeredOn));
    co_await SpawnRewardedVideo::Closed();
    ServiceLocator::Sound->PlayClip("CashRegister");
    FlyUp(Config().tiers(tierNum).grants());
    Redraw();
    emit changed();
}

void AdLadderHUDButton::Render() {
    hasFreeReward_ = ServiceLocator::AdLadders->IsFreeRewardAvailable(*GameState::Player, Ladder());
    BaseHUDButton::Render();
}

void AdLadderHUDButton::OnClicked() { WrapErrors(AdLadderDialog::Display(Ladder())); }

}

#include "moc_ad_ladder_dialog.cpp"
