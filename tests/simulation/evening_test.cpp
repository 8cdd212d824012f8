// The authored game's balance, at 60 steps a second. bench/evening.cpp prints what is judged here.
#include "simulation/evening.h"

#include <google/protobuf/util/message_differencer.h>
#include <gtest/gtest.h>

#include "content/game_content.h"
#include "content/templates/known_ets.h"
#include "player/stage_chain.h"
#include "runtime/logging/log_recorder.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game {

namespace {

// Plays whole evenings on the authored content and judges how they went, while a recorder listens
// to what is logged.
struct EveningTest : testing::Test {
    using Style = Evening::Style;

    // Runs after each test, so an error logged anywhere in a played evening fails it even when its
    // own checks hold. Only messages that begin with "Buying " may be errors. ASSERT_LT leaves at
    // the first bad line, so one is reported at most.
    void TearDown() override {
        for (const auto& line : log.lines)
            if (!line.message.starts_with("Buying ")) ASSERT_LT(line.level, LogLevel::Error) << line.message;
    }

    // The braces build the Evening in the caller's variable. That matters because its finger_
    // refers to its own game_, and a moved Evening would leave it pointing at the old one.
    Evening Begin(int seed, Style style) const {
        return {content.templates, Evening::NewSave(content.templates, seed), style};
    }

    // The save with which a steady player first comes to each wave.
    std::map<int, schema::Player> CollectSaves(int lastWave) const {
        // The key is the wave that comes after the bout. A lost wave is met again under the same
        // key, and try_emplace then keeps the earlier save. The wave the evening begins with gets
        // an entry only if it is lost.
        std::map<int, schema::Player> saves;
        Evening evening = Begin(1, Style::Steady);
        evening.PlayThrough(lastWave, [&](const Bout&) {
            saves.try_emplace(evening.ActivePlayer().CurWaveNumber(), evening.Save());
        });
        return saves;
    }

    // Members are built in this order, so the content has loaded before the recorder exists.
    const GameContent content;
    const LogRecorder log;
};

}

TEST_F(EveningTest, TheSameSaveAndFramesEndTheSame) {
    std::vector<Bout> bouts[2];
    schema::Player saves[2];
    for (const int run : {0, 1}) {
        Evening evening = Begin(1, Style::Steady);
        ASSERT_TRUE(evening.PlayThrough(20, [&](const Bout& bout) { bouts[run].push_back(bout); }));
        saves[run] = evening.Save();
    }
    // Bout's defaulted == compares the doubles exactly, so even a difference in rounding between
    // the two runs fails here.
    EXPECT_EQ(bouts[0], bouts[1]);
    google::protobuf::util::MessageDifferencer differencer;
    std::string differences;
    // Has to be set before Compare, which fills the string while it walks the two saves.
    differencer.ReportDifferencesToString(&differences);
    EXPECT_TRUE(differencer.Compare(saves[0], saves[1])) << differences;
}

TEST_F(EveningTest, ABeginnerLearnsInPeaceLosesTheFirstStagesBossOnceAndLaterAFightNowAndThen) {
    constexpr int Beginners = 12;  // fewer differ by more than a change of numbers
    double seconds = 0;            // of the first stage
    int bossesLost = 0, givenUp = 0;
    double fightsLater = 0, lostLater = 0;
    for (int seed = 1; seed <= Beginners; ++seed) {
        SCOPED_TRACE(seed);
        Evening evening = Begin(seed, Style::Beginner);
        EXPECT_TRUE(evening.PlayThrough(10, [&](const Bout& bout) {
            // The first four waves must be won by every beginner; from the fifth on a loss is
            // allowed.
            EXPECT_TRUE(bout.isWon || bout.wave > 4) << bout.wave;
            seconds += bout.seconds;
            bossesLost += bout.isBoss && !bout.isWon;
        }));
        EXPECT_EQ(evening.Save().active_towers_size(), schema::TowerClassCount);
        // The same evening goes on from where wave 10 left it, so only fights after the first
        // stage are counted here.
        givenUp += !evening.PlayThrough(35, [&](const Bout& bout) {
            ++fightsLater;
            lostLater += !bout.isWon;
        });
    }
    EXPECT_LE(givenUp, 1);  // one in sixty does, by mere bad luck
    // Minutes for each beginner, lost fights included: 6120 seconds over twelve of them are 8.5.
    // Between 6.5 and 10.5 passes.
    EXPECT_NEAR(seconds / 60 / Beginners, 8.5, 2);
    // From 3 to 14 lost boss fights among the twelve pass. A beginner who loses the same boss
    // twice counts twice.
    EXPECT_NEAR(static_cast<double>(bossesLost) / Beginners, 0.7, 0.5);
    EXPECT_NEAR(lostLater / fightsLater, 0.1, 0.04);
}

