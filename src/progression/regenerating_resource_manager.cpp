/*
 * Refills the player's regenerating resources when their timers run out, and tells how long a
 * refill takes. ProcessRegenerateResources sends one command for all that are due and then sets
 * nextUpdate_ to the earliest time at which another pass is needed; Update waits for that time.
 * Changes of a resource bring the next pass forward, while a resume or a time offset event runs
 * one directly. The timers themselves are in the player's record and are only read here.
 */
#include "progression/regenerating_resource_manager.h"

#include <algorithm>
#include <chrono>
#include <random>

#include "commands/economy/resource_commands.h"
#include "content/requirements/requirement_manager.h"
#include "content/templates/components.h"
#include "player/model_events.h"
#include "player/player.h"
#include "player/record_values.h"
#include "runtime/application.h"
#include "runtime/clock/game_time.h"
#include "runtime/clock/time_manager.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "runtime/tasks/view_event_bus.h"
#include "runtime/texts/loc.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"
#include "schema/player/view_event.pb.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

namespace {

const schema::ResourceComponent& GetResource(std::int32_t etid) {
    return ComponentsOf(*GameState::Player, etid).resource();
}

// Zero or negative when the resource is at or above its maximum, so callers test for > 0 or < 1.
std::int64_t GetMissingAmount(std::int32_t etid) {
    const Player& player = *GameState::Player;
    return std::int64_t{player.GetRegeneratingResourceMaxValue(etid)} -
           player.GetResourceValue(etid, GameTime::Now(), true);
}

std::optional<DateTime> FindTimer(std::int32_t etid) {
    const auto& timers = GameState::Player->Record().regenerating_resource_state();
    const auto timer = timers.find(etid);
    if (timer == timers.end()) return {};
    return ToDateTime(timer->second);
}

}

void RegeneratingResourceManager::Init() {
    Player& player = *GameState::Player;
    for (const schema::EntityTemplate* et : player.GetEntityTemplatesByTag(schema::RegeneratingResource)) {
        // A resource without a period of at least a second never enters the list, so no pass or
        // reminder deals with it.
        if (et->components().resource().regenerate_resource_seconds() < 1) continue;
        regeneratingResources_.push_back(et->entity_template_id());
        // The short delay gathers a burst of changes: later ones within it keep the first one's
        // time, and a single pass serves them all.
        subscriptions_.push_back(ResourceChangedModelEvent::Subscribe(
            player, std::to_string(et->entity_template_id()), [this](const auto&) { DelayResume(500ms); }));
    }
    subscriptions_.push_back(Application::OnResume.Subscribe([this] { OnResume(); }));
    subscriptions_.push_back(ServiceLocator::ViewEvents->Subscribe(
        schema::ViewEvent::kTimeOffset, [this](const auto&) { ProcessRegenerateResources(); }));
    UpdateManager::Register(*this);
    ProcessRegenerateResources();
}

void RegeneratingResourceManager::Update() {
    if (!nextUpdate_ || !GameState::LoadComplete) return;
    // With a time service in place, timers are not judged until its clock is synchronized; without
    // one, the pass goes ahead.
    if (ServiceLocator::Time && !ServiceLocator::Time->HasBeenSynchronized()) return;
    if (GameTime::Now() > *nextUpdate_) ProcessRegenerateResources();
}

void RegeneratingResourceManager::OnResume() {
    if (GameState::LoadComplete) ProcessRegenerateResources();
}

void RegeneratingResourceManager::ProcessRegenerateResources() {
    const DateTime now = GameTime::Now();
    std::vector<std::int32_t> due;
    // A missing timer counts as now and is therefore due, so a resource that has just dropped
    // below its maximum gets into the command too.
    for (const std::int32_t etid : regeneratingResources_)
        if (GetMissingAmount(etid) > 0 && FindTimer(etid).value_or(now) <= now) due.push_back(etid);
    if (!due.empty())
        TaskExtensions::WrapErrors(PlayerCommand::Enqueue(RegenerateResourcesCommand::Create(due)));

    // DelayResume can only bring the time forward, so the old one must go first. With timers due
    // in 40 and 90 seconds the result is 40. If all are full it stays empty, and Update rests
    // until a change sets it again.
    nextUpdate_.reset();
    for (const std::int32_t etid : regeneratingResources_)
        if (GetMissingAmount(etid) > 0) DelayResume(FindTimer(etid).value_or(now) - now);
}

// A pass follows after that long at the latest.
void RegeneratingResourceManager::DelayResume(TimeSpan delay) {
    const DateTime time = GameTime::Now() + delay;
    nextUpdate_ = std::min(nextUpdate_.value_or(time), time);
}

std::int32_t RegeneratingResourceManager::GetSecondsUntilNextResource(std::int32_t resourceEtid) const {
    // -1 means that nothing is missing, 0 that no timer is recorded yet.
    if (GetMissingAmount(resourceEtid) < 1) return -1;
    const auto timer = FindTimer(resourceEtid);
    return timer ? Saturate(ToSeconds(*timer - GameTime::Now())) : 0;
}

std::int32_t RegeneratingResourceManager::GetRegenerateAmount(std::int32_t resourceEtid) const {
    if (!ComponentsOf(*GameState::Player, resourceEtid).has_resource()) return 0;
    // A resource that sets no amount still regenerates by 1; 0 is kept for entities that are no
    // resource.
    return std::max(GetResource(resourceEtid).regenerate_resource_amount(), 1);
}

DateTime RegeneratingResourceManager::GetResourceReachesMaxTime(std::int32_t resourceEtid) const {
    const std::int64_t missing = GetMissingAmount(resourceEtid);
    const std::int32_t step = GetRegenerateAmount(resourceEtid);
    // Rounds up to whole periods: 7 missing at 3 a time are (7 + 2) / 3 = 3 periods, at 60 seconds
    // each 180 seconds. The check of step avoids a division by zero for an entity without a
    // resource component.
    const std::int64_t periods = missing > 0 && step > 0 ? (missing + step - 1) / step : 0;
    return GameTime::Now() +
           std::chrono::seconds(Saturate(periods * GetResource(resourceEtid).regenerate_resource_seconds()));
}

void RegeneratingResourceManager::ScheduleLocalNotifications(const ScheduleReminder& schedule) const {
    const DateTime now = GameTime::Now();
    for (const std::int32_t etid : regeneratingResources_) {
        const auto& settings = GetResource(etid).regenerate_resource_reached_max_notification();
        // The check for empty texts must stay ahead of the draw below, whose range would otherwise
        // be 0 to -1.
        if (settings.notifications().empty() || GetMissingAmount(etid) < 1 ||
            !RequirementManager::CheckRequirements(settings.requirements(), *GameState::Player, now))
            continue;

        // Seeded with the milliseconds within the current second, 0 to 999, so the choice of text
        // varies between calls.
        std::mt19937 generator(now.sinceYearOne % 1s / 1ms);
        const auto& texts = settings.notifications(
            std::uniform_int_distribution(0, settings.notifications_size() - 1)(generator));
        schedule(GetResourceReachesMaxTime(etid), Loc::alize(texts.body()), Loc::alize(texts.title()));
    }
}

}
