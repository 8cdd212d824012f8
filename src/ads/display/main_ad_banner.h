#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/items/screen_item.h"

namespace Zedoza::Game {

// Decides when the banner shows, and has the game make room for it. A screen keeps it away with a
// SuppressedBanner.
class MainAdBanner : public ScreenItem {
    Q_OBJECT
    QML_ELEMENT

public:
    static MainAdBanner* Create();  // once the ad service has started
    static MainAdBanner* Instance() { return instance; }
    ~MainAdBanner() override;

    bool IsVisible() const { return isVisible_; }
    void HideIfShown();  // until the next command
    void ShowIfRequried();

private:
    SHOWN(bool, isVisible);

    void Initialize();
    static bool IsRequired();
    void OnBannerAdLoaded();
    void MakeRoom() const;

    static inline QPointer<MainAdBanner> instance;

    bool hasAdvert_ = false;  // else there is nothing to make room for
};

bool MainAdBarVisible();

}
