// Creates accounts, finds them again by their credentials and hands out their session tokens.

#include "common/files/hash.h"
#include "common/texts/string_extensions.h"
#include "sandbox/core/accounts.h"
#include "sandbox/core/router.h"
#include "sandbox/core/secret.h"

namespace Zedoza::Sandbox {

namespace {

// Welcome counts this anew from each time it lets a player in.
constexpr std::int64_t SessionSeconds = 30 * DaySeconds;
constexpr std::int64_t ResetSeconds = HourSeconds;

// Clients send these numbers and the credentials table stores them, so they must not shift: a new
// type goes at the end.
enum CredentialType { Device = 1, Email, Apple, Google, Facebook };

struct Credential {
    // A plain number, because a client may send one that is no CredentialType. The handlers check
    // it.
    int type;
    std::string key;
    std::string password = "";  // of an e-mail address
};

Credential ReadCredential(const Fields& fields) {
    return {fields.Number("credentialType"), fields.String("credentialKey"),
            fields.String("credentialValue")};
}

// Gives 0 when nobody has the credential. The column's NOCASE collation makes keys match
// regardless of the case of ASCII letters, so an address is found however it was typed.
std::int64_t FindAccount(Database& db, const Credential& credential) {
    return db.Number("SELECT AccountId FROM credentials WHERE credentialType = ? AND credentialKey = ?",
                     credential.type, credential.key);
}

// The first account gets 1001, since max over no rows is null and falls back to 1000. The expiry
// is left to Welcome.
std::int64_t NewAccount(Database& db) {
    return db.Number(R"(INSERT INTO accounts (AccountId, sessionToken)
                        SELECT ifnull(max(AccountId), 1000) + 1, ? FROM accounts RETURNING AccountId)",
                     NewSecret());
}

// Nobody can go on with the old token after this. Callers follow it with Welcome, whose reply
// carries the new one.
void EndSessions(Database& db, std::int64_t account) {
    db.Run("UPDATE accounts SET sessionToken = ? WHERE AccountId = ?", NewSecret(), account);
}

void SetPassword(Database& db, std::int64_t account, const std::string& password) {
    // Each change draws a new salt. The account is the table's primary key, so REPLACE leaves it
    // one password.
    const std::string salt = NewSecret();
    db.Run("REPLACE INTO passwords VALUES (?, ?, ?)", account, salt, DigestPassword(password, salt));
}

// An account without a password, or the number 0 of an unknown one, has no row and so never
// matches.
bool IsPassword(Database& db, std::int64_t account, const std::string& password) {
    const Json stored = db.Row("SELECT Salt, Digest FROM passwords WHERE AccountId = ?", account);
    return !stored.is_null() && stored["Digest"] == DigestPassword(password, stored["Salt"]);
}

// Returns nothing on success, else the reason for refusal. The table's unique keys allow a
// credential only one account and an account only one credential of each type; an insert that
// breaks either rule is ignored and reported as CredentialTypeTaken. All types but e-mail count as
// verified at once.
std::optional<ErrorCode> Attach(Database& db, std::int64_t account, const Credential& credential) {
    if (credential.key.empty()) return ErrorCode::UnreadableRequest;
    if (credential.type == Email) {
        if (!StringExtensions::IsValidEmail(credential.key)) return ErrorCode::InvalidEmail;
        if (credential.password.empty()) return ErrorCode::NoPassword;
        // Asked ahead of the insert, so that a taken address gets an error of its own, and before
        // the password is written.
        if (FindAccount(db, credential)) return ErrorCode::EmailTaken;
        SetPassword(db, account, credential.password);
    }
    // No mail leaves this machine, so no address is ever confirmed.
    if (!db.Run("INSERT OR IGNORE INTO credentials VALUES (NULL, ?, ?, ?, ?)", account, credential.type,
                credential.key, credential.type != Email))
        return ErrorCode::CredentialTypeTaken;
    return std::nullopt;
}

// Lets the player in, with a game account for the application and a new expiry. Clients replace their copy of
// the account by the one of the reply, so it is always whole.
Json Welcome(Call& call, std::int64_t account) {
    Database& db = call.db;
    // Only deletion stops a player here. Other refusals, such as an expired session, don't matter:
    // callers have established who it is, and the expiry is renewed below.
    if (Accounts::CheckSession(db, account, call.now) == ErrorCode::AccountDeleted)
        return Failure(ErrorCode::AccountDeleted);
    // Requests spell this field in two ways.
    const std::int32_t appId = call.body.Number(call.body.Has("appId") ? "appId" : "AppId");
    // Game accounts are numbered from 5001. OR IGNORE keeps a row that is there already when the
    // new one would break a unique key, along with its token.
    db.Run(R"(INSERT OR IGNORE INTO game_accounts
              SELECT ifnull(max(GameAccountId), 5000) + 1, ?, ?, ? FROM game_accounts)",
           account, appId, NewSecret());
    // Has to come before the account is read back, or the reply would carry the old expiry.
    db.Run("UPDATE accounts SET sessionTokenExpires = ? WHERE AccountId = ?", call.now + SessionSeconds,
           account);

