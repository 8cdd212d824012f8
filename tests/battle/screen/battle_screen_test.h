#pragma once

#include "ads/rewards/ad_ladder_manager.h"
#include "battle/screen/game_scene.h"
#include "battle/screen/wave_bar.h"
#include "commands/unsaved_simulation.h"
#include "content/templates/known_ets.h"
#include "progression/achievements/achievements_manager.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/game_state.h"
#include "simulation/battle_game.h"
#include "ui/screen_test.h"

namespace Zedoza::Game {

// The battle screen over a battle of the sample game that nobody draws.
class BattleScreenTest : public ScreenTest {
protected:
    BattleScreenTest() {
        AllowError("There is no feature with the etid");  // the sample game has few of them
        for (const std::int32_t gate : {KnownETs::AutoMergeFeature, 210000, 210001})  // of the HUD's buttons
            content->Add(gate, "e_gate_" + std::to_string(gate),
                         "feature { requirements { unlock { requirement_type: Unachieveable } } }",
                         {schema::Feature});
        ServiceLocator::Preferences = std::make_shared<PlayerPreferencesManager>();
        ServiceLocator::SimulationManager = std::make_shared<UnsavedSimulation>(player);
        ServiceLocator::GameLoopManager = std::make_shared<GameLoopManager>();
        ServiceLocator::Achievements = std::make_shared<AchievementsManager>();
        ServiceLocator::AdLadders = std::make_shared<AdLadderManager>();
        GameState::Player = player;
        Loop().Init(view);
    }

    ~BattleScreenTest() override { EndGame(); }  // while the view is there

    static GameLoopManager& Loop() { return *ServiceLocator::GameLoopManager; }

    GameScene& LoadScene() {
        ServiceLocator::UI->LoadScene("GameScene");
        Step();
        return dynamic_cast<GameScene&>(*ServiceLocator::UI->ActiveScene);
    }

    void Play(double seconds) {
        for (; seconds > 0; seconds -= 1 / 60.0) {
            Loop().Update(1 / 60.0f);
            Step();
        }
    }

    // "" while none is open.
    static std::string OpenDialog() {
        const auto* dialog = SceneBindings::Instance()->findChild<BaseDialog*>();
        return dialog && !dialog->IsClosed() ? dialog->TypeName() : "";
    }

    std::shared_ptr<SampleContent> content = std::make_shared<SampleContent>();
    std::shared_ptr<Player> player = [this] {
        auto made = Player::Create(DeviceClock::Current().UtcNow(), 7);
        made->Init(content, DeviceClock::Current().UtcNow());
        return made;
    }();
    FakeView view;
};

}
