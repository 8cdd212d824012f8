/*
 * Records crashes in a journal on the desktop. Start hooks the program's termination, and
 * OnTerminate then describes the error and passes it through Send, where beforeSend may change or
 * drop it.
 */
#include "platform/crashes/desktop_crash_reporter.h"

#include <nlohmann/json.hpp>

#include "platform/keep_latest.h"

namespace Zedoza::Game {

constexpr std::size_t MaxBreadcrumbs = 50;

std::unique_ptr<CrashReporter> CrashReporter::MakeDesktopForm() {
    return std::make_unique<DesktopCrashReporter>();
}

DesktopCrashReporter::~DesktopCrashReporter() {
    if (formerHandler_) std::set_terminate(formerHandler_);
}

void DesktopCrashReporter::Start(Configuration configuration) {
    configuration_ = std::move(configuration);
    // Hooked once only: a second Start would otherwise save OnTerminate as its own former handler.
    if (configuration_.detectsErrors && !formerHandler_) formerHandler_ = std::set_terminate(OnTerminate);
    Journal.Write("start", {{"stage", configuration_.releaseStage}});
}

void DesktopCrashReporter::LeaveBreadcrumb(const std::string& message) {
    KeepLatest(Breadcrumbs, message, MaxBreadcrumbs);
}

static std::string DescribeCurrentException() {
    try {
        // Rethrowing is the way to get at the exception's type. With none in flight, or one not
        // derived from std::exception, the general text is used.
        if (const auto error = std::current_exception()) std::rethrow_exception(error);
    } catch (const std::exception& error) {
        return error.what();
    } catch (...) {
    }
    return "The program was terminated";
}

void DesktopCrashReporter::OnTerminate() {
    auto& reporter = DesktopForm<DesktopCrashReporter>();
    // Put back first, so that a failure while reporting goes to the former handler and not here
    // again.
    std::set_terminate(reporter.formerHandler_);
    reporter.Send({.message = DescribeCurrentException()});
    std::terminate();
}

void DesktopCrashReporter::Send(CrashReport report) {
    if (!configuration_.beforeSend || !configuration_.beforeSend(report)) return;
    Json details = {{"message", report.message}, {"handled", report.isHandled}, {"breadcrumbs", Breadcrumbs}};
    if (const auto& user = report.user)
        details["user"] = {{"id", user->id}, {"email", user->email}, {"name", user->name}};
    for (const auto& [section, entries] : report.metadata) details[section] = entries;
    Journal.Write("report", details);
}

}
