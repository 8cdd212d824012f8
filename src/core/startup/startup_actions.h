#pragma once

#include "runtime/logging/logger.h"

namespace Zedoza::Game {

class ParallelDependencyExecutor;
class SessionManager;

// Every step of the start-up. Of those that may begin, the one added first does.
void AddStartupActions(ParallelDependencyExecutor& executor, Logger::Appender writeLog,
                       SessionManager& sessions);

}
