#pragma once

#include "play/game_test.h"
#include "player/player.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/await.h"
#include "sandbox/peer.h"
#include "services/social/profiles/profile_manager.h"
#include "services/social/social_manager.h"
#include "social/teams/game_chat_manager.h"
#include "social/teams/game_team_manager.h"

namespace Zedoza::Game {

// The whole game among other players, each of whom is a Sandbox::Peer of its Backend().
class SocialTest : public GameTest {
protected:
    static Services::Social::SocialManager& Social() { return *ServiceLocator::Social; }
    static Services::Social::ProfileManager& Profiles() { return *Social().Profiles(); }
    static GameTeamManager& Teams() { return *ServiceLocator::Teams; }
    static std::shared_ptr<Services::Social::ChatRoom> TeamChat() { return ServiceLocator::Chat->TeamChat(); }

    // The peer founds a team and sits in its room. Answers the team's id.
    static std::int64_t Found(Sandbox::Peer& leader, const std::string& teamName,
                              bool needsApproval = false) {
        const Json reply =
            leader.Post("Team/Create",
                        {{"TeamName", teamName}, {"Emblem", "Moon"}, {"JoinPolicy", needsApproval ? 1 : 0}});
        leader.JoinRoom(reply.at("ChatRoom"));
        return reply.at("NewTeam").at("TeamId");
    }

    // The player joins an open team, and its room.
    void Join(std::int64_t teamId) {
        ASSERT_TRUE(Finish(Teams().JoinTeam({.teamId = teamId}, "search")));
        WaitUntil([] { return TeamChat() != nullptr; });
    }
};

}
