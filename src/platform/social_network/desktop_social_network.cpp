/*
 * Plays the network's login and invitation dialogs without a network. Both logins go through
 * ShowLoginDialog, which fills profile_ only when the player agrees, and build their token from
 * its user id. The public fields script the answers and record what was asked.
 */
#include "platform/social_network/desktop_social_network.h"

#include "common/files/hash.h"
#include "platform/keep_latest.h"
#include "runtime/application.h"
#include "runtime/tasks/tasks.h"

namespace Zedoza::Game {

static std::string DataFoldersUserId() {
    // The same folder path gives the same id. Twelve hex digits are 48 bits, which fit a long
    // long, and the added 1 keeps the id above zero: "00000000000a" becomes "11".
    const std::string digest = HashUtils::SHA1(Application::DataFolder().string());
    return std::to_string(1 + std::stoll(digest.substr(0, 12), nullptr, 16));
}

std::unique_ptr<SocialNetworkSdk> SocialNetworkSdk::MakeDesktopForm() {
    return std::make_unique<DesktopSocialNetwork>();
}

QCoro::Task<> DesktopSocialNetwork::Init(std::string, std::string) {
    isInitialized_ = CanStart;
    co_return;
}

QCoro::Task<std::optional<SocialNetworkSdk::AccessToken>> DesktopSocialNetwork::LogInWithReadPermissions(
    std::vector<std::string>) {
    if (!co_await ShowLoginDialog()) co_return std::nullopt;
    co_return AccessToken{"desktop" + profile_->userId, profile_->userId};
}

QCoro::Task<std::optional<std::string>> DesktopSocialNetwork::LogInLimited(std::vector<std::string>,
                                                                           std::string) {
    if (!co_await ShowLoginDialog()) co_return std::nullopt;
    co_return "limited" + profile_->userId;
}

QCoro::Task<bool> DesktopSocialNetwork::ShowLoginDialog() {
    // Without a successful Init no dialog is counted, and the callers answer nothing, just as for
    // a cancelled login.
    if (!isInitialized_) co_return false;
    ++LoginDialogs;
    co_await NextFrame();
    // Closing the dialog leaves the profile of an earlier login in place.
    if (!PlayerAgrees) co_return false;
    profile_ = {.userId = UserId.empty() ? DataFoldersUserId() : UserId,
                .firstName = "Robin",
                .lastName = "Hollow",
                .fullName = "Robin Hollow",
                .email = "robin@localhost"};
    co_return true;
}

QCoro::Task<std::string> DesktopSocialNetwork::AppRequest(std::string message) {
    co_await NextFrame();
    if (!PlayerAgrees) co_return R"({"cancelled":true})";
    KeepLatest(Invitations, message);
    co_return R"({"cancelled":false})";
}

}
