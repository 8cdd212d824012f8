#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "common/date_time.h"
#include "common/subscription.h"
#include "platform/notifications/reminder.h"
#include "runtime/clock/update_manager.h"

namespace Zedoza::Game {

// Has the resources refilled that do so with time, as soon as a unit falls due.
class RegeneratingResourceManager final : public IUpdateable {
public:
    void Init();
    void Update() override;
    float UpdateFrequencySeconds() const override { return 0; }
    void OnResume();

    // -1 for a full resource, 0 before its timer runs, below 0 when the unit is overdue.
    std::int32_t GetSecondsUntilNextResource(std::int32_t resourceEtid) const;
    std::int32_t GetRegenerateAmount(std::int32_t resourceEtid) const;  // in a period; 0 for no resource
    // Counted in whole periods from now.
    DateTime GetResourceReachesMaxTime(std::int32_t resourceEtid) const;

    void ScheduleLocalNotifications(const ScheduleReminder& schedule) const;

private:
    void ProcessRegenerateResources();
    void DelayResume(TimeSpan delay);

    std::vector<std::int32_t> regeneratingResources_;
    std::optional<DateTime> nextUpdate_;  // none while all are full
    std::vector<Subscription> subscriptions_;
};

}
