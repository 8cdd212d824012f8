#pragma once

#include <string>
#include <string_view>

namespace Zedoza::Game {

struct CrashReport;

// Starts crash reporting if the build's settings want it, and says in each report who played and where.
class BugSnagManager {
public:
    bool Init();  // by "offline_instruments_config.json"; answers IsEnabled
    bool Init(std::string_view settingsJson);
    bool IsEnabled() const { return isEnabled_; }
    const std::string& ApiToken() const { return apiToken_; }

    void LogBreadCrumb(const std::string& message);
    void Notify();  // reports a "Test error", for developers

    bool AttachContext(CrashReport& report) const;  // false: drop it

private:
    bool isEnabled_ = false;
    std::string apiToken_;
};

}
