/*
 * Holds the fixed texts that name counters, as constants without state or functions. A constant's
 * prefix tells its level, and the blocks follow the order Counter, Kingdom, Phylum, Class, Order,
 * Family. What a user of a constant gets is the text on its right, which in places differs from
 * the constant's name. So renaming a constant leaves the text as it is, while editing a text
 * changes it for each user. The values are pointers to literals, known at compile time: they can
 * be used even while other statics are being set up, and nobody frees them.
 */
#pragma once

namespace Zedoza::Game {

// The words for the six naming levels of a counter, from the widest to the narrowest. Stats offers them:
// Stats::PhylumAdChest also names where a video was offered, Stats::FamilyShop where a purchase began.
// Only those are in use; the rest waits for counters of its kind, and some of it tells of an older game.
struct StatsTaxonomy {
    using Word = const char*;

    // Written with hyphens, while the other texts of several words here use underscores, apart
    // from PhylumDailyPuzzle.
    static constexpr Word CounterAdBannerViewed = "ad-banner-viewed";
    static constexpr Word CounterInstall = "install";
    static constexpr Word CounterDau = "dau";
    // This word, CounterDauFB, CounterAttDAU and CounterTeamDAU stand on the widest level beside
    // CounterDau, not below it. A search for exactly "dau" finds none of them.
    static constexpr Word CounterDauVIP = "dau_vip";
    static constexpr Word CounterDauFB = "dau_fb";
    static constexpr Word CounterApplication = "application";
    static constexpr Word CounterWave = "wave";
    static constexpr Word CounterWord = "word";
    // The same text serves the levels Kingdom, Class and Order, but not Phylum, which has
    // "DailyPuzzle".
    static constexpr Word CounterDailyPuzzle = "daily_puzzle";
    static constexpr Word CounterDailyBonus = "daily_bonus";
    // Singular here, while ClassBonusWords is plural: "bonus_word" and "bonus_words" do not match
    // each other.
    static constexpr Word CounterBonusWord = "bonus_word";
    static constexpr Word CounterInterstitial = "interstitial";
    static constexpr Word CounterAtt = "att";
    static constexpr Word CounterAttDAU = "att_dau";
    static constexpr Word CounterAttNative = "att_native";
    // The text "shop" also belongs to PhylumShop and FamilyShop. All levels share the type Word,
    // so the compiler does not notice a constant of the wrong level. To compare two words, compare
    // their texts: == on a Word compares addresses.
    static constexpr Word CounterShop = "shop";
    static constexpr Word CounterIAP = "iap";
    static constexpr Word CounterFTUE = "ftue";
    // "grant" and "grants" are two counters, one letter apart, and a mix-up compiles.
    static constexpr Word CounterGrant = "grant";
    static constexpr Word CounterGrants = "grants";
    static constexpr Word CounterInventory = "inventory";
    static constexpr Word CounterPopup = "popup";
    static constexpr Word CounterSystem = "system";
    static constexpr Word CounterSpend = "spend";
    static constexpr Word CounterPowerUp = "power_up";
    static constexpr Word CounterW2E = "w2e";
    static constexpr Word CounterLTO = "lto";
    static constexpr Word CounterPN = "pn";
    static constexpr Word CounterTeam = "team";
    static constexpr Word CounterTeamDAU = "team_dau";
    static constexpr Word CounterRequest = "request";
    static constexpr Word CounterChat = "chat";
    static constexpr Word CounterLeagues = "leagues";
    static constexpr Word CounterChest = "chest";
    static constexpr Word CounterBooster = "booster";
    static constexpr Word CounterPrestige = "prestige";

