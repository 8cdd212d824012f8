#pragma once

#include "runtime/service_slot.h"

namespace Zedoza::Services::Discovery {
class ProductCatalogManager;
}
namespace Zedoza::Services::Identity {
class UserAccountManager;
}
namespace Zedoza::Services::PromoCodes {
class PromoCodeManager;
}
namespace Zedoza::Services::Social {
class SocialManager;
}
namespace Zedoza::Services::Storage {
class StorageManager;
}

namespace Zedoza::Game {

// The one hub: a slot for each service, empty until its service exists and again once its run has ended.
// Read a slot each time; a copy keeps an old run's service alive.
struct ServiceLocator {
    template <class T>
    using Slot = ServiceSlot<T>;

    // Made anew by Bootstrap at every start.
    static inline Slot<class ComplianceManager> Compliance;
    static inline Slot<class IRateAppManager> RateApp;
    static inline Slot<class IIAPManager> IapManager;
    static inline Slot<class ViewEventBus> ViewEvents;
    static inline Slot<class AdjustManager> Adjust;
    static inline Slot<class UIManager> UI;
    static inline Slot<class DialogHost> Dialogs;  // the same, as a dialog knows it
    static inline Slot<class AssetManager> AssetManager;
    static inline Slot<class ImageCache> ImageCache;
    static inline Slot<class PlayerPreferencesManager> Preferences;
    static inline Slot<class SoundManager> Sound;
    static inline Slot<class HttpRequestManager> Requests;
    static inline Slot<class HapticsManager> Haptics;
    static inline Slot<class TimeManager> Time;
    static inline Slot<class MOTDManager> MOTDs;
    static inline Slot<class AdLadderManager> AdLadders;
    static inline Slot<class ISimulationManager> SimulationManager;
    static inline Slot<class MultiplayerManager> MultiplayerManager;
    static inline Slot<class EntityTemplateManager> GlobalEntityTemplateManager;
    static inline Slot<class GameLeaderboardManager> GameLeaderboard;
    static inline Slot<class GameProfileManager> GameProfileManager;
    static inline Slot<class ILocalizationManager> LocalizationManager;
    static inline Slot<class FontManager> Fonts;
    static inline Slot<class AnalyticsManager> Analytics;
    static inline Slot<class GameLoopManager> GameLoopManager;
    static inline Slot<class ViewportManager> ViewportManager;
    static inline Slot<class ViewRequirementsManager> ViewRequirements;

    // Made by the start-up actions, before the player is known.
    static inline Slot<class BugSnagManager> BugSnag;
    static inline Slot<Services::Discovery::ProductCatalogManager> ProductCatalog;
    static inline Slot<class UniversalGameConfigurationManager> UniversalGameConfiguration;
    static inline Slot<class XPromoManager> XPromo;
    static inline Slot<class ManifestManager> Manifest;
    static inline Slot<class RemoteConfigurationManager> RemoteConfiguration;
    static inline Slot<class GlobalExperimentManager> GlobalExperimentManager;

    // Made with the player, and after.
    static inline Slot<Services::Identity::UserAccountManager> UserAccountManager;
    static inline Slot<Services::Storage::StorageManager> StorageManager;
    static inline Slot<Services::PromoCodes::PromoCodeManager> PromotionCodeManager;
    static inline Slot<class UXScriptManager> UXScripts;
    static inline Slot<class AchievementsManager> Achievements;
    static inline Slot<class SeasonalAchievementsManager> SeasonalAchievements;
    static inline Slot<class PiggyBankManager> PiggyBank;
    static inline Slot<class RegeneratingResourceManager> RegeneratingResourceManager;
    static inline Slot<class TaskManager> Task;
    static inline Slot<class TeamEventManager> TeamEventManager;
    static inline Slot<class FeatureManager> Features;
    static inline Slot<class AdMediationManager> Ads;
    static inline Slot<class LocalNotifManager> LocalNotifs;
    static inline Slot<class RewardedPlayManager> RewardedPlay;

    // Made when social play starts.
    static inline Slot<Services::Social::SocialManager> Social;
    static inline Slot<class GameChatManager> Chat;
    static inline Slot<class GameTeamManager> Teams;
    static inline Slot<class GameMatchManager> Matches;
    static inline Slot<class GameStakesManager> GameStakes;
    static inline Slot<class GameEventManager> Events;
    static inline Slot<class GameLeagueManager> Leagues;

    static void Bootstrap();  // core/service_bootstrap.cpp
    static void TearDown();   // the same: stops the run's services and empties every slot, the player's too
};

}
