/*
 * Checks that a resource text follows the amount of the player in GameState and writes it in a
 * readable form. Each test sets that global player first and clears it at the end, after the text
 * is gone.
 */
#include "ui/widgets/resource_text.h"

#include <QVariant>
#include <gtest/gtest.h>

#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "player/model_events.h"
#include "player/sample_content.h"
#include "runtime/game_state.h"

using namespace Zedoza::Game;

TEST(ResourceText, FollowsThePlayersAmount) {
    const SampleGame game;
    GameState::Player = game.player;
    {
        // The inner block destroys the text before the global player is cleared.
        ResourceText text;
        text.setProperty("resourceEtid", KnownETs::PremiumCurrency);
        std::vector<QString> shown;
        QObject::connect(&text, &ResourceText::changed, [&] { shown.push_back(text.Text()); });

        game.player->SetResourceValue(KnownETs::PremiumCurrency, 1000, game.Now(), GrantContextType::Admin);
        // The player's events are only collected until someone takes them, so the test delivers
        // them by hand. One change must reach the text, with the new amount.
        for (const auto& event : game.player->Events().TakeRaised()) game.player->Events().Deliver(event);

        EXPECT_EQ(shown, std::vector<QString>{"1,000"});
    }
    GameState::Player = nullptr;
}

TEST(ResourceText, ShortensWhatOutgrowsWholeNumbers) {
    const SampleGame game;
    GameState::Player = game.player;
    {
        ResourceText text;
        text.setProperty("resourceEtid", KnownETs::Coins);
        // No events are delivered this time, as Text() is asked directly.
        game.player->GrantBigResource(KnownETs::Coins, 1.25e6 - 100, game.Now(), GrantContextType::Admin);

        EXPECT_EQ(text.Text(), "1.25M");
    }
    GameState::Player = nullptr;
}
