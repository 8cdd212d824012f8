#pragma once

#include <string>
#include <string_view>

#include "common/texts/text.h"

// What saves call their flags, counters and times. Every player loses what a renamed one held, so the test
// SavedNames keeps this list, and wants each name that the code uses to be here. Content names more.
namespace Zedoza::Game {

// A name for each of many, with its id in the place of the star.
struct SavedNames {
    std::string_view pattern;

    std::string operator()(const auto& id) const {
        const std::size_t star = pattern.find('*');
        return Text(pattern.substr(0, star), id, pattern.substr(star + 1));
    }
};

namespace SavedFlags {

inline constexpr SavedNames LessonLearnt{"UXScript_*"};
inline constexpr SavedNames Tapped{"tapped_*"};  // a button, by its eventButtonID
inline constexpr std::string_view AchievementsTutorialSeen = "has_seen_achievements_tutorial";
inline constexpr std::string_view AchievementsNewFeatureSeen = "has_seen_achievements_new_feature";
inline constexpr std::string_view AutoMergeUnlockedSeen = "AutoMergeUnlockedDialog";
inline constexpr std::string_view LeaguesTutorialShown = "LeaguesTutorialAutoPrompt";
inline constexpr std::string_view LeaguesTutorialRead = "LeaguesTutorial";
inline constexpr std::string_view LeaguesTutorialPointsDue = "LeaguesTutorialPointsDue";
inline constexpr std::string_view RewardedAppTutorialSeen = "rewarded_app_tutorial_seen";

inline constexpr SavedNames EventOverSeen{"*_OverSeen"};
inline constexpr SavedNames SeasonIntroSeen{"*_intro"};  // unused
inline constexpr SavedNames SeasonLastChanceSeen{"*_extend"};
inline constexpr SavedNames SeasonEndSeen{"*_ended"};
inline constexpr std::string_view BossBonusTaken = "boss_booster_first_time";
inline constexpr std::string_view EarlyMatchPlanned = "early_match_schedule";
inline constexpr std::string_view UncountedVisit = "uncounted_visit";  // by the achievements

inline constexpr std::string_view RefusesAdverts = "refuses_adverts";
inline constexpr std::string_view VideosWatched = "watched_rv";
inline constexpr std::string_view AdLadderViewed = "W2E_Viewed";
inline constexpr std::string_view OfferWallStatus = "offerwall_status";
inline constexpr std::string_view OfferWallFromShop = "offerwall_fromshop";
inline constexpr SavedNames RewardedOfferReached{"rewarded_reached_*"};
inline constexpr std::string_view SubscriptionsDeclined = "subscription_offer_decline";

inline constexpr std::string_view RateAppOffered = "rate_app";
inline constexpr std::string_view RateAppVersion = "has_done_rate_app_prompt";
inline constexpr std::string_view PushOffered = "soft_prompt_pn";
inline constexpr std::string_view PushRegisteredOffline = "offline_pn_reg";

inline constexpr std::string_view BossesKilled = "bosses_killed";
inline constexpr SavedNames MilestoneTold{"*"};  // to attribution, by the operator's identifier
inline constexpr SavedNames AttributionEventTold{"Adjust_*"};

}

namespace SavedCounters {

inline constexpr std::string_view AdChests = "ad_chest";
inline constexpr std::string_view AdIdLogged = "ADID_Logged";
inline constexpr std::string_view AdvertsDisabled = "admin_ads_disabled";
inline constexpr std::string_view BoosterChain = "booster_chain";
inline constexpr std::string_view MatchesStarted = "MatchesStarted";
inline constexpr SavedNames BotMatches{"BotMatches-*"};
inline constexpr std::string_view PrestigePromptSeen = "prestige_prompt";
inline constexpr SavedNames Purchased{"purchased_*"};               // by the product's name
inline constexpr SavedNames SingleTimeRewards{"st_reward_*"};       // that were claimed
inline constexpr SavedNames UpgradePayments{"upgrade_payments_*"};  // hammers, by what they upgraded

}

namespace SavedTimes {

inline constexpr SavedNames Transaction{"transaction_*"};  // was granted, and is never granted again
inline constexpr std::string_view SubscriberGiftDay = "subscriber_reward_day";  // the player's midnight
inline constexpr std::string_view AdChestDay = "ad_chest_timestamp";
inline constexpr std::string_view LastAdChest = "ad_chest_last_timestamp";
inline constexpr std::string_view ProgressiveOfferPrompt = "progressive_iap_prompt";

}

}
