#pragma once

#include <QCoroTask>
#include <cstdint>
#include <string>

namespace Zedoza::Services::PromoCodes {

// The game's texts know a failure as "promo_code_error_" and its number.
namespace PromoErrorCodes {
inline constexpr std::int32_t OK = 0;
inline constexpr std::int32_t UnknownErrorCode = 1000;
inline constexpr std::int32_t UserAlreadyClaimedPromoCode = 5005;
}

// The service's signed word on a promotion, which a claim hands back.
struct PendingPromotion {
    std::string payload;
    std::string signature;
};

struct CheckPromoCommandResult {
    bool successful = false;
    std::int32_t errorCode = PromoErrorCodes::OK;
    std::string contents;  // lines of "GRATIS", or of a template's name, a comma and an amount
    PendingPromotion promotionToClaim;
};

// A code is redeemed in two steps: the service tells what it gives, then hears that it was given.
class IPromoCodeService {
public:
    virtual ~IPromoCodeService() = default;

    virtual QCoro::Task<CheckPromoCommandResult> CheckPromotion(std::string code) = 0;
    virtual QCoro::Task<bool> ClaimPromotion(PendingPromotion promotion) = 0;
};

}
