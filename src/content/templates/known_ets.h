#pragma once

#include <cstdint>

namespace Zedoza::Game {

// The templates that the code names itself. The content must have them all.
struct KnownETs {
    static constexpr std::int32_t GlobalTuningEtid = 52175;
    static constexpr std::int32_t Coins = 49774;
    static constexpr std::int32_t PremiumCurrency = 49777;
    static constexpr std::int32_t ScoreCurrency = 49776;
    static constexpr std::int32_t MainShopEtid = 53094;
    static constexpr std::int32_t MainDailyBonusEtid = 52222;
    static constexpr std::int32_t InterstitialAdEtid = 49787;
    static constexpr std::int32_t MainAdBarEtid = 49805;
    static constexpr std::int32_t FeatureCoinsEtid = 49809;
    static constexpr std::int32_t FeatureSettingsMenu = 49797;
    static constexpr std::int32_t FeatureSubscriptionsInterstitial = 49816;
    static constexpr std::int32_t FeatureSubscriptionsRenewalInterstitial = 49810;
    static constexpr std::int32_t FeaturePlayerLevel = 85357;
    static constexpr std::int32_t DefaultColorScheme = 52214;
    static constexpr std::int32_t FeaturePlayerProfile = 49790;
    static constexpr std::int32_t FeatureWorldMapSocial = 49798;
    static constexpr std::int32_t FeatureLeaderboard = 49792;
    static constexpr std::int32_t FeatureFacebookConnect = 49815;
    static constexpr std::int32_t FeaturePushNotifications = 49803;
    static constexpr std::int32_t IapStarterBundle = 52212;
    static constexpr std::int32_t FeatureRateApp = 49802;
    static constexpr std::int32_t FeatureStarterBundlePrompt = 49807;
    static constexpr std::int32_t SubscriberGrantList = 52163;
    static constexpr std::int32_t FeaturePromoCodes = 49812;
    static constexpr std::int32_t FeatureSpecialCallouts = 49795;
    static constexpr std::int32_t FeatureEvents = 49817;
    static constexpr std::int32_t FeatureW2ELadder = 49799;
    static constexpr std::int32_t FeatureAdFreeGameplay = 49811;
    static constexpr std::int32_t FeatureSubscriptionSecondaryOffer = 49814;
    static constexpr std::int32_t FeatureTeams = 49800;
    static constexpr std::int32_t FeatureTeasers = 49794;
    static constexpr std::int32_t FeatureW2EPrompt = 49808;
    static constexpr std::int32_t GeneralConfigEtid = 53003;
    static constexpr std::int32_t FirstStageEtid = 53226;
    static constexpr std::int32_t FirstTowerEtid = 53019;
    static constexpr std::int32_t UpgradeCurrency = 53035;
    static constexpr std::int32_t AutoMergeFeature = 53149;
    static constexpr std::int32_t AdBagFeature = 53227;
    static constexpr std::int32_t WaveFailedDialogFeature = 53246;
    static constexpr std::int32_t OfflineCoinFeature = 53232;
    static constexpr std::int32_t BoosterChainGrant = 53198;
    static constexpr std::int32_t PrestigeFeature = 53247;
    static constexpr std::int32_t PrestigePromptFeature = 53248;
    static constexpr std::int32_t Scrolls = 53249;
    static constexpr std::int32_t MultiplayerTestStage1A = 53219;
    static constexpr std::int32_t MultiplayerTestStage1B = 53220;
    static constexpr std::int32_t FeatureFacebookSettingsButton = 53262;
    static constexpr std::int32_t PremiumCurrencyCatalog = 57600;
    static constexpr std::int32_t FeatureATT = 62990;
    static constexpr std::int32_t EarlyATT = 62989;
    static constexpr std::int32_t FeatureMOTD = 71864;
    static constexpr std::int32_t FeatureXPromo = 85353;
    static constexpr std::int32_t FeatureLTO = 85356;
    static constexpr std::int32_t FeatureLeagues = 85355;
    static constexpr std::int32_t FeatureLeaguesTutorialPrompt = 85354;
    static constexpr std::int32_t FeatureLeaguesBooster = 85360;
    static constexpr std::int32_t FeatureAchievements = 85358;
    static constexpr std::int32_t FeatureLocalization = 85351;
    static constexpr std::int32_t QuietInvitesQueue = 85359;
    static constexpr std::int32_t QuietInvitesSend = 85352;
    static constexpr std::int32_t HighCpmInterstitialAdEtid = 120326;
    static constexpr std::int32_t FeatureCustomProfilePic = 120324;
    static constexpr std::int32_t FeatureSeasonalAchievements = 120328;
    static constexpr std::int32_t FeatureDecoration = 120325;
    static constexpr std::int32_t TaskWorldTest = 120288;
    static constexpr std::int32_t FeatureProgressiveIAP = 120327;
    static constexpr std::int32_t FeatureAppOpenAds = 120322;
    static constexpr std::int32_t FeatureAppOpenAdsItt = 120323;
    static constexpr std::int32_t DailyBonusRvLadder = 120276;
    static constexpr std::int32_t Powerup1 = 49781;
    static constexpr std::int32_t Powerup2 = 49779;
    static constexpr std::int32_t Powerup3 = 49780;
    static constexpr std::int32_t Powerup4 = 49778;
    static constexpr std::int32_t FeatureScratchCard = 164935;
    static constexpr std::int32_t FeatureRewardedApp = 164937;
    static constexpr std::int32_t FeatureOfferWall = 164936;
    static constexpr std::int32_t AutoAutoMerge = 120347;
    static constexpr std::int32_t SellTowerFeature = 56540;
    static constexpr std::int32_t BonusDamageUIFeature = 56846;
    static constexpr std::int32_t HyperModeFeature = 56937;
    static constexpr std::int32_t MapFeature = 57576;
    static constexpr std::int32_t ShopCatalogLTO = 56939;
    static constexpr std::int32_t OfferPromoFeature = 57593;
    static constexpr std::int32_t MinMergeLevel = 53055;
};

}
