/*
 * Plays single battle commands against a sample player and checks where he stands afterwards,
 * which events were raised and what was paid. Stand writes a position straight into the player's
 * record, Execute runs the command, and GetStanding reads the record back. Payments are read from
 * the wave update among the raised events, so these have to be taken after the command. Wave
 * indexes start at 0 in each stage, while wave numbers run on across stages and extra waves.
 */
#include "commands/battle/wave_commands.h"

#include "commands/battle/stage_commands.h"
#include "commands/battle/won_wave.h"
#include "commands/run_command.h"
#include "content/templates/known_ets.h"
#include "runtime/logging/stats.h"

using namespace Zedoza::Game;

namespace {

constexpr std::int32_t FirstStage = KnownETs::FirstStageEtid;   // 3 waves; the last is a boss
constexpr std::int32_t LastStage = SampleContent::SecondStage;  // 2 waves; the last is a boss

// Where a player stands.
struct Standing {
    // The wave is an index from 0, and a lastCompleted of -1 means that no wave is completed.
    // Winning the last stage's last wave adds one to extraWaves.
    std::int32_t stage, wave, lastCompleted, extraWaves;
    bool operator==(const Standing&) const = default;
    friend void PrintTo(const Standing& s, std::ostream* out) {
        *out << "stage " << s.stage << ", wave " << s.wave << " after " << s.lastCompleted << ", extra "
             << s.extraWaves;
    }
};

// Both extra-wave fields get the same number, so the next win of the last wave counts as new and
// not as a repeat.
void Stand(Player& player, const Standing& standing) {
    schema::Player& record = player.Record();
    record.set_cur_stage_etid(standing.stage);
    record.set_cur_wave_index(standing.wave);
    record.set_last_completed_wave_index(standing.lastCompleted);
    record.set_extra_wave_counter(standing.extraWaves);
    record.set_last_completed_extra_wave_index(standing.extraWaves);
}

Standing GetStanding(const Player& player) {
    const schema::Player& record = player.Record();
    return {record.cur_stage_etid(), record.cur_wave_index(), record.last_completed_wave_index(),
            record.extra_wave_counter()};
}

// The last update wins if there are several. If there is none, a default one comes back without
// grants, so a count of zero grants alone does not prove that an event was raised.
schema::WaveUpdateModelEvent TakeWaveUpdate(Player& player) {
    schema::WaveUpdateModelEvent update;
    for (const schema::ModelEvent& event : player.Events().TakeRaised())
        if (event.has_wave_update()) update = event.wave_update();
    return update;
}

}

// A win leads to the next wave, but a boss that has sent the player back asks for a streak. At
// wave 1 with 1 completed, a streak of 0 keeps him there and a streak of 1 lets him on to boss
// wave 2. After the boss, the first stage starts over at 0 with -1 completed, while the last stage
// stays on its last wave and raises the extra counter.
TEST(WaveComplete, LeadsOnAndPaysTheFirstTime) {
    struct Case {
        const char* name;
        Standing before;
        int winStreak;
        Standing after;
        int grants;
        int bosses;
    };
    for (const Case& c :
         {Case{"first win", {FirstStage, 1, 0, 0}, 0, {FirstStage, 2, 1, 0}, 1, 0},
          Case{"played again", {FirstStage, 0, 1, 0}, 1, {FirstStage, 1, 1, 0}, 0, 0},
          Case{"sent back by the boss", {FirstStage, 1, 1, 0}, 0, {FirstStage, 1, 1, 0}, 0, 0},
          Case{"second win before the boss", {FirstStage, 1, 1, 0}, 1, {FirstStage, 2, 1, 0}, 0, 0},
          Case{"boss at the end of a stage", {FirstStage, 2, 1, 0}, 2, {FirstStage, 0, -1, 0}, 1, 1},
          Case{"last wave of all", {LastStage, 1, 0, 0}, 1, {LastStage, 1, 1, 1}, 1, 1},
          Case{"last wave once more", {LastStage, 1, 1, 4}, 0, {LastStage, 1, 1, 5}, 0, 1},
          Case{"beyond the stage's waves", {FirstStage, 7, 6, 0}, 2, {FirstStage, 0, -1, 0}, 0, 1}}) {
        SCOPED_TRACE(c.name);
        SampleGame game;
        Player& player = *game.player;
        Stand(player, c.before);
        player.Record().set_win_streak(c.winStreak);
        player.Record().set_boss_booster_activated(true);
        player.Record().set_lesser_boss_booster_activated(true);

        EXPECT_TRUE(Execute(game, WaveCompleteCommand::Create())->successful());

        EXPECT_EQ(GetStanding(player), c.after);
        EXPECT_EQ(player.Record().boss_waves_defeated(), c.bosses);
        // Both boosters were switched on before the win, and only a boss uses them up.
        EXPECT_EQ(player.Record().boss_booster_activated(), c.bosses == 0);
        EXPECT_EQ(player.Record().lesser_boss_booster_activated(), c.bosses == 0);
        const auto update = TakeWaveUpdate(player);
        EXPECT_TRUE(update.completed());
        EXPECT_EQ(update.last_wave_index(), c.before.wave);
        EXPECT_EQ(update.last_extra_wave_index(), c.before.extraWaves);
        EXPECT_EQ(update.complete_grants_size(), c.grants);
    }
}

