#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "services/social/profiles/profile_manager.h"

namespace Zedoza::Services::Social {

// The player's friends on the social network who play this game too. During a run they only grow.
class FriendManager {
public:
    // Disabled until Init. The profiles outlive it.
    explicit FriendManager(ProfileManager& profiles) : profiles_(profiles) {}
    void Init(const std::vector<std::shared_ptr<PlayerProfile>>& friends) {
        isEnabled_ = true;
        for (const auto& profile : friends) AddFriendLocal(profile);
    }

    void AddFriendLocal(const std::shared_ptr<PlayerProfile>& profile) {
        friends_[profile->playerId] = profile;
        profiles_.Add(profile);
    }

    // Asks how they are now. Whoever can't be had stays as known.
    QCoro::Task<> Reload() {
        std::vector<std::int64_t> playerIds;
        for (const auto& [playerId, profile] : friends_) playerIds.push_back(playerId);
        const PlayerProfiles now = co_await profiles_.ReloadPlayerProfiles(playerIds);
        for (const auto& [playerId, profile] : now) friends_[playerId] = profile;
    }

    bool IsEnabled() const { return isEnabled_; }
    // Waits for a sign beside friends.
    bool IsFriend(std::int64_t playerId) const { return friends_.contains(playerId); }
    std::int32_t FriendCount() const { return static_cast<std::int32_t>(friends_.size()); }
    const PlayerProfiles& GetAllFriends() const { return friends_; }

private:
    ProfileManager& profiles_;
    PlayerProfiles friends_;
    bool isEnabled_ = false;
};

}
