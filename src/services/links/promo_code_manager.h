#pragma once

#include "services/links/promo_code_service.h"
#include "services/transport/service_session.h"

namespace Zedoza::Services::PromoCodes {

// The client of the promotion-code service, for the player whose session it got.
class PromoCodeManager : public IPromoCodeService {
public:
    explicit PromoCodeManager(ServiceSession session);

    QCoro::Task<CheckPromoCommandResult> CheckPromotion(std::string code) override;
    QCoro::Task<bool> ClaimPromotion(PendingPromotion promotion) override;

private:
    ServiceSession session_;
};

}
