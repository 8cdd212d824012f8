#pragma once

// The progress that attribution hears of. Each needs the player and the attribution service, else it does
// nothing.
namespace Zedoza::Game::Milestones {

void OnWaveStarted();
void OnWaveWon(bool isBoss, int waveNumber);
void OnStageCompleted(int stageNumber);

}
