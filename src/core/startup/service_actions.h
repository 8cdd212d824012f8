/*
 * Declares the start-up steps for consent, the store, advertising, social play, push
 * notifications, the board and the session's start. Their GetDependencies lists form a graph:
 * identification leads to consent and the store, the store to subscriptions and social play, and
 * social play to notifications, rewarded play and the board. The Execute bodies rely on that order
 * for the services and state they read, so a dependency should be removed only after checking what
 * its Execute touches.
 */
#pragma once

#include "core/startup/base_dependency_action.h"
#include "core/startup/player_actions.h"

namespace Zedoza::Game {

// A forward declaration is enough here, since the header only holds and passes a reference.
class SessionManager;

// The player's consent.
struct ComplianceInitDependencyAction : BaseDependencyAction {
    Dependencies GetDependencies() const override {
        return After<BootstrapDependencyAction, IdentifyPlayerDependencyAction>();
    }
    // No limit cuts this step short, so Compliance->Init may take as long as it needs.
    int TimeOutSeconds() const override { return NoTimeOut; }
    std::string GetDescription() const override { return SystemText("loading_init_compliance"); }
    QCoro::Task<> Execute() override;
};

// The store loads in the background: no start waits for it.
struct IAPInitDependencyAction : BaseDependencyAction {
    Dependencies GetDependencies() const override {
        return After<EntityTemplateInitDependencyAction, IdentifyPlayerDependencyAction>();
    }
    std::string GetDescription() const override { return SystemText("loading_init_iap"); }
    QCoro::Task<> Execute() override;
};

struct SubscriptionInitDependencyAction : BaseDependencyAction {
    Dependencies GetDependencies() const override {
        // The store step completes once its loading has been launched. Depending on it therefore
        // fixes the order of the steps, but does not promise that the store has finished loading.
        return After<IdentifyPlayerDependencyAction, IAPInitDependencyAction,
                     EntityTemplateInitDependencyAction>();
    }
    int TimeOutSeconds() const override { return NoTimeOut; }
    std::string GetDescription() const override { return SystemText("loading_init_subscriptions"); }
    QCoro::Task<> Execute() override;
};

struct AdvertisingInitDependencyAction : BaseDependencyAction {
    Dependencies GetDependencies() const override {
        // Consent comes first, so the ad mediation starts only once the compliance step has
        // reported its end.
        return After<IdentifyPlayerDependencyAction, ComplianceInitDependencyAction>();
    }
    std::string GetDescription() const override { return SystemText("loading_init_advertising"); }
    QCoro::Task<> Execute() override;
};

struct SocialInitDependencyAction : BaseDependencyAction {
    Dependencies GetDependencies() const override {
        return After<IdentifyPlayerDependencyAction, IAPInitDependencyAction,
                     EntityTemplateInitDependencyAction>();
    }
    std::string GetDescription() const override { return SystemText("loading_init_social"); }
    QCoro::Task<> Execute() override;
};

struct PushNotificationDependencyAction : BaseDependencyAction {
    Dependencies GetDependencies() const override {
        // Social play must be up because Execute fetches the push service from
        // ServiceLocator::Social.
        return After<IdentifyPlayerDependencyAction, FirebaseInitDependencyAction,
                     SocialInitDependencyAction>();
    }
    // Execute waits for the permission prompt, and a player may take any length of time to answer
    // it.
    int TimeOutSeconds() const override { return NoTimeOut; }
    std::string GetDescription() const override { return SystemText("loading_check_push_notifications"); }
    QCoro::Task<> Execute() override;
};

struct RewardedUserDependencyAction : BaseDependencyAction {
    Dependencies GetDependencies() const override {
        // Identification is also implied by the social step; naming it keeps the need visible
        // should that step's own list change.
        return After<SocialInitDependencyAction, IdentifyPlayerDependencyAction>();
    }
    int TimeOutSeconds() const override { return NoTimeOut; }
    std::string GetDescription() const override { return SystemText("loading_rewarded_user"); }
    QCoro::Task<> Execute() override;
};

// The system's question about tracking, while the loading screen is still up.
struct EarlyATTDependencyAction : BaseDependencyAction {
    Dependencies GetDependencies() const override {
        // Displaying a prompt needs more than the player: localization and fonts are listed so
        // that both steps are over before the prompt can appear. This makes it one of the later
        // steps, behind consent, subscriptions and social play as well.
        return After<IdentifyPlayerDependencyAction, SocialInitDependencyAction,
                     SubscriptionInitDependencyAction, LocalizationInitDependencyAction,
                     FontsInitDependencyAction, ComplianceInitDependencyAction>();
    }
    int TimeOutSeconds() const override { return NoTimeOut; }
    std::string GetDescription() const override { return SystemText("loading_early_att"); }
    QCoro::Task<> Execute() override;
};

// The battle and the board that shows it, texts and all.
struct GameLoopDependencyAction : BaseDependencyAction {
    Dependencies GetDependencies() const override {
        // Localization has to be finished because the board is created with its texts. Fonts are
        // not listed, so the board may be built before that step ends.
        return After<IdentifyPlayerDependencyAction, SocialInitDependencyAction,
                     LocalizationInitDependencyAction>();
    }
    std::string GetDescription() const override { return SystemText("loading_init_game"); }
    QCoro::Task<> Execute() override;
};

// The day's mark and the start of the session: the last step.
struct LogPlayerStateDependencyAction : BaseDependencyAction {
    // Takes the session manager by reference and does not own it, so the manager must outlive this
    // action. The argument is also why the step is added by hand in AddStartupActions rather than
    // through the template there.
    explicit LogPlayerStateDependencyAction(SessionManager& sessions) : sessions_(sessions) {}
    Dependencies GetDependencies() const override {
        // The rewarded step is listed because Execute reads RewardedPlayManager::CurrentUser when
        // it collects the experiments to log. Starting earlier could leave that user's treatments
        // out of the log.
        return After<IdentifyPlayerDependencyAction, SocialInitDependencyAction,
                     SubscriptionInitDependencyAction, RewardedUserDependencyAction>();
    }
    int TimeOutSeconds() const override { return NoTimeOut; }
    std::string GetDescription() const override { return SystemText("loading_log_player_state"); }
    QCoro::Task<> Execute() override;

private:
    // Used once, when Execute starts the session just before it completes.
    SessionManager& sessions_;
};

}
