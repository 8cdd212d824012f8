#pragma once

#include <QCoroTask>
#include <optional>

#include "platform/ads/ad_mediation.h"
#include "runtime/tasks/tasks.h"

namespace Zedoza::Game {

class AdReports;
struct PlatformAdSettings;

// The advert for a player who comes back to the game.
class AppOpenAd {
public:
    AppOpenAd(const PlatformAdSettings& settings, AdReports& reports)
        : settings_(settings), reports_(reports) {}
    void Stop() { over_.SetResult(); }
    void OnEvent(const AdEvent& event);

    void LoadAppOpenAd();
    [[nodiscard]] bool CanShowAppOpenAd(double suspendedSeconds) const;
    // Ends when the advert is gone; at once if there is none.
    QCoro::Task<> ShowAppOpenAdIfReady(double suspendedSeconds);

private:
    const PlatformAdSettings& settings_;
    AdReports& reports_;
    CompletionSource<> over_;
};

}