    Json whole = db.Row(
        "SELECT AccountId, sessionToken, sessionTokenExpires FROM accounts WHERE AccountId = ?", account);
    whole["gameAccounts"] =
        db.Rows("SELECT GameAccountId, AppId, sessionToken FROM game_accounts WHERE AccountId = ?", account);
    whole["credentials"] = db.Rows(
        "SELECT credentialId, credentialType, credentialKey, verified FROM credentials WHERE AccountId = ?",
        account);
    return Success({{"overrides", ""}, {"Account", whole}});
}

Json CreateAccount(Call& call) {
    const std::vector<Fields> credentials = call.body.Objects("credentials");
    if (credentials.empty()) return Failure(ErrorCode::UnreadableRequest);
    // The device's key comes last. A client that missed the reply asks again with the same one.
    const Credential device = ReadCredential(credentials.back());
    if (device.type != Device) return Failure(ErrorCode::UnreadableRequest);
    // A known device leads back to its account at once, and the other credentials of the request
    // are not attached.
    if (const std::int64_t known = FindAccount(call.db, device)) return Welcome(call, known);

    const std::int64_t account = NewAccount(call.db);
    // Goes through the device's credential too, which is the last. Logins of other providers come
    // in through Connect instead.
    for (const Fields& fields : credentials) {
        const Credential credential = ReadCredential(fields);
        if (credential.type != Device && credential.type != Email)
            return Failure(ErrorCode::UnreadableRequest);
        if (const auto refusal = Attach(call.db, account, credential)) return Failure(*refusal);
    }
    return Welcome(call, account);
}

Json Login(Call& call) {
    const Credential credential = ReadCredential(call.body.Object("credentials"));
    const std::int64_t account = FindAccount(call.db, credential);
    if (credential.type == Email) {
        // An unknown address has account 0, for which no password matches, so it gets the same
        // error as a wrong password.
        if (!IsPassword(call.db, account, credential.password)) return Failure(ErrorCode::UnknownEmail);
    } else if (credential.type != Device || !account) {
        return Failure(ErrorCode::AccountNotFound);
    }
    // A session that is still good may be that of the player's other device.
    if (Accounts::CheckSession(call.db, account, call.now)) EndSessions(call.db, account);
    // The device of a deleted account gets this far too, and Welcome answers it with
    // AccountDeleted.
    return Welcome(call, account);
}

// Also serves CreateGameAccount, because Welcome adds the game account for the application in the
// request. The session token stays the same and only its expiry moves.
Json RefreshAccount(Call& call) {
    const std::int64_t account = Accounts::FindByToken(call.db, call.body.String("sessionToken"));
    if (const auto refusal = Accounts::CheckSession(call.db, account, call.now)) return Failure(*refusal);
    return Welcome(call, account);
}

Json AttachCredentials(Call& call) {
    const std::int64_t account = Accounts::FindByToken(call.db, call.body.String("sessionToken"));
    if (const auto refusal = Accounts::CheckSession(call.db, account, call.now)) return Failure(*refusal);
    const Credential credential = ReadCredential(call.body.Object("credentials"));
    // Only an e-mail address can be added this way, and Attach refuses it if the account has one
    // already.
    if (credential.type != Email) return Failure(ErrorCode::UnreadableRequest);
    if (const auto refusal = Attach(call.db, account, credential)) return Failure(*refusal);
    return Welcome(call, account);
}

// The mail that a real service would send lands in the table "password_resets".
Json ResetPassword(Call& call) {
    const std::int64_t account = FindAccount(call.db, {Email, call.body.String("email")});
    if (!account) return Failure(ErrorCode::UnknownEmail);
    // There is one row for each account, so a second request makes the token and hash of the first
    // useless.
    call.db.Run("REPLACE INTO password_resets VALUES (?, ?, ?, ?)", account, NewSecret(), NewSecret(),
                call.now + ResetSeconds);
    return Success();
}

Json ChangePasswordWithToken(Call& call) {
    // Looking up and deleting in one statement lets a token work only once. The hash must match as
    // well, and an expired row isn't found.
    const std::int64_t account = call.db.Number(
        "DELETE FROM password_resets WHERE Token = ? AND Hash = ? AND ExpiresOn > ? RETURNING AccountId",
        call.body.String("token"), call.body.String("hash"), call.now);
    if (!account) return Failure(ErrorCode::RecoveryFailed);
    const std::string password = call.body.String("password");
    if (password.empty()) return Failure(ErrorCode::NoPassword);
    SetPassword(call.db, account, password);
    // Whoever is logged in with the old token is out. This precedes Welcome, which reads the token
    // for its reply.
    EndSessions(call.db, account);
    return Welcome(call, account);
}

