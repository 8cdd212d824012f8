/*
 * Checks the dialog that leads through a wave's grants, once by reading its properties and once by
 * tapping through its pages on the screen. Both tests parse a list of grants from text, hand it to
 * Display and go on page by page in the order of the list. Chests get no page, so the five grants
 * of the first test make three.
 */
#include "battle/screen/wave_complete_grants_dialog.h"

#include <google/protobuf/text_format.h>

#include "battle/screen/battle_screen_test.h"
#include "play/game_test.h"

using namespace Zedoza::Game;

using WaveCompleteGrantsDialogTest = BattleScreenTest;

TEST_F(WaveCompleteGrantsDialogTest, GivesEachGrantButChestsAPage) {
    schema::WaveConfig wave;
    ASSERT_TRUE(google::protobuf::TextFormat::ParseFromString(R"(
        wave_complete_grants { grant_type: ChestGrant }
        wave_complete_grants { grant_type: ResourceGrant grant_subject_id: 49774 grant_amount: 300 }
        wave_complete_grants { grant_type: TowerClassUnlock grant_subject_id: 2 }
        wave_complete_grants { grant_type: TowerPlacement }
        wave_complete_grants { grant_type: ChestGrant })",
                                                              &wave));
    // The message joins this name and the amount: "Coins" and 300 give "Coins +300".
    content->Components(49774).mutable_chest_assets()->set_reward_display_name("Coins");
    WaveCompleteGrantsDialog::Display(wave.wave_complete_grants());
    const QPointer dialog = SceneBindings::Instance()->findChild<WaveCompleteGrantsDialog*>();

    EXPECT_EQ(dialog->property("page").toInt(), WaveCompleteGrantsDialog::ResourcePage);
    EXPECT_EQ(dialog->property("message"), "Coins +300");
    dialog->ShowNextGrant();
    EXPECT_EQ(dialog->property("page").toInt(), WaveCompleteGrantsDialog::TowerClassPage);
    dialog->ShowNextGrant();
    EXPECT_EQ(dialog->property("page").toInt(), WaveCompleteGrantsDialog::TowerSlotPage);
    // A chest is all that is left in the list, so this call closes the dialog instead of turning
    // to a fourth page.
    dialog->ShowNextGrant();
    EXPECT_TRUE(dialog->IsClosed());
}

using WaveGrants = GameTest;

TEST_F(WaveGrants, NameWhatWasWon) {
    Open();
    schema::WaveConfig wave;
    ASSERT_TRUE(google::protobuf::TextFormat::ParseFromString(R"(
        wave_complete_grants { grant_type: ResourceGrant grant_subject_id: 49774 grant_amount: 300 }
        wave_complete_grants { grant_type: TowerClassUnlock grant_subject_id: 5 }
        wave_complete_grants { grant_type: TowerPlacement })",
                                                              &wave));
    WaveCompleteGrantsDialog::Display(wave.wave_complete_grants());
    for (const auto& [picture, words] : {std::pair("GrantCoins", "Coins +300"),
                                         {"GrantTower", "Foxglove Choir joins the hollow."},
                                         {"GrantPlacement", "More room!"}}) {
        // Waiting for the button keeps the picture and the tap from coming before the page can be
        // left.
        WaitUntil([this] { return IsEnabled("continueButton"); });
        Picture(picture);
        EXPECT_TRUE(Shows(words)) << words;
        Tap("continueButton");
    }
}
