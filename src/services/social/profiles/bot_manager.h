/*
 * Keeps the ids that Init is given and tells whether a player is one of them; before Init the list
 * is empty, so nobody counts as a bot.
 */
#pragma once

#include <algorithm>
#include <cstdint>
#include <utility>
#include <vector>

namespace Zedoza::Services::Social {

// The players whom the service plays itself.
class BotManager {
public:
    // A second call replaces the earlier ids and doesn't add to them.
    void Init(std::vector<std::int64_t> botPlayerIds) {
        isEnabled_ = true;
        botPlayerIds_ = std::move(botPlayerIds);
    }

    bool IsEnabled() const { return isEnabled_; }
    bool IsBot(std::int64_t playerId) const { return std::ranges::count(botPlayerIds_, playerId) > 0; }
    // Waits for developers' tools, like the next.
    std::int32_t BotCount() const { return static_cast<std::int32_t>(botPlayerIds_.size()); }
    const std::vector<std::int64_t>& BotPlayerIds() const { return botPlayerIds_; }

private:
    std::vector<std::int64_t> botPlayerIds_;
    bool isEnabled_ = false;
};

}