    // PhylumBalloon has the same text two levels further on, so "balloon" alone does not tell
    // which level is meant.
    static constexpr Word KingdomBalloon = "balloon";
    static constexpr Word KingdomPlay = "play";
    static constexpr Word KingdomIncorrect = "incorrect";
    static constexpr Word KingdomBuy = "buy";
    static constexpr Word KingdomDailyPuzzle = "daily_puzzle";
    static constexpr Word KingdomStart = "start";
    static constexpr Word KingdomResume = "resume";
    static constexpr Word KingdomSupsend = "suspend";
    static constexpr Word KingdomRetry = "retry";
    static constexpr Word KingdomClaim = "claim";
    static constexpr Word KingdomEligible = "eligible";
    static constexpr Word KingdomComplete = "complete";
    static constexpr Word KingdomTutorial = "tutorial";
    static constexpr Word KingdomStepStart = "step_start";
    // Purchases have two pairs of texts, with and without "iap". What is counted as
    // "begin_purchase" does not appear under "begin_iap_purchase", so the beginning and the
    // success of one purchase must come from the same pair.
    static constexpr Word KingdomBeginPurchase = "begin_purchase";
    static constexpr Word KingdomSuccessfulPurchase = "successful_purchase";
    static constexpr Word KingdomBeginIAPPurchase = "begin_iap_purchase";
    static constexpr Word KingdomSuccessfulIAPPurchase = "successful_iap_purchase";
    static constexpr Word KingdomView = "view";
    static constexpr Word KingdomAdLadderView = "ad_ladder_view";
    static constexpr Word KingdomIAPFailure = "iap_failure";
    // Four separate texts: at the cap or beyond it, for the level or for the day. "at_level_cap"
    // does not include "exceeded_level_cap".
    static constexpr Word KingdomAtLevelCap = "at_level_cap";
    static constexpr Word KingdomAtDailyCap = "at_daily_cap";
    static constexpr Word KingdomExceededLevelCap = "exceeded_level_cap";
    static constexpr Word KingdomExceededDailyCap = "exceeded_daily_cap";
    static constexpr Word KingdomCoins = "coins";
    // The name tells the role and the text the thing: look for "hammers" here and for "gems" with
    // KingdomPremiumCurrency, not for the constants' names.
    static constexpr Word KingdomUpgradeCurrency = "hammers";
    static constexpr Word KingdomPremiumCurrency = "gems";
    static constexpr Word KingdomScrolls = "scrolls";
    static constexpr Word KingdomOpen = "open";
    static constexpr Word KingdomClose = "close";
    static constexpr Word KingdomPanic = "panic";
    // The text is longer than the name: it ends in "_required".
    static constexpr Word KingdomVersionUpdate = "version_update_required";
    static constexpr Word KingdomForcedRestart = "forced_restart";
    static constexpr Word KingdomCommandFailed = "command_failed";
    static constexpr Word KingdomPrompt = "prompt";
    static constexpr Word KingdomAccept = "accept";
    // A word beside KingdomAccept, not a part of it; whoever wants both kinds must add them up.
    // The same holds for KingdomSoftCancel and KingdomCancel.
    static constexpr Word KingdomSoftAccept = "soft_accept";
    static constexpr Word KingdomCancel = "cancel";
    static constexpr Word KingdomSoftCancel = "soft_cancel";
    static constexpr Word KingdomTeam = "team";
    static constexpr Word KingdomSend = "send";
    static constexpr Word KingdomClick = "click";
    static constexpr Word KingdomCreated = "created";
    static constexpr Word KingdomAddPoints = "add_points";
    static constexpr Word KingdomLeaguesMainDialog = "leagues_main_dialog";
    // The text has "how_to" in it, which the name leaves out.
    static constexpr Word KingdomLeaguesPointsDialog = "leagues_how_to_points_dialog";
    static constexpr Word KingdomLeaguesDivisionsDialog = "leagues_divisions_dialog";
    static constexpr Word KingdomAction = "action";
    static constexpr Word KingdomUse = "use";
    static constexpr Word KingdomActivate = "activate";
    static constexpr Word KingdomLoadStepFailed = "load_step_failed";
    static constexpr Word KingdomLoadStepComplete = "load_step_complete";
    static constexpr Word KingdomLoadComplete = "load_complete";
    // The catalog texts drop the "iap" of their names, while KingdomIAPFailure keeps it as
    // "iap_failure".
    static constexpr Word KingdomIAPCatalogLoaded = "catalog_loaded";
    static constexpr Word KingdomIAPCatalogFailed = "catalog_failed";
    static constexpr Word KingdomConsumable = "consumable";
    static constexpr Word KingdomSubscription = "subscription";

