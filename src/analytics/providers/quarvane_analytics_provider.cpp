/*
 * Collects records in one queue per kind and sends them together as a single batch. The Log and
 * Queue methods mostly just fill queues or set pending flags; Update and OnPause decide when
 * FlushQueue empties them into a batch, which goes through Post to Send. Ad impressions with
 * revenue skip the queues and go straight to Post. The settings are applied when flushing, so a
 * kind that is switched off stays queued, whereas purchases and subscriptions are dropped at once
 * while the provider is disabled.
 */
#include "analytics/providers/quarvane_analytics_provider.h"

#include <cmath>

#include "common/numbers/widen.h"
#include "runtime/configuration/dictionary_extensions.h"
#include "runtime/configuration/environment.h"
#include "runtime/device/device_clock.h"
#include "runtime/device/real_time.h"
#include "runtime/game_state.h"
#include "runtime/network/back_off.h"
#include "runtime/network/backend.h"
#include "runtime/network/http_request_manager.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "services/identity/user_account.h"

namespace Zedoza::Game {

using namespace DictionaryExtensions;

// All four queues are filled through here, one record at a time, so testing for equality is enough
// to hold the limit.
static void Enqueue(std::vector<Json>& queue, Json record) {
    if (queue.size() == QuarvaneAnalyticsProvider::MaxQueued) queue.erase(queue.begin());
    queue.push_back(std::move(record));
}

// What has not been confirmed goes out a second time: the very same request, so that a service which had it
// after all counts it once.
static QCoro::Task<> Send(const char* action, std::string report) {
    constexpr double Pause = 150;  // seconds; twice that after the failure
    // Built once, outside the lambda, so that both posts carry the same __cb value. Reading the
    // clock inside post would make the second request a different one.
    const HttpOptions options{
        .queryParams = {{"Action", action},
                        {"__cb", Text(DeviceClock::Current().UtcNow().sinceYearOne.count())}},
        .retry = true};
    // Captures by reference, which works because options and report live in the coroutine's frame
    // across each co_await. That is also why report is taken by value.
    const auto post = [&] {
        return ServiceLocator::Requests->Post(BackendUrl("/Analytics"), report, options);
    };
    const HttpResponse response = co_await post();
    // A body that starts with '<' counts as unconfirmed even when success is set. An empty body
    // passes.
    if (response.success && !response.bytes.starts_with('<')) co_return;
    BackOff pause;
    pause.Note(false);
    co_await Delay(std::chrono::milliseconds(std::lround(pause.Stretch(Pause) * 1000)));
    // The second answer isn't looked at, so there is no third attempt.
    co_await post();
}

// Adds the fields that each request shares. Both session tokens are read from the accounts, so
// without either account nothing is sent.
static void Post(const char* action, const Json& report) {
    if (!GameState::UserAccount || !GameState::GameAccount) return;
    Json body = {{"GameSessionToken", GameState::GameAccount->sessionToken},
                 {"UserSessionToken", GameState::UserAccount->sessionToken},
                 {"AppId", Environment::AppId},
                 {"DeviceId", Environment::Current->DeviceId()},
                 {"Platform", Environment::Platform()},
                 {"AppVersion", Environment::Current->AppVersion.ToVersionString()}};
    // update overwrites equal keys, so a report that used one of the names above would replace the
    // shared value.
    body.update(report);
    // The replace handler puts a substitute character where a string isn't valid UTF-8; the
    // default handler would throw and the whole report would be lost. The text is complete before
    // Send starts, so report needn't outlive this call.
    TaskExtensions::WrapErrors(Send(action, body.dump(-1, ' ', false, Json::error_handler_t::replace)));
}

// The wait for counters is measured from here until the first flush.
void QuarvaneAnalyticsProvider::Init() { lastFlushTime_ = RealTime(); }

// Without a section the provider is disabled, but the other flags keep their earlier values and
// the sampler isn't touched.
void QuarvaneAnalyticsProvider::LoadInstrumentationConfiguration(const Json& analyticsSection,
                                                                 IAnalyticsSampler& sampler) {
    const Json* section = SafeGetDict(analyticsSection, "Quarvane");
    isEnabled_ = section && SafeGetBool(*section, "Enabled");
    if (!section) return;
    shouldLogCounters_ = SafeGetBool(*section, "ShouldLogCounters");
    shouldLogAdImpressions_ = SafeGetBool(*section, "ShouldLogAdImpressions", true);
    shouldLogInstalls_ = SafeGetBool(*section, "ShouldLogInstalls", true);
    shouldLogDau_ = SafeGetBool(*section, "ShouldLogDAU", true);
    sampler.LoadInstrumentConfiguration(*section);
}

// Checks no setting, so counters that arrive before the configuration are kept. IsFlushDue and
// FlushQueue decide later whether they go out.
void QuarvaneAnalyticsProvider::QueueCount(const CountRequest& count) {
    Enqueue(counters_, {{"Counter", count.counter},
                        {"Kingdom", count.kingdom},
                        {"Phylum", count.phylum},
                        {"Clazz", count.clazz},
                        {"Order", count.order},
                        {"Family", count.family},
                        {"SampleRate", WidenAsWritten(count.sampleRate)},
                        {"Value", WidenAsWritten(count.value)}});
}

void QuarvaneAnalyticsProvider::QueueImpression(const char* adType, const std::string& source) {
    Enqueue(adImpressions_, {{"AdType", adType}, {"Source", source}});
}

void QuarvaneAnalyticsProvider::LogRevenue(const std::string& productId, double dollars, std::int32_t) {
    // Rounds instead of casting: 19.99 * 100 comes out just below 1999 in a double, and a cast
    // would cut it to 1998.
    if (isEnabled_)
        Enqueue(purchases_, {{"Package", productId}, {"MSRPPennies", std::lround(dollars * 100)}});
}

void QuarvaneAnalyticsProvider::LogSubscriptionBegin(const std::string& productId,
                                                     std::int32_t listPricePennies, std::int32_t durationDays,
                                                     std::int32_t freeDays) {
    if (!isEnabled_) return;
    Enqueue(subscriptions_, {{"Package", productId},
                             {"MSRPPennies", listPricePennies},
                             {"FreeDays", freeDays},
                             {"DurationDays", durationDays}});
}

// Needs the two accounts that Post asks for, but not hasTokens_.
void QuarvaneAnalyticsProvider::LogAdImpression(const AdImpression& ad) {
    Post("AdImpressionMax", {{"AdUnit", ad.adUnitId},
                             {"AdNetwork", ad.adNetworkName},
                             {"Country", ad.country},
                             {"Placement", ad.placement},
                             {"Revenue", WidenAsWritten(static_cast<float>(ad.revenue))},
                             {"Segment", ad.segmentName},
                             {"Source", ad.source},
                             {"AdNetworkPlacement", ad.adNetworkPlacement},
                             {"CreativeIdentifier", ad.creativeIdentifier}});
}

void QuarvaneAnalyticsProvider::Update() {
    if (isEnabled_ && hasTokens_ && IsFlushDue()) FlushQueue();
}

void QuarvaneAnalyticsProvider::OnPause() {
    if (isEnabled_ && hasTokens_) FlushQueue();
}

// Only counters may wait; the other kinds are due as soon as one record is there. Each test
// includes the kind's setting, because FlushQueue leaves a switched-off kind in place and it would
// otherwise make every Update flush again.
bool QuarvaneAnalyticsProvider::IsFlushDue() const {
    if ((isInstallPending_ && shouldLogInstalls_) || (isDauPending_ && shouldLogDau_)) return true;
    if (!adImpressions_.empty() && shouldLogAdImpressions_) return true;
    if (!purchases_.empty() || !subscriptions_.empty()) return true;
    if (counters_.empty() || !shouldLogCounters_) return false;
    // 50 counters go out at once, while 12 wait until more than 60 seconds have passed since the
    // last flush, whatever caused that flush.
    return counters_.size() >= FlushQueueSize || RealTime() - lastFlushTime_ > FlushRate;
}

void QuarvaneAnalyticsProvider::FlushQueue() {
    lastFlushTime_ = RealTime();
    Json batch = Json::object();
    const auto take = [&batch](const char* key, Queue& queue) {
        // The exchange hands over the records and leaves the queue empty in one step, so no record
        // enters two batches. An empty queue adds no key.
        if (!queue.empty()) batch[key] = std::exchange(queue, {});
    };
    // The setting is tested first: if it is off, && skips the exchange and the flag stays pending.
    // The empty object carries no data, the key itself is the message.
    if (shouldLogDau_ && std::exchange(isDauPending_, false)) batch["DAU"] = Json::object();
    if (shouldLogInstalls_ && std::exchange(isInstallPending_, false)) batch["Install"] = Json::object();
    if (shouldLogAdImpressions_) take("AdImpressions", adImpressions_);
    if (shouldLogCounters_) take("Counts", counters_);
    // Purchases and subscriptions have no setting of their own.
    take("IAPLogs", purchases_);
    take("SubscriptionLogs", subscriptions_);
    Post("StatsBatch", batch);
}

}
