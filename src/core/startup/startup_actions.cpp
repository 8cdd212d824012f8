/*
 * Registers the start-up steps with the executor, which then owns them through unique pointers.
 * The order of the calls matters: among steps whose dependencies are met, the one added earlier
 * goes first.
 */
#include "core/startup/startup_actions.h"

#include "core/startup/parallel_dependency_executor.h"
#include "core/startup/service_actions.h"

namespace Zedoza::Game {

// The fold over the comma operator runs from left to right, so the steps are added in the order of
// the template arguments. It suits only steps that can be built without arguments.
template <class... Actions>
static void Add(ParallelDependencyExecutor& executor) {
    (executor.AddDependency(std::make_unique<Actions>()), ...);
}

void AddStartupActions(ParallelDependencyExecutor& executor, Logger::Appender writeLog,
                       SessionManager& sessions) {
    executor.AddDependency(std::make_unique<BootstrapDependencyAction>(std::move(writeLog)));
    Add<ComplianceInitDependencyAction, FirebaseInitDependencyAction, ServiceDiscoveryDependencyAction,
        ManifestLoadDependencyAction, EngineInitDependencyAction, IdentifyPlayerDependencyAction,
        IAPInitDependencyAction, EntityTemplateInitDependencyAction, LocalizationInitDependencyAction,
        FontsInitDependencyAction, PushNotificationDependencyAction, ContentPrepareDependencyAction,
        SubscriptionInitDependencyAction, RemoteConfigurationInitDependencyAction,
        AdvertisingInitDependencyAction, EarlyATTDependencyAction, RewardedUserDependencyAction>(executor);
    // Added between the two lists to keep its place ahead of social play, the board and
    // multiplayer.
    executor.AddDependency(std::make_unique<LogPlayerStateDependencyAction>(sessions));
    Add<SocialInitDependencyAction, GameLoopDependencyAction, MultiplayerInitDependencyAction>(executor);
}

}
