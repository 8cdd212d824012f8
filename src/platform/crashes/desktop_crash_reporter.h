#pragma once

#include <deque>
#include <exception>

#include "platform/crashes/crash_reporter.h"
#include "platform/sdk_journal.h"

namespace Zedoza::Game {

// Of all crashes it detects the exception that nobody catches.
class DesktopCrashReporter : public CrashReporter {
public:
    ~DesktopCrashReporter() override;

    std::deque<std::string> Breadcrumbs;  // oldest first
    // "start", "report". Whoever crashes starts again before anybody reads it.
    SdkJournal Journal{"crashes", true};

    void Start(Configuration configuration) override;
    void LeaveBreadcrumb(const std::string& message) override;
    void Notify(const std::string& handledError) override {
        Send({.message = handledError, .isHandled = true});
    }

private:
    [[noreturn]] static void OnTerminate();
    void Send(CrashReport report);

    Configuration configuration_;
    std::terminate_handler formerHandler_ = nullptr;
};

}
