#include <google/protobuf/util/message_differencer.h>
#include <gtest/gtest.h>

#include "battle/simulation/battle_game.h"
#include "commands/battle/tower_commands.h"
#include "content/game_content.h"
#include "runtime/log_recorder.h"
#include "schema/player.pb.h"

namespace Zedoza::Game {

namespace {

// Plays with one finger, as a person would: buys towers, merges equal ones and puts others beside the path.
class HeadlessPlayer {
public:
    explicit HeadlessPlayer(BattleGame& game) : game_(game) {}

    void Act() {
        if (game_.State().waveState == WaveState::PendingPlayerInput)
            game_.loop.SendEvent(GameEvents::PlayerInputReceived{});
        if (Merge() || Place()) return;
        if (BuyTowerCommand::CanBuy(*game_.player)) PlayerCommand::Enqueue(BuyTowerCommand::Create());
        game_.Run(0.5f);
    }

private:
    bool Merge() {
        const auto& towers = game_.State().activeTowerInfos;
        for (const auto& stays : towers)
            for (const auto& leaves : towers)
                if (leaves->State()->mb_cell_index() != -1 && leaves->undraggableDur <= 0 &&
                    MergeTowersCommand::CanMerge(*game_.player, stays->towerId, leaves->towerId)) {
                    Carry(*leaves, stays->boardPosition);
                    return true;
                }
        return false;
    }

    bool Place() {
        const auto& placements = game_.player->Record().tower_placement_states();
        for (const auto& tower : game_.State().activeTowerInfos)
            for (int i = 0; i < placements.size(); ++i)
                if (placements[i].placed_tower_id().empty() && tower->undraggableDur <= 0 &&
                    tower->State()->mb_cell_index() != -1) {
                    Carry(*tower, game_.State().ActivePlayerInfo().towerPlacementInfos[i].position);
                    return true;
                }
        return false;
    }

    void Carry(const TowerInfo& tower, Vector2 to) {
        const Vector2 from = tower.boardPosition;
        game_.Drag(from, {from + (to - from) * 0.01f, from + (to - from) * 0.5f, to});
    }

    BattleGame& game_;
};

struct Outcome {
    schema::Player player;
    int steps;
    std::int32_t wavesWon;
};

Outcome PlayTenWaves(const GameContent& content) {
    BattleGame game;
    game.player = Player::Create(game.Now(), 7);
    game.player->Record().set_global_rng_seed(1);
    game.player->Init({std::shared_ptr<void>(), &content.templates}, game.Now());
    game.player->AssertAllResourceInitialValues();
    game.Start();

    HeadlessPlayer player(game);
    constexpr int halfAnHour = 30 * 60 * 60;  // steps
    while (game.player->Record().waves_completed_all_time() < 10 && game.view.steps < halfAnHour)
        player.Act();
    return {game.player->Record(), game.view.steps, game.player->Record().waves_completed_all_time()};
}

}

// The authored game, at 60 steps a second.
TEST(Battle, TenWavesEndTheSameForTheSameSaveAndFrames) {
    const GameContent content;
    const LogRecorder log;
    const Outcome first = PlayTenWaves(content);
    const Outcome second = PlayTenWaves(content);

    EXPECT_GE(first.wavesWon, 10);
    EXPECT_EQ(first.steps, second.steps);
    google::protobuf::util::MessageDifferencer differencer;
    std::string differences;
    differencer.ReportDifferencesToString(&differences);
    EXPECT_TRUE(differencer.Compare(first.player, second.player)) << differences;
    for (const auto& line : log.lines) EXPECT_LT(line.level, LogLevel::Error) << line.message;
}

}
