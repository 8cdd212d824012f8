/*
 * Starts the social service and puts the game's managers for matches, events, teams, leagues and
 * chat on top of it, all reached through ServiceLocator. StartSocialPlay awaits the service's Init
 * and goes no further if that fails. The managers take parts of the started service by reference,
 * so none can be made earlier. The hooks for analytics and view requirements look the managers up
 * whenever they are called, instead of keeping one.
 */
#include "social/social_start.h"

#include "analytics/analytics_manager.h"
#include "content/requirements/view_requirements_manager.h"
#include "player/rules/matchmaking.h"
#include "runtime/application.h"
#include "runtime/configuration/environment.h"
#include "runtime/configuration/settings.h"
#include "runtime/service_locator.h"
#include "schema/services/discovery.pb.h"
#include "services/social/profiles/friend_manager.h"
#include "services/social/push_notification_manager.h"
#include "social/events/game_event_manager.h"
#include "social/leagues/game_league_manager.h"
#include "social/matches/game_match_manager.h"
#include "social/matches/game_stakes_manager.h"
#include "social/profile/game_profile_manager.h"
#include "social/teams/game_chat_manager.h"
#include "social/teams/game_team_manager.h"

namespace Zedoza::Game {

using namespace Services::Social;

static void SetPlayerProperties(AnalyticsManager& analytics) {
    const auto& social = ServiceLocator::Social;
    // Profiles() stands for the whole service here: once it is there, PushNotifs() and Friends()
    // are used without a check of their own. Without it no property is set.
    if (!social || !social->Profiles()) return;
    analytics.SetPlayerProperty(StatsUserProp::push_notifs_on, social->PushNotifs()->HasGrantedPerms());
    analytics.SetPlayerProperty(StatsUserProp::friends_quantity, social->Friends()->FriendCount());
    // Without a league manager or a tier the property isn't touched, so it keeps what it had.
    if (const LeagueTier* tier = ServiceLocator::Leagues ? ServiceLocator::Leagues->CurrentTier() : nullptr)
        analytics.SetPlayerProperty(StatsUserProp::actual_league, tier->id);
}

static void InformAnalytics() {
    // Static, so a second start doesn't subscribe again, and the subscription lasts as long as the
    // program.
    static const Subscription properties =
        AnalyticsManager::OnUpdatePlayerProperties.Subscribe(SetPlayerProperties);
    ServiceLocator::Analytics->GetTeamType = [] {
        return ServiceLocator::Teams ? GetTeamType(ServiceLocator::Teams->MyTeam().get()) : "unknown";
    };
}

static void StartEvents(EventManager& service) {
    ServiceLocator::Events = std::make_shared<GameEventManager>(service);
    ServiceLocator::Events->Init();
    // Captures nothing: a later call asks whichever event manager is in ServiceLocator by then.
    // The names are copied, so the list doesn't depend on the events living on.
    ServiceLocator::ViewRequirements->GetActiveEvents = [] {
        std::vector<std::string> names;
        for (const auto& event : ServiceLocator::Events->GetActiveEvents())
            names.push_back(event->templateName);
        return names;
    };
}

static void StartMatches(MatchManager& service) {
    // The stakes come first, as the match manager is built with a reference to them.
    ServiceLocator::GameStakes = std::make_shared<GameStakesManager>(service);
    ServiceLocator::GameStakes->Init();
    ServiceLocator::Matches = std::make_shared<GameMatchManager>(service, *ServiceLocator::GameStakes);
    // The tuning is in place before Init() runs. Without a configuration the manager keeps the
    // tuning it was built with.
    if (const auto& configuration = Environment::Current->Configuration)
        ServiceLocator::Matches->botTuning = BotFrequencyTuning::ParseRuntimeSettings(
            {configuration->extra().begin(), configuration->extra().end()});
    ServiceLocator::Matches->Init();
}

// Expects the profile manager, account manager, analytics, view requirements and environment to be
// in place, as it uses them without a check.
QCoro::Task<InitSocialResult> StartSocialPlay() {
    const auto [meta, level] = GameProfileManager::GetMetaAndLevel();
    const auto social = std::make_shared<SocialManager>();
    // Set before Init() is awaited, so other code can meet a service that is still starting, and
    // it stays set after a failure. That ServiceLocator::Social is there doesn't show that the
    // start succeeded.
    ServiceLocator::Social = social;
    const InitSocialResult result =
        co_await social->Init({.accountManager = ServiceLocator::UserAccountManager,
                               .clientMetaData = meta,
                               .level = level,
                               .defaultMatchmakingScores = GetDefaultMatchmakingScores(),
                               .deviceLanguage = Environment::Current->DeviceLanguageApproximate(),
                               .dataFolder = Application::DataFolder(),
                               .isOffline = Settings::Current().isSocialOffline});
    if (!result.successful) co_return result;

    ServiceLocator::GameProfileManager->FollowPlayer();
    StartMatches(*social->Matches());
    StartEvents(*social->Events());
    ServiceLocator::Teams = std::make_shared<GameTeamManager>(*social->Teams(), *social->Profiles());
    ServiceLocator::Teams->Init();
    ServiceLocator::Leagues = std::make_shared<GameLeagueManager>(*social->Leagues(), *social->LiveOps());
    ServiceLocator::Leagues->Init();
    ServiceLocator::Chat = std::make_shared<GameChatManager>(*social->Chat());
    InformAnalytics();
    co_return result;
}

}
