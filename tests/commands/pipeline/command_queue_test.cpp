/*
 * Checks the order in which the command queue saves, informs listeners and answers senders. Saves,
 * panics and answers are noted in one list of steps, joined by events in some tests, and the list
 * is compared as a whole. Enqueue handles commands right away, except that a long chain is carried
 * over to later frames.
 */
#include "commands/pipeline/command_queue.h"

#include <gtest/gtest.h>

#include "commands/battle/tower_commands.h"
#include "commands/battle/upgrade_commands.h"
#include "commands/pipeline/simulation_manager.h"
#include "commands/session/experiment_commands.h"
#include "commands/session/flag_commands.h"
#include "player/model_events.h"
#include "player/sample_content.h"
#include "runtime/application.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/view_event_bus.h"
#include "schema/commands/player_command.pb.h"
#include "schema/player/player.pb.h"

using namespace Zedoza::Game;

namespace {

// Writes down what happens around the commands of the sample game's player.
struct CommandQueueTest : testing::Test {
    CommandQueueTest() {
        queue->SetPlayer(game.player);
        ServiceLocator::ViewEvents = std::make_shared<ViewEventBus>();
    }

    const Zedoza::Subscription panics =
        Application::OnPanic.Subscribe([this](const std::string& header, const std::string& message) {
            steps.push_back("panic: " + header + ", " + message);
        });

    // Notes when the answer comes.
    QCoro::Task<> Send(PlayerCommand command, std::string name) {
        // Command and name are held by value, since the coroutine may still wait here when the
        // caller's temporaries are gone.
        const PlayerCommandResult result = co_await queue->Enqueue(std::move(command));
        steps.push_back(name + (result->successful() ? " done" : " failed"));
    }

    SampleGame game;
    std::vector<std::string> steps;
    std::shared_ptr<CommandQueue> queue = std::make_shared<CommandQueue>(
        [this](bool isForced) { steps.push_back(isForced ? "saved at once" : "saved if due"); });
};

}

TEST_F(CommandQueueTest, SavesThenTellsThenAnswers) {
    const auto onBuy = BuyTowerModelEvent::Subscribe(*game.player, [this](const auto&) {
        steps.push_back("heard of it");
        Send(MoveTowerCommand::Create("7_0", 0, false), "move");
    });
    const auto onMove = MoveTowerModelEvent::Subscribe(
        *game.player, [this](const auto&) { steps.push_back("heard of move"); });
    // BuyTower is announced after Enqueue has worked through it and what it set off. MoveTower,
    // enqueued during a batch, is announced before it runs.
    const auto onEnqueued = ServiceLocator::ViewEvents->OnAnyEvent.Subscribe(
        [this](const schema::ViewEvent& event) { steps.push_back(event.command_enqueued().command_name()); });

    Send(BuyTowerCommand::Create(), "buy");

    // A command that answers another one waits for the next batch, and its sender for its answer.
    EXPECT_EQ(steps, (std::vector<std::string>{"saved if due", "heard of it", "MoveTower", "saved if due",
                                               "heard of move", "move done", "BuyTower", "buy done"}));
}

TEST_F(CommandQueueTest, SavesUrgentCommandsAtOnce) {
    Send(SetExperimentOverridesCommand::Create({{"bonus", 2}}), "overrides");
    // The forced save comes ahead of the ordinary one, not in its place, and the sender hears back
    // after both.
    EXPECT_EQ(steps, (std::vector<std::string>{"saved at once", "saved if due", "overrides done"}));
    EXPECT_EQ(game.player->Record().experiment_overrides().at("bonus"), 2);
}

TEST_F(CommandQueueTest, LeavesAnEndlessChainToTheNextFrames) {
    int processed = 0;
    // The handler adds 29 commands to the first. One go handles the first and ten more, so the
    // flag reads 11, then 22, and 30 after the remaining eight.
    const auto onProcessed = CommandProcessedModelEvent::Subscribe(*game.player, [&](const auto&) {
        if (++processed < 30) queue->Enqueue(SetFlagCommand::CreateIncrement(*game.player, "rounds", 1));
    });

    queue->Enqueue(SetFlagCommand::Create("rounds", 1));
    EXPECT_EQ(game.player->GetFlag("rounds"), 11);
    Zedoza::AdvanceFrame();
    EXPECT_EQ(game.player->GetFlag("rounds"), 22);
    Zedoza::AdvanceFrame();
    EXPECT_EQ(game.player->GetFlag("rounds"), 30);
}

// Upgrade and flag wait together behind the first buy. When the upgrade fails, the flag command
// fails without running, and no second save follows. The first buy still counts as done, as it was
// saved before, while a later one fails and adds no tower.
TEST_F(CommandQueueTest, StopsForGoodAfterAFailure) {
    const auto onBuy = BuyTowerModelEvent::Subscribe(*game.player, [this](const auto&) {
        Send(UpgradeClassCommand::Create(schema::Normal), "upgrade");
        Send(SetFlagCommand::Create("late", 1), "flag");
    });

    Send(BuyTowerCommand::Create(), "buy");
    Send(BuyTowerCommand::Create(), "another buy");

    EXPECT_EQ(steps,
              (std::vector<std::string>{"saved if due", "panic: Command Failed, Not enough scrolls",
                                        "upgrade failed", "flag failed", "buy done", "another buy failed"}));
    EXPECT_EQ(game.player->GetFlag("late"), 0);
    EXPECT_EQ(game.player->Record().tower_states_size(), 1);
}
