/*
 * Plays the authored content with a scripted newcomer until ten waves are won or the step limit is
 * reached. One test plays the same seed twice and compares the resulting saves and step counts;
 * the other plays five seeds and sets bounds on how long the ten waves take.
 */
#include <google/protobuf/util/message_differencer.h>
#include <gtest/gtest.h>

#include "battle/finger_in_rules.h"
#include "battle/simulation/battle_game.h"
#include "content/game_content.h"
#include "runtime/logging/log_recorder.h"
#include "schema/content/stage.pb.h"
#include "schema/content/tower.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

namespace {

struct Outcome {
    schema::Player player;
    int steps;
    bool wonFourWavesAtOnce;  // without losing one
};

Outcome PlayTenWaves(const GameContent& content, int seed) {
    BattleGame game;
    game.player = Player::Create(game.Now(), 7);
    game.player->Record().set_global_rng_seed(seed);
    // The pointer is built over an empty owner and so frees nothing; the content has to outlive
    // the game.
    game.player->Init({std::shared_ptr<void>(), &content.templates}, game.Now());
    game.player->AssertAllResourceInitialValues();
    game.Start();

    FingerInRules finger(game);
    Newcomer newcomer(finger);
    const schema::Player& record = game.player->Record();
    // That makes 108000 steps. The limit covers both calls below together and ends a run in which
    // the newcomer gets stuck.
    constexpr int halfAnHour = 30 * 60 * 60;  // steps
    const auto playUntilWon = [&](int waves) {
        while (record.waves_completed_all_time() < waves && game.view.steps < halfAnHour) newcomer.Act();
    };
    playUntilWon(4);
    // Read before play goes on, because a loss after the fourth win must not count here.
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
    // The string has to be attached before Compare, which fills it.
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
        // 3600 steps make a minute, so the run must take more than 28800 steps and fewer than
        // 57600. One that stops at the step limit comes to 30 minutes and fails.
        const double minutes = outcome.steps / 3600.0;
        EXPECT_GT(minutes, 8);
        EXPECT_LT(minutes, 16);
        EXPECT_EQ(outcome.player.active_towers_size(), schema::TowerClassCount);
    }
}

}
