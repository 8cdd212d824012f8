/*
 * Declares the start-up steps that turn a booted engine into a game with a known player:
 * identification, then language, fonts, content and multiplayer. Each step names its prerequisites
 * in GetDependencies, supplies its loading text through GetDescription and does its work in the
 * Execute coroutine. Identification is the hub: localization, content and multiplayer wait for it
 * directly, and fonts wait for it by way of localization.
 */
#pragma once

#include "core/startup/base_dependency_action.h"
#include "core/startup/content_actions.h"

namespace Zedoza::Game {

// The account, the saved player and the services that belong to one.
struct IdentifyPlayerDependencyAction : BaseDependencyAction {
    Dependencies GetDependencies() const override {
        return After<EngineInitDependencyAction, BootstrapDependencyAction, FirebaseInitDependencyAction,
                     RemoteConfigurationInitDependencyAction, EntityTemplateInitDependencyAction,
                     ServiceDiscoveryDependencyAction>();
    }
    // Lifts the time limit for identification alone; the other steps here keep whatever limit the
    // base class sets.
    int TimeOutSeconds() const override { return NoTimeOut; }
    std::string GetDescription() const override { return SystemText("loading_identify_player"); }
    QCoro::Task<> Execute() override;
};

struct LocalizationInitDependencyAction : BaseDependencyAction {
    Dependencies GetDependencies() const override {
        return After<IdentifyPlayerDependencyAction, ManifestLoadDependencyAction,
                     RemoteConfigurationInitDependencyAction>();
    }
    std::string GetDescription() const override { return SystemText("loading_init_localization"); }
    QCoro::Task<> Execute() override;
};

struct FontsInitDependencyAction : BaseDependencyAction {
    Dependencies GetDependencies() const override {
        // Identification needs no mention, because localization already waits for it and the order
        // carries along the chain. If localization ever dropped that dependency, fonts would lose
        // it too.
        return After<BootstrapDependencyAction, LocalizationInitDependencyAction>();
    }
    std::string GetDescription() const override { return SystemText("loading_init_fonts"); }
    QCoro::Task<> Execute() override;
};

// The features of the content, as far as the player has unlocked them.
struct ContentPrepareDependencyAction : BaseDependencyAction {
    Dependencies GetDependencies() const override { return After<IdentifyPlayerDependencyAction>(); }
    std::string GetDescription() const override { return SystemText("loading_content_prepare"); }
    QCoro::Task<> Execute() override;
};

// The two players of a duel.
struct MultiplayerInitDependencyAction : BaseDependencyAction {
    Dependencies GetDependencies() const override { return After<IdentifyPlayerDependencyAction>(); }
    std::string GetDescription() const override { return SystemText("loading_init_multiplayer"); }
    QCoro::Task<> Execute() override;
};

}
