#pragma once

#include <QtQml/qqmlregistration.h>

#include "battle/dialogs/video_offer_dialog.h"

namespace Zedoza::Game {

// Brings the player before the boss who sent them back, if one did.
struct BossReplay {
    enum class Help { None, LesserBooster, BossBooster };

    static QCoro::Task<> Start(Help help);
    // Its wave update comes as a win, but nobody won.
    static inline bool IsUnderWay = false;
};

// After a lost boss wave: the boss again, weakened.
class ActivateBossBoosterDialog : public VideoOfferDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, messageText);
    SHOWN(QString, waveText);
    SHOWN(QString, bossIcon);
    SHOWN(double, bossHealth);        // of its whole
    SHOWN(QString, bonusTextAmount);  // only the first time

public:
    static QCoro::Task<> Display(std::int32_t waveIndex, std::int32_t extraWaveIndex);

    void Show(std::int32_t waveIndex, std::int32_t extraWaveIndex);
    Q_INVOKABLE void OnActivateClicked() { Activate(); }
    // Whoever declines the first offer still meets the boss again, weakened less.
    Q_INVOKABLE void OnCloseClicked();

private:
    ScreenTask Activate();

    bool isFirstTime_ = false;
};

}
