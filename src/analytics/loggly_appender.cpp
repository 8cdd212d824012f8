/*
 * Collects the engine's error events in a queue and posts them as forms to the log-collection
 * address. HandleLog filters and stores a line when the error occurs; Update, called every frame,
 * starts FlushNow when the queue has lines, no flush is running and the back-off allows it.
 * FlushNow is a coroutine that suspends at each post, so new lines can join the queue in the
 * middle of a flush. The isFlushing_ flag keeps two flushes from working on the queue at once.
 */
#include "analytics/loggly_appender.h"

#include <QScopedValueRollback>
#include <algorithm>

#include "common/texts/string_utils.h"
#include "content/archive/manifest_manager.h"
#include "content/templates/entity_template_manager.h"
#include "player/player.h"
#include "runtime/configuration/environment.h"
#include "runtime/configuration/logging_configuration_manager.h"
#include "runtime/configuration/settings.h"
#include "runtime/device/device.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/diagnostics/trace.h"
#include "runtime/game_state.h"
#include "runtime/network/backend.h"
#include "runtime/network/http_request_manager.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "schema/services/discovery.pb.h"
#include "services/identity/user_account.h"

namespace Zedoza::Game {

constexpr int MaxFieldLength = 5000;

// An address that starts with a slash is a path on the game's backend, any other is used as it
// stands. An empty one stays empty, and HandleLog then queues nothing.
static std::string LogglyUrl() {
    const std::string& address = Settings::Current().logCollectionAddress;
    return address.starts_with('/') ? BackendUrl(address) : address;
}

static void DescribeRun(const Environment& environment, HttpOptions::TextPairs& form) {
    form.insert(form.end(), {{"AppId", Text(Environment::AppId)},
                             {"Application_Environment", Text(GameConstants::EnvName)},
                             {"Device_Platform", Environment::Platform()},
                             {"Application_Version", environment.AppVersion.ToVersionString()}});
    if (const auto& manifest = ServiceLocator::Manifest)
        form.emplace_back("Manifest_Version", manifest->LoadedVersionString());
    if (const auto& content = ServiceLocator::GlobalEntityTemplateManager;
        content && content->RequiredVersion())
        form.emplace_back("Content_Version", content->RequiredVersion()->ToVersionString());
    // The player's own id goes first; the game account's id fills the same field while there is no
    // player.
    if (GameState::Player) form.emplace_back("Player_Id", Text(GameState::Player->Id()));
    else if (GameState::GameAccount)
        form.emplace_back("Player_Id", Text(GameState::GameAccount->gameAccountId));
    if (const auto& preferences = ServiceLocator::Preferences)
        form.emplace_back("Locale", preferences->Locale());
}

// Built when the line is sent, not when it was logged: the player, versions and place are those of
// the moment of sending.
static HttpOptions::TextPairs FormOf(const EngineError& error) {
    HttpOptions::TextPairs form = {
        {"LEVEL", NameOf(error.type)},
        {"Message", StringUtils::TruncateString(error.text, MaxFieldLength, "...")},
        {"Stack_Trace",
         StringUtils::TruncateStringMiddle(error.stackTrace, MaxFieldLength, "...TRUNCATED...")},
        {"Device_Model", Device::Current().model}};
    if (Environment::Current) DescribeRun(*Environment::Current, form);
    if (const auto& place = GameState::GeoIp)
        form.insert(form.end(),
                    {{"IP", place->ip()}, {"Country", place->country()}, {"City", place->city()}});
    form.emplace_back("Device_IDFA", Device::Current().id);
    return form;
}

// The lines of the game's loggers have been sampled by their own rates.
static bool IsSampled(const EngineError& error) {
    // Without a player there is no id to sample by, so the line passes.
    if (!GameState::Player || error.text.starts_with("-[")) return true;
    return (Environment::Current && Environment::Current->UnsampleLogs) ||
           LoggingConfigurationManager::IsSampled(LoggingConfigurationManager::UnstructuredSampleRate,
                                                  GameState::Player->Id());
}

// The subscription is the last member declared, so the queue and the back-off are ready before the
// handler can run.
LogglyAppender::LogglyAppender()
    : errors_(EngineLog::OnError.Subscribe([this](const EngineError& error) { HandleLog(error); })) {}

void LogglyAppender::HandleLog(const EngineError& error) {
    if (error.text.size() < 2 || !IsSampled(error)) return;
    // Comes before the queue's checks, so the trace service also gets lines that find the queue
    // full or no address set.
    if (Environment::Current && Environment::Current->LogToTraceService)
        Trace::ErrorLog(Text(NameOf(error.type), " ", error.text, "\n", error.stackTrace));
    if (queue_.size() < MaxQueued && !LogglyUrl().empty()) queue_.push_back(error);
}

void LogglyAppender::Update() {
    // Begin is asked last, so the back-off hears of an attempt only when a flush can really start.
    if (queue_.empty() || isFlushing_ || !ServiceLocator::Requests || !flushes_.Begin(FlushRateSeconds))
        return;
    TaskExtensions::WrapErrors(FlushNow());
}

// The rest waits for the next flush, and so does that of one that a failure or a restart has ended.
QCoro::Task<> LogglyAppender::FlushNow() {
    // Puts the flag back on every way out, an exception included; otherwise Update would never
    // flush again.
    const QScopedValueRollback flushing(isFlushing_, true);
    for (std::size_t batch = std::min(queue_.size(), LinesAFlush); batch > 0; --batch) {
        const HttpOptions::TextPairs form = FormOf(queue_.front());
        // The form is complete by now, so the line can leave the queue before the wait. It isn't
        // put back if the post fails.
        queue_.pop_front();
        flushes_.Note((co_await ServiceLocator::Requests->PostForm(LogglyUrl(), form)).success);
        if (flushes_.HasFailed()) break;
    }
}

}
