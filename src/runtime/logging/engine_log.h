#pragma once

#include <string>

#include "common/subscription.h"
#include "common/texts/named_enum.h"

namespace Zedoza::Game {

NAMED_ENUM(EngineErrorType, Error, Assert)

struct EngineError {
    std::string text;
    std::string stackTrace;  // as far as it is known: Qt tells one place, a logger none
    EngineErrorType type = EngineErrorType::Error;
};

// Where the errors of the game's loggers and Qt's own complaints, those of layouts among them, meet. While it
// lives, Qt's go to the spool as well.
class EngineLog {
public:
    EngineLog();
    EngineLog(const EngineLog&) = delete;
    EngineLog& operator=(const EngineLog&) = delete;
    ~EngineLog();

    static void Report(const EngineError& error);           // from any thread
    static inline Subscribers<const EngineError&> OnError;  // of the game's thread alone
};

}
