#pragma once

#include <optional>
#include <vector>

#include "platform/links/deep_link_receiver.h"

namespace Zedoza::Game {

// Acts on the links that open the game. It knows one action: the confirmation of a password reset.
class DeepLinkManager {
public:
    // What the last such link brought. They outlive a restart and are never logged.
    static inline std::string ResetPasswordHash;
    static inline std::string ResetPasswordToken;
    static inline bool GoToResetPassword = false;  // it came before the game had loaded

    void Init();
    // Links wait until then. Answers whether any did.
    bool Activate();

private:
    void OnLinkActivated(const LinkActivation& link);
    static void Process(const LinkActivation& link);

    static inline std::optional<LinkActivation> activatedOnRestart_;
    std::vector<LinkActivation> queue_;
    bool isActivated_ = false;
    Subscription links_;
};

}
