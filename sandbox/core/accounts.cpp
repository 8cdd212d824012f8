/*
 * Keeps accounts and their players in two tables and decides whether a session may act. A caller
 * turns a token into an account with FindByToken and hands the result to CheckSession, which also
 * copes with the 0 of an unknown token. The check of a social network login stands apart and
 * touches no table.
 */
#include "sandbox/core/accounts.h"

#include "common/texts/text.h"

namespace Zedoza::Sandbox::Accounts {

// A deleted account stays known, so that its devices learn what happened.
void DefineTables(Database& db) {
    db.Define(R"(
        CREATE TABLE IF NOT EXISTS accounts (
            AccountId INTEGER PRIMARY KEY, sessionToken TEXT UNIQUE, sessionTokenExpires INTEGER DEFAULT 0,
            IsDeleted BOOLEAN DEFAULT FALSE);
        CREATE TABLE IF NOT EXISTS game_accounts (
            GameAccountId INTEGER PRIMARY KEY, AccountId INTEGER REFERENCES accounts, AppId INTEGER,
            sessionToken TEXT UNIQUE, UNIQUE (AccountId, AppId)))");
}

std::int64_t FindByToken(Database& db, const std::string& userSessionToken) {
    return db.Number("SELECT AccountId FROM accounts WHERE sessionToken = ?", userSessionToken);
}

PlayerId FindPlayerByToken(Database& db, const std::string& gameSessionToken) {
    return db.Number("SELECT GameAccountId FROM game_accounts WHERE sessionToken = ?", gameSessionToken);
}

std::int64_t Of(Database& db, PlayerId player) {
    return db.Number("SELECT AccountId FROM game_accounts WHERE GameAccountId = ?", player);
}

std::optional<ErrorCode> CheckSession(Database& db, std::int64_t account, std::int64_t now) {
    const Json row = db.Row("SELECT * FROM accounts WHERE AccountId = ?", account);
    if (row.is_null()) return ErrorCode::InvalidSessionToken;
    // Deletion is tested before expiry, so a deleted account gets its own code even if its session
    // has run out too.
    if (row["IsDeleted"]) return ErrorCode::AccountDeleted;
    // A session that expires at 1000 is already over when now is 1000.
    if (row["sessionTokenExpires"] <= now) return ErrorCode::ExpiredSessionToken;
    return std::nullopt;
}

std::int64_t VerifiedSocialNetworkUser(const Fields& login) {
    const std::int64_t user = login.LongNumber("FacebookUserId");
    const std::string token = login.String("AuthToken");
    // A missing id reads as 0, so the answer is then 0 whatever the token.
    return token == Text("desktop", user) || token == Text("limited", user) ? user : 0;
}

}
