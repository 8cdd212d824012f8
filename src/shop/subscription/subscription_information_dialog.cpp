/*
 * Fills one text with the subscription's terms: its name, the monthly price and the help, terms
 * and privacy pages. The price comes from the signup flow, so it follows the player's experiment
 * variant.
 */
#include "shop/subscription/subscription_information_dialog.h"

#include "presentation/qml/qml_type.h"
#include "runtime/configuration/settings.h"
#include "schema/content/localization.pb.h"
#include "shop/subscription/subscription_signup_flow.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<SubscriptionInformationDialog> registered;

QCoro::Task<> SubscriptionInformationDialog::Display() {
    return ShowDialog<SubscriptionInformationDialog>("UI/Dialogs/SubscriptionInformationDialog");
}

void SubscriptionInformationDialog::Show() {
    const Settings& settings = Settings::Current();
    // Nothing else here writes this text, so a price the store reports after Show does not reach
    // it.
    mainText_ = QLoc::alize(schema::IAPLocalizationSheet, "sub_information",
                            {{"name", Loc::alize(schema::Shop, "subscribe_big_text")},
                             {"price", SubscriptionSignupFlow::GetMonthlyPrice()},
                             {"help", settings.subscriptionHelpPage},
                             {"terms", settings.termsPage},
                             {"privacy", settings.privacyPage}});
}

}

#include "moc_subscription_information_dialog.cpp"
