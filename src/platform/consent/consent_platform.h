#pragma once

#include <QCoroTask>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "common/texts/named_enum.h"
#include "platform/sdk.h"
#include "runtime/configuration/environment.h"

namespace Zedoza::Game {

NAMED_ENUM(ConsentStatus, Unknown, NotRequired, Required, Obtained)
NAMED_ENUM(PrivacyOptionsRequirementStatus, Unknown, NotRequired, Required)

// Asks for consent to adverts where the law wants it, in forms of its own, and keeps the answer on the device
// under the keys of the IAB's framework. The start waits for as long as the player reads a form.
class ConsentPlatform : public Sdk<ConsentPlatform> {
public:
    static std::unique_ptr<ConsentPlatform> MakeDesktopForm();

    struct RequestParameters {
        bool IsUnderAgeOfConsent = false;
        std::vector<std::string> TestDeviceHashedIds;  // these are treated as if they were in the EEA
    };
    struct FormError {
        int Code = 0;
        std::string Message;
    };
    using Outcome = QCoro::Task<std::optional<FormError>>;

    virtual Outcome UpdateConsentInformation(RequestParameters parameters) = 0;
    virtual Outcome LoadAndShowConsentFormIfRequired() = 0;
    virtual Outcome ShowPrivacyOptionsForm() = 0;

    // By the answer of an earlier start as well. False while an answer is required and missing. After a no,
    // many platforms still allow the adverts that need no consent: the networks read by themselves what they
    // may do.
    [[nodiscard]] virtual bool CanRequestAds() const = 0;
    virtual ConsentStatus Status() const = 0;
    virtual PrivacyOptionsRequirementStatus PrivacyOptionsRequirement() const = 0;
    virtual void Reset() = 0;  // forgets the answer

    // What the device keeps under a key of the framework, wherever this platform puts it: most use the
    // system's own preferences. Nothing where there is none.
    using StoredValue = std::variant<std::monostate, std::int32_t, std::string>;
    virtual StoredValue Stored(std::string_view key) const = 0;
    virtual void Store(std::string_view key, StoredValue value) = 0;

    // Where the law asks, only after a yes.
    [[nodiscard]] bool CanReadAdvertisingId() const;
    // The only way to the device's advertising id: empty if it may not be read.
    static std::string AdvertisingId() {
        const bool isAgreed = Current().CanReadAdvertisingId() && Environment::Current;
        return isAgreed ? Environment::Current->AdvertisingId() : "";
    }
};

}
