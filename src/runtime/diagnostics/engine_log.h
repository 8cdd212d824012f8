#pragma once

#include <string>

#include "common/subscription.h"
#include "common/texts/named_enum.h"

namespace Zedoza::Game {

NAMED_ENUM(EngineErrorType, Error, Assert, Exception)

struct EngineError {
    std::string text;
    std::string stackTrace;  // a place a line, the innermost first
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

    // The calls that have led here, as "file+0xoffset": addr2line names them, given the same build.
    static std::string StackTrace();

    static void Report(const EngineError& error);           // from any thread
    static inline Subscribers<const EngineError&> OnError;  // of the game's thread alone
};

}
