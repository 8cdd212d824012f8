#include "platform/consent/consent_platform.h"

namespace Zedoza::Game {

// Where the law asks, whoever has agreed has agreed to some purpose.
bool ConsentPlatform::CanReadAdvertisingId() const {
    if (!CanRequestAds()) return false;
    if (Stored("IABTCF_gdprApplies") != StoredValue(1)) return true;
    const StoredValue stored = Stored("IABTCF_PurposeConsents");
    const auto* purposes = std::get_if<std::string>(&stored);
    return purposes && purposes->find('1') != std::string::npos;
}

}
