/*
 * Fixture for tests that run the whole game against the desktop advert mediation. A test sets
 * through ads how adverts end, starts them by playing or with AskForVideo, and then checks which
 * were shown and what was counted.
 */
#pragma once

#include "ads/display/ad_presenters.h"
#include "platform/ads/desktop_ad_mediation.h"
#include "play/game_test.h"
#include "runtime/tasks/tasks.h"

namespace Zedoza::Game {

// The whole game, with the mediation at hand and all that is counted.
class AdvertGame : public GameTest {
protected:
    using Outcome = DesktopAdMediation::Outcome;
    using Answer = std::shared_ptr<std::optional<VideoAdDisplayResult>>;

    DesktopAdMediation& ads = DesktopForm<DesktopAdMediation>();

    void OpenAtWave(int wave);
    static Answer Ask(QCoro::Task<VideoAdDisplayResult> showing);
    static Answer AskForVideo() {
        return Ask(SpawnRewardedVideo::Spawn({true, "test"}, "ad_bag", "e_coins", 5));
    }
    VideoAdDisplayResult Await(const Answer& answer);
    int CountRequests(std::string_view adUnitId) const;
    int CountShown(AdKind kind) const;

    // From now until the next start.
    void RecordCounts();
    // One entry for each recorded event of this action, with its properties; empty as long as
    // RecordCounts has not been called.
    std::vector<StatsProps> Counted(StatsAction action) const;

private:
    using Counts = std::multimap<std::string, StatsProps>;
    std::shared_ptr<Counts> counts_ = std::make_shared<Counts>();
};

}