// One entry pays per win, the one with the largest divisor of the wave number. Wave 30 can be
// divided by 1, 5 and 10 and pays 10, wave 45 pays 5, and wave 41 is left with 1.
TEST(WaveComplete, PaysTheRarestRewardOfTheLastWaveOnce) {
    SampleGame game;
    auto& tuning = *game.content->Components(KnownETs::GlobalTuningEtid).mutable_global_tuning();
    // With this order, neither the first nor the last match for wave 30 is the right one. The 0
    // has to be passed over, as a remainder by zero is undefined.
    for (const int divisor : {1, 10, 0, 5}) {
        schema::FinalBossGrant& entry = *tuning.add_final_boss_grants();
        entry.set_wave_mod_divisor(divisor);
        schema::Grant& grant = *entry.add_grants();
        grant.set_grant_type(schema::ResourceGrant);
        grant.set_grant_subject_id(KnownETs::UpgradeCurrency);
        grant.set_grant_amount(divisor);
    }
    struct Case {
        int waveNumber;
        int hammers;
    };
    for (const Case& c : {Case{30, 10}, Case{41, 1}, Case{45, 5}, Case{50, 10}}) {
        SCOPED_TRACE(c.waveNumber);
        // Three waves of the first stage and two of the last make wave 5 before extra waves are
        // added, so wave 30 needs an extra counter of 25.
        Stand(*game.player, {LastStage, 1, 1, c.waveNumber - 5});
        ASSERT_EQ(game.player->CurWaveNumber(), c.waveNumber);
        game.player->Record().clear_wallet();

        for (int round = 0; round < 2; ++round) {
            Execute(game, WaveCompleteCommand::Create());
            EXPECT_EQ(game.player->GetResourceValue(KnownETs::UpgradeCurrency, game.Now(), false), c.hammers);
            // Only the counter goes back, not the last completed extra wave, so the second round
            // is a repeat and must not add to the balance.
            game.player->Record().set_extra_wave_counter(c.waveNumber - 5);  // lost and won once more
        }
    }
}

// An extra wave is new each time the counter has grown, although stage and wave stay the same.
// Bringing back a boss and losing are not wins, so they leave the list empty.
TEST(WonWaveEvent, TellsNewWavesFromOldOnesAndFromABossThatIsBroughtBack) {
    struct Case {
        const char* name;
        Standing before;
        PlayerCommand command;
        std::vector<bool> areNew;
    };
    const PlayerCommand win = WaveCompleteCommand::Create();
    for (const Case& c :
         {Case{"first win", {FirstStage, 1, 0, 0}, win, {true}},
          Case{"played again", {FirstStage, 0, 1, 0}, win, {false}},
          Case{"sent back by the boss", {FirstStage, 1, 1, 0}, win, {false}},
          Case{"last wave once more", {LastStage, 1, 1, 4}, win, {true}},
          Case{"brought back", {FirstStage, 1, 1, 0}, ReplayBossWaveCommand::Create(false, false), {}},
          Case{"lost", {FirstStage, 1, 0, 0}, WaveLostCommand::Create(), {}}}) {
        SCOPED_TRACE(c.name);
        SampleGame game;
        Player& player = *game.player;
        Stand(player, c.before);
        std::vector<bool> areNew;
        const Zedoza::Subscription won =
            WonWave::Subscribe(player, [&](const WonWave& wave) { areNew.push_back(wave.isNew); });

        EXPECT_TRUE(Execute(game, c.command)->successful());
        // Execute leaves the events among the raised ones. Subscribers hear of them only through
        // this delivery, hence one entry per win.
        for (const schema::ModelEvent& event : player.Events().TakeRaised()) player.Events().Deliver(event);
        EXPECT_EQ(areNew, c.areNew);
    }
}

