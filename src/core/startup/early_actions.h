#pragma once

#include "core/startup/base_dependency_action.h"
#include "runtime/logging/logger.h"

namespace Zedoza::Game {

// Logging, the environment and the services that need nothing else.
struct BootstrapDependencyAction : BaseDependencyAction {
    explicit BootstrapDependencyAction(Logger::Appender writeLog) : writeLog_(std::move(writeLog)) {}
    std::string GetDescription() const override { return {}; }
    QCoro::Task<> Execute() override;

private:
    Logger::Appender writeLog_;
};

// Notes in the log when the device has no network.
struct EngineInitDependencyAction : BaseDependencyAction {
    Dependencies GetDependencies() const override { return After<BootstrapDependencyAction>(); }
    std::string GetDescription() const override { return SystemText("loading_init_engine"); }
    QCoro::Task<> Execute() override;
};

// The server's time and configuration, and whether this version may be played here and now.
struct ServiceDiscoveryDependencyAction : BaseDependencyAction {
    Dependencies GetDependencies() const override {
        return After<EngineInitDependencyAction, BootstrapDependencyAction>();
    }
    std::string GetDescription() const override { return SystemText("loading_service_discovery"); }
    QCoro::Task<> Execute() override;
};

// The outside analytics.
struct FirebaseInitDependencyAction : BaseDependencyAction {
    Dependencies GetDependencies() const override { return After<ServiceDiscoveryDependencyAction>(); }
    std::string GetDescription() const override { return SystemText("loading_init_firebase"); }
    QCoro::Task<> Execute() override;
};

// Which data files belong to this version.
struct ManifestLoadDependencyAction : BaseDependencyAction {
    Dependencies GetDependencies() const override {
        return After<EngineInitDependencyAction, BootstrapDependencyAction,
                     ServiceDiscoveryDependencyAction>();
    }
    std::string GetDescription() const override { return SystemText("loading_load_manifest"); }
    QCoro::Task<> Execute() override;
};

}
