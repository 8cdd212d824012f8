/*
 * Tests that a player record survives both JSON and the wire format. Reflection fills the record
 * from its descriptor, so a field added to the schema is covered without a change here. A second
 * test sets the strict JSON parser against the wire parser, which keeps unknown fields.
 */
#include <google/protobuf/text_format.h>
#include <google/protobuf/util/json_util.h>
#include <google/protobuf/util/message_differencer.h>
#include <gtest/gtest.h>

#include "schema/player/player.pb.h"

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using google::protobuf::TextFormat;
using google::protobuf::util::JsonStringToMessage;
using google::protobuf::util::MessageDifferencer;
using google::protobuf::util::MessageToJsonString;

// Gives a value in protobuf text format, hence the quotes around strings. Values differ from the
// defaults, because proto3 may leave a default out of the output and its loss would go unnoticed.
// For enums that means the second declared value, so an enum needs at least two.
static std::string SampleValue(const FieldDescriptor& field) {
    switch (field.cpp_type()) {
        case FieldDescriptor::CPPTYPE_STRING: return '"' + field.name() + '"';
        case FieldDescriptor::CPPTYPE_BOOL: return "true";
        case FieldDescriptor::CPPTYPE_ENUM: return field.enum_type()->value(1)->name();
        default: return std::to_string(field.number());
    }
}

// Sets every field, with one entry in each list and map. The depth ends records that hold their own kind.
static void Fill(Message& record, int depth) {
    const auto* reflection = record.GetReflection();
    for (int i = 0; i < record.GetDescriptor()->field_count(); ++i) {
        const FieldDescriptor* field = record.GetDescriptor()->field(i);
        if (field->cpp_type() != FieldDescriptor::CPPTYPE_MESSAGE) {
            // For a repeated field this appends one element. A failed assertion leaves only this
            // call of Fill; its callers carry on.
            ASSERT_TRUE(TextFormat::ParseFieldValueFromString(SampleValue(*field), field, &record))
                << field->full_name();
        } else if (depth > 0) {
            // Reflection shows a map as a repeated field of key and value records, so a map entry
            // uses up one level of depth too.
            Fill(field->is_repeated() ? *reflection->AddMessage(&record, field)
                                      : *reflection->MutableMessage(&record, field),
                 depth - 1);
        }
    }
}

TEST(PlayerRecords, PassThroughJsonAndTheWireUnchanged) {
    schema::Player player, fromJson, fromWire;
    Fill(player, 5);

    std::string json;
    ASSERT_TRUE(MessageToJsonString(player, &json).ok());
    const auto status = JsonStringToMessage(json, &fromJson);
    ASSERT_TRUE(status.ok()) << status.ToString();
    ASSERT_TRUE(fromWire.ParseFromString(player.SerializeAsString()));

    EXPECT_TRUE(MessageDifferencer::Equals(player, fromJson));
    EXPECT_TRUE(MessageDifferencer::Equals(player, fromWire));
}

TEST(PlayerRecords, RefuseUnknownNamesInJsonAndKeepUnknownNumbersOnTheWire) {
    schema::Player player;
    // Passes on its own, so the refusal below can only come from "castle".
    EXPECT_TRUE(JsonStringToMessage(R"({"curStageEtid":53226})", &player).ok());
    EXPECT_FALSE(JsonStringToMessage(R"({"curStageEtid":53226,"castle":1})", &player).ok());

    // The tag is the varint 0x82 0x7d: 2 + 125 * 128 = 16002 = 2000 * 8 + 2, a length-prefixed
    // value, here of 5 bytes.
    const std::string newerBuild = "\x82\x7d\x05tower";  // field 2000
    ASSERT_TRUE(player.ParseFromString(newerBuild));
    EXPECT_EQ(player.SerializeAsString(), newerBuild);
}
