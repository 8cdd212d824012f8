#pragma once

#include "core/startup/base_dependency_action.h"
#include "core/startup/early_actions.h"

namespace Zedoza::Game {

// The content archive.
struct EntityTemplateInitDependencyAction : BaseDependencyAction {
    Dependencies GetDependencies() const override {
        return After<EngineInitDependencyAction, BootstrapDependencyAction, ManifestLoadDependencyAction>();
    }
    std::string GetDescription() const override { return SystemText("loading_init_entity_template"); }
    QCoro::Task<> Execute() override;
};

// Completes at once and goes on loading in the background: a late failure can still end the start-up.
struct RemoteConfigurationInitDependencyAction : BaseDependencyAction {
    Dependencies GetDependencies() const override {
        return After<ServiceDiscoveryDependencyAction, FirebaseInitDependencyAction,
                     EntityTemplateInitDependencyAction>();
    }
    std::string GetDescription() const override { return SystemText("loading_init_remote_configuration"); }
    QCoro::Task<> Execute() override;
};

}
