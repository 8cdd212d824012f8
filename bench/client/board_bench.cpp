/*
 * Times one frame of a crowded battle board, from the step to the drawn window. The constructor
 * fills a copy of the loop's state with enemies and shots, after towers have been added to the
 * game itself. Each frame then moves the enemies in that copy, hands it to the board, steps and
 * draws.
 */
#include <benchmark/benchmark.h>

#include "battle/board/board_test.h"
#include "schema/content/entity_template.pb.h"

using namespace Zedoza;
using namespace Zedoza::Game;

namespace {

struct BusyBoard : BoardTest {
    void TestBody() override {}

    BusyBoard(int enemies, int shots) : state_(std::make_shared<GameLoopState>(*loop().State())) {
        QCoreApplication::processEvents();
        for (int cell = 0; cell < player->Record().mb_cell_states_size(); ++cell)
            AddTower(schema::TowerClass(cell % schema::TowerClassCount), 1 + cell, cell);
        for (int placement = 0; placement < player->Record().tower_placement_states_size(); ++placement)
            AddTower(schema::TowerClass(placement), 1 + placement, -1, placement);
        // The towers are played in before the state is copied again, so the copy holds what the
        // loop made of them. It replaces the copy from the initializer list.
        Play(3);
        *state_ = *loop().State();

        // An enemy that several waves list is in here as many times, so it is dealt more often
        // below. The list must not be empty, as its size is a divisor.
        std::vector<const schema::EntityTemplate*> kinds;  // bosses come alone
        for (const schema::WaveConfig& wave : player->CurStage()->waves())
            for (const auto& entry : wave.enemies())
                if (!wave.is_boss_wave()) kinds.push_back(player->GetEntityTemplateById(entry.etid()));
        for (int i = 0; i < enemies; ++i) {
            const auto enemy = std::make_shared<EnemyInfo>();
            enemy->component = &kinds[i % kinds.size()]->components().enemy();
            enemy->id = 1000 + i;
            enemy->health = 100;
            // Runs from 0 to 99 and starts over, so it stays below the health of 100.
            enemy->damage = i % 100;
            enemy->resistance = schema::DamageType(i % schema::DamageTypeCount);
            enemy->flags = EnemyInfo::Initialized | EnemyInfo::Active;
            // Spreads the enemies evenly: of 300, number 150 starts halfway, and the last is one
            // gap short of the end.
            enemy->pathDistanceMoved = state_->ActivePlayerInfo().pathInfo.pathLength * i / enemies;
            state_->activeEnemyInfos.push_back(enemy);
        }
        const auto towers = player->GetAllTowers();
        for (int i = 0; i < shots; ++i) {
            const auto shot = std::make_shared<ProjectileInfo>();
            const std::int32_t etid = towers[i % towers.size()]->components().tower().projectile_etid();
            shot->projectile = &player->GetEntityTemplateById(etid)->components().projectile();
            shot->id = 1000 + i;
            shot->flags = ProjectileInfo::Initialized | ProjectileInfo::Active;
            // The shots form a slanting line: number 0 is at (-500, 600), number 149 at (543, 4).
            shot->position = {i * 7.0f - 500, 600 - i * 4.0f};
            state_->activeProjectileInfos.push_back(shot);
        }
    }

    void Frame() {
        const PathInfo& path = state_->ActivePlayerInfo().pathInfo;
        for (const auto& enemy : state_->activeEnemyInfos) {
            // Wraps at the end, so the crowd stays complete: on a path of 1000, an enemy at 999
            // goes on at 1.
            enemy->pathDistanceMoved = std::fmod(enemy->pathDistanceMoved + 2, path.pathLength);
            enemy->position = path.GetPathPosition(enemy->pathDistanceMoved);
        }
        board->UpdateState(*state_);
        Step();
        // Sent rather than posted, so the window handles it before the call returns and the
        // drawing falls into the measured time.
        QEvent draw(QEvent::UpdateRequest);
        QCoreApplication::sendEvent(&window, &draw);
    }

    using ScreenTest::window;

private:
    std::shared_ptr<GameLoopState> state_;
};

// From the battle's step to the finished picture.
void BusiestBoard(benchmark::State& state) {
    BusyBoard board(static_cast<int>(state.range(0)), static_cast<int>(state.range(1)));
    // Not timed, so what only the first drawings set up stays out of the figure.
    for (int i = 0; i < 5; ++i) board.Frame();
    for (auto _ : state) board.Frame();
    if (const char* picture = std::getenv("PICTURE")) board.window.grabWindow().save(picture);
}
BENCHMARK(BusiestBoard)->Args({300, 150})->Iterations(120)->Unit(benchmark::kMillisecond);

}
