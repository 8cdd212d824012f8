#pragma once

#include "social/profile/shown_profile.h"
#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

// One player's public profile; their team's emblem leads on to the team.
class PlayerDetailsDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(ShownProfile, profile);

public:
    // Answers whether it changed anything, which it never does.
    static QCoro::Task<bool> Display(std::shared_ptr<ShownProfile::PlayerProfile> profile);

    void Show(const ShownProfile& profile);
    Q_INVOKABLE void OnOkClicked() { Close(); }
    Q_INVOKABLE void OnTeamsClicked();

private:
    ScreenTask ReloadProfile();
    ScreenTask ShowTheirTeam();
};

}