// The operators draw their curve from these numbers.
TEST(WaveComplete, IsCountedUnderItsOwnNumberAlsoWhenItsPlayerHasBeenFurther) {
    struct Numbers : StatsSink {
        Numbers() { Stats::Sink = this; }
        ~Numbers() override { Stats::Sink = nullptr; }
        void Count(const std::string& action, StatsProps props) override {
            if (action == "wave_complete") counted = props.at(StatsProp::wave_number);
        }
        StatsValue counted;
    } numbers;
    SampleGame game;
    Stand(*game.player, {FirstStage, 1, 0, 0});
    // A number taken from this total would be far too high: index 1 of the first stage has to be
    // counted as wave 2.
    game.player->Record().set_waves_completed_all_time(37);
    Execute(game, WaveCompleteCommand::Create());
    EXPECT_EQ(numbers.counted, StatsValue(2));
}

// In these rows the wave falls back to lastCompleted, or to 0 where that is -1. From wave 2 with 1
// completed he goes to 1, and another loss keeps him there. In the last stage's extra waves the
// counter drops from 3 to 2, but a loss in another stage leaves it alone.
TEST(WaveLost, SendsThePlayerBackButNeverPastABoss) {
    struct Case {
        const char* name;
        Standing before;
        Standing after;
    };
    for (const Case& c : {Case{"one wave back", {FirstStage, 2, 1, 0}, {FirstStage, 1, 1, 0}},
                          Case{"already sent back", {FirstStage, 1, 1, 0}, {FirstStage, 1, 1, 0}},
                          Case{"first wave", {FirstStage, 0, -1, 0}, {FirstStage, 0, -1, 0}},
                          Case{"extra wave", {LastStage, 1, 1, 3}, {LastStage, 1, 1, 2}},
                          Case{"in another stage", {FirstStage, 1, 0, 3}, {FirstStage, 0, 0, 3}}}) {
        SCOPED_TRACE(c.name);
        SampleGame game;
        Stand(*game.player, c.before);
        game.player->Record().set_win_streak(4);

        EXPECT_TRUE(Execute(game, WaveLostCommand::Create())->successful());

        EXPECT_EQ(GetStanding(*game.player), c.after);
        EXPECT_EQ(game.player->Record().win_streak(), 0);
        const auto update = TakeWaveUpdate(*game.player);
        EXPECT_FALSE(update.completed());
        EXPECT_EQ(update.last_wave_index(), c.before.wave);
    }
}

// The wave before the boss must be completed already: wave 1 with 1 completed leads to 2, but with
// 0 completed the command fails and leaves standing and booster as they were. Where no wave
// follows, it succeeds without moving the player.
TEST(ReplayBossWave, BringsThePlayerBackToTheLostBossOnly) {
    struct Case {
        const char* name;
        Standing before;
        bool isAllowed;
        Standing after;
    };
    for (const Case& c : {Case{"sent back by the boss", {FirstStage, 1, 1, 0}, true, {FirstStage, 2, 1, 0}},
                          Case{"last wave of all", {LastStage, 1, 1, 2}, true, {LastStage, 1, 1, 3}},
                          Case{"nothing follows", {FirstStage, 2, 2, 0}, true, {FirstStage, 2, 2, 0}},
                          Case{"no boss ahead", {FirstStage, 1, 0, 0}, false, {FirstStage, 1, 0, 0}}}) {
        SCOPED_TRACE(c.name);
        SampleGame game;
        Stand(*game.player, c.before);

        const PlayerCommandResult result = Execute(game, ReplayBossWaveCommand::Create(true, false));

        EXPECT_EQ(result->successful(), c.isAllowed);
        EXPECT_EQ(GetStanding(*game.player), c.after);
        EXPECT_EQ(game.player->Record().boss_booster_activated(), c.isAllowed);
    }
}

