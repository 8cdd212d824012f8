/*
 * Asks for consent on the desktop and keeps the answer in the device's preferences, so that it
 * outlasts the run. Every path to an answer ends in Keep, and the status and the right to request
 * adverts are worked out from what Kept returns. The answer is also written under the framework's
 * keys, where ConsentPlatform::CanReadAdvertisingId looks for it.
 */
#include "platform/consent/desktop_consent_platform.h"

#include "platform/display/desktop_sheet.h"
#include "runtime/device/device_preferences.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "runtime/texts/localization.h"

namespace Zedoza::Game {

namespace {

constexpr std::string_view AnswerKey = "desktop_consent";
// These numbers are stored on the device, so their order must not change: 0, 1 and 2. None is also
// what Kept returns when nothing is stored.
enum StoredAnswer : std::int32_t { None, Given, Refused };

std::int32_t Kept() { return DevicePreferences::Get(AnswerKey, std::int32_t{None}); }

void Keep(StoredAnswer answer) {
    const auto pick = [answer](const char* given, const char* refused) -> std::string {
        return answer == Given ? given : answer == Refused ? refused : "";
    };
    DevicePreferences::Set(AnswerKey, std::int32_t{answer});
    DevicePreferences::Set("IABTCF_gdprApplies", 1);
    // One digit for each purpose. CanReadAdvertisingId looks for any '1', so "1111001" allows the
    // id and "0000000" does not.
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
    // Set before the wait and whatever the outcome, so Status turns from Unknown to Required at
    // once.
    UpdatedWith = std::move(parameters);
    co_await NextFrame();
    co_return std::optional(Error);
}

ConsentPlatform::Outcome DesktopConsentPlatform::LoadAndShowConsentFormIfRequired() {
    // A refusal is an answer too, so the form doesn't come up again by itself.
    if (Kept() != None) co_return std::nullopt;
    co_return co_await ShowPrivacyOptionsForm();
}

ConsentPlatform::Outcome DesktopConsentPlatform::ShowPrivacyOptionsForm() {
    // Error goes before Answer, and both before the form, so with either set no window is needed.
    if (Error) co_return std::optional(Error);
    if (Answer) {
        Keep(*Answer ? Given : Refused);
        co_return std::nullopt;
    }
    // An SDK brings its own translations; ours are still on their way at the first start.
    while (ServiceLocator::LocalizationManager && !ServiceLocator::LocalizationManager->IsFullyLoaded())
        co_await NextFrame();
    DesktopSheet form("ConsentForm", {{"isAnswered", Kept() != None}, {"isGiven", Kept() == Given}});
    std::string answer;
    // An empty answer isn't "back", so it ends the loop even the first time and is reported as an
    // error below. Later on, "back" closes the form and leaves the stored answer alone.
    do answer = co_await form.NextAnswer();
    while (answer == "back" && Kept() == None);  // the first time, only an answer closes it
    if (answer.empty()) co_return FormError{1, "There is no window for the form"};
    if (answer != "back") Keep(answer == "given" ? Given : Refused);
    co_return std::nullopt;
}

bool DesktopConsentPlatform::CanRequestAds() const { return Kept() == Given; }

ConsentStatus DesktopConsentPlatform::Status() const {
    // Obtained means answered, be it yes or no; CanRequestAds tells the two apart.
    if (Kept() != None) return ConsentStatus::Obtained;
    return UpdatedWith ? ConsentStatus::Required : ConsentStatus::Unknown;
}

PrivacyOptionsRequirementStatus DesktopConsentPlatform::PrivacyOptionsRequirement() const {
    using enum PrivacyOptionsRequirementStatus;
    return UpdatedWith ? Required : Unknown;
}

void DesktopConsentPlatform::Reset() { Keep(None); }

ConsentPlatform::StoredValue DesktopConsentPlatform::Stored(std::string_view key) const {
    // The caller doesn't say which type a key has, so text is tried first and then a number. With
    // -1 standing for absent, a stored -1 reads as nothing.
    if (std::string text = DevicePreferences::Get(key, std::string()); !text.empty()) return text;
    constexpr std::int32_t Absent = -1;
    const std::int32_t number = DevicePreferences::Get(key, Absent);
    return number == Absent ? StoredValue() : number;
}

void DesktopConsentPlatform::Store(std::string_view key, StoredValue value) {
    if (const auto* number = std::get_if<std::int32_t>(&value)) DevicePreferences::Set(key, *number);
    if (const auto* text = std::get_if<std::string>(&value)) DevicePreferences::Set(key, *text);
}

}
