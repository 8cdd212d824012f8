/*
 * Gives advert tests their helpers: opening the game at a wave, counting what the mediation was
 * asked for and has shown, and recording statistics. Ask and Await split the showing of a video in
 * two: Ask starts it and returns a slot for the result, and Await runs the game until that slot is
 * filled.
 */
#include "ads/advert_game.h"

#include <algorithm>

#include "analytics/analytics_manager.h"
#include "player/player.h"
#include "runtime/service_locator.h"

namespace Zedoza::Game {

void AdvertGame::OpenAtWave(int wave) {
    Given([wave](Player& player) { player.ProgressWaves(wave); });
}

AdvertGame::Answer AdvertGame::Ask(QCoro::Task<VideoAdDisplayResult> showing) {
    const Answer answer = std::make_shared<Answer::element_type>();
    // The slot is passed as a parameter because parameters live in the coroutine's frame; captures
    // would be gone with the temporary lambda at the first suspension.
    TaskExtensions::WrapErrors([](auto showing, Answer answer) -> QCoro::Task<> {
        *answer = co_await showing;
    }(std::move(showing), answer));
    return answer;
}

VideoAdDisplayResult AdvertGame::Await(const Answer& answer) {
    WaitUntil([&] { return answer->has_value(); });
    return **answer;
}

int AdvertGame::CountRequests(std::string_view adUnitId) const {
    return std::ranges::count(ads.Requested, adUnitId, &DesktopAdMediation::Advert::AdUnitId);
}

int AdvertGame::CountShown(AdKind kind) const {
    return std::ranges::count(ads.Shown, kind, &DesktopAdMediation::Advert::Kind);
}

void AdvertGame::RecordCounts() {
    struct Recorder : IAnalyticsProvider {
        std::shared_ptr<Counts> counts;
        void Count(const std::string& action, const StatsProps& props) override {
            counts->emplace(action, props);
        }
    };
    auto recorder = std::make_unique<Recorder>();
    // The provider is handed over to the analytics manager, so the map is shared for Counted to
    // read it from the test.
    recorder->counts = counts_;
    ServiceLocator::Analytics->AddProvider(std::move(recorder),
                                           std::make_unique<PermissiveAnalyticsSampler>());
}

std::vector<StatsProps> AdvertGame::Counted(StatsAction action) const {
    std::vector<StatsProps> found;
    for (const auto& [name, props] : *counts_)
        if (name == NameOf(action)) found.push_back(props);
    return found;
}

}
