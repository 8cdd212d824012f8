/*
 * Keeps room memberships and messages in the database and queues the pushes that tell clients of
 * changes. Admit creates a membership whose signature the client must show to join; Release and
 * Kick delete it. Keep and Write store messages, and History reads them back within limits of
 * number and size.
 */
#include "sandbox/chat/rooms.h"

#include "sandbox/core/secret.h"

namespace Zedoza::Sandbox::Rooms {

// A phone fetches them all at each connection, and hangs up when its ping waits too long behind them.
constexpr int MaxHistory = 300;
// 262,144 bytes, measured as the messages will stand in the frame.
constexpr std::size_t MaxHistoryBytes = 256 << 10;  // a hundred of the longest

// SQLite numbers Position itself, which gives messages their order. The unique pair of room and id
// is what lets Keep recognise a repeated message.
void DefineTables(Database& db) {
    db.Define(R"(
        CREATE TABLE IF NOT EXISTS room_members (
            RoomId TEXT, PlayerId INTEGER, RoomType TEXT, Signature TEXT, CreatedOn INTEGER,
            PRIMARY KEY (RoomId, PlayerId));
        CREATE TABLE IF NOT EXISTS chat_messages (
            Position INTEGER PRIMARY KEY, RoomId TEXT, UniqueId TEXT, Message JSON_TEXT,
            UNIQUE (RoomId, UniqueId)))");
}

// A player who is in already keeps the old row, so the signature their clients hold stays valid.
Json Admit(Call& call, PlayerId player, const std::string& room, const std::string& type) {
    call.db.Run("INSERT OR IGNORE INTO room_members VALUES (?, ?, ?, ?, ?)", room, player, type, NewSecret(),
                call.now);
    return FindMembership(call.db, player, room);
}

// The push is queued even if there was no membership to delete.
static void Expel(Call& call, PlayerId player, const std::string& room, const char* messageType) {
    call.db.Run("DELETE FROM room_members WHERE RoomId = ? AND PlayerId = ?", room, player);
    call.pushes.push_back({player, messageType, {{"RoomId", room}}});
}

void Release(Call& call, PlayerId player, const std::string& room) {
    Expel(call, player, room, "LeaveRoomResult");
}

void Kick(Call& call, PlayerId player, const std::string& room) {
    Expel(call, player, room, "KickedFromRoom");
}

Json FindMembership(Database& db, PlayerId player, const std::string& room) {
    return db.Row(R"(SELECT RoomId, RoomType, Signature, CreatedOn, ? AS MaxHistory, 'EN' AS Language
                     FROM room_members WHERE RoomId = ? AND PlayerId = ?)",
                  MaxHistory, room, player);
}

// Room and id are taken out of the message's own JSON, so it must hold both.
bool Keep(Database& db, const Json& message) {
    return db.Run("INSERT OR IGNORE INTO chat_messages VALUES (NULL, ?1 ->> 'RoomId', ?1 ->> 'UniqueId', ?1)",
                  message);
}

// A frame holds its payload as a text.
static std::size_t BytesInFrame(const Json& payload) { return Json(payload.dump()).dump().size(); }

Json History(Database& db, const std::string& room, int count) {
    Json history = Json::array();
    std::size_t bytes = 0;
    // Reads the newest first, so that the limits cut off the oldest. The clamp matters for
    // negative counts, which SQLite would take as no limit.
    for (Json& row :
         db.Rows("SELECT Message FROM chat_messages WHERE RoomId = ? ORDER BY Position DESC LIMIT ?", room,
                 std::clamp(count, 0, MaxHistory))) {
        // Counts the escaping too: the text "a" is 3 bytes as JSON, but 7 once that JSON is a
        // string in the frame.
        if ((bytes += BytesInFrame(row["Message"])) > MaxHistoryBytes) break;
        history.push_back(std::move(row["Message"]));
    }
    std::reverse(history.begin(), history.end());
    return history;
}

void ForgetHistory(Database& db, const std::string& room) {
    db.Run("DELETE FROM chat_messages WHERE RoomId = ?", room);
}

// Stores the message without pushing it: clients find it in the history when they next join.
void Write(Call& call, const std::string& room, PlayerId author, const std::string& text) {
    Keep(call.db, {{"UniqueId", NewSecret()},
                   {"MessageType", "UserMessage"},
                   {"SentBy", author},
                   {"SentOn", call.now},
                   {"RoomId", room},
                   {"Language", "EN"},
                   {"Text", text}});
}

// Queued but not stored, so it is missing from every history.
void PushUpdate(Call& call, PlayerId player, const std::string& subject, const std::string& details) {
    const Json message = {{"UniqueId", NewSecret()}, {"MessageType", "DataUpdate"},
                          {"Subject", subject},      {"SentBy", call.caller},
                          {"SentOn", call.now},      {"GameMetaData", details}};
    call.pushes.push_back({player, "NewMessage", message});
}

}
