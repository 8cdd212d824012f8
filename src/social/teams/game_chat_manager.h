#pragma once

#include <memory>
#include <string>

#include "services/social/chat/chat_manager.h"

namespace Zedoza::Game {

// The game's side of chat, where the only room that players see is their team's.
class GameChatManager {
public:
    using ChatRoom = Services::Social::ChatRoom;

    // The service outlives it.
    explicit GameChatManager(Services::Social::ChatManager& service)
        : OnChatRoomLoaded(service.OnChatRoomLoaded),
          OnChatRoomLeft(service.OnChatRoomLeft),
          service_(service) {}

    Services::Social::ChatManager& Service() const { return service_; }
    bool Enabled() const { return service_.Enabled(); }

    // Null without a team, and until its room has loaded.
    std::shared_ptr<ChatRoom> TeamChat() const {
        return service_.GetFirstRoomByType(Services::Social::ChatRoomType::Team);
    }
    Subscribers<const std::shared_ptr<ChatRoom>&>& OnChatRoomLoaded;
    Subscribers<const std::shared_ptr<ChatRoom>&>& OnChatRoomLeft;

    std::string draft;  // typed for the team, but not sent

    // For the teammates who are there now: the history doesn't keep it.
    // Waits for news of battles in the chat.
    void PostGameplayUpdate(std::string text) const {
        const auto room = TeamChat();
        if (!room) return;
        service_.SendUserMessage({.text = std::move(text),
                                  .room = room->RoomId(),
                                  .format = "GameplayUpdate",
                                  .persists = false,
                                  .shouldCensor = false});
    }

private:
    Services::Social::ChatManager& service_;
};

}
