/*
 * Keeps the whole identity as one JSON text under a single keychain key, leaving its format to
 * LocalUserAccountState.
 */
#include "services/identity/keychain_storage_driver.h"

#include "runtime/logging/logger.h"

namespace Zedoza::Services::Identity {

static const Logger log("Zedoza.Services.Identity.KeychainStorageDriver");

static const std::string IdentityKey = "__identity";

std::optional<LocalUserAccountState> KeychainStorageDriver::LoadUserAccount() {
    const std::string text = keychain_->Get(IdentityKey);
    // No entry and an empty one both mean that there is no identity yet.
    if (text.empty()) return {};
    try {
        return LocalUserAccountState::Parse(text);
    } catch (const std::exception& error) {
        log.Error("Failed to parse identity file from keychain ", error.what());
        // Thrown on, so that no caller takes an unreadable identity for a missing one.
        throw;
    }
}

void KeychainStorageDriver::SaveUserAccount(const LocalUserAccountState& state) {
    keychain_->Set(IdentityKey, state.Serialize());
}

void KeychainStorageDriver::DeleteLocalState() { keychain_->Delete(IdentityKey); }

}
