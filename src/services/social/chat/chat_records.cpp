/*
 * Turns JSON records about messages, rooms and online players into checked structs. Each Parse
 * reads its fields first and then tests them; a failed test gives back an empty optional and a
 * logged reason, so the caller gets a whole record or none. A chat message goes through two more
 * steps in a fixed order: a blob, where one may count, replaces its text with a translation, and
 * then a player's text is cut and flattened into one paragraph.
 */
#include "services/social/chat/chat_records.h"

#include <QRegularExpression>
#include <google/protobuf/util/json_util.h>

#include "common/texts/qt_text.h"
#include "common/texts/string_utils.h"
#include "runtime/game_constants.h"
#include "runtime/texts/loc.h"
#include "schema/content/localization.pb.h"
#include "services/social/transport/social_transport.h"
#include "services/transport/record_reading.h"

namespace Zedoza::Services::Social {

using namespace DictionaryExtensions;

static const Logger log("Zedoza.Services.Social.ChatMessage");

// A blob that can't be read leaves the sender's own words.
static void Translate(ChatMessage& message, const std::string& blobText) try {
    // The parsed value is dropped. What counts is the exception, which ends the work before
    // protobuf reads the same text.
    ParseJson(blobText);  // for its limits
    const auto blob = std::make_shared<schema::LocalizationBlob>();
    if (!google::protobuf::util::JsonStringToMessage(blobText, blob.get()).ok())
        throw JsonError("JSON is no localizable text");
    // Set before the translation is tried, so a blob that could be read stays with the message
    // even if no text comes out of it.
    message.locBlob = blob;
    // An empty translation leaves the text that came with the record.
    if (std::string text = Game::Loc::alize(*blob); !text.empty()) message.text = std::move(text);
} catch (const std::exception& error) {
    log.Error("failed to parse locBlob in message, exception: ", error.what(),
              " ignoring blob: ", Redacted(blobText));
}

// As our own players write: a long message, or one of empty lines, would fill every teammate's screen.
static std::string InOneParagraph(const std::string& text) {
    // Takes a whole run of white space that holds at least one line break, so "hi \n\n there"
    // becomes "hi there". Two spaces with no break between them stay as they are.
    static const QRegularExpression breaks("\\s*[\\n\\v\\f\\r\\x{85}\\x{2028}\\x{2029}]\\s*");
    // The cut comes first, so breaks count towards the limit. Each match is at least one character
    // and becomes one space, so the text can't grow past the limit again.
    return ToQt(StringUtils::TruncateString(text, Game::GameConstants::MaxChatMessageLen, ""))
        .replace(breaks, " ")
        .toStdString();
}

std::optional<ChatMessage> ChatMessage::Parse(const Json& record) {
    ChatMessage read{.uniqueId = SafeGetString(record, "UniqueId"),
                     .roomId = SafeGetString(record, "RoomId"),
                     .sentBy = SafeGetLong(record, "SentBy"),
                     .sentOn = SafeGetLong(record, "SentOn"),
                     .text = SafeGetString(record, "Text"),
                     .language = SafeGetString(record, "Language"),
                     .format = SafeGetString(record, "Format"),
                     .subject = SafeGetString(record, "Subject"),
                     .gameMetaData = SafeGetString(record, "GameMetaData")};
    // ChatRoom drops repeats by this id. Without the test, all messages with an empty id would
    // pass for one and the same.
    if (read.uniqueId.empty()) return Refuse(log, "Message had no unique id");

    const std::string typeName = SafeGetString(record, "MessageType");
    if (typeName.empty()) return Refuse(log, "Chat message was missing message type");
    const auto type = ParseEnum<ChatMessageType>(typeName);
    // Refused rather than left at the struct's default, which would pass an unknown type off as
    // something a player typed.
    if (!type) return Refuse(log, "Unknown chat message type ", Redacted(typeName));
    read.messageType = *type;
    // These two types come from a player and face stricter tests below. The others may lack a
    // sender and a room.
    const bool isTyped = type == ChatMessageType::UserMessage;
    const bool isCanned = type == ChatMessageType::UserLocalizedTypedMessage;

    // No sub type leaves None, and for a canned message that is logged but accepted. A name that
    // isn't in the enum costs the whole message.
    if (const std::string subTypeName = SafeGetString(record, "MessageSubType"); !subTypeName.empty()) {
        const auto subType = ParseEnum<ChatMessageSubType>(subTypeName);
        if (!subType) return Refuse(log, "Unknown chat message sub type ", Redacted(subTypeName));
        read.messageSubType = *subType;
    } else if (isCanned) {
        log.Error("Missing chat message sub type for LocalizedTypedUserMessage");
    }

    if ((isTyped || isCanned) && read.sentBy <= 0) return Refuse(log, "Chat message was missing sent by");
    if ((isTyped || isCanned) && read.roomId.empty())
        return Refuse(log, "Received a user message, but the room id was not set");
    // A canned message may come without a language, since its blob is what gets translated.
    if (isTyped && read.language.empty())
        return Refuse(log, "Received a user message, but the language was not set");
    if (read.sentOn <= 0) return Refuse(log, "Chat message was missing sent on");
    // A blob on a typed message is ignored, so it can't replace the words that the player wrote.
    if (const std::string blob = SafeGetString(record, "LocBlob"); !blob.empty() && !isTyped)
        Translate(read, blob);
    // Must follow Translate, because a translated text has to keep to the same length and single
    // paragraph.
    if (isTyped || isCanned) read.text = InOneParagraph(read.text);
    return read;
}

std::optional<ChatRoomMembership> ChatRoomMembership::Parse(const Json& record) {
    static const Logger log("Zedoza.Services.Social.ChatRoomMembership");

    // The default of -1 tells a missing MaxHistory from a real 0, which passes the test below.
    ChatRoomMembership read{.roomId = SafeGetString(record, "RoomId"),
                            .maxHistory = SafeGetInt(record, "MaxHistory", -1),
                            .signature = SafeGetString(record, "Signature"),
                            .language = SafeGetString(record, "Language"),
                            .createdOn = SafeGetLong(record, "CreatedOn"),
                            .roomName = SafeGetString(record, "RoomName"),
                            .roomSubject = SafeGetString(record, "RoomSubject"),
                            .gameMetaData = SafeGetString(record, "GameMetaData"),
                            .isCensored = SafeGetBool(record, "Censored")};
    if (read.roomId.empty())
        return Refuse(log, "Failed to parse chat room membership - no room id was present ");
    if (read.maxHistory < 0)
        return Refuse(log, "Failed to parse chat room membership, max history was missing");
    if (read.signature.empty())
        return Refuse(log, "Failed parse chat room membership - signature was missing");

    const std::string typeName = SafeGetString(record, "RoomType");
    if (typeName.empty()) return Refuse(log, "Failed parse chat room membership - room type was missing");
    const auto type = ParseEnum<ChatRoomType>(typeName);
    if (!type) return Refuse(log, "Unknown chat room type ", Redacted(typeName));
    read.roomType = *type;

    if (read.language.empty())
        return Refuse(log, "Failed to parse chat room membership - language was missing");
    // Unlike the tests above, this one only logs, and the membership is still returned.
    if (read.createdOn < 0) log.Error("Failed to parse chat room membership, created on date was missing");
    return read;
}

std::optional<OnlineUser> OnlineUser::Parse(const Json& record) {
    static const Logger log("Zedoza.Services.Social.OnlineUser");

    // Filled by position, so this depends on the order of the fields in the struct.
    const OnlineUser read{SafeGetLong(record, "PlayerId"), SafeGetString(record, "GameMeta")};
    if (read.playerId < 0) return Refuse(log, "Failed to parse online user - was missing player id");
    return read;
}

}
