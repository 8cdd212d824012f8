/*
 * Turns the identity into JSON text and back, and updates it when an account comes into use. Parse
 * is strict about the outer shape and throws rather than return a state that lacks accounts. Both
 * Parse and Activate add accounts through Store, which keeps one record for each account id.
 */
#include "services/identity/local_user_account_state.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "common/texts/parse.h"
#include "runtime/configuration/dictionary_extensions.h"

namespace Zedoza::Services::Identity {

namespace {

void Store(std::vector<UserAccount>& accounts, UserAccount account) {
    // A known account is replaced where it stands: ids 5, 7, 5 leave two records, the later 5
    // first and then 7.
    const auto known = std::ranges::find(accounts, account.userAccountId, &UserAccount::userAccountId);
    if (known == accounts.end()) accounts.push_back(std::move(account));
    else *known = std::move(account);
}

// The storage drivers log this message, so it must stay a fixed text: the identity holds session
// tokens and credential keys.
void Require(bool condition, const char* objection) {
    if (!condition) throw std::runtime_error(objection);
}

}

LocalUserAccountState LocalUserAccountState::Parse(const std::string& text) {
    const Json json = TryParseJson(text);
    Require(json.is_object(), "The identity is no JSON object");
    // at() throws for a missing member, so these two are required, unlike ActiveUserAccount and
    // LostUserAccounts.
    const Json& accounts = json.at("KnownUserAccounts");
    const Json& gameAccounts = json.at("ActiveGameAccounts");
    Require(accounts.is_array() && gameAccounts.is_object(), "The identity's accounts are of another kind");

    LocalUserAccountState state;
    for (const Json& account : accounts) {
        Require(account.is_object(), "A known account is no object");
        Store(state.knownUserAccounts, UserAccount::Parse(account));
    }
    state.activeUserAccount = DictionaryExtensions::SafeGetLong(json, "ActiveUserAccount", -1);
    for (const auto& [key, gameAccountId] : gameAccounts.items()) {
        // JSON allows only text as a member's name, so application ids are written as such: "12":
        // 345 makes 345 the active game account of application 12.
        const auto appId = ParseInteger<std::int64_t>(key);
        Require(appId && gameAccountId.is_number_integer(), "An active game account is no pair of ids");
        state.activeGameAccounts[*appId] = gameAccountId;
    }
    if (const Json* lostAccounts = DictionaryExtensions::SafeGetList(json, "LostUserAccounts"))
        for (const Json& account : *lostAccounts)
            state.lostAccounts.push_back({DictionaryExtensions::SafeGetLong(account, "AccountId"),
                                          DictionaryExtensions::SafeGetLong(account, "GameAccountId")});
    return state;
}

std::string LocalUserAccountState::Serialize() const {
    Json accounts = Json::array(), gameAccounts = Json::object();
    for (const UserAccount& account : knownUserAccounts) accounts.push_back(account.Serialize());
    for (const auto& [appId, gameAccountId] : activeGameAccounts)
        gameAccounts[std::to_string(appId)] = gameAccountId;
    Json json{{"KnownUserAccounts", accounts},
              {"ActiveUserAccount", activeUserAccount},
              {"ActiveGameAccounts", gameAccounts}};
    // The member first appears with the first lost account, as push_back turns the new null value
    // into a list. Parse accepts its absence.
    for (const LostAccount& lost : lostAccounts)
        json["LostUserAccounts"].push_back(
            {{"AccountId", lost.userAccountId}, {"GameAccountId", lost.gameAccountId}});
    return json.dump();
}

const UserAccount* LocalUserAccountState::FindUserAccount(std::int64_t id) const {
    const auto found = std::ranges::find(knownUserAccounts, id, &UserAccount::userAccountId);
    // A negative id means none and never matches. The pointer leads into knownUserAccounts and
    // holds only until that list changes, for instance in Activate.
    return id < 0 || found == knownUserAccounts.end() ? nullptr : &*found;
}

std::int64_t LocalUserAccountState::FindActiveGameAccount(std::int64_t appId) const {
    const auto found = activeGameAccounts.find(appId);
    return found == activeGameAccounts.end() ? 0 : found->second;
}

void LocalUserAccountState::Activate(const UserAccount& userAccount, const GameAccount& gameAccount) {
    Store(knownUserAccounts, userAccount);
    activeUserAccount = userAccount.userAccountId;
    // Replaces the active player of this application only; those of others stay.
    activeGameAccounts[gameAccount.appId] = gameAccount.gameAccountId;
    // Erases from the found entry to the end, because accounts lost later stood in for it. With 3,
    // 8, 9 lost, activating 8 leaves 3; activating 5 finds nothing and leaves all three.
    lostAccounts.erase(
        std::ranges::find(lostAccounts, userAccount.userAccountId, &LostAccount::userAccountId),
        lostAccounts.end());
}

}
