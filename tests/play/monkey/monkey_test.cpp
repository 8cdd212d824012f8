#include "play/monkey/monkey.h"

#include <iostream>

#include "core/main_game.h"
#include "play/game_test.h"
#include "player/player.h"
#include "runtime/application.h"
#include "ui/items/gameplay_pause.h"

namespace Zedoza::Game {

namespace {

using MonkeyTest = GameTest;

int Asked(const char* variable, int otherwise) {
    return qEnvironmentVariableIsSet(variable) ? qEnvironmentVariableIntValue(variable) : otherwise;
}

}

// tests/play/monkey/run asks for other seeds and more steps.
TEST_F(MonkeyTest, BreaksNothing) {
    Monkey monkey(*this, *this, Asked("MONKEY_SEED", 1));
    EXPECT_NO_THROW(monkey.Play(Asked("MONKEY_STEPS", 100)));

    for (const std::string& screen : ListPlayersScreens())
        std::cout << (monkey.Reached().contains(screen) ? "Reached " : "Missed ") << screen << "\n";
    for (const std::string& lesson : monkey.Lessons()) std::cout << "Met " << lesson << "\n";
    EXPECT_GE(monkey.Reached().size(), 5u) << "it must get about";
}

TEST_F(MonkeyTest, GetsThroughLessonsOnASlowLine) {
    Monkey monkey(*this, *this, 2);
    EXPECT_NO_THROW(monkey.Play(25));
    EXPECT_FALSE(monkey.Lessons().empty());
}

TEST_F(MonkeyTest, NoticesWhatIsBroken) {
    Monkey monkey(*this, *this, 1);
    monkey.Play(0);
    const auto expectComplaint = [&](std::string_view words) {
        try {
            monkey.Play(0);
            ADD_FAILURE() << "It didn't say: " << words;
        } catch (const std::runtime_error& error) {
            const std::string_view said = error.what();
            EXPECT_TRUE(said.starts_with(words) && said.find("Seed 1") != said.npos) << said;
        }
    };

    Logger("Test").Error("Failed to post to signed url");
    expectComplaint("Unexpected error");  // since no fault explains it

    {
        const GameplayPause forgotten;
        expectComplaint("No way leads");
    }

    ActivePlayer().ClearPlacedTowers();
    Game().Restart();
    expectComplaint("A tower is lost");

    ExpectError("The lanterns are out");
    Application::Panic("Trouble", "The lanterns are out");
    expectComplaint("The game has panicked");
}

}
