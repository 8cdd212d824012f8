/*
 * Pauses the battle through the game loop, if there is one, and later resumes it by the number
 * that pausing returned.
 */
#include "ui/gameplay_pause.h"

#include "battle/simulation/game_loop_manager.h"
#include "runtime/service_locator.h"

namespace Zedoza::Game {

GameplayPause::GameplayPause() {
    if (const auto& loop = ServiceLocator::GameLoopManager) battle_ = loop->PauseGamePlay();
}

GameplayPause::~GameplayPause() {
    if (const auto& loop = ServiceLocator::GameLoopManager; loop && battle_) loop->ResumeGamePlay(battle_);
}

}