    static constexpr Word PhylumBonus = "bonus";
    static constexpr Word PhylumRegular = "regular";
    static constexpr Word PhylumNewbie = "newbie";
    static constexpr Word PhylumSpawn = "spawn";
    static constexpr Word PhylumAgree = "agree";
    static constexpr Word PhylumRewarded = "rewarded";
    // Same text as KingdomOpen, as PhylumCancel has that of KingdomCancel; only the level keeps
    // them apart.
    static constexpr Word PhylumOpen = "open";
    static constexpr Word PhylumTimeout = "timeout";
    static constexpr Word PhylumAbandoned = "abandoned";
    static constexpr Word PhylumCancel = "cancel";
    // This text and the next three share no word with their constants' names: "gumdrop", "target",
    // "rocket" and "bunnies" are what to search for.
    static constexpr Word PhylumLetterReveal = "gumdrop";
    static constexpr Word PhylumLetterBullseye = "target";
    static constexpr Word PhylumLetterSpray = "rocket";
    static constexpr Word PhylumCoinSpray = "bunnies";
    static constexpr Word PhylumShop = "shop";
    static constexpr Word PhylumTowerMenu = "tower_menu";
    static constexpr Word PhylumMap = "map";
    static constexpr Word PhylumDailyPuzzleRetry = "daily_puzzle_retry";
    static constexpr Word PhylumAdLadder = "ad_ladder";
    static constexpr Word PhylumBalloon = "balloon";
    // Capitals and no underscore, unlike "daily_puzzle" on the other levels that name it. A
    // comparison across levels must allow for both spellings.
    static constexpr Word PhylumDailyPuzzle = "DailyPuzzle";
    static constexpr Word PhylumAdChest = "ad_chest";
    static constexpr Word PhylumWaveFailedDialog = "wave_failed_dialog";
    static constexpr Word PhylumActivateBooster = "activate_booster";
    static constexpr Word PhylumActivateBossBooster = "activate_boss_booster";
    static constexpr Word PhylumAdBag = "ad_bag";
    static constexpr Word PhylumOfflineCoins = "offline_coins";
    // The four purchase texts leave out "iap". A failure is either "purchase_failed_native" or
    // "purchase_failed_validation"; no text here covers both, so all failures are the sum of the
    // two.
    static constexpr Word PhylumIAPPurchaseStart = "purchase_start";
    static constexpr Word PhylumIAPPurchaseSuccessful = "purchase_successful";
    static constexpr Word PhylumIAPPurchaseFailedNative = "purchase_failed_native";
    static constexpr Word PhylumIAPPurchaseFailedValidation = "purchase_failed_validation";

    static constexpr Word ClassDailyPuzzle = "daily_puzzle";
    static constexpr Word ClassLevel = "level";
    static constexpr Word ClassDailyBonus = "daily_bonus";
    static constexpr Word ClassBonusWords = "bonus_words";
    // The name says gift, the text "level_present".
    static constexpr Word ClassLevelGift = "level_present";
    static constexpr Word ClassDisconnectedWord = "disconnected_word";
    static constexpr Word ClassFtueGrant = "ftue_grant";
    static constexpr Word ClassEventGrant = "event_grant";
    static constexpr Word ClassBunnyWord = "bunny_word";

    // This text and the next repeat those of ClassDailyPuzzle and ClassLevel, so they mean
    // something only together with their level.
    static constexpr Word OrderDailyPuzzle = "daily_puzzle";
    static constexpr Word OrderLevel = "level";
    static constexpr Word OrderWon = "won";
    static constexpr Word OrderLost = "lost";
    static constexpr Word OrderBoss = "boss";
    static constexpr Word OrderNormal = "normal";

    // The narrowest level. Its texts for subscriptions are whole words of their own:
    // "subscription_signup_multi" and "subscription_signup_slim" have no common entry above them
    // here.
    static constexpr Word FamilyShop = "shop";
    static constexpr Word FamilyGenericPackageDialog = "generic_package_dialog";
    static constexpr Word FamilyLtoDialog = "lto_dialog";
    static constexpr Word FamilyStarterDialog = "starter_dialog";
    static constexpr Word FamilyRenewSubscription = "renew_subscription";
    static constexpr Word FamilySubscriptionSignupMulti = "subscription_signup_multi";
    static constexpr Word FamilySubscriptionSignupSlim = "subscription_signup_slim";
    static constexpr Word FamilyPiggyBank = "piggy_bank";
    static constexpr Word FamilyProgressiveIap = "progressive_iap";
};

}
