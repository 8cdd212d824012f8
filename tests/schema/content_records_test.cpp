/*
 * Tests how content records travel as JSON and as binary wire data. Authored JSON is parsed,
 * serialized, parsed from the wire and printed again, and has to come back letter for letter. The
 * JSON parser must refuse names it doesn't know, while the wire parser must carry unknown fields
 * along.
 */
#include <google/protobuf/util/json_util.h>
#include <gtest/gtest.h>

#include "schema/content/entity_template.pb.h"

using google::protobuf::util::JsonStringToMessage;
using google::protobuf::util::MessageToJsonString;

TEST(ContentRecords, ReadBackFromTheWireAsTheyWereAuthored) {
    // Texts are compared, so a sample must be spelt as the printer writes it: no spaces,
    // camel-case names, 64-bit numbers in quotes. 9007199254740993 is 2^53 + 1, which a double
    // can't hold.
    for (const std::string authored : {
             R"({"tower":{"towerPrefabs":["Frost","Ice"],"range":12.5,"towerClass":"AntiAir"}})",
             R"({"stage":{"towerPositions":[1.5,-2],"waves":[{"enemies":[{"fixedNumber":true}]}]}})",
             R"({"adLadder":{"tiers":[{"isFree":true}],"durationSeconds":"9007199254740993"}})",
             R"({"feature":{"requirements":{"unlock":[{"subRequirements":[{"checkAmount":-1}]}]}}})",
             R"({"shop":{"shelves":{"chests":{"dataSources":[{"static":{"entityTemplateId":7}}]}}}})",
             R"({"uxscript":{"states":[{"actions":[{"hold":{},"towerCanMerge":{"mergeLevel":2}}]}]}})",
             R"({"asset":{}})",  // empty, and still there
         }) {
        SCOPED_TRACE(authored);
        schema::ComponentSet sent, received;
        ASSERT_TRUE(JsonStringToMessage(authored, &sent).ok());
        ASSERT_TRUE(received.ParseFromString(sent.SerializeAsString()));

        std::string json;
        ASSERT_TRUE(MessageToJsonString(received, &json).ok());
        EXPECT_EQ(json, authored);
    }
}

TEST(ContentRecords, RefuseNamesTheyDoNotKnow) {
    // The last sample differs from the accepted "AntiAir" only in the case of one letter.
    for (const char* authored : {
             R"({"castle":{}})",
             R"({"tower":{"colour":"red"}})",
             R"({"tower":{"towerClass":"antiAir"}})",
         }) {
        schema::ComponentSet components;
        EXPECT_FALSE(JsonStringToMessage(authored, &components).ok()) << authored;
    }
}

TEST(ContentRecords, KeepWhatANewerBuildWrote) {
    // 0x1a is 3 * 8 + 2, field 3 with a length-prefixed value, and 0x03 is the length of "new".
    const std::string wire = "\x1a\x03new";  // field 3, which this build does not know
    schema::ComponentSet components;
    ASSERT_TRUE(components.ParseFromString(wire));
    EXPECT_EQ(components.SerializeAsString(), wire);
}
