#pragma once

#include "commands/pipeline/player_command.h"

// The panel's buttons that change the player or the battle. What is wrong with an argument goes to the log.
namespace Zedoza::Game {

class DeveloperSettingsDialog;

void PlayCheatSound();
// Runs it on the local player, with the sound of a cheat.
void Cheat(PlayerCommand command);

void OnAddCardsClicked(DeveloperSettingsDialog& panel);
void OnZeroCardsClicked(DeveloperSettingsDialog& panel);
void OnGrantResourceClicked(DeveloperSettingsDialog& panel);
void OnOpenChestClicked(DeveloperSettingsDialog& panel);
void OnToggleAdsClicked(DeveloperSettingsDialog& panel);
void OnCommandTestClicked(DeveloperSettingsDialog& panel);

void OnSetWave(DeveloperSettingsDialog& panel);
void OnProgressWavesClicked(DeveloperSettingsDialog& panel);
void OnMultiplayerTestClicked(DeveloperSettingsDialog& panel);

void OnToggleMergeLevelRotationClicked(DeveloperSettingsDialog& panel);
void OnToggleTowerDebugModeClicked(DeveloperSettingsDialog& panel);
void OnResetPowerUpCooldownsClicked(DeveloperSettingsDialog& panel);
void OnSetHyperModeMultiplierClicked(DeveloperSettingsDialog& panel);
void OnToggleHyperModeDebugClicked(DeveloperSettingsDialog& panel);

}