TEST(SetStage, LeadsBackAndForthWithoutPayingAWaveTwice) {
    SampleGame game;
    Player& player = *game.player;
    // Events are taken after each win, because TakeWaveUpdate keeps just the last update and would
    // lose earlier payments.
    const auto countRewardsOfWins = [&](int wins) {
        int grants = 0;
        for (int i = 0; i < wins; ++i) {
            Execute(game, WaveCompleteCommand::Create());
            grants += TakeWaveUpdate(player).complete_grants_size();
        }
        return grants;
    };
    Stand(player, {FirstStage, 0, -1, 0});
    // Three wins take him through waves 0, 1 and the boss. The standing then looks like that of a
    // new stage, so what was paid has to be remembered apart from lastCompleted.
    EXPECT_GT(countRewardsOfWins(3), 0);
    EXPECT_EQ(countRewardsOfWins(2), 0) << "who stays in the stage that he has completed";
    Execute(game, SetStageCommand::Create(LastStage));
    EXPECT_EQ(GetStanding(player), (Standing{LastStage, 0, -1, 0}));
    EXPECT_GT(countRewardsOfWins(1), 0);

    Execute(game, SetStageCommand::Create(FirstStage));
    EXPECT_EQ(countRewardsOfWins(3), 0);
    EXPECT_EQ(player.Record().boss_waves_defeated(), 1);
    Execute(game, SetStageCommand::Create(LastStage));
    // Wave 0 was won before the detour and is still known as completed. The next win repeats it
    // for nothing, and the one after that pays for wave 1.
    EXPECT_EQ(GetStanding(player), (Standing{LastStage, 0, 0, 0}));
    EXPECT_EQ(countRewardsOfWins(1), 0);
    EXPECT_GT(countRewardsOfWins(1), 0) << "a wave that he had not won yet";

    Execute(game, SetStageCommand::Create(KnownETs::Coins));  // no stage
    EXPECT_EQ(player.Record().cur_stage_etid(), LastStage);
}

TEST(Prestige, TradesProgressForScrolls) {
    SampleGame game;
    Player& player = *game.player;
    Stand(player, {LastStage, 1, 1, 45});  // wave 50
    for (int i = 0; i < 3; ++i) player.CreateTower(6);
    player.UnlockClass(schema::AntiAir);
    // One of three towers joins the class that was just unlocked. Prestige locks the class again
    // and drops this tower, which leaves two.
    player.GetTowerStateById("7_1")->set_tower_etid(player.GetTowerEtid(schema::AntiAir, 0));
    (*player.Record().mutable_wallet_big())[KnownETs::Coins] = ToBigDoubleValue(1000);

    // The argument decides: false merely counts a prompt, true carries out the trade.
    Execute(game, PrestigeCommand::Create(false));
    EXPECT_EQ(player.GetCounterValue("prestige_prompt"), 1);
    EXPECT_EQ(player.Record().prestige_count(), 0);

    Execute(game, PrestigeCommand::Create(true));
    EXPECT_EQ(player.Record().prestige_count(), 1);
    EXPECT_EQ(player.Record().last_prestige_wave(), 50) << "the next one waits for later waves";
    EXPECT_EQ(player.GetResourceValue(KnownETs::Scrolls, game.Now(), false), 1);
    EXPECT_EQ(GetStanding(player), (Standing{FirstStage, 0, -1, 0}));
    EXPECT_NEAR(player.GetBigResourceValue(KnownETs::Coins).ToDouble(), 50, 0.001);
    EXPECT_FALSE(player.IsTowerClassUnlocked(schema::AntiAir));
    EXPECT_EQ(player.Record().tower_states_size(), 2);
    for (const schema::TowerState& tower : player.Record().tower_states()) EXPECT_EQ(tower.merge_level(), 1);

    // Now both towers belong to a locked class and would be dropped, yet one tower has to be there
    // afterwards.
    for (schema::TowerState& tower : *player.Record().mutable_tower_states())
        tower.set_tower_etid(player.GetTowerEtid(schema::AntiAir, 0));
    Execute(game, PrestigeCommand::Create(true));
    EXPECT_EQ(player.Record().tower_states_size(), 1) << "nobody begins with neither towers nor coins";
}
