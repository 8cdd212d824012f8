#pragma once

#include "social/profile/shown_profile.h"
#include "ui/widgets/hud_button_layout.h"

namespace Zedoza::Game {

// Leads to the team's home; its badge counts the applicants and gifts that wait there.
class TeamHUDButton : public BaseHUDButton {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, emblem);  // empty without a team
    SHOWN(int, badge);

public:
    bool CanShow() const override;
    void Render() override;
    Q_INVOKABLE void OnClick();
};

// Shows the player's avatar, and leads to where they change it and their name.
class ProfileHUDButton : public BaseHUDButton {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(ShownProfile, profile);

public:
    void Render() override;
    Q_INVOKABLE void OnClick();
};

}
