/*
 * Covers messages of the day from the raw JSON to the pages of the dialog. Parse lays changes over
 * a small valid message, MOTDManager decides which messages are relevant, and MOTDDialog shows
 * them and pays their gifts. The tests follow what is remembered between openings and starts, such
 * as claimed gifts and messages already seen, and they pin down which messages are refused and
 * when the accepted ones expire.
 */
#include <nlohmann/json.hpp>

#include "platform/addresses/desktop_address_opener.h"
#include "progression/villager_test.h"
#include "prompts/motd_dialog.h"
#include "prompts/village_greeting.h"
#include "services/discovery/motd_manager.h"

namespace Zedoza::Game {

struct MessageTest : VillagerTest {
    // One that went live a second ago, unless the changes say otherwise.
    std::optional<MOTD> Parse(std::string_view changes) {
        Json message = {
            {"Id", ++lastId}, {"LiveDate", GameTime::Now().UnixSeconds() - 1}, {"Template", "Body"}};
        // Only the keys named in the changes differ from the valid message. A message that is
        // refused comes back as an empty optional.
        message.update(ParseJson(changes));
        return MOTD::Parse(message);
    }
    void TurnPage() {
        Tap("forwardButton");
        // Gives the page time to turn before the next tap.
        Step(0.6);
    }

    int lastId = 100;
};

TEST_F(MessageTest, AGiftWaitsAtEachStartUntilItIsClaimedOnce) {
    Open();
    VillageGreeting::IsSilent = false;
    EnterVillage();
    WaitForDialog("MOTDDialog");
    EXPECT_TRUE(Shows("Welcome to the hollow"));
    Picture("MessageWithGift");
    TurnPage();
    // The picture loads on its own time, so the dialog is photographed only once it is there.
    WaitUntil([&] { return Find("messagePicture")->property("isLoaded").toBool(); });
    Picture("MessageWithPicture");
    PressBack();
    EXPECT_FALSE(MOTDDialog::ShouldDisplay()) << "once a start";

    // Closing the dialog did not claim the gift, so the next start offers it again.
    Restart();
    EnterVillage();
    WaitFor("actionButton");
    Step(0.3);
    // Two taps in a row must count as one claim. The balance after the restart shows it, 25 gems
    // and not 50.
    Tap("actionButton");
    Tap("actionButton");
    WaitFor("rewardCheckMark");
    EXPECT_FALSE(IsOnScreen("actionButton"));

    Restart();
    EXPECT_EQ(Gems(), 25);
    EXPECT_FALSE(MOTDDialog::ShouldDisplay());
}

TEST_F(MessageTest, APictureLeavesRoomForTheGiftBelow) {
    Open();
    MOTDManager& manager = *ServiceLocator::MOTDs;
    // The messages are copied before Init empties the manager, as three of them are needed again
    // below.
    const std::vector<MOTD> motds = manager.GetRelevantMOTDs();
    MOTD both = motds.at(0);
    both.Template = MOTDTemplateType::ImageRewardedBody;
    both.ImageUrl = motds.at(1).ImageUrl;
    manager.Init("");
    manager.AddMOTD(both);
    manager.AddMOTD(motds.at(2));  // another page, whose arrows take room as well
    MOTDDialog::Display();
    WaitUntil([&] { return Find("messagePicture")->property("isLoaded").toBool(); });
    // Climbs from the picture to the scrolling view around it, and relies on one of its ancestors
    // being a Flickable.
    const QQuickItem* view = Find("messagePicture");
    while (!view->inherits("QQuickFlickable")) view = view->parentItem();
    // The view can be dragged only when its content is taller than itself, so this proves that
    // picture, gift and arrows fit together.
    EXPECT_FALSE(view->property("interactive").toBool()) << "nothing lies below the fold";
    Picture("MessageWithPictureAndGift");
}

TEST_F(MessageTest, OneOfLiveOperationsComesLastAndLivesAsLongAsItsInstance) {
    SetBackend(
        {.liveOps = R"([{"UniqueId": 42, "StartsOn": 1767000000, "EndsOn": 1767229200, "TemplateName": "News",
        "Configuration": {"Effects": [{"EffectType": "MOTD", "MOTD": {"Template": "Body", "AlwaysLive": true}}]}}])"});
    Open();
    // The id is 300,000,000 plus the 42 of the instance, which keeps it apart from the ids of
    // ordinary messages.
    EXPECT_EQ(ServiceLocator::MOTDs->GetRelevantMOTDs().back().Id, 300'000'042);
    // The instance ends within these two hours, and its message goes with it although it is marked
    // as always live.
    PassTime(std::chrono::hours(2));
    EXPECT_LT(ServiceLocator::MOTDs->GetRelevantMOTDs().back().Id, 300'000'000);
}

