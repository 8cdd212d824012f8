/*
 * Lets the random player loose in three tests: a walk whose seed and length come from the
 * environment, a short walk that must meet lessons, and a series of breakages that must each be
 * complained of. What the first one prints about screens, lessons and controls is a report; it
 * fails on an exception or on fewer than five screens. That test also serves as the second
 * device's run.
 */
#include "play/monkey/monkey.h"

#include <iostream>

#include "commands/economy/purchase_commands.h"
#include "commands/pipeline/player_command.h"
#include "core/main_game.h"
#include "play/game_test.h"
#include "play/monkey/second_device.h"
#include "player/player.h"
#include "runtime/application.h"
#include "schema/player/player.pb.h"
#include "ui/items/gameplay_pause.h"
#include "ui/screen_guards.h"

namespace Zedoza::Game {

namespace {

using MonkeyTest = GameTest;

// A variable that is set but isn't a number gives 0, not the default, since Qt answers 0 for what
// it can't read.
int Asked(const char* variable, int otherwise) {
    return qEnvironmentVariableIsSet(variable) ? qEnvironmentVariableIntValue(variable) : otherwise;
}

}

// tests/play/monkey/run asks for other seeds and more steps.
TEST_F(MonkeyTest, BreaksNothing) {
    // Must come first: the second device's process runs this very test and would otherwise start a
    // walk of its own.
    if (SecondDevice::IsThis()) return SecondDevice::Join(*this);
    Monkey monkey(*this, *this, Asked("MONKEY_SEED", 1));
    EXPECT_NO_THROW(monkey.Play(Asked("MONKEY_STEPS", 100)));

    for (const std::string& screen : ListPlayersScreens())
        std::cout << (monkey.Reached().contains(screen) ? "Reached " : "Missed ") << screen << "\n";
    for (const std::string& lesson : monkey.Lessons()) std::cout << "Met " << lesson << "\n";
    for (const std::string& control : monkey.VainControls()) std::cout << "Vain " << control << "\n";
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
    {
        const ShownLoadingScreen stuck({}, {}, [] {});
        expectComplaint("The loading screen can't be left");
    }
    {
        const ShownLoadingScreen forgotten;
        expectComplaint("The loading screen waits for nothing");
    }

    // One loss gives two complaints, since a throw ends the call at the first. The census has by
    // then taken over the emptied board as what it knows, so the second call gets past it.
    ActivePlayer().ClearPlacedTowers();
    Game().Restart();
    expectComplaint("A tower is lost");
    expectComplaint("The start hasn't brought back what the player had");

    PlayerCommand::Enqueue(ApplyTrustedPromotionCodeCommand::Create("MOTHS", {}, false));
    ActivePlayer().Record().clear_applied_promotion_codes();
    Game().Restart();
    expectComplaint("A payment is lost");

    ActivePlayer().Record().set_waves_completed_all_time(0);
    ActivePlayer().ProgressWaves(1);  // on another board
    expectComplaint("A tower is lost");
    expectComplaint("What was open has shut");

    // Announced beforehand, so that the complaint is about the panic and not about its error line.
    ExpectError("The lanterns are out");
    Application::Panic("Trouble", "The lanterns are out");
    expectComplaint("The game has panicked");
}

}
