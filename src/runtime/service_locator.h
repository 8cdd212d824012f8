#pragma once

#include <memory>

namespace Zedoza::Services::Identity {
class UserAccountManager;
}
namespace Zedoza::Services::Storage {
class StorageManager;
}
namespace Zedoza::Services::Discovery {
class ProductCatalogManager;
}
namespace Zedoza::Services::Social {
class SocialManager;
}

namespace Zedoza::Game {

// The one hub: a slot for each service, empty until its service exists. A restart puts new services into the
// slots while others may still hold the old ones, so read the slot each time.
struct ServiceLocator {
    template <class T>
    using Slot = std::shared_ptr<T>;

    // Made anew by Bootstrap at every start.
    static inline Slot<class ComplianceManager> Compliance;
    static inline Slot<class ViewEventBus> ViewEvents;
    static inline Slot<class UIManager> UI;
    static inline Slot<class AssetManager> AssetManager;
    static inline Slot<class PlayerPreferencesManager> Preferences;
    static inline Slot<class SoundManager> Sound;
    static inline Slot<class HttpRequestManager> Requests;
    static inline Slot<class HapticsManager> Haptics;
    static inline Slot<class TimeManager> Time;
    static inline Slot<class ISimulationManager> SimulationManager;
    static inline Slot<class MultiplayerManager> MultiplayerManager;
    static inline Slot<class EntityTemplateManager> GlobalEntityTemplateManager;
    static inline Slot<class ILocalizationManager> LocalizationManager;
    static inline Slot<class FontManager> Fonts;
    static inline Slot<class AnalyticsManager> Analytics;
    static inline Slot<class GameLoopManager> GameLoopManager;
    static inline Slot<class ViewportManager> ViewportManager;

    // Made by the start-up actions.
    static inline Slot<Services::Discovery::ProductCatalogManager> ProductCatalog;
    static inline Slot<class UniversalGameConfigurationManager> UniversalGameConfiguration;
    static inline Slot<class ManifestManager> Manifest;
    static inline Slot<class RemoteConfigurationManager> RemoteConfiguration;
    static inline Slot<class GlobalExperimentManager> GlobalExperimentManager;
    static inline Slot<class FeatureManager> Features;
    static inline Slot<Services::Identity::UserAccountManager> UserAccountManager;
    static inline Slot<Services::Storage::StorageManager> StorageManager;
    static inline Slot<Services::Social::SocialManager> Social;

    static void Bootstrap();  // core/service_bootstrap.cpp
    static void TearDown();   // the same: stops what would go on after the end of a run
};

}
