#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>

#include "platform/sdk.h"

namespace Zedoza::Game {

struct CrashReport {
    struct User {
        std::string id, email, name;
    };
    std::string message;
    bool isHandled = false;
    std::optional<User> user;
    std::map<std::string, std::map<std::string, std::string>> metadata;  // by section and key
};

// The service that collects crashes, hangs and errors of every kind that the device can detect. A call may
// fail with an exception.
class CrashReporter : public Sdk<CrashReporter> {
public:
    static std::unique_ptr<CrashReporter> MakeDesktopForm();

    struct Configuration {
        std::string apiKey;
        std::string releaseStage;
        bool detectsErrors = false;
        // False drops the report. It reads the game's state, so it is asked on the game's thread, or while
        // the program dies.
        std::function<bool(CrashReport&)> beforeSend;
    };
    virtual void Start(Configuration configuration) = 0;
    virtual void LeaveBreadcrumb(const std::string& message) = 0;  // the latest go with each report
    virtual void Notify(const std::string& handledError) = 0;
};

}
