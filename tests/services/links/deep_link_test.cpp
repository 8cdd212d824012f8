/*
 * Checks that a link for resetting the password reaches DeepLinkManager whether it comes before
 * the game is open, while it runs or during a restart. The receiver is made anew for each link, so
 * what is remembered lies in the manager's static members.
 */
#include "platform/links/desktop_deep_link_receiver.h"
#include "play/game_test.h"
#include "runtime/game_state.h"
#include "services/links/deep_link_manager.h"

namespace Zedoza::Game {

using DeepLinkTest = GameTest;

TEST_F(DeepLinkTest, AResetLinkIsKeptWheneverItComes) {
    const auto receive = [](const char* query) {
        DesktopForm<DesktopDeepLinkReceiver>().Receive(QString("gorvinhollows://open?") + query);
    };
    receive("AppAction=ConfirmResetPassword&token=a%26b&hash=first");
    Open();
    EXPECT_EQ(DeepLinkManager::ResetPasswordToken, "a&b");
    // Reads and clears the flag, so the later check sees only what the second link does.
    EXPECT_TRUE(std::exchange(DeepLinkManager::GoToResetPassword, false));

    ExpectError("hash was missing");
    ExpectError("Unsupported app action InvitedByPlayer");
    for (const char* query :
         {"AppAction=ConfirmResetPassword&token=c", "AppAction=InvitedByPlayer", "token=c&hash=c"})
        receive(query);
    EXPECT_EQ(DeepLinkManager::ResetPasswordToken, "a&b");

    receive("AppAction=ConfirmResetPassword&token=d&hash=second");
    EXPECT_EQ(DeepLinkManager::ResetPasswordHash, "second");
    EXPECT_FALSE(DeepLinkManager::GoToResetPassword) << "the game has loaded";

    // A link that comes during a restart is held back: the hash stays "second" until the restart
    // is over.
    GameState::IsRestarting = true;
    receive("AppAction=ConfirmResetPassword&token=e&hash=third");
    EXPECT_EQ(DeepLinkManager::ResetPasswordHash, "second");
    Restart();
    EXPECT_EQ(DeepLinkManager::ResetPasswordHash, "third");
}

}
