/*
 * Composes the price and legal texts of a plan from its listing; the period in both comes from one
 * mapping of days to words.
 */
#include "shop/subscription/subscription_dialog_utils.h"

#include "runtime/configuration/settings.h"
#include "runtime/texts/loc.h"
#include "schema/content/localization.pb.h"

namespace Zedoza::Game::SubscriptionDialogUtils {

std::string GetDurationLabel(std::int32_t days) {
    // Weeks and months must match exactly, while a year takes 365 days or more: 366 gives
    // sub_year, 90 gives no key and so an empty label.
    const char* key = days == 7 ? "sub_week" : days == 30 ? "sub_month" : days >= 365 ? "sub_year" : nullptr;
    return key ? Loc::alize(schema::IAPLocalizationSheet, key) : "";
}

std::string GetPromoText(const StoreListing& plan) {
    return plan.localizedPrice + "/" + GetDurationLabel(plan.nativeDuration);
}

std::string GetDisclaimerText(const StoreListing& plan) {
    return Loc::alize(schema::IAPLocalizationSheet,
                      plan.nativePromotionDuration > 0 ? "sub_disclaimer_with_trial" : "sub_disclaimer",
                      {{"days", std::to_string(plan.nativePromotionDuration)},
                       {"price", plan.localizedPrice},
                       {"period", GetDurationLabel(plan.nativeDuration)},
                       {"privacy", Settings::Current().privacyPage},
                       {"terms", Settings::Current().termsPage}});
}

}
