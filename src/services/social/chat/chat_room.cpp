/*
 * Holds the messages and players of one joined room, and passes what the player sends on to the
 * manager under the room's id. The join result fills it first; after that, early and live messages
 * take the same path through ReceiveMessage, which keeps the list free of repeats.
 */
#include "services/social/chat/chat_room.h"

#include "services/social/chat/chat_manager.h"

namespace Zedoza::Services::Social {

ChatRoom::ChatRoom(ChatRoomJoinResultMessage result, ChatManager& manager,
                   const std::vector<ChatMessage>& orphans)
    : manager_(manager),
      roomId_(std::move(result.roomId)),
      roomType_(result.roomType),
      loadedMessages_(std::move(result.history)) {
    for (const OnlineUser& user : result.otherPlayers) playersHere_[user.playerId] = user;
    for (const ChatMessage& message : loadedMessages_) messageIds_.insert(message.uniqueId);
    // Runs after the history's ids are noted. With m1 and m2 in the history and m2 and m3 as
    // orphans, only m3 is added, at the end.
    for (const ChatMessage& orphan : orphans) ReceiveMessage(orphan);
}

void ChatRoom::SendUserMessage(std::string text) { manager_.SendUserMessage({std::move(text), roomId_}); }

void ChatRoom::SendUserMessageWithSubType(std::string text, ChatMessageSubType subType) {
    manager_.SendUserMessage({.text = std::move(text), .room = roomId_, .messageSubType = NameOf(subType)});
}

void ChatRoom::SendLocalizedTypedUserMessage(const schema::LocalizationBlob& locBlob,
                                             ChatMessageSubType subType) {
    manager_.SendLocalizedTypedUserMessage(locBlob,
                                           {.text = "", .room = roomId_, .messageSubType = NameOf(subType)});
}

void ChatRoom::SendTestMessage() { SendUserMessage("Test message - " + NewGuid()); }

void ChatRoom::LeaveChatRoom() { manager_.LeaveChatRoom(roomId_); }

void ChatRoom::ReceiveMessage(const ChatMessage& message) {
    // The insert fails for a known id, so a message that is delivered twice is neither stored nor
    // announced again.
    if (!messageIds_.insert(message.uniqueId).second) return;
    loadedMessages_.push_back(message);
    OnNewMessageReceived.Raise(message);
}

void ChatRoom::ReceivePresenceUpdate(const PresenceUpdateMessage& update) {
    // Read before the map changes, to tell a real change from a repeat. A second join still
    // refreshes the player's meta but raises nothing, and neither does the leaving of someone who
    // wasn't here.
    const bool wasHere = IsPlayerOnline(update.playerId);
    if (update.hasJoined) playersHere_[update.playerId] = {update.playerId, update.presenceMeta};
    else playersHere_.erase(update.playerId);
    if (update.hasJoined != wasHere) OnPresenceChanged.Raise({roomId_, update.playerId, update.hasJoined});
}

}
