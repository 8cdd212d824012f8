#pragma once

#include <QCoroTask>
#include <limits>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "common/date_time.h"
#include "runtime/panic_solution.h"

namespace Zedoza::Game {

class ParallelDependencyExecutor;

// One step of the start-up. It begins once the steps that it depends on are complete, and several run at
// once. It ends by OnComplete or OnFailed, not by returning from Execute.
class BaseDependencyAction {
public:
    using Dependencies = std::vector<std::type_index>;
    static constexpr int NoTimeOut = std::numeric_limits<int>::max();

    virtual ~BaseDependencyAction() = default;

    virtual QCoro::Task<> Execute() = 0;
    virtual Dependencies GetDependencies() const { return {}; }
    virtual int TimeOutSeconds() const { return 30; }
    virtual std::string GetDescription() const = 0;  // what the loading screen shows meanwhile

    void OnComplete();
    void OnFailed(const std::string& message, PanicSolution solution);
    void OnFailed(const std::string& header, const std::string& body, const std::string& message,
                  PanicSolution solution);

    std::string ShortName() const;  // "BootstrapDependencyAction"
    std::string FullName() const;   // "Zedoza.Game.BootstrapDependencyAction"

    // Kept by the executor.
    ParallelDependencyExecutor* Executor = nullptr;
    DateTime StartTime;
    DateTime CompleteTime;

protected:
    template <class... Actions>
    static Dependencies After() {
        return {typeid(Actions)...};
    }
    static std::string SystemText(std::string_view key);  // in the player's language
    void OnDiskFull();
};

}
