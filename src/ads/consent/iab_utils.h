/*
 * Gives typed access to the consent values that a form leaves on the device, and defines the two
 * structures they are parsed into. The getters look a value up by its key;
 * GetTransparencyAndConsentData and GetAdditionalConsentData build on them to return whole lists
 * of ids. Nothing is cached, so a caller that needs a consistent picture should keep the returned
 * structure.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Zedoza::Game {

// GetTransparencyAndConsentData fills these lists by position. As they share one type, changing
// their order here alone would still compile and silently swap their meanings.
struct TransparencyAndConsentData {
    using Ids = std::vector<std::int32_t>;

    Ids VendorConsentIDs, VendorLegitimateInterestIDs;
    Ids PurposeConsentIDs, PurposeLegitimateInterestIDs;
    Ids PublisherConsentIDs, PublisherLegitimateInterestIDs;
    Ids PublisherCustomPurposesConsentIDs, PublisherCustomPurposesLegitimateInterestIDs;
};

// An empty DisclosedIds can mean that the string had no such part. Equality compares the ids in
// order, so the same ids in another order are not equal.
struct AdditionalConsentData {
    std::int32_t Version = 0;
    std::vector<std::int32_t> UserConsentedIds = {};
    std::vector<std::int32_t> DisclosedIds = {};

    bool operator==(const AdditionalConsentData&) const = default;
};

// Reads what a consent form has stored on the device under the IAB's Transparency and Consent Framework.
namespace IABUtils {

// Other readers of the framework look for these exact spellings. A changed one would find nothing
// and read as absent, without an error.
inline constexpr std::string_view IAB_KEY_CMP_SDK_ID = "IABTCF_CmpSdkID";
inline constexpr std::string_view IAB_KEY_CMP_SDK_VERSION = "IABTCF_CmpSdkVersion";
inline constexpr std::string_view IAB_KEY_POLICY_VERSION = "IABTCF_PolicyVersion";
inline constexpr std::string_view IAB_KEY_GDPR_APPLIES = "IABTCF_gdprApplies";
inline constexpr std::string_view IAB_KEY_PUBLISHER_COUNTRY_CODE = "IABTCF_PublisherCC";
inline constexpr std::string_view IAB_KEY_PURPOSE_ONE_TREATMENT = "IABTCF_PurposeOneTreatment";
inline constexpr std::string_view IAB_KEY_USE_NON_STANDARD_TEXTS = "IABTCF_UseNonStandardTexts";
inline constexpr std::string_view IAB_KEY_TC_STRING = "IABTCF_TCString";
inline constexpr std::string_view IAB_KEY_VENDOR_CONSENTS = "IABTCF_VendorConsents";
inline constexpr std::string_view IAB_KEY_VENDOR_LEGITIMATE_INTERESTS = "IABTCF_VendorLegitimateInterests";
inline constexpr std::string_view IAB_KEY_PURPOSE_CONSENTS = "IABTCF_PurposeConsents";
inline constexpr std::string_view IAB_KEY_PURPOSE_LEGITIMATE_INTERESTS = "IABTCF_PurposeLegitimateInterests";
inline constexpr std::string_view IAB_KEY_PUBLISHER_CONSENT = "IABTCF_PublisherConsent";
inline constexpr std::string_view IAB_KEY_PUBLISHER_LEGITIMATE_INTERESTS =
    "IABTCF_PublisherLegitimateInterests";
inline constexpr std::string_view IAB_KEY_PUBLISHER_CUSTOM_PURPOSES_CONSENTS =
    "IABTCF_PublisherCustomPurposesConsents";
inline constexpr std::string_view IAB_KEY_PUBLISHER_CUSTOM_PURPOSES_LEGITIMATE_INTERESTS =
    "IABTCF_PublisherCustomPurposesLegitimateInterests";
inline constexpr std::string_view IAB_KEY_SPECIAL_FEATURES_OPT_INS = "IABTCF_SpecialFeaturesOptIns";
// Google's addition to the framework, for advert partners that are not among its registered
// vendors.
inline constexpr std::string_view IAB_KEY_AC_STRING = "IABTCF_AddtlConsent";
inline constexpr std::int32_t GOOGLE_CMP_SDK_ID = 300;

// A value of the other kind is logged, and counts as absent.
std::string GetIABString(std::string_view key);              // empty when absent
// As absent is -1, a stored 0 remains an answer of its own, as with gdprApplies.
std::int32_t GetIABInt(std::string_view key);                // -1 when absent
void SetIABString(std::string_view key, std::string value);  // waits for a partner that reads consent there
void SetIABInt(std::string_view key, std::int32_t value);

// Waits for a partner that wants the whole answer.
inline std::string GetTCString() { return GetIABString(IAB_KEY_TC_STRING); }
inline std::string GetACString() { return GetIABString(IAB_KEY_AC_STRING); }

std::vector<std::int32_t> GetTCStringIDs(std::string_view bits);  // "0101": 2 and 4
TransparencyAndConsentData GetTransparencyAndConsentData();

// None both for an empty text and for a malformed one; only the latter is logged.
[[nodiscard]] std::optional<AdditionalConsentData> ParseAdditionalConsentString(
    std::string_view text);  // "2~3.7~dv.9"
inline std::optional<AdditionalConsentData> GetAdditionalConsentData() {
    return ParseAdditionalConsentString(GetACString());
}

}

}
