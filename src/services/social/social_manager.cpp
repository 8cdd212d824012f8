/*
 * Starts the social services: it opens the transport, sends the Init command, and builds and
 * enables the clients from the single reply. Offline it builds the same clients around a made-up
 * profile and enables none of them. Online, nothing is built until the reply has yielded the
 * player's profile, so after a failed start there are no new clients. The clients refer to the
 * transport and to one another, which fixes the order in which they are made.
 */
#include "services/social/social_manager.h"

#include <algorithm>

#include "runtime/device/player_preferences_manager.h"
#include "runtime/service_locator.h"
#include "services/identity/user_account_manager.h"
#include "services/social/chat/chat_manager.h"
#include "services/social/events/event_manager.h"
#include "services/social/events/live_ops_manager.h"
#include "services/social/leagues/leaderboard_manager.h"
#include "services/social/leagues/league_manager.h"
#include "services/social/matches/match_manager.h"
#include "services/social/profiles/bot_manager.h"
#include "services/social/profiles/friend_manager.h"
#include "services/social/profiles/profile_commands.h"
#include "services/social/profiles/profile_image_cache.h"
#include "services/social/push_notification_manager.h"
#include "services/social/social_network_manager.h"
#include "services/social/teams/team_manager.h"
#include "services/social/transport/social_transport.h"
#include "services/transport/record_reading.h"

namespace Zedoza::Services::Social {

namespace {

const Logger log("Zedoza.Services.Social.SocialManager");

ServiceCommand InitSocialCommand(const InitSocialArgs& args) {
    // Preferences may not exist yet at this point; the default locale then goes out.
    const auto& preferences = Game::ServiceLocator::Preferences;
    const std::string locale =
        preferences ? preferences->Locale() : std::string(Game::PlayerPreferencesManager::DefaultLocale);
    return SocialCommand("Init", {{"ClientMeta", args.clientMetaData},
                                  {"Level", args.level},
                                  {"DefaultMatchmakingScores", args.defaultMatchmakingScores},
                                  {"AllowBotsInLeagues", args.allowBotsInLeagues},
                                  {"Language", locale}});
}

// With the player's profile in it the reply starts the game, whatever it says of itself.
std::shared_ptr<PlayerProfile> AcceptInitReply(ServiceReply& reply) {
    if (reply.content.is_null()) return nullptr;
    const auto me = ReadCurrentPlayer(reply);
    if (!me) return nullptr;
    // Init reads these ids without a further check, so a single bad one rejects the whole reply.
    // An empty list passes.
    if (!std::ranges::all_of(ListAt(reply.content, "Bots"), &Json::is_number_integer)) {
        log.Error("Failed to parse response of Init, a bot has no player id");
        Reject(reply);
        return nullptr;
    }
    // Init returns this same reply as its result, so the caller sees the start as successful.
    reply.successful = true;
    return me;
}

std::vector<std::shared_ptr<PlayerProfile>> ReadFriends(const Json& initReply) {
    std::vector<std::shared_ptr<PlayerProfile>> friends;
    // Unlike a bad bot, a friend who can't be read is left out and the start goes on.
    for (const Json& record : ListAt(initReply, "Friends"))
        if (const auto profile = PlayerProfile::Parse(record)) friends.push_back(profile);
    return friends;
}

}

// Both are defined here, where the headers above make the clients' types complete; unique_ptr
// needs that to destroy them.
SocialManager::SocialManager() = default;
SocialManager::~SocialManager() = default;

QCoro::Task<InitSocialResult> SocialManager::Init(InitSocialArgs args) {
    isOffline_ = args.isOffline;
    accountManager_ = args.accountManager;
    // Comes before the clients, offline too, because they are given a reference to it.
    transport_ = std::make_unique<SocialTransport>(accountManager_->Session(), args.deviceLanguage);
    if (isOffline_) {
        CreateClients(PlayerProfile::CreateOfflinePlayer());
        co_return InitSocialResult{.successful = true, .errorCode = SocialErrorCodes::OK};
    }

    ServiceReply reply = co_await transport_->PostCommand(InitSocialCommand(args));
    const auto me = AcceptInitReply(reply);
    if (!me) co_return reply;

    CreateClients(me);
    // The word class finds the type even where a member of the same name hides it.
    profileImageCache_ = std::make_unique<class ProfileImageCache>(args.dataFolder);
    socialNetworks_ = std::make_unique<SocialNetworkManager>(
        FacebookBindings(*transport_, *profiles_, *friends_, *accountManager_));

    // Goes first, as it makes pictures available to whoever uses the profiles afterwards.
    profiles_->Init(reply.content, *profileImageCache_);
    leaderboards_->Init();
    // Not awaited, since fetching the token may take up to TokenPatience, ten seconds, and the
    // start should not stand still for that.
    TaskExtensions::WrapErrors(pushNotifs_->Init());
    friends_->Init(ReadFriends(reply.content));
    bots_->Init(DictionaryExtensions::SafeGetPidList(reply.content, "Bots"));
    // The one step here that is waited for: events, teams, chat and the others below stay disabled
    // until it is done.
    co_await socialNetworks_->Init();
    events_->Init(reply.content);
    liveOps_->Init(reply.content);
    teams_->Init(reply.content);
    chat_->Init(reply.content);
    matches_->Init(reply.content);
    leagues_->Init(reply.content);
    co_return reply;
}

// Those that exist offline too. Each is disabled until its own Init.
void SocialManager::CreateClients(std::shared_ptr<PlayerProfile> me) {
    // The profiles come first because the friends, push, match, team, league and leaderboard
    // clients below are handed them.
    profiles_ = std::make_unique<ProfileManager>(*transport_, std::move(me));
    friends_ = std::make_unique<FriendManager>(*profiles_);
    bots_ = std::make_unique<BotManager>();
    pushNotifs_ = std::make_unique<PushNotificationManager>(*transport_, *profiles_);
    // Has to exist before the matches and the teams, which dereference chat_ as they are made.
    chat_ = std::make_unique<ChatManager>(*transport_);
    matches_ = std::make_unique<MatchManager>(*transport_, *profiles_, *chat_);
    teams_ = std::make_unique<TeamManager>(*transport_, *profiles_, *chat_);
    events_ = std::make_unique<EventManager>(*transport_);
    liveOps_ = std::make_unique<LiveOpsManager>();
    leagues_ = std::make_unique<LeagueManager>(*transport_, profiles_->Me());
    leaderboards_ = std::make_unique<LeaderboardManager>(*transport_, *profiles_);
}

}
