#pragma once

#include <cstdint>
#include <map>
#include <stdexcept>
#include <string>
#include <vector>

#include "common/date_time.h"
#include "sandbox/behaviour.h"
#include "sandbox/core/database.h"
#include "sandbox/core/reply.h"

namespace Zedoza::Sandbox {

using PlayerId = std::int64_t;  // the id of a game account; 0 is nobody
using Query = std::map<std::string, std::string>;

constexpr std::int64_t HourSeconds = 60 * 60, DaySeconds = 24 * HourSeconds, WeekSeconds = 7 * DaySeconds;

// The running server, as its services see it.
struct Site {
    std::string host;         // "127.0.0.1:8443"
    std::string chatAddress;  // "wss://127.0.0.1:8444/"
    Behaviour behaviour;
    DateTime time;
};

struct UnreadableRequest : std::runtime_error {
    UnreadableRequest() : runtime_error("The request is unreadable") {}
};

constexpr std::size_t MaxLabelBytes = 64;  // of an id, a language and other short words

// The members of a request. One that is missing or null reads as empty; one of another type, or one out
// of range, throws UnreadableRequest, which the router answers with its code.
class Fields {
public:
    explicit Fields(const Json& object) : object_(object) {}

    const Json& Whole() const { return object_; }
    bool Has(const char* key) const;
    // Others get to see much of what one player writes, and no text may make their replies too long to read.
    // So it is measured as they get it: a control character takes six bytes.
    std::string String(const char* key, std::size_t maxBytes = 4096) const;
    bool Flag(const char* key) const;
    std::int32_t Number(const char* key) const;  // sums of these cannot overflow
    std::int64_t LongNumber(const char* key) const;
    std::vector<std::int64_t> Numbers(const char* key) const;
    Fields Object(const char* key) const;
    std::vector<Fields> Objects(const char* key) const;

private:
    const Json& Member(const char* key, const Json& missing) const;

    const Json& object_;
};

// A frame for the chat connections of a player.
struct Push {
    PlayerId player;
    std::string messageType;
    Json payload;
};

// One action under way, within a transaction of its own.
struct Call {
    PlayerId caller;  // by the token, never by the body; 0 in an action that is open to all
    const Query& query;
    Fields body;
    std::int64_t now;  // Unix seconds
    Database& db;
    const Site& site;
    std::vector<Push> pushes = {};  // they leave once the changes are kept

    std::string Argument(const std::string& name) const;  // of the query; empty if it is missing
};

}
