/*
 * Drives loading screens and the dialogs beneath them in stepped time. The first test follows the
 * static calls by the titles of the screens that exist, the second the scoped ShownLoadingScreen,
 * alone and tied to a dialog.
 */
#include "ui/loading_screen.h"

#include "ui/dialogs/alert_dialog.h"
#include "ui/screen_guards.h"
#include "ui/screen_test.h"

using namespace Zedoza::Game;
using namespace std::chrono_literals;

using LoadingScreenTest = ScreenTest;

TEST_F(LoadingScreenTest, ThereIsOneAtMost) {
    const auto titles = [] {
        std::vector<std::string> titles;
        for (const auto* screen : SceneBindings::Instance()->findChildren<LoadingScreen*>())
            titles.push_back(screen->property("title").toString().toStdString());
        return titles;
    };
    using Titles = std::vector<std::string>;

    const auto shown = LoadingScreen::Display("Joining");
    // This retitles the screen already there, and the first call's task goes on until the screen
    // is fully in.
    LoadingScreen::Display("Still joining");
    EXPECT_EQ(titles(), Titles{"Still joining"});
    EXPECT_FALSE(shown.isReady());
    Step(0.6);
    EXPECT_TRUE(shown.isReady());

    // Not awaited, so the next Display meets a screen that is already on its way out and has to
    // add one.
    const auto hidden = LoadingScreen::Hide();
    LoadingScreen::Display("Leaving");
    EXPECT_EQ(titles(), (Titles{"Still joining", "Leaving"})) << "the old one fades while the new one comes";
    Step(0.3);
    EXPECT_TRUE(hidden.isReady());
    EXPECT_EQ(titles(), Titles{"Leaving"});

    LoadingScreen::HideImmediate();
    Step();
    EXPECT_EQ(titles(), Titles{});
    // With nothing to hide the task has already ended, so awaiting it can't hang.
    EXPECT_TRUE(LoadingScreen::Hide().isReady());
}

TEST_F(LoadingScreenTest, KeepsKeysFromWhatLiesBeneathAndGoesWithItsDialog) {
    const auto isShown = [] { return LoadingScreen::Shown() != nullptr; };
    AlertDialog::Display("News", "It may take a while.");
    auto* dialog = SceneBindings::Instance()->findChild<AlertDialog*>();
    ASSERT_TRUE(dialog);
    {
        // Without a dialog there is no way out: Back is swallowed, and even ten seconds bring no
        // leave button.
        const ShownLoadingScreen paying;
        PressBack();
        Step(10);
        EXPECT_TRUE(isShown());
        EXPECT_FALSE(IsOnScreen("leaveButton"));
        EXPECT_FALSE(dialog->IsClosed());
    }
    // Tied to the dialog, Back takes both away at once.
    const ShownLoadingScreen fetching(*dialog);
    EXPECT_TRUE(isShown());
    PressBack();
    EXPECT_FALSE(isShown());
    EXPECT_EQ(TopDialog(), "");

    AlertDialog::Display("News", "It may take longer still.");
    Step();
    const ShownLoadingScreen fetchingAgain(*SceneBindings::Instance()->findChild<AlertDialog*>());
    Step(5);
    Tap("leaveButton");
    EXPECT_FALSE(isShown());
    EXPECT_EQ(TopDialog(), "");
}
