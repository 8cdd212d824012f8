#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "common/date_time.h"
#include "common/subscription.h"
#include "runtime/service_slot.h"

namespace Zedoza::Services::Identity {
struct UserAccount;
struct GameAccount;
}
namespace Zedoza::Services::Discovery {
struct ProductInitializationResults;
}
namespace schema::discovery {
class GeoIpInformation;
}

namespace Zedoza::Game {

// What a session knows beside its services. Fields that the root does not reset outlive a restart.
struct GameState {
    static inline ServiceSlot<class Player> Player;
    static inline std::shared_ptr<Services::Identity::UserAccount> UserAccount;
    static inline std::shared_ptr<Services::Identity::GameAccount> GameAccount;
    static inline std::shared_ptr<const schema::discovery::GeoIpInformation> GeoIp;
    static inline std::shared_ptr<const Services::Discovery::ProductInitializationResults>
        ProductConfiguration;

    static inline std::string SessionId;
    static inline DateTime ApplicationStartTime;
    static inline int TraceMode = 0;
    static inline bool IsRestarting = false;
    static inline bool LoadComplete = false;  // the start-up ended, successfully or not
    static inline bool IsBeginningAd = false;

    // Payloads of service discovery, read by those they concern.
    static inline std::string RawAdConfiguration;
    static inline std::string RawAdPlatformConfiguration;
    static inline std::string RawInstrumentationConfiguration;

    // The local player for 0, else a simulated player of a duel; null while there is none.
    static std::shared_ptr<class Player> GetPlayer(std::int64_t playerId);

    static bool HasVerifiedSubscriptionStatus() { return hasVerifiedSubscriptionStatus_; }
    static void SetHasVerifiedSubscriptionStatus(bool isVerified);
    static inline Subscribers<bool> OnSubscriptionVerifyStatusChanged;

private:
    static inline bool hasVerifiedSubscriptionStatus_ = false;
};

}
