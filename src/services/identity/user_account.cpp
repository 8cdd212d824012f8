/*
 * Turns user accounts, with their players and credentials, into JSON and back, fills gaps in one
 * account from another, and answers questions about logins. A list item that is no object is
 * logged and skipped, so one bad record doesn't cost the others. Lookups return pointers into the
 * account's own vectors, so those lists mustn't grow or shrink while such a pointer is in use.
 */
#include "services/identity/user_account.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <utility>

#include "common/texts/number_text.h"
#include "runtime/configuration/dictionary_extensions.h"
#include "runtime/device/device_clock.h"
#include "runtime/logging/logger.h"
#include "runtime/texts/loc.h"

namespace Zedoza::Services::Identity {

using namespace DictionaryExtensions;
using enum UserAccountCredentialType;

static const Logger log("Zedoza.Services.Identity.UserAccount");

namespace {

// The records of a list by their ids: a later one takes the place of an earlier one with the same id.
template <class Record>
std::vector<Record> ParseList(const Json* list, std::int64_t Record::* id, std::string_view objection) {
    // The member pointer tells which field is the id, so game accounts and credentials share this
    // code.
    std::vector<Record> records;
    if (!list) return records;
    for (const Json& item : *list) {
        if (!item.is_object()) {
            log.Error(objection);
            continue;
        }
        Record record = Record::Parse(item);
        const auto known = std::ranges::find(records, record.*id, id);
        // The later record takes over the earlier one's position. Order counts, because
        // GetFirstCredential returns the first credential of a type.
        if (known == records.end()) records.push_back(std::move(record));
        else *known = std::move(record);
    }
    return records;
}

template <class Record>
Json SerializeList(const std::vector<Record>& records) {
    // Starting from an array makes an empty vector come out as [], where a default Json would be
    // null.
    Json list = Json::array();
    for (const Record& record : records) list.push_back(record.Serialize());
    return list;
}

// Gives each record that lacks a text the one that is known of it. An empty list is as good as none.
template <class Record>
void FillList(std::vector<Record>& records, const std::vector<Record>& known, std::int64_t Record::* id,
              std::string Record::* text) {
    if (records.empty()) records = known;
    // Only the text is filled in, and no record is added to a list that has some. If 4 "abc" and 9
    // "def" are known, a list of 4 and 7 without texts ends as 4 "abc" and 7 still empty; 9 stays
    // out.
    for (Record& record : records) {
        const auto same = std::ranges::find(known, record.*id, id);
        if ((record.*text).empty() && same != known.end()) record.*text = *same.*text;
    }
}

// The account must not be null, as it is dereferenced at once. The first match wins.
std::shared_ptr<GameAccount> Find(const std::shared_ptr<UserAccount>& account, std::int64_t value,
                                  std::int64_t GameAccount::* member) {
    const auto found = std::ranges::find(account->gameAccounts, value, member);
    if (found == account->gameAccounts.end()) return nullptr;
    // This pointer shares ownership of the whole user account while pointing at one element of its
    // vector. Holding the player thus keeps the user account alive.
    return {account, &*found};
}

}

UserAccountCredentials UserAccountCredentials::Parse(const Json& credentials) {
    // The type is cast without a check, so a number that has no name here survives loading and
    // saving. GetAccountDescriptionText has a fallback for it.
    return {.credentialId = SafeGetLong(credentials, "credentialId"),
            .credentialType = UserAccountCredentialType(SafeGetInt(credentials, "credentialType")),
            .credentialKey = SafeGetString(credentials, "credentialKey"),
            .isVerified = SafeGetBool(credentials, "verified")};
}

Json UserAccountCredentials::Serialize() const {
    // These names must match those in Parse, and saved identities contain them: renaming one would
    // lose its value on the next load.
    return {{"credentialId", credentialId},
            {"credentialKey", credentialKey},
            {"verified", isVerified},
            {"credentialType", credentialType}};
}

std::string UserAccountCredentials::GetAccountDescriptionText() const {
    struct Description {
        UserAccountCredentialType type;
        std::string_view key, typeName;
    };
    static constexpr Description Descriptions[] = {
        {EmailCredentials, "account_login_info_email", "EmailCredentials"},
        {AppleCredentials, "account_login_info_apple", "AppleCredentials"},
        {GoogleCredentials, "account_login_info_google", "GoogleCredentials"},
        {FacebookCredentials, "account_login_info_facebook", "FacebookCredentials"},
        {DeviceCredentials, "account_login_info_unknown", "DeviceCredentials"},
        {UnknownCredentialType, "account_login_info_unknown", "UnknownCredentialType"},
    };
    const auto found = std::ranges::find(Descriptions, credentialType, &Description::type);
    // A type that isn't in the table gets the last entry, so UnknownCredentialType has to stay at
    // the end.
    const Description& description = found == std::end(Descriptions) ? std::end(Descriptions)[-1] : *found;
    return Game::Loc::alize(description.key, {{"credentialType", std::string(description.typeName)},
                                              {"credentialKey", credentialKey},
                                              {"credentialId", GroupedText(credentialId)}});
}

GameAccount GameAccount::Parse(const Json& account) {
    return {.gameAccountId = SafeGetLong(account, "GameAccountId"),
            .appId = SafeGetLong(account, "AppId"),
            .sessionToken = SafeGetString(account, "sessionToken")};
}

Json GameAccount::Serialize() const {
    // The mixed spelling of the names is part of the format and has to agree with Parse.
    return {{"GameAccountId", gameAccountId}, {"sessionToken", sessionToken}, {"AppId", appId}};
}

UserAccount UserAccount::Parse(const Json& account) {
    // Doesn't check that it was given an object; LocalUserAccountState::Parse does so before it
    // calls this.
    return {.userAccountId = SafeGetLong(account, "AccountId"),
            .sessionToken = SafeGetString(account, "sessionToken"),
            .sessionTokenExpires = SafeGetDateTime(account, "sessionTokenExpires"),
            .gameAccounts = ParseList(SafeGetList(account, "gameAccounts"), &GameAccount::gameAccountId,
                                      "Incorrect game account format"),
            .accountCredentials =
                ParseList(SafeGetList(account, "credentials"), &UserAccountCredentials::credentialId,
                          "Incorrect credential format")};
}

Json UserAccount::Serialize() const {
    // The expiry is stored as Unix seconds, and Parse reads it back with SafeGetDateTime.
    return {{"AccountId", userAccountId},
            {"sessionToken", sessionToken},
            {"sessionTokenExpires", sessionTokenExpires.UnixSeconds()},
            {"gameAccounts", SerializeList(gameAccounts)},
            {"credentials", SerializeList(accountCredentials)}};
}

void UserAccount::FillFrom(const UserAccount& known) {
    // Values already present win, and only gaps are filled. Nothing compares the two account ids,
    // so the caller has to pass a record of the same account.
    if (sessionToken.empty()) sessionToken = known.sessionToken;
    // A default DateTime counts as an expiry that wasn't given.
    if (sessionTokenExpires == DateTime()) sessionTokenExpires = known.sessionTokenExpires;
    FillList(gameAccounts, known.gameAccounts, &GameAccount::gameAccountId, &GameAccount::sessionToken);
    FillList(accountCredentials, known.accountCredentials, &UserAccountCredentials::credentialId,
             &UserAccountCredentials::credentialKey);
}

std::string UserAccount::Email() const {
    const UserAccountCredentials* credentials = GetFirstCredential(EmailCredentials);
    // Without an email credential the answer is the word "None", so testing it for an empty text
    // finds nothing.
    return credentials ? credentials->credentialKey : "None";
}

// Judged by the DeviceClock. At the very moment of expiry the token still counts as valid.
bool UserAccount::TokenExpired() const { return DeviceClock::Current().UtcNow() > sessionTokenExpires; }

bool UserAccount::HasActiveNonDeviceCredential() const {
    // Every type but DeviceCredentials counts, including unknown ones, and isVerified plays no
    // part.
    return std::ranges::any_of(accountCredentials, [](const UserAccountCredentials& credentials) {
        return credentials.credentialType != DeviceCredentials;
    });
}

const UserAccountCredentials* UserAccount::GetFirstCredential(UserAccountCredentialType type) const {
    // Null means that there is no credential of this type.
    const auto found = std::ranges::find(accountCredentials, type, &UserAccountCredentials::credentialType);
    return found == accountCredentials.end() ? nullptr : &*found;
}

std::string_view UserAccount::GetAccountCredentialsTypeForStats() const {
    // The order here is the ranking, whatever the order of the credentials: an account with both
    // email and Facebook is reported as "facebook".
    static constexpr std::pair<UserAccountCredentialType, std::string_view> Names[] = {
        {FacebookCredentials, "facebook"},
        {EmailCredentials, "email"},
        {GoogleCredentials, "google"},
        {AppleCredentials, "apple"},
    };
    for (const auto& [type, name] : Names)
        if (GetFirstCredential(type)) return name;
    // Reached with no credentials at all, or with only device and unknown ones.
    return "guest";
}

std::shared_ptr<GameAccount> GetGameAccountByAppId(const std::shared_ptr<UserAccount>& account,
                                                   std::int64_t appId) {
    // ParseList makes game account ids unique, but not application ids. If two players belong to
    // the same application, the first in the list is returned.
    return Find(account, appId, &GameAccount::appId);
}

std::shared_ptr<GameAccount> GetGameAccountById(const std::shared_ptr<UserAccount>& account,
                                                std::int64_t gameAccountId) {
    return Find(account, gameAccountId, &GameAccount::gameAccountId);
}

}