TEST_F(MessageTest, SixShowAtMostAndTheSeventhNextTimeAndOnlySafeAddressesOpen) {
    Open();
    MOTDManager& manager = *ServiceLocator::MOTDs;
    // Empties the manager, so that only the seven messages added below count.
    manager.Init("");
    const auto add = [&](std::string_view changes) {
        MOTD motd = Parse(changes).value();
        // Keeps the dates out of this test, whatever Parse has made of them.
        motd.AlwaysLive = true;
        manager.AddMOTD(motd);
    };
    add(R"({"ActionType": "URL", "ActionUrl": "file:///etc/passwd"})");
    add(R"({"ActionType": "URL", "ActionUrl": "https://example.org/news"})");
    for (int i = 0; i < 5; ++i)
        add(R"({"RewardOnOpen": true, "Grants": [{"entity_template_id": "e_premium_currency", "amount": 10}]})");

    // The first opening holds the two links and four of the five gifts, so 40 gems are paid at
    // once without turning to their pages. The second begins with the gift left over, which makes
    // 50, and fills up with messages seen before.
    for (int opening = 0; opening < 2; ++opening) {
        MOTDDialog::Display();
        Step(0.3);
        EXPECT_EQ(Gems(), opening == 0 ? 40 : 50);
        if (opening > 0) TurnPage();  // the seventh comes first
        Tap("actionButton");
        TurnPage();
        Tap("actionButton");
        PressBack();
        Step();
    }
    EXPECT_EQ(ActivePlayer().Record().seen_motds_size(), 7);
    // The web address opened once in each round, the local file in neither.
    EXPECT_EQ(DesktopForm<DesktopAddressOpener>().Opened,
              std::vector<std::string>(2, "https://example.org/news"));
}

TEST_F(MessageTest, WhatCannotBeShownOrClaimedIsRefusedAndTheRestLivesForItsTime) {
    Open();
    // Each entry breaks one rule and names the error it must cause. The last one is a valid grant,
    // but a plain body has no button to claim it and does not pay on opening either, so it is
    // refused too.
    for (const auto& [changes, error] : {
             std::pair{R"({"LiveDate": "today"})", "missing live date"},
             {R"({"Id": -1})", "missing id"},
             {R"({"JsonPayload": "[]"})", "payload was messed up"},
             {R"({"JsonPayload": "{}"})", "was missing a template"},
             {R"({"Template": "body"})", "Unknown template type body"},
             {R"({"ActionType": "None"})", "Unknown action type None"},
             {R"({"ActionType": "URL"})", "no url was present"},
             {R"({"Template": "Image"})", "no image url was present"},
             {R"({"Template": "RewardedBody"})", "no grants were present"},
             {R"({"Grants": [{"entity_template_id": 49774, "amount": 1}]})", "ETID not set"},
             {R"({"Grants": [{"entity_template_id": "e_mirefen", "amount": 1}]})",
              "Failed to find a resource"},
             {R"({"Grants": [{"entity_template_id": "e_coins", "amount": -5}]})",
              "Amount was missing or zero"},
             {R"({"Grants": [{"entity_template_id": "e_coins", "amount": 5}]})", "no way to claim it"},
         }) {
        ExpectError(error);
        EXPECT_FALSE(Parse(changes)) << changes;
    }

    struct Case {
        const char* changes;
        bool isExpired;
    };
    // Without a duration a message from long ago has run out, while a duration of 0 means that it
    // does not. An expiry date counts even beside a duration of 0. The two huge values must not
    // overflow into a moment in the past.
    for (const Case& c : {Case{R"({"LiveDate": 1})", true}, Case{R"({"LiveDate": 1, "Duration": 0})", false},
                          Case{R"({"LiveDate": 1, "Duration": 2147483647})", false},
                          Case{R"({"ExpiresDate": 5, "Duration": 0})", true},
                          Case{R"({"LiveDate": 1, "ExpiresDate": 9000000000000000000})", false}})
        EXPECT_EQ(Parse(c.changes)->IsExpired(), c.isExpired) << c.changes;
    EXPECT_FALSE(Parse(R"({"LiveDate": 1})")->IsRelevantToPlayer()) << "it is older than the install";
    EXPECT_FALSE(Parse(R"({"LiveDate": 9000000000})")->IsLive());
}

}
