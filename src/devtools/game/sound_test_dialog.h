#pragma once

#include <QtQml/qqmlregistration.h>
#include <vector>

#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

// Plays any sound of the game. A group is what the game asks for by name; each has one variation, its file.
class SoundTestDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, groupLabel);
    SHOWN(QString, groupCountLabel);
    SHOWN(QString, variationLabel);
    SHOWN(QString, deviceMutedLabel);

public:
    static QCoro::Task<> Display();

    void Show();
    Q_INVOKABLE void PressSheetLeft() { StepGroup(-1); }
    Q_INVOKABLE void PressSheetRight() { StepGroup(1); }
    Q_INVOKABLE void PlayGroup();      // as the game does
    Q_INVOKABLE void PlayVariation();  // as it was made, whatever the player's volume

private:
    void OnClosing() override { StopPlaying(); }
    void OnDeviceMuteStateChanged(bool isMuted);
    void StepGroup(int step);
    void StopPlaying();

    std::vector<std::string> groups_;
    int activeGroupIndex_ = 0;
};

}
