/*
 * Plays the prompts that ask for a rating and for push notifications, and checks both the answer
 * they return and what reaches the store or the address opener. Each prompt is a coroutine that
 * ends only when its dialog is answered, so AnswerOf acts as the player while it is pending.
 */
#include "platform/addresses/desktop_address_opener.h"
#include "platform/review/desktop_store_review.h"
#include "play/game_test.h"
#include "prompts/opt_in/push_notification_prompt_dialog.h"
#include "prompts/opt_in/rate_app_manager.h"
#include "runtime/service_locator.h"

namespace Zedoza::Game {

struct OptInTest : GameTest {
    // Opens the prompt, does that, and waits for the answer.
    template <class Answer>
    Answer AnswerOf(QCoro::Task<Answer> prompt, const std::function<void()>& play) {
        // QCoro tasks start at once, so the prompt is already running when it comes in. The step
        // lets its dialog appear before play touches it.
        Step(0.3);
        play();
        WaitUntil([&] { return prompt.isReady(); });
        Step(0.1);
        // The task is finished by now, so this only fetches its answer. It is moved because tasks
        // cannot be copied.
        return Await(std::move(prompt));
    }
    RateAppResult Rate(const std::function<void()>& play) {
        return AnswerOf(ServiceLocator::RateApp->PromptForRating(), play);
    }
};

TEST_F(OptInTest, OnlyFiveStarsLeadToTheStoreAndEndTheAsking) {
    const auto& store = DesktopForm<DesktopStoreReview>();
    const auto& opened = DesktopForm<DesktopAddressOpener>().Opened;
    Open();
    EXPECT_EQ(Rate([&] { PressBack(); }), RateAppResult::SoftSkip);

    const auto giveThree = [&] {
        Picture("Rating");
        // Rows count from zero, so this gives three stars and the next tap five. The first choice
        // stands: feedback opens a mail and the store is not launched.
        Tap(Row("stars", 2));
        Tap(Row("stars", 4));
        Picture("RatingFeedback");
        Tap("feedbackButton");
    };
    EXPECT_EQ(Rate(giveThree), RateAppResult::SoftSkip);
    WaitUntil([&] { return !opened.empty(); });
    EXPECT_TRUE(opened[0].starts_with("mailto:"));
    EXPECT_EQ(store.Launches, 0);

    const auto giveFive = [&] { Tap(Row("stars", 4)); };
    EXPECT_EQ(Rate(giveFive), RateAppResult::SoftAccept);
    EXPECT_EQ(store.Launches, 1);
    // After five stars no dialog comes, so there is nothing to play.
    EXPECT_EQ(Rate([] {}), RateAppResult::DidNotPrompt);

    // A new version from the remote configuration lets the question be asked again after a
    // restart.
    SetBackend({.remoteConfig = R"({"rate_app_version": {"intVal": 4}})"});
    Restart();
    DesktopForm<DesktopStoreReview>().IsReachable = false;
    ExpectError("Android Review Flow failed, error=ErrorRequestingFlow");
    // The player's answer counts as accepted even if the store cannot be reached, but the number
    // of launches stays at one.
    EXPECT_EQ(Rate(giveFive), RateAppResult::SoftAccept);
    EXPECT_EQ(store.Launches, 1);
}

TEST_F(OptInTest, ThePushPromptAnswersWhatTheDeviceAllows) {
    Open();
    EXPECT_FALSE(AnswerOf(PushNotificationPromptDialog::Display(), [&] { PressBack(); }));
    EXPECT_TRUE(AnswerOf(PushNotificationPromptDialog::Display(), [&] {
        Picture("PushPrompt");
        Tap("okButton");
    }));
}

}
