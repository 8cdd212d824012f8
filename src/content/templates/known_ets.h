/*
 * Turns one macro list into integer constants that are known at compile time. KNOWN_TEMPLATES
 * takes another macro as its argument and applies it to each row of constant name, id and template
 * name; KnownETs passes in one that uses the first two and so gains a constant per row. A few more
 * constants follow by hand, outside the list, so whoever expands the list doesn't meet them. There
 * is no lookup, state or order of calls here, and a changed id takes effect only in code that is
 * compiled anew.
 */
#pragma once

#include <cstdint>

namespace Zedoza::Game {

// The templates that the code names itself, with their ids and names in gamedata/ids.txt. The build holds the
// content against them; layouts know some by Template (presentation/qml/template_names.h).
// clang-format off
#define KNOWN_TEMPLATES(KNOWN)                                                           \
    KNOWN(GlobalTuningEtid, 52175, e_global_tuning)                                      \
    KNOWN(Coins, 49774, e_coins)                                                         \
    KNOWN(PremiumCurrency, 49777, e_premium_currency)                                    \
    KNOWN(ScoreCurrency, 49776, e_score)                                                 \
    KNOWN(MainShopEtid, 53094, e_main_shop)                                              \
    KNOWN(MainDailyBonusEtid, 52222, e_daily_cards)                                      \
    KNOWN(InterstitialAdEtid, 49787, e_interstitial_ads)                                 \
    KNOWN(MainAdBarEtid, 49805, e_ad_bar)                                                \
    KNOWN(FeatureSubscriptionsInterstitial, 49816, e_subscription_prompt)                \
    KNOWN(FeatureSubscriptionsRenewalInterstitial, 49810, e_subscription_renewal_prompt) \
    KNOWN(FeaturePlayerLevel, 85357, e_player_level)                                     \
    KNOWN(FeatureLeaderboard, 49792, e_leaderboard)                                      \
    KNOWN(FeatureFacebookConnect, 49815, e_social_connect)                               \
    KNOWN(FeaturePushNotifications, 49803, e_push_notifications)                         \
    KNOWN(IapStarterBundle, 52212, e_iap_starter_bundle)                                 \
    KNOWN(FeatureRateApp, 49802, e_rate_app)                                             \
    KNOWN(FeatureStarterBundlePrompt, 49807, e_starter_bundle_prompt)                    \
    KNOWN(SubscriberGrantList, 52163, e_subscriber_rewards)                              \
    KNOWN(FeaturePromoCodes, 49812, e_promo_codes)                                       \
    KNOWN(FeatureEvents, 49817, e_events)                                                \
    KNOWN(FeatureW2ELadder, 49799, e_ad_ladder)                                          \
    KNOWN(FeatureAdFreeGameplay, 49811, e_ad_free_gameplay)                              \
    KNOWN(FeatureSubscriptionSecondaryOffer, 49814, e_subscription_second_offer)         \
    KNOWN(FeatureTeams, 49800, e_teams)                                                  \
    KNOWN(FeatureW2EPrompt, 49808, e_w2e_prompt)                                         \
    KNOWN(GeneralConfigEtid, 53003, e_general_config)                                    \
    KNOWN(FirstStageEtid, 53226, e_hollow_path)                                          \
    KNOWN(FirstTowerEtid, 53019, e_acorn_popper)                                         \
    KNOWN(UpgradeCurrency, 53035, e_upgrade_currency)                                    \
    KNOWN(AutoMergeFeature, 53149, e_auto_merge)                                         \
    KNOWN(AdBagFeature, 53227, e_ad_bags)                                                \
    KNOWN(WaveFailedDialogFeature, 53246, e_lost_wave_offers)                            \
    KNOWN(OfflineCoinFeature, 53232, e_offline_coins)                                    \
    KNOWN(BoosterChainGrant, 53198, e_booster_chain_reward)                              \
    KNOWN(PrestigeFeature, 53247, e_prestige)                                            \
    KNOWN(PrestigePromptFeature, 53248, e_prestige_prompt)                               \
    KNOWN(Scrolls, 53249, e_scrolls)                                                     \
    KNOWN(MultiplayerTestStage1A, 53219, e_duel_near)                                    \
    KNOWN(MultiplayerTestStage1B, 53220, e_duel_far)                                     \
    KNOWN(FeatureFacebookSettingsButton, 53262, e_social_connect_setting)                \
    KNOWN(PremiumCurrencyCatalog, 57600, e_gem_catalog)                                  \
    KNOWN(FeatureATT, 62990, e_tracking_prompt)                                          \
    KNOWN(EarlyATT, 62989, e_early_tracking_prompt)                                      \
    KNOWN(FeatureMOTD, 71864, e_messages_of_the_day)                                     \
    KNOWN(FeatureXPromo, 85353, e_cross_promotion)                                       \
    KNOWN(FeatureLTO, 85356, e_limited_time_offers)                                      \
    KNOWN(FeatureLeagues, 85355, e_leagues)                                              \
    KNOWN(FeatureLeaguesTutorialPrompt, 85354, e_leagues_tutorial_prompt)                \
    KNOWN(FeatureLeaguesBooster, 85360, e_league_boosters)                               \
    KNOWN(FeatureAchievements, 85358, e_achievements)                                    \
    KNOWN(FeatureLocalization, 85351, e_localization)                                    \
    KNOWN(QuietInvitesQueue, 85359, e_quiet_invites_queue)                               \
    KNOWN(QuietInvitesSend, 85352, e_quiet_invites_send)                                 \
    KNOWN(HighCpmInterstitialAdEtid, 120326, e_high_cpm_interstitial_ads)                \
    KNOWN(FeatureCustomProfilePic, 120324, e_custom_profile_picture)                     \
    KNOWN(FeatureSeasonalAchievements, 120328, e_seasonal_achievements)                  \
    KNOWN(FeatureDecoration, 120325, e_decoration)                                       \
    KNOWN(FeatureProgressiveIAP, 120327, e_progressive_offers)                           \
    KNOWN(FeatureAppOpenAds, 120322, e_app_open_ads)                                     \
    KNOWN(FeatureAppOpenAdsItt, 120323, e_app_open_interstitial)                         \
    KNOWN(DailyBonusRvLadder, 120276, e_daily_ladder)                                    \
    KNOWN(Powerup1, 49781, e_powerup_1)                                                  \
    KNOWN(Powerup2, 49779, e_powerup_2)                                                  \
    KNOWN(Powerup3, 49780, e_powerup_3)                                                  \
    KNOWN(Powerup4, 49778, e_powerup_4)                                                  \
    KNOWN(FeatureScratchCard, 164935, e_scratch_card)                                    \
    KNOWN(FeatureRewardedApp, 164937, e_rewarded_apps)                                   \
    KNOWN(FeatureOfferWall, 164936, e_offer_wall)                                        \
    KNOWN(AutoAutoMerge, 120347, e_automatic_merging)                                    \
    KNOWN(SellTowerFeature, 56540, e_sell_tower)                                         \
    KNOWN(BonusDamageUIFeature, 56846, e_bonus_damage)                                   \
    KNOWN(HyperModeFeature, 56937, e_hyper_mode)                                         \
    KNOWN(MapFeature, 57576, e_map)                                                      \
    KNOWN(ShopCatalogLTO, 56939, e_offer_catalog)                                        \
    KNOWN(OfferPromoFeature, 57593, e_offer_promotion)                                   \
    KNOWN(MinMergeLevel, 53055, e_min_merge_level)                                       \
    KNOWN(TowerMenuFeature, 210000, e_tower_menu)                                        \
    KNOWN(BoostersFeature, 210001, e_boosters)
// clang-format on

struct KnownETs {
// Shapes one row of the list: KNOWN(Coins, 49774, e_coins) becomes "static constexpr std::int32_t
// Coins = 49774;". The template name is dropped here, but has to stand in each row, since the
// macro takes three arguments. The semicolon belongs to this macro because the rows have no
// separator between them. Being static constexpr, the members need no definition in a source file,
// however many files include the header. The macro is undefined again right after its use, so that
// its short name doesn't reach those files; KNOWN_TEMPLATES stays defined for them, and heeds no
// namespace.
#define KNOWN(name, id, templateName) static constexpr std::int32_t name = id;
    // Expands to a declaration for each row, in the order of the list, which has no meaning for
    // the constants. A row added at the end needs a backslash on the row before it, or the list
    // stops there. A // comment between the rows would swallow all that follow, as the backslashes
    // join them into one line. Two rows with the same constant name don't compile, whereas two
    // with the same id do: the compiler sees only two constants of equal value.
    KNOWN_TEMPLATES(KNOWN)
#undef KNOWN

    // Kept free for templates that the game doesn't have yet.
    static constexpr std::int32_t FeatureCoinsEtid = 49809;
    // Like its neighbours it has no template name beside it and isn't part of what KNOWN_TEMPLATES
    // yields. To move it into the list, add a row with a name and delete this line in the same
    // step; with both in place the struct would declare the constant twice and not compile.
    static constexpr std::int32_t FeatureSettingsMenu = 49797;
    static constexpr std::int32_t DefaultColorScheme = 52214;
    static constexpr std::int32_t FeaturePlayerProfile = 49790;
    // One less than the 49799 of FeatureW2ELadder and one more than the 49797 above. Ids this
    // close belong to different templates, so a slip in the last digit still compiles and simply
    // means another template.
    static constexpr std::int32_t FeatureWorldMapSocial = 49798;
    static constexpr std::int32_t FeatureSpecialCallouts = 49795;
    static constexpr std::int32_t FeatureTeasers = 49794;
    // Lies between ids that the list uses, 120276 and 120322. The numbers come in scattered
    // blocks, so compare a new id with the list and with these constants alike.
    static constexpr std::int32_t TaskWorldTest = 120288;
};

}
