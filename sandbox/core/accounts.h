#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "sandbox/core/call.h"

// A person has one account, and in it a player for each application.
namespace Zedoza::Sandbox::Accounts {

void DefineTables(Database& db);

// 0 when nobody has the token.
std::int64_t FindByToken(Database& db, const std::string& userSessionToken);
PlayerId FindPlayerByToken(Database& db, const std::string& gameSessionToken);

std::int64_t Of(Database& db, PlayerId player);

// Why nobody may act for the account; empty if its session is good.
std::optional<ErrorCode> CheckSession(Database& db, std::int64_t account, std::int64_t now);

// The "FacebookUserId" of a login, if its "AuthToken" is the one that the desktop's social network gives to
// this user; else 0.
std::int64_t VerifiedSocialNetworkUser(const Fields& login);

}
