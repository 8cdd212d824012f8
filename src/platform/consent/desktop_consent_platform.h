#pragma once

#include "platform/consent/consent_platform.h"

namespace Zedoza::Game {

// Stands where consent is required, and asks with a form of two buttons.
class DesktopConsentPlatform : public ConsentPlatform {
public:
    std::optional<bool> Answer;      // given at once, in place of a form
    std::optional<FormError> Error;  // of every operation
    std::optional<RequestParameters> UpdatedWith;

    Outcome UpdateConsentInformation(RequestParameters parameters) override;
    Outcome LoadAndShowConsentFormIfRequired() override;
    Outcome ShowPrivacyOptionsForm() override;

    bool CanRequestAds() const override;  // never after a no, as its form says
    ConsentStatus Status() const override;
    PrivacyOptionsRequirementStatus PrivacyOptionsRequirement() const override;
    void Reset() override;
    StoredValue Stored(std::string_view key) const override;
    void Store(std::string_view key, StoredValue value) override;
};

}
