#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/loading_screen.h"

namespace Zedoza::Game {

// Announces an advert, and pays a trifle for it when it is hidden.
class AdBreakLoadingScreen : public LoadingScreen {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(float showSeconds MEMBER showSeconds_)

public:
    static QCoro::Task<> Display();  // ends when it has been read

protected:
    QCoro::Task<> DisplayInstance() override;
    QCoro::Task<> HideInstance() override;

private:
    float showSeconds_ = 0;
};

// The variants of the experiment "app_open_ads" that announce their interstitial.
inline constexpr std::int32_t AdBreakOnResumeVariant = 3;
inline constexpr std::int32_t AdBreakBeforeVillageVariant = 4;

// An interstitial in the place of an app-open advert, if one is due.
QCoro::Task<> TryShowingIttAppOpenAd(std::int32_t variant);

}
