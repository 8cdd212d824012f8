/*
 * Collects timed messages about a player's session in a bounded queue and posts them to the
 * backend in batches. Log keeps every message until Configure has decided whether the player is
 * traced; after that isLogging governs both keeping and sending. Pump starts a batch when no other
 * is under way and holds back after a failure, whereas a pause or the program's exit flushes at
 * once. Suspensions become messages of their own, and one that lasts too long ends the tracing.
 */
#include "runtime/diagnostics/trace.h"

#include <QCoroTask>
#include <deque>
#include <nlohmann/json.hpp>
#include <optional>
#include <random>
#include <set>

#include "common/files/json.h"
#include "common/texts/number_text.h"
#include "common/texts/text.h"
#include "runtime/device/device.h"
#include "runtime/device/device_preferences.h"
#include "runtime/device/real_time.h"
#include "runtime/game_state.h"
#include "runtime/network/back_off.h"
#include "runtime/network/backend.h"
#include "runtime/network/http_request_manager.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"

namespace Zedoza::Game {

namespace {

constexpr std::size_t QueueLimit = 1000;   // the oldest entries make room
constexpr double LongestSuspension = 600;  // seconds; a longer one ends the tracing of this run

struct TraceEntry {
    double recordTime;  // seconds since start
    std::string message;
    bool dedicatedChannel;
};

struct TracedPlayer {
    std::int64_t appId;
    std::int64_t id;
    std::string colorId;
    std::string appVersion;
};

// All of it outlives restarts.
std::optional<TracedPlayer> player;  // once configured
bool isLogging = false;
bool isPosting = false;
BackOff posts;
std::deque<TraceEntry> queue;
std::set<std::string> dedupeList;

std::optional<double> suspendStart;  // seconds since start; only while suspended
bool isSuspendSupressed = false;
bool ignoresNextResume = false;

void Enqueue(std::string message, bool dedicatedChannel) {
    if (queue.size() == QueueLimit) queue.pop_front();
    queue.push_back({RealTime(), std::move(message), dedicatedChannel});
}

// The same player always has the same colour, such as "0A7FFE".
std::string ColorOf(std::int64_t playerId) {
    constexpr std::string_view Hex = "0123456789ABCDEF";
    // The generator's sequence is fixed by the C++ standard, so a seed gives the same colour on
    // every platform. Only the low 32 bits of the id take part.
    std::minstd_rand random(static_cast<std::uint32_t>(playerId));
    std::string color;
    for (int channel = 0; channel < 3; ++channel) {
        // Ranges from 0 to 254. The two digits are the quotient and the remainder by 16: 10 gives
        // "0A", 254 gives "FE".
        const auto value = random() % 255;
        color += {Hex[value / 16], Hex[value % 16]};
    }
    return color;
}

// The player's first traced session on this device is remembered, so that a later one is none.
bool IsFirstSession(std::int64_t playerId) {
    const std::string key = Text("Trace", playerId);
    // Asking also uses the answer up: once this has returned true, the next call for the same
    // player returns false.
    if (DevicePreferences::Get(key, -1) >= 1) return false;
    DevicePreferences::Set(key, 1);
    return true;
}

// Needs a configured player. FlushImmediate ensures this, as isLogging turns true in Configure
// alone, after the player is set.
std::string Body(const std::deque<TraceEntry>& entries) {
    const Device& device = Device::Current();
    Json body{{"PlayerId", player->id},
              {"AppId", player->appId},
              {"ColorCode", player->colorId},
              {"AppVersion", player->appVersion},
              {"DeviceModel", device.model},
              {"DeviceIDFA", device.id},
              {"Platform", device.ReportedPlatform()},
              {"TraceEntries", Json::array()}};
    for (const TraceEntry& entry : entries)
        body["TraceEntries"].push_back({{"Message", entry.message},
                                        {"TimeSinceAppStart", entry.recordTime},
                                        {"DedicatedChannel", entry.dedicatedChannel}});
    // Bytes that aren't valid UTF-8 are replaced; by default dump would throw on them and the
    // whole batch would be lost.
    return body.dump(-1, ' ', false, Json::error_handler_t::replace);
}

QCoro::Task<> Post(std::deque<TraceEntry> entries) {
    // Lives in the coroutine's frame, so the flag is cleared however the post ends, by an
    // exception too. If it stayed set, Pump would never send again.
    struct Posting {
        Posting() { isPosting = true; }
        ~Posting() { isPosting = false; }
    } posting;
    const HttpResponse response = co_await ServiceLocator::Requests->Post(
        BackendUrl("/Trace"), Body(entries),
        {.queryParams = {{"Action", "Trace"}}, .cacheBust = true, .retry = true, .isReport = true});
    posts.Note(response.success);
}

}

// Drops the unsent entries only; the player, the decision to trace and the dedupe keys stay.
void Trace::Init() { queue.clear(); }

void Trace::Configure(std::int64_t appId, std::int64_t playerId, std::string appVersion, int logMode) {
    player = {appId, playerId, ColorOf(playerId), std::move(appVersion)};
    // IsFirstSession records the session as a side effect, so it is asked in
    // LogModeFirstSessionOnly alone. LogModeAlways leaves the first session unspent.
    isLogging = logMode > LogModeNone && (logMode != LogModeFirstSessionOnly || IsFirstSession(playerId));
}

void Trace::Log(std::string message) {
    if (!player || isLogging) Enqueue(std::move(message), false);
}

void Trace::LogOnce(std::string message, std::string dedupeKey) {
    // Has to come before the key is stored, or a message refused now would count as logged already
    // if tracing began later.
    if (player && !isLogging) return;
    // Without a key, a copy of the message becomes the key, so the message is still whole when it
    // moves on to Log.
    if (dedupeList.insert(dedupeKey.empty() ? message : std::move(dedupeKey)).second) Log(std::move(message));
}

// Passes by the isLogging check in Log, yet the entry still leaves the queue for the backend only
// while isLogging is set.
void Trace::ErrorLog(std::string message) { Enqueue(std::move(message), true); }

void Trace::Pump() {
    constexpr double PauseAfterFailure = 10;
    if (isPosting || queue.empty() || !posts.BeginAfterFailure(PauseAfterFailure)) return;
    FlushImmediate();
}

void Trace::FlushImmediate() {
    // The queue is emptied before the request starts, so what is logged meanwhile goes into the
    // next batch.
    if (isLogging) TaskExtensions::WrapErrors(Post(std::exchange(queue, {})));
}

void Trace::PauseStatusChanged(bool isPaused) {
    if (isPaused) {
        if (isSuspendSupressed) {
            // Remembers that this pause wasn't recorded, so that its resume is passed over even if
            // the suppression has been lifted by then.
            ignoresNextResume = true;
            return;
        }
        suspendStart = RealTime();
        Log(GameState::IsBeginningAd ? "Ad Starting" : "Application Suspended");
        return FlushImmediate();
    }

    const auto suspendedAt = std::exchange(suspendStart, {});
    // A desktop also tells of a window that comes to the front.
    if (std::exchange(ignoresNextResume, false) || !suspendedAt) return;
    const double elapsed = RealTime() - *suspendedAt;
    // Exactly 600 seconds still count as a normal pause. Beyond that, Log keeps nothing until
    // Configure turns tracing on again.
    if (elapsed > LongestSuspension) {
        isLogging = false;
    } else if (std::exchange(GameState::IsBeginningAd, false)) {
        Log("Ad Finished ");
    } else {
        Log(Text("Application Resumed After Being Paused - ", FixedText(elapsed, 1), "s"));
    }
}

void Trace::HandleApplicationQuit() {
    Log("Application Exit");
    FlushImmediate();
}

void Trace::SetSupressSuspend(bool isSupressed) { isSuspendSupressed = isSupressed; }

}
