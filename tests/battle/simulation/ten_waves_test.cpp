#include <google/protobuf/util/message_differencer.h>
#include <gtest/gtest.h>

#include "battle/simulation/battle_game.h"
#include "commands/battle/tower_commands.h"
#include "content/game_content.h"
#include "runtime/log_recorder.h"
#include "schema/player.pb.h"
#include "schema/stage.pb.h"
#include "schema/tower.pb.h"

namespace Zedoza::Game {

namespace {

constexpr float SecondsBetweenActions = 3;

// Plays with one finger, as somebody does who sees the game for the first time.
class Newcomer {
public:
    explicit Newcomer(BattleGame& game) : game_(game) {}

    void Act() {
        if (game_.State().waveState == WaveState::PendingPlayerInput)
            game_.loop.SendEvent(GameEvents::PlayerInputReceived{});
        if (!Place() && !Merge() && !Exchange() && !Buy()) Sell();
        game_.Run(SecondsBetweenActions);
    }

private:
    bool Place() {
        const TowerInfo* best = FindBestInWaiting();
        const auto& placements = game_.player->Record().tower_placement_states();
        for (int i = 0; i < placements.size(); ++i)
            if (best && placements[i].placed_tower_id().empty())
                return Carry(*best, game_.State().ActivePlayerInfo().towerPlacementInfos[i].position);
        return false;
    }

    bool Merge() {
        const auto& towers = game_.State().activeTowerInfos;
        for (const auto& stays : towers)
            for (const auto& leaves : towers)
                if (IsWaiting(*leaves) &&
                    MergeTowersCommand::CanMerge(*game_.player, stays->towerId, leaves->towerId))
                    return Carry(*leaves, stays->boardPosition);
        return false;
    }

    bool Exchange() {
        const TowerInfo* best = FindBestInWaiting();
        for (const auto& tower : game_.State().activeTowerInfos)
            if (best && !IsWaiting(*tower) && Worth(*tower) < Worth(*best))
                return Carry(*best, tower->boardPosition);
        return false;
    }

    bool Buy() {
        const bool canBuy = BuyTowerCommand::CanBuy(*game_.player);
        if (canBuy) PlayerCommand::Enqueue(BuyTowerCommand::Create());
        return canBuy;
    }

    void Sell() {
        if (!game_.player->IsMergeBoardFull()) return;
        const auto& towers = game_.State().activeTowerInfos;
        const auto weakest = std::ranges::min_element(towers, {}, [](const auto& tower) {
            return IsWaiting(*tower) ? tower->State()->merge_level() : std::numeric_limits<int>::max();
        });
        const auto& buyButton = game_.State().ActivePlayerInfo().stage->buy_button_position();
        Carry(**weakest, {buyButton[0], buyButton[1]});
    }

    static bool IsWaiting(const TowerInfo& tower) { return tower.State()->mb_cell_index() != -1; }

    // Whoever aims only at flyers is of no use before they come.
    int Worth(const TowerInfo& tower) const {
        const bool isForFlyers = tower.Component()->target_type() == schema::Air;
        return isForFlyers && game_.player->CurWaveNumber() < 5 ? 0 : tower.State()->merge_level();
    }

    const TowerInfo* FindBestInWaiting() const {
        const TowerInfo* best = nullptr;
        for (const auto& tower : game_.State().activeTowerInfos)
            if (IsWaiting(*tower) && Worth(*tower) > (best ? Worth(*best) : 0)) best = tower.get();
        return best;
    }

    bool Carry(const TowerInfo& tower, Vector2 to) {
        const Vector2 from = tower.boardPosition;
        game_.Drag(from, {from + (to - from) * 0.01f, from + (to - from) * 0.5f, to});
        return true;
    }

    BattleGame& game_;
};

struct Outcome {
    schema::Player player;
    int steps;
    bool wonFourWavesAtOnce;  // without losing one
};

Outcome PlayTenWaves(const GameContent& content, int seed) {
    BattleGame game;
    game.player = Player::Create(game.Now(), 7);
    game.player->Record().set_global_rng_seed(seed);
    game.player->Init({std::shared_ptr<void>(), &content.templates}, game.Now());
    game.player->AssertAllResourceInitialValues();
    game.Start();

    Newcomer newcomer(game);
    const schema::Player& record = game.player->Record();
    constexpr int halfAnHour = 30 * 60 * 60;  // steps
    const auto playUntilWon = [&](int waves) {
        while (record.waves_completed_all_time() < waves && game.view.steps < halfAnHour) newcomer.Act();
    };
    playUntilWon(4);
    const bool wonFourWavesAtOnce = record.win_streak() == 4;
    playUntilWon(10);
    return {record, game.view.steps, wonFourWavesAtOnce};
}

}

// The authored game, at 60 steps a second.
TEST(Battle, TenWavesEndTheSameForTheSameSaveAndFrames) {
    const GameContent content;
    const LogRecorder log;
    const Outcome first = PlayTenWaves(content, 1);
    const Outcome second = PlayTenWaves(content, 1);

    EXPECT_GE(first.player.waves_completed_all_time(), 10);
    EXPECT_EQ(first.steps, second.steps);
    google::protobuf::util::MessageDifferencer differencer;
    std::string differences;
    differencer.ReportDifferencesToString(&differences);
    EXPECT_TRUE(differencer.Compare(first.player, second.player)) << differences;
    for (const auto& line : log.lines) EXPECT_LT(line.level, LogLevel::Error) << line.message;
}

TEST(Battle, ANewcomerLearnsInPeaceAndGetsPastTheTenthWave) {
    const GameContent content;
    for (const int seed : {1, 2, 3, 4, 5}) {
        SCOPED_TRACE(seed);
        const Outcome outcome = PlayTenWaves(content, seed);
        EXPECT_TRUE(outcome.wonFourWavesAtOnce);
        const double minutes = outcome.steps / 3600.0;
        EXPECT_GT(minutes, 8);
        EXPECT_LT(minutes, 16);
        EXPECT_EQ(outcome.player.active_towers_size(), schema::TowerClassCount);
    }
}

}
