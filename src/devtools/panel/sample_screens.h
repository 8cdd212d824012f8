#pragma once

// The panel's buttons that show a screen with made-up contents. They neither take nor grant goods.
namespace Zedoza::Game {

class DeveloperSettingsDialog;

void OnConfirmSpendClicked(DeveloperSettingsDialog& panel);
void OnChestRevealClicked(DeveloperSettingsDialog& panel);
void OnVideoPromptClicked(DeveloperSettingsDialog& panel);
void OnReminderPromptClicked(DeveloperSettingsDialog& panel);  // a desktop allows them unasked
void OnNoisePictureClicked(DeveloperSettingsDialog& panel);  // what is cropped becomes the profile's picture

}
