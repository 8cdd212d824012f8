/*
 * Attaches the services to one router, each through an Add function that is defined in a source of
 * its own. Because no header declares these functions, a new service needs both a declaration and
 * a call here. Without the call the program still builds, but the service's tables and actions are
 * never set up.
 */
#include "sandbox/services/services.h"

#include "sandbox/core/router.h"

namespace Zedoza::Sandbox {

// These must match the definitions in name and parameters. One that differs still compiles, and
// fails only when the program is linked.
void AddDiscovery(Router& router);
void AddContent(Router& router, const std::filesystem::path& folder);
void AddMessages(Router& router);
void AddAdverts(Router& router);
void AddIdentity(Router& router);
void AddStorage(Router& router);
void AddShop(Router& router);
void AddLinks(Router& router);
void AddRewardedPlay(Router& router);
void AddReports(Router& router);
void AddProfiles(Router& router);
void AddFriends(Router& router);
void AddTeams(Router& router);
void AddHelpRequests(Router& router);
void AddMatchmaking(Router& router);
void AddTurns(Router& router);
void AddEvents(Router& router);
void AddLeagues(Router& router);
void AddLeaderboards(Router& router);
void AddLiveOps(Router& router);
void AddSamples(Router& router);

// Several services extend paths such as "/Discover" and "/Identity/DeleteAccount" that they do not
// add themselves, so keep that in mind before changing the order.
void AddServices(Router& router, const std::filesystem::path& contentFolder) {
    AddDiscovery(router);
    AddContent(router, contentFolder);
    AddMessages(router);
    AddAdverts(router);
    AddIdentity(router);
    AddStorage(router);
    AddShop(router);
    AddLinks(router);
    AddRewardedPlay(router);
    AddReports(router);

    AddProfiles(router);
    AddFriends(router);
    AddTeams(router);
    AddHelpRequests(router);
    AddMatchmaking(router);
    AddTurns(router);
    AddEvents(router);
    AddLeagues(router);
    AddLeaderboards(router);
    AddLiveOps(router);
    AddSamples(router);
}

}