// Leads to the account that has this login already; else the login joins the caller's account, or a new one.
Json Connect(Call& call, const Credential& credential) {
    std::int64_t account = FindAccount(call.db, credential);
    // Without the field UserSessionToken there is no account to join, so an unknown login starts a
    // new one.
    const bool isNew = !account && !call.body.Has("UserSessionToken");
    if (isNew) {
        account = NewAccount(call.db);
        // A random key stands in for the device's own. The client finds it among the credentials
        // in the reply and can log in by it later. Neither Attach can clash here: the account is
        // empty and nobody has the login yet.
        Attach(call.db, account, {Device, NewSecret()});
        Attach(call.db, account, credential);
    } else if (!account) {
        account = Accounts::FindByToken(call.db, call.body.String("UserSessionToken"));
        if (const auto refusal = Accounts::CheckSession(call.db, account, call.now)) return Failure(*refusal);
        if (const auto refusal = Attach(call.db, account, credential)) return Failure(*refusal);
    }
    Json reply = Welcome(call, account);
    // Lets the client tell a fresh account from one it was led back to.
    reply["NewAccount"] = isNew;
    return reply;
}

Json FacebookConnect(Call& call) {
    const std::int64_t user = Accounts::VerifiedSocialNetworkUser(call.body);
    if (!user) return Failure(ErrorCode::Refused);
    // The user's number, written as text, becomes the key.
    return Connect(call, {Facebook, std::to_string(user)});
}

// There is no provider here to ask, so the token stands for the person.
template <CredentialType Provider>
Json ConnectByToken(Call& call) {
    // Equal tokens give equal keys, so without this check all callers that send no token would
    // share one account.
    if (call.body.String("AuthToken").empty()) return Failure(ErrorCode::Refused);
    // Only the digest is stored. The same token finds the same account again, while a different
    // one counts as another person.
    return Connect(call, {Provider, HashUtils::SHA256(call.body.String("AuthToken"))});
}

// The device's key stays, so that it learns what happened; all else is free for a new account.
Json DeleteAccount(Call& call) {
    const std::int64_t account = Accounts::Of(call.db, call.caller);
    // The row itself stays, so NewAccount, which counts from the highest number, never gives this
    // one out again.
    call.db.Run("UPDATE accounts SET IsDeleted = TRUE WHERE AccountId = ?", account);
    call.db.Run("DELETE FROM credentials WHERE AccountId = ? AND credentialType != ?", account, int(Device));
    call.db.Run("DELETE FROM passwords WHERE AccountId = ?", account);
    call.db.Run("DELETE FROM password_resets WHERE AccountId = ?", account);
    return Success();
}

Json BindAdvertisingId(Call&) { return Success(); }  // there is nobody here to tell the id to

}

void AddIdentity(Router& router) {
    // The unique keys of credentials carry the rules that Attach relies on, and the primary keys
    // of the other two make REPLACE overwrite an account's earlier row.
    router.Db().Define(R"(
        CREATE TABLE IF NOT EXISTS credentials (
            credentialId INTEGER PRIMARY KEY, AccountId INTEGER REFERENCES accounts, credentialType INTEGER,
            credentialKey TEXT COLLATE NOCASE, verified BOOLEAN,
            UNIQUE (credentialType, credentialKey), UNIQUE (AccountId, credentialType));
        CREATE TABLE IF NOT EXISTS passwords (AccountId INTEGER PRIMARY KEY, Salt TEXT, Digest TEXT);
        CREATE TABLE IF NOT EXISTS password_resets (
            AccountId INTEGER PRIMARY KEY, Token TEXT, Hash TEXT, ExpiresOn INTEGER))");
    // Open, because these callers have no session yet or bring their proof in the body: a
    // credential, a session token or a reset token.
    router.Add("/Identity", Access::Open,
               {{"CreateAccount", CreateAccount},
                {"CreateGameAccount", RefreshAccount},
                {"RefreshAccount", RefreshAccount},
                {"Login", Login},
                {"AttachCredentials", AttachCredentials},
                {"ResetPassword", ResetPassword},
                {"ChangePasswordWithToken", ChangePasswordWithToken},
                {"FacebookConnect", FacebookConnect},
                {"FacebookConnectLimited", FacebookConnect},
                {"AppleConnect", ConnectByToken<Apple>},
                {"GoogleConnect", ConnectByToken<Google>}});
    // These need a session, as DeleteAccount takes the account from the caller and not from the
    // body.
    router.Add("/Identity", Access::Session,
               {{"DeleteAccount", DeleteAccount},
                {"BindAdId", BindAdvertisingId},
                {"BindAdvertisingId", BindAdvertisingId}});
}

}
