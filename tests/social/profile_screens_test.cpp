#include "social/social_test.h"
#include "social/team_home/player_details_dialog.h"
#include "social/teams/team_emblems.h"

namespace Zedoza::Game {

using ProfileScreensTest = SocialTest;

TEST_F(ProfileScreensTest, ShowAnotherPlayerWithTheirTeam) {
    Given([](Player& player) { player.ProgressWaves(20); });
    Sandbox::Peer bob(Backend(), "Bob");
    Found(bob, "Night Owls");
    PlayerDetailsDialog::Display(Finish(Profiles().LoadPlayerProfiles({bob.Id()})).at(bob.Id()));
    Picture("PlayerDetails");
    EXPECT_TRUE(Shows("Bob"));
    EXPECT_TRUE(IsOnScreen("teamEmblem"));
    TeamEmblemSelectionDialog::Display("Oak");
    Picture("Emblems");
}

}
