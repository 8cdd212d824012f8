#pragma once

#include <string>

#include "sandbox/core/call.h"

// Who may be in which chat room, and what was said there.
namespace Zedoza::Sandbox::Rooms {

void DefineTables(Database& db);

// Lets the player in. Answers the membership with which the client joins; its type is "Team" or "GameRoom".
Json Admit(Call& call, PlayerId player, const std::string& room, const std::string& type);

// A client never leaves a room by itself, so both tell it to.
void Release(Call& call, PlayerId player, const std::string& room);
void Kick(Call& call, PlayerId player, const std::string& room);

// Null when the player may not be in the room.
Json FindMembership(Database& db, PlayerId player, const std::string& room);

// Answers false if the room has a message with this id already.
bool Keep(Database& db, const Json& message);
Json History(Database& db, const std::string& room, int count);  // the newest, oldest first
void ForgetHistory(Database& db, const std::string& room);

// Keeps a message that no client has posted.
void Write(Call& call, const std::string& room, PlayerId author, const std::string& text);

// Tells the player's clients, outside any room, that their "Team", "TeamRequest" or "Match" has changed.
void PushUpdate(Call& call, PlayerId player, const std::string& subject, const std::string& details = "");

}
