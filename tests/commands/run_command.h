#pragma once

#include <gtest/gtest.h>

#include "commands/pipeline/command_table.h"
#include "commands/pipeline/player_command.h"
#include "player/model_events.h"
#include "player/record_values.h"
#include "player/sample_content.h"
#include "schema/commands/player_command.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

// Executes a command of the sample game's player, without the pipeline around it.
inline PlayerCommandResult Execute(SampleGame& game, const PlayerCommand& command) {
    game.player->CommandTime = game.Now();
    return GetCommandType(command.Envelope()).execute(command.Envelope(), {*game.player, game.Now()});
}

// How many events of the type were raised since the last look.
inline int TakeRaised(Player& player, schema::ModelEvent::ModelEventTypeCase type) {
    int count = 0;
    for (const schema::ModelEvent& event : player.Events().TakeRaised())
        count += event.ModelEventType_case() == type;
    return count;
}

}
