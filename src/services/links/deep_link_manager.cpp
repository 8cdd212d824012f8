/*
 * Holds incoming links back until the game can act on them. Init subscribes and listens, links
 * queue up until Activate, and from then on they are processed on arrival; a link that comes
 * during a restart passes to the next Init through a static member.
 */
#include "services/links/deep_link_manager.h"

#include <utility>

#include "runtime/game_state.h"
#include "runtime/logging/logger.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.DeepLinkManager");

// Both values are checked before either is stored, so an incomplete link leaves an earlier pair
// untouched.
static void ProcessResetPassword(const std::map<std::string, std::string>& query) {
    for (const char* name : {"token", "hash"})
        if (!query.contains(name))
            return log.Error("Failed to parse reset password - ", name, " was missing");
    log.Info("Starting the reset password flow from a deep link");
    DeepLinkManager::ResetPasswordHash = query.at("hash");
    DeepLinkManager::ResetPasswordToken = query.at("token");
    if (!GameState::LoadComplete) DeepLinkManager::GoToResetPassword = true;
}

void DeepLinkManager::Init() {
    if (auto kept = std::exchange(activatedOnRestart_, {})) queue_.push_back(std::move(*kept));
    DeepLinkReceiver& receiver = DeepLinkReceiver::Current();
    links_ = receiver.LinkActivated.Subscribe([this](const LinkActivation& link) { OnLinkActivated(link); });
    receiver.Listen();
    log.Info("Init deep link manager");
}

bool DeepLinkManager::Activate() {
    isActivated_ = true;
    const std::vector<LinkActivation> waiting = std::exchange(queue_, {});
    for (const LinkActivation& link : waiting) Process(link);
    return !waiting.empty();
}

void DeepLinkManager::OnLinkActivated(const LinkActivation& link) {
    // Tested first, since isActivated_ may still be true during a restart and the queue belongs to
    // this object alone. Only the last such link is kept.
    if (GameState::IsRestarting) activatedOnRestart_ = link;
    else if (isActivated_) Process(link);
    else queue_.push_back(link);
}

void DeepLinkManager::Process(const LinkActivation& link) {
    const auto action = link.queryString.find("AppAction");
    if (action == link.queryString.end()) return;
    if (action->second == "ConfirmResetPassword") ProcessResetPassword(link.queryString);
    else log.Error("Unsupported app action ", action->second);
}

}