TEST_F(EveningTest, ASteadyPlayerPassesEveryStageAndKeepsWhatOpenedThroughAPrestige) {
    Evening evening = Begin(2, Style::Steady);
    int fights = 0;
    double watched = 0;  // seconds
    ASSERT_TRUE(evening.PlayThrough(80,
                                    [&](const Bout& bout) {
                                        // Only ordinary waves from 12 to 30 are judged for how
                                        // busy they keep the player.
                                        if (bout.wave < 12 || bout.wave > 30 || bout.isBoss) return;
                                        EXPECT_GE(bout.moves, 12) << bout.wave;
                                        watched += bout.longestWatch;
                                        ++fights;
                                    }))
        << "a wall at wave " << evening.ActivePlayer().CurWaveNumber();
    // The mean of the longest pause in each judged fight. Had no fight been judged, 0 / 0 would be
    // NaN, which fails the comparison too.
    EXPECT_LT(watched / fights, 7) << "too long with nothing to do but watch";
    const Player& player = evening.ActivePlayer();
    for (const schema::EntityTemplate* powerUp : player.GetEntityTemplatesByTag(schema::PowerUp))
        EXPECT_TRUE(player.IsUnlocked(powerUp->entity_template_id())) << powerUp->entity_template_id();
    EXPECT_EQ(player.Record().tower_placement_states_size(), player.GetMaxTowerPlacements());
    EXPECT_GT(player.PlayerLevel(), 5);

    evening.Prestige();
    EXPECT_EQ(player.GetTowerClassStars(schema::Normal), 1);
    for (const std::int32_t feature :
         {KnownETs::AdBagFeature, KnownETs::AutoMergeFeature, KnownETs::MapFeature,
          KnownETs::FeaturePlayerLevel, KnownETs::AutoAutoMerge})
        EXPECT_TRUE(player.IsFeatureUnlocked(feature)) << feature;
    // Stricter than the climb above: here a single lost bout fails, even if the player wins the
    // wave later.
    EXPECT_TRUE(evening.PlayThrough(10, [](const Bout& bout) { EXPECT_TRUE(bout.isWon) << bout.wave; }));
    for (const std::int32_t lockedByPrestige : player.GetTowersInClass(schema::AntiAir))
        EXPECT_TRUE(player.IsUnlocked(lockedByPrestige)) << lockedByPrestige;
}

TEST_F(EveningTest, NoStageIsWonWithTheTowersThatWonTheOneBefore) {
    Evening first = Begin(1, Style::Idle);
    EXPECT_FALSE(first.PlayWave().isWon);
    // Points into the stages of the player in first, which therefore has to live as long as the
    // loop below.
    const auto firstStage = first.ActivePlayer().Stages().begin();
    // A stage's start is the number of waves before it. Winning wave firstStage[4].start thus
    // saves the arrival at the fifth stage, the last one tried below.
    const auto saves = CollectSaves(firstStage[4].start);
    for (const StageChain::Stage& stage : std::span(firstStage + 1, 4)) {
        Evening evening(content.templates, saves.at(stage.start + 1), Style::Idle);
        // Idle makes no moves, so the towers stay as the save has them. With a start of 10 the
        // fight begins at wave 11 and goes on until a loss or the stage's end; getting through
        // without a loss leaves isWon true and fails.
        bool isWon = true;
        while (isWon && evening.ActivePlayer().CurWaveNumber() <= stage.end) isWon = evening.PlayWave().isWon;
        EXPECT_FALSE(isWon) << "the stage from wave " << stage.start + 1;
    }
}

// Longer steps round every reload and tick up, so a wave that was won by a hair may be lost.
TEST_F(EveningTest, HyperModeAtItsFastestDecidesWavesAsNormalSpeedDoes) {
    int waves = 0, won = 0, alike = 0;
    for (const auto& [wave, save] : CollectSaves(80)) {
        // Both bouts begin from the same save, so only the speed differs between them.
        const Bout normal = Evening(content.templates, save, Style::Idle).PlayWave();
        Evening hyper(content.templates, save, Style::Idle);
        hyper.SetHyperMode(8);
        const Bout fast = hyper.PlayWave();
        // Who kept every enemy below 60 percent of the path has enough in hand that the coarser
        // steps mustn't cost the wave.
        if (normal.furthest < 0.6f) EXPECT_TRUE(fast.isWon) << wave;
        ++waves;
        won += normal.isWon;
        alike += normal.isWon == fast.isWon;
    }
    EXPECT_LT(won, waves) << "both outcomes must occur";
    // Integer division rounds down: of 79 waves, 71 have to end alike.
    EXPECT_GE(alike, waves * 9 / 10);
}

}
