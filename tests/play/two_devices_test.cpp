/*
 * Plays one account on two devices and checks that neither loses what the other has earned. In
 * each case a phone claims 100 gems and uploads them, then the running game buys a tower over a
 * line that may drop requests or replies, and may be killed too. Once the line is sound again, the
 * game must hold both the gems and the tower. It must still hold them after its local save is
 * deleted.
 */
#include <QTemporaryDir>

#include "commands/pipeline/local_simulation_manager.h"
#include "commands/social/event_reward_commands.h"
#include "content/templates/entity_template_manager.h"
#include "content/templates/known_ets.h"
#include "play/belongings.h"
#include "play/game_test.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "player/rules/grant_manager.h"
#include "runtime/application.h"
#include "runtime/clock/game_time.h"
#include "runtime/clock/time_manager.h"
#include "runtime/configuration/environment.h"
#include "runtime/network/http_request_manager.h"
#include "runtime/service_locator.h"
#include "services/identity/user_account_manager.h"
#include "services/storage/save_state_manager.h"

namespace Zedoza::Game {

namespace {

struct TwoDevices : GameTest {
    // On a phone beside the running game, which is wiped right after.
    void ClaimOnAPhone(std::int64_t messageId, const GrantList& gift) {
        const ::QTemporaryDir device;
        const std::vector<std::string> names{Environment::Current->MainPlayerStateBlobName()};
        // The phone signs in with the running game's session and takes the same player id, so both
        // devices write to one cloud save.
        const auto cloud = std::make_shared<Services::Storage::SaveStateManager>(
            ServiceLocator::UserAccountManager->Session(), ServiceLocator::Time, names);
        ASSERT_TRUE(Finish(cloud->RequestUrls()));
        const auto phone = std::make_shared<LocalSimulationManager>(
            ServiceLocator::GlobalEntityTemplateManager, device.path().toStdString());
        ASSERT_TRUE(Finish(phone->Init(ActivePlayer().Id(),
                                       Environment::Current->AppVersion.ToVersionString(), cloud, false))
                        .successful);
        phone->Update();
        phone->Enqueue(MarkMOTDRewardedCommand::Create(messageId, gift));
        // The folder and the phone vanish when this method returns, so the requests must have been
        // answered by then, or the claim might never have left the device.
        WaitUntil([] { return !ServiceLocator::Requests->IsAwaitingReply(); });
    }
};

}

TEST_F(TwoDevices, LoseNoPaymentIfTheOneThatHadItIsWiped) {
    struct Case {
        const char* name;
        Sandbox::Behaviour line = {};
        bool isKilled = false;
    };
    Given([](Player& player) {
        player.GrantResource(KnownETs::Coins, 1e6, GameTime::Now(), GrantContextType::Admin);
    });
    int gems = Gems(), towers = Towers();
    // The id is raised before each claim, so the five cases use 1001 to 1005 and no message is
    // claimed twice.
    for (std::int64_t messageId = 1000;
         const Case& c :
         {Case{"sound line"}, Case{"uploads answered by nobody", {.losesRepliesOf = "PUT /Blob"}},
          Case{"killed after such an upload", {.losesRepliesOf = "PUT /Blob"}, true},
          Case{"killed before an upload", {.losesRequestsOf = "PUT /Blob"}, true},
          Case{"the other's save out of reach", {.losesRequestsOf = "GET /Blob"}}}) {
        SCOPED_TRACE(c.name);
        ClaimOnAPhone(++messageId, MakeResourceGrants(KnownETs::PremiumCurrency, 100));
        // Set only after the phone is done, so that the fault hits this device's traffic and not
        // the claim.
        SetBackend(c.line);
        TapBuyButton();
        LeaveFor(1);
        if (c.isKilled) Kill();
        // The line is mended before a killed game opens again, so the restart itself can reach the
        // cloud.
        SetBackend({});
        if (c.isKilled) Open();
        LeaveFor(1);
        // The expected totals grow inside the checks and carry over to the next case: after all
        // five, gems are up by 500 and towers by 5.
        EXPECT_EQ(Gems(), gems += 100);
        EXPECT_EQ(Towers(), ++towers);

        Close();
        // With the local save gone, the game can only get its progress back from the cloud. The
        // game is closed first, so that it doesn't write the folder again.
        std::filesystem::remove_all(Application::DataFolder() / "SaveData-11");
        Open();
        EXPECT_EQ(Gems(), gems) << "in the cloud";
        EXPECT_EQ(Towers(), towers) << "in the cloud";
    }
}

}
