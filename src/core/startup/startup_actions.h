#pragma once

namespace Zedoza::Game {

class ParallelDependencyExecutor;

// Every step of the start-up. Of those that may begin, the one added first does.
void AddStartupActions(ParallelDependencyExecutor& executor);

}
