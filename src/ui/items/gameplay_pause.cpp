/*
 * Pauses through the game loop and keeps the number it returns; at zero, or without a loop, there
 * is nothing to resume.
 */
#include "ui/items/gameplay_pause.h"

#include "runtime/service_locator.h"
#include "simulation/game_loop_manager.h"

namespace Zedoza::Game {

GameplayPause::GameplayPause() {
    if (const auto& loop = ServiceLocator::GameLoopManager) battle_ = loop->PauseGamePlay();
}

GameplayPause::~GameplayPause() {
    if (const auto& loop = ServiceLocator::GameLoopManager; loop && battle_) loop->ResumeGamePlay(battle_);
}

}
