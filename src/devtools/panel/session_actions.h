#pragma once

#include <QCoroTask>

// The panel's buttons that end the session or send a test signal to a service.
namespace Zedoza::Game {

class DeveloperSettingsDialog;

QCoro::Task<bool> ConfirmDeletion(bool isSystemDialog);
// Both restart the game: with a new player of the same account, and with a new account.
QCoro::Task<> ResetPlayer();
void ForgetPlayer();

void OnStartOverClicked(DeveloperSettingsDialog& panel);
void OnForgetMeClicked(DeveloperSettingsDialog& panel);
void OnRestartClicked(DeveloperSettingsDialog& panel);
void OnPanicClicked(DeveloperSettingsDialog& panel);

void OnBindAdvertisingIdClicked(DeveloperSettingsDialog& panel);
void OnBindAdjustIdClicked(DeveloperSettingsDialog& panel);
void OnTestPromoCommandClicked(DeveloperSettingsDialog& panel);
void OnSendLocalNotifClicked(DeveloperSettingsDialog& panel);
void OnRateAppClicked(DeveloperSettingsDialog& panel);
void OnBugsnagClicked(DeveloperSettingsDialog& panel);
void OnReportPictureClicked(DeveloperSettingsDialog& panel);
void OnTeamEventScoreClicked(DeveloperSettingsDialog& panel);
void OnExampleRewardedOfferClicked(DeveloperSettingsDialog& panel);
void OnRewardedLtvLogsClicked(DeveloperSettingsDialog& panel);

}
