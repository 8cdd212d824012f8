#include "platform/consent/desktop_consent_platform.h"

#include "platform/display/desktop_sheet.h"
#include "runtime/device/device_preferences.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "runtime/texts/localization.h"

namespace Zedoza::Game {

namespace {

constexpr std::string_view AnswerKey = "desktop_consent";
enum StoredAnswer : std::int32_t { None, Given, Refused };

std::int32_t Stored() { return DevicePreferences::Get(AnswerKey, std::int32_t{None}); }

void Store(StoredAnswer answer) {
    const auto pick = [answer](const char* given, const char* refused) -> std::string {
        return answer == Given ? given : answer == Refused ? refused : "";
    };
    DevicePreferences::Set(AnswerKey, std::int32_t{answer});
    DevicePreferences::Set("IABTCF_gdprApplies", 1);
    DevicePreferences::Set("IABTCF_PurposeConsents", pick("1111001", "0000000"));
    DevicePreferences::Set("IABTCF_VendorConsents", pick("11", "00"));
    DevicePreferences::Set("IABTCF_AddtlConsent", pick("2~89", "2~"));
    DevicePreferences::Save();
}

}

std::unique_ptr<ConsentPlatform> ConsentPlatform::MakeDesktopForm() {
    return std::make_unique<DesktopConsentPlatform>();
}

ConsentPlatform::Outcome DesktopConsentPlatform::UpdateConsentInformation(RequestParameters parameters) {
    UpdatedWith = std::move(parameters);
    co_await NextFrame();
    co_return std::optional(Error);
}

ConsentPlatform::Outcome DesktopConsentPlatform::LoadAndShowConsentFormIfRequired() {
    if (Stored() != None) co_return std::nullopt;
    co_return co_await ShowPrivacyOptionsForm();
}

ConsentPlatform::Outcome DesktopConsentPlatform::ShowPrivacyOptionsForm() {
    if (Error) co_return std::optional(Error);
    if (Answer) {
        Store(*Answer ? Given : Refused);
        co_return std::nullopt;
    }
    // An SDK brings its own translations; ours are still on their way at the first start.
    while (ServiceLocator::LocalizationManager && !ServiceLocator::LocalizationManager->IsFullyLoaded())
        co_await NextFrame();
    DesktopSheet form("ConsentForm", {{"isAnswered", Stored() != None}, {"isGiven", Stored() == Given}});
    std::string answer;
    do answer = co_await form.NextAnswer();
    while (answer == "back" && Stored() == None);  // the first time, only an answer closes it
    if (answer.empty()) co_return FormError{1, "There is no window for the form"};
    if (answer != "back") Store(answer == "given" ? Given : Refused);
    co_return std::nullopt;
}

bool DesktopConsentPlatform::CanRequestAds() const { return Stored() == Given; }

ConsentStatus DesktopConsentPlatform::Status() const {
    if (Stored() != None) return ConsentStatus::Obtained;
    return UpdatedWith ? ConsentStatus::Required : ConsentStatus::Unknown;
}

PrivacyOptionsRequirementStatus DesktopConsentPlatform::PrivacyOptionsRequirement() const {
    using enum PrivacyOptionsRequirementStatus;
    return UpdatedWith ? Required : Unknown;
}

void DesktopConsentPlatform::Reset() { Store(None); }

}
