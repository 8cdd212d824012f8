/*
 * Creates the game's services in a fixed order, puts them into the slots of ServiceLocator and
 * empties these at the end. It also ties the language to the rest of the app: a chosen locale goes
 * from the preferences through OnLocaleChosen to number formats, QML texts and the app icon.
 * IsLocaleOffered is handed to the localization manager to hold back languages. Bootstrap must run
 * before anything reads these slots, and TearDown stops sound and banner while the slots are still
 * filled.
 */
#include <QLocale>
#include <QQmlEngine>
#include <algorithm>

#include "ads/consent/compliance_manager.h"
#include "ads/mediation/ad_mediation_manager.h"
#include "ads/rewards/ad_ladder_manager.h"
#include "analytics/adjust_manager.h"
#include "analytics/analytics_manager.h"
#include "battle/board/viewport_manager.h"
#include "commands/pipeline/local_simulation_manager.h"
#include "commands/pipeline/multiplayer_manager.h"
#include "commands/rules/feature.h"
#include "common/texts/qt_text.h"
#include "content/requirements/requirement_manager.h"
#include "content/requirements/view_requirements_manager.h"
#include "content/templates/entity_template_manager.h"
#include "content/templates/known_ets.h"
#include "platform/app_icon/app_icon_manager.h"
#include "player/player.h"
#include "presentation/asset_manager.h"
#include "presentation/font_manager.h"
#include "presentation/haptics_manager.h"
#include "presentation/locale_utils.h"
#include "presentation/localization_manager.h"
#include "presentation/pictures/image_cache.h"
#include "presentation/qml/qml_engine.h"
#include "presentation/sound_manager.h"
#include "prompts/opt_in/rate_app_manager.h"
#include "runtime/application.h"
#include "runtime/clock/game_time.h"
#include "runtime/clock/time_manager.h"
#include "runtime/device/device.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/game_state.h"
#include "runtime/network/http_request_manager.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/view_event_bus.h"
#include "schema/content/global_tuning.pb.h"
#include "services/discovery/motd_manager.h"
#include "shop/store/iap_manager.h"
#include "simulation/game_loop_manager.h"
#include "social/leaderboards/game_leaderboard_manager.h"
#include "social/profile/game_profile_manager.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

// Other languages are a feature, and the content may keep each one back until the player meets its
// requirements.
static bool IsLocaleOffered(const std::string& locale) {
    // The default locale needs no feature, but the rules below apply to it as well.
    if (locale != PlayerPreferencesManager::DefaultLocale &&
        !Feature::IsUnlocked(KnownETs::FeatureLocalization))
        return false;
    const auto player = GameState::Player;
    // Without a player there are no rules to read, so the feature alone decides.
    return !player ||
           std::ranges::all_of(player->Tuning().locale_tuning(), [&](const schema::LocaleTuning& rule) {
               // Rules for other locales pass at once. With rules for "fr" and "de", asking for
               // "fr" checks only the first; a locale without a rule is offered, and one with
               // several must meet them all.
               return rule.locale() != locale ||
                      RequirementManager::CheckRequirements(rule.requirements(), *player, GameTime::Now());
           });
}

// Numbers and dates are written as on the device, or as in the game's language where the device has none.
static void FollowLocale(const std::string& locale) {
    const std::string& device = Device::Current().locale;
    // The device wins over the game's language here: on a "de_DE" device with the game in French,
    // numbers look German while the texts below are French. The default holds for QLocale objects
    // constructed without a name from now on.
    QLocale::setDefault(QLocale(ToQt(device.empty() ? locale : device)));
    QmlEngine().setUiLanguage(ToQt(LocaleUtils::MapOneSkyLocaleToEngineLocale(locale)));
}

// Unlike FollowLocale alone, this also changes the app icon, which needs the old locale as well as
// the new one.
static void OnLocaleChosen(const std::string& locale, const std::string& oldLocale) {
    FollowLocale(locale);
    AppIconManager::Current().UpdateAppIconBasedOnLocale(locale, oldLocale);
}

// In this order: later services ask earlier ones.
void ServiceLocator::Bootstrap() {
    Compliance = std::make_shared<ComplianceManager>();
    RateApp = std::make_shared<AndroidRateAppManager>();
    IapManager = IIAPManager::Create();
    ViewEvents = std::make_shared<ViewEventBus>();
    Adjust = std::make_shared<AdjustManager>();
    Adjust->Init();
    UI = std::make_shared<UIManager>();
    UI->Init();
    // The word class is needed here and below, because inside this method the bare name means the
    // slot, not the type.
    AssetManager = std::make_shared<class AssetManager>();
    ImageCache = std::make_shared<class ImageCache>(Application::DataFolder());
    Preferences = std::make_shared<PlayerPreferencesManager>();
    Preferences->OnLocaleSet = OnLocaleChosen;
    // The current locale takes effect by a direct call, which leaves out the icon change of
    // OnLocaleChosen.
    FollowLocale(Preferences->Locale());
    Sound = std::make_shared<SoundManager>();
    Sound->Init();
    Requests = std::make_shared<HttpRequestManager>();
    Haptics = std::make_shared<HapticsManager>();
    Haptics->Init();
    Time = std::make_shared<TimeManager>();
    MOTDs = std::make_shared<MOTDManager>();
    AdLadders = std::make_shared<AdLadderManager>();
    // Must exist before the two managers below, which are handed this same one. Its content comes
    // later, when EntityTemplateInitDependencyAction calls Init.
    GlobalEntityTemplateManager = std::make_shared<EntityTemplateManager>();
    SimulationManager =
        std::make_shared<LocalSimulationManager>(GlobalEntityTemplateManager, Application::DataFolder());
    MultiplayerManager = std::make_shared<class MultiplayerManager>(GlobalEntityTemplateManager);
    GameLeaderboard = std::make_shared<GameLeaderboardManager>();
    GameProfileManager = std::make_shared<class GameProfileManager>();
    // Takes the function and not its answer, since the answer changes as the player meets more
    // requirements. The prefix Game:: in the next line picks the class over the slot of the same
    // name.
    LocalizationManager = std::make_shared<class LocalizationManager>(
        Game::LocalizationManager::ReadConfiguredLocales(), IsLocaleOffered);
    Fonts = std::make_shared<FontManager>();
    Analytics = std::make_shared<AnalyticsManager>();
    Analytics->Init();
    GameLoopManager = std::make_shared<class GameLoopManager>();
    ViewportManager = std::make_shared<class ViewportManager>();
    ViewRequirements = std::make_shared<ViewRequirementsManager>();
}

// Each slot is checked, so this also works when Bootstrap hasn't run. Ads isn't filled by
// Bootstrap at all and may well be null.
void ServiceLocator::TearDown() {
    if (Sound) Sound->TearDown();
    if (Ads) Ads->Banner.DestroyBannerAd();  // its room goes to the screens, which ask the other services
    // Has to come last: the calls above still read their slots, and the banner's removal reaches
    // further services.
    FilledSlots::EmptyAll();
}

}
