/*
 * Compiles small folders of JSON entity templates and checks either the content set that comes out
 * or the reason for a refusal. Compile writes the texts and a table of ids into a temporary folder
 * and awaits the compiler. A refusal yields only an empty optional, so Refusal reads the reasons
 * from the error lines in the fixture's log. Templates refer to each other by name, and the table
 * turns names into the numbers that the tests look up with Find.
 */
#include "content/build/entity_template_compiler.h"

#include <QTemporaryDir>
#include <gtest/gtest.h>
#include <map>

#include "common/files/game_file.h"
#include "runtime/logging/log_recorder.h"
#include "runtime/network/local_server.h"
#include "runtime/tasks/await.h"

namespace Zedoza::Game {

namespace {

// Lines of a name, a tab and a number; the \r, the empty line and the blank before 4 have to be
// tolerated. e_gone has an id but no template in these tests, and e_twin shares its id with
// e_base, which does no harm until both have a file.
constexpr auto Ids = "e_base\t1\ne_coins\t2\r\ne_gems\t3\n\ne_gems_pack\t 4\ne_gone\t5\ne_twin\t1\n";

using Files = std::map<std::string, std::string>;  // texts by path

struct EntityTemplateCompilerTest : testing::Test {
    // An empty idSource stands for the table above; any other value, such as the address of a
    // service, goes to the compiler as it is. The folder is deleted on return, so the content set
    // must not need the files afterwards.
    std::optional<ContentSet> Compile(const Files& files, std::string idSource = {}) {
        const QTemporaryDir temporary;
        const std::filesystem::path folder = temporary.path().toStdString();
        // Written before the files, so that a test can replace the table by passing its own
        // ids.txt.
        if (idSource.empty()) {
            idSource = folder / "ids.txt";
            GameFile::WriteAllText(idSource, Ids);
        }
        for (const auto& [path, text] : files) {
            std::filesystem::create_directories((folder / path).parent_path());
            GameFile::WriteAllText(folder / path, text);
        }
        return Await(EntityTemplateCompiler::LoadContentSetFromFolder(folder, idSource));
    }

    // Why the files don't compile.
    std::string Refusal(const Files& files) {
        // One test may call this many times, and an error left from an earlier call could satisfy
        // the next search.
        log.lines.clear();
        // Tests look for this word when they expect the files to compile.
        if (Compile(files)) return "none";
        std::string errors;
        for (const auto& line : log.lines)
            if (line.level == LogLevel::Error) errors += line.message + "\n";
        return errors;
    }

    LogRecorder log;
};

// The id must exist, as the result of the search is dereferenced at once. The reference points
// into content, which must outlive it.
const schema::EntityTemplate& Find(const ContentSet& content, std::int32_t id) {
    return *std::ranges::find(content.EntityTemplates(), id, &schema::EntityTemplate::entity_template_id);
}

}

TEST_F(EntityTemplateCompilerTest, ChildrenTakeOverWhatTheyDoNotSay) {
    // A chain of three, with the child in the first file: e_gems_pack inherits e_gems, which
    // inherits e_base. Objects merge key by key at every depth, so e_gems adds only an amount to
    // the freeReward whose type and subject come from e_base.
    const auto content = Compile({
        {"a.json", R"({"entityTemplateId": "e_gems_pack", "inherits": "e_gems",
                       "components": {"grantList": {"grants": []}}})"},
        {"b/gems.json", R"({"entityTemplateId": "e_gems", "inherits": "e_base", "tags": ["Resource"],
                            "components": {"resource": {"initialValue": 5}, "derived": {"isAbstract": true},
                                           "dailyBonus": {"rvLadder": {"freeReward": {"grantAmount": 1}}}}})"},
        {"b/c/base.json", R"({"entityTemplateId": "e_base", "tags": ["Abstract"], "components": {
                              "resource": {"initialValue": 1, "maxValue": 9},
                              "grantList": {"grants": [{"grantType": "ExtendAdFreeGrant", "grantAmount": 1}]},
                              "dailyBonus": {"rvLadder": {"freeReward": {
                                  "grantType": "ResourceGrant", "grantSubjectId": "e_gems"}}}}})"},
    });
    ASSERT_TRUE(content);

    const auto& pack = Find(*content, 4);
    EXPECT_EQ(pack.inherits(), 3);
    // The nearest value wins: 5 from e_gems hides the 1 of e_base, while 9 comes through from
    // e_base because e_gems does not set it.
    EXPECT_EQ(pack.components().resource().initial_value(), 5);
    EXPECT_EQ(pack.components().resource().max_value(), 9);
    EXPECT_EQ(pack.components().grant_list().grants_size(), 0);  // its own empty list
    // Lists are replaced whole and not joined, so the empty list above hides the grant that e_gems
    // still takes from e_base.
    EXPECT_EQ(Find(*content, 3).components().grant_list().grants_size(), 1);
    // The derived part is not handed down. e_base has only the tag Abstract and is marked, while
    // e_gems_pack is not, although its parent writes isAbstract.
    EXPECT_TRUE(Find(*content, 1).components().derived().is_abstract());
    EXPECT_TRUE(pack.components().has_derived());
    EXPECT_FALSE(pack.components().derived().is_abstract());

    // Parents come first, whatever the order of the files.
    const auto& byTag = content->Index().entity_template_by_tag();
    EXPECT_EQ(byTag.at("Resource").entity_template_ids(0), 3);
    EXPECT_EQ(byTag.at("Resource").entity_template_ids(1), 4);
    // No file writes this tag. All three templates have a resource with an initial value,
    // e_gems_pack by inheritance.
    EXPECT_EQ(byTag.at("ResourceWithIv").entity_template_ids_size(), 3);
    EXPECT_EQ(content->Index().entity_id_to_name().at(4), "e_gems_pack");
    EXPECT_EQ(content->Index().entity_template_count(), 3);
}

TEST_F(EntityTemplateCompilerTest, NamesBecomeIdsEvenSeveralOnALine) {
    // e_gems is also the beginning of e_gems_pack, so a name has to be matched to its end;
    // otherwise the second item would turn into a 3 with leftover letters. A name that returns on
    // the same line has to be mapped again.
    const auto content = Compile({
        {"one.json", R"({"entityTemplateId": "e_coins", "components": {"collection": {
                         "collectionItems": ["e_gems", "e_gems_pack", "e_gems"]}}})"},
        {"two.json", R"({"entityTemplateId": "e_gems", "components": {}})"},
        {"three.json", R"({"entityTemplateId": "e_gems_pack", "components": {}})"},
    });
    ASSERT_TRUE(content);
    const auto& items = Find(*content, 2).components().collection().collection_items();
    EXPECT_EQ(std::vector(items.begin(), items.end()), (std::vector{3, 4, 3}));
}

TEST_F(EntityTemplateCompilerTest, AGateIsWrittenOut) {
    const auto content = Compile({{"one.json", R"({"entityTemplateId": "e_coins", "components": {"feature": {
        "requirements": {"unlock": [{"requirementType": "OrRequirement", "checkAmount": 1, "subRequirements": [
            {"opensAtWave": 14}]}]}}}})"}});
    ASSERT_TRUE(content);
    // opensAtWave is short for a whole requirement: its type, the comparison and the amount. It
    // stands inside an OrRequirement here, so the expansion has to reach nested lists.
    const auto& gate = Find(*content, 2).components().feature().requirements().unlock(0).sub_requirements(0);
    EXPECT_EQ(gate.requirement_type(), schema::WaveReachedRequirement);
    EXPECT_EQ(gate.check_type(), schema::GreaterThanOrEqualTo);
    EXPECT_EQ(gate.check_amount(), 14);
}

TEST_F(EntityTemplateCompilerTest, AWaveIsWrittenOut) {
    // Compiles one stage around the given waves and returns its text form, so that the short and
    // the long spelling can be compared as a whole. The path has two points, and the granted
    // entities have a resource or a chest, because the compiler refuses a stage without them.
    const auto read = [this](const std::string& waves) {
        const auto content = Compile({
            {"stage.json", R"({"entityTemplateId": "e_coins", "components": {"resource": {}, "stage": {
                               "path": [{"position": [0, 0]}, {"position": [1, 0]}], "waves": )" +
                               waves + "}}}"},
            {"enemy.json", R"({"entityTemplateId": "e_gems", "components": {}})"},
            {"chest.json", R"({"entityTemplateId": "e_gems_pack", "components": {"chest": {}}})"},
        });
        return content ? Find(*content, 2).components().stage().DebugString() : "refused";
    };
    // A number in front of an enemy becomes its value with fixedNumber, and a word behind it a
    // resistance: [2, "e_gems", "Freeze"] gives value 2 and DamageTypeFreeze. A boss is put in
    // front of the enemies and marks the wave. In pays the shape decides the grant: a bare name
    // gives a ChestGrant, a number and a name a ResourceGrant, and an object stays as written.
    // wavePower also switches on its override.
    EXPECT_EQ(read(R"([
        {"enemies": ["e_gems", [3, "e_gems"], ["e_gems", "Splash"], [2, "e_gems", "Freeze"]],
         "pays": ["e_gems_pack", [15, "e_coins"], {"grantType": "ExtendAdFreeGrant"}]},
        {"boss": "e_gems", "enemies": [[2, "e_gems"]], "wavePower": 7}])"),
              read(R"([
        {"enemies": [{"etid": "e_gems", "value": 3}, {"etid": "e_gems", "value": 3, "fixedNumber": true},
                     {"etid": "e_gems", "value": 1, "resistance": "DamageTypeSplash"},
                     {"etid": "e_gems", "value": 2, "fixedNumber": true, "resistance": "DamageTypeFreeze"}],
         "waveCompleteGrants": [{"grantType": "ChestGrant", "grantSubjectId": "e_gems_pack"},
                                {"grantType": "ResourceGrant", "grantSubjectId": "e_coins", "grantAmount": 15},
                                {"grantType": "ExtendAdFreeGrant"}]},
        {"enemies": [{"etid": "e_gems", "value": 2}, {"etid": "e_gems", "value": 2, "fixedNumber": true}],
         "isBossWave": true,
         "overrideDefaultWavePower": true, "wavePower": 7}])"));
}

TEST_F(EntityTemplateCompilerTest, LinksHoldInBothDirections) {
    const std::string plain = R"({"entityTemplateId": "e_coins", "components": {}})";
    const std::string linked = R"({"entityTemplateId": "e_gems", "components": {
                                   "bidirectionalEtidLink": {"etid": "e_coins"}}})";
    const auto content = Compile({{"coins.json", plain}, {"gems.json", linked}});
    ASSERT_TRUE(content);
    // Only gems.json writes the link; e_coins receives the way back from the compiler.
    EXPECT_EQ(Find(*content, 2).components().bidirectional_etid_link().etid(), 3);
    EXPECT_EQ(Find(*content, 3).components().bidirectional_etid_link().etid(), 2);

    const std::string rival = R"({"entityTemplateId": "e_base", "components": {
                                  "bidirectionalEtidLink": {"etid": "e_coins"}}})";
    // e_coins is already tied to e_gems when e_base claims it too. Both claiming files have to be
    // named, since either may be the one to change.
    const std::string refusal =
        Refusal({{"coins.json", plain}, {"gems.json", linked}, {"rival.json", rival}});
    for (const char* words : {"etid: 1 to etid2: 2 because etid2 already has an existing linkage to etid3: 3",
                              "rival.json", "gems.json"})
        EXPECT_NE(refusal.find(words), std::string::npos) << refusal;
}

TEST_F(EntityTemplateCompilerTest, NamesTheWrongFileAndTheReason) {
    // Sound by itself. It takes the name e_coins, which the row about a duplicate name repeats and
    // other rows refer to.
    const std::string coins = R"({"entityTemplateId": "e_coins", "components": {}})";
    struct Case {
        const char* name;
        std::string text;  // of wrong.json, beside a sound coins.json
        std::string reason;
    };
    // Rows use e_gems in several roles at once, such as a chest that draws from its own loot
    // table, to stay within one file. A reference can fail in three ways: e_new is not in the
    // table of ids, e_gone is there but has no template, and 99 is a number that no template has.
    // In the row on ad-free time in a chest the table grants itself before it grants the time, so
    // the search has to get past that circle to find the fault.
    for (const Case& c : {
             Case{"no JSON", "{", "parse error"},
             Case{"a key twice", R"({"entityTemplateId": "e_gems", "components": {"resource": {
                                     "maxValue": 1, "initialValue": 1, "maxValue": 2}}})",
                  R"(an object has "maxValue" twice)"},
             Case{"a feature that waits for itself",
                  R"({"entityTemplateId": "e_gems", "components": {"feature": {"requirements": {"unlock": [
                      {"requirementType": "FeatureUnlockedRequirement", "checkSubjectId": "e_gems"}]}}}})",
                  "waits for another to be unlocked"},
             Case{"no object", "[]", "didn't contain a dictionary"},
             Case{"no id", "{}", "didn't have an entity template id"},
             Case{"a number as id", R"({"entityTemplateId": 7})", "didn't have a valid string"},
             Case{"a name used twice", coins, "Duplicate entity template name"},
             Case{"a name without id", R"({"entityTemplateId": "e_new"})", "failed to map e_new"},
             Case{"a reference to nobody", R"({"entityTemplateId": "e_gems", "inherits": "e_new"})",
                  "failed to map e_new in e_gems"},
             Case{"a reference to a deleted one", R"({"entityTemplateId": "e_gems", "inherits": "e_gone"})",
                  "this entity template seems to no longer exist"},
             Case{"a parent by number", R"({"entityTemplateId": "e_gems", "inherits": 99})",
                  "wanted to inherit from 99"},
             Case{"its own parent", R"({"entityTemplateId": "e_gems", "inherits": "e_gems"})",
                  "after 1000000 iterations, suspect an inheritance cycle"},
             Case{"a name as key", R"({"entityTemplateId": "e_gems", "e_coins": 1})",
                  "Caught error parsing json"},
             Case{"an unknown field", R"({"entityTemplateId": "e_gems", "components": {"towre": {}}})",
                  "towre"},
             Case{"a gate without a wave",
                  R"({"entityTemplateId": "e_gems", "components": {"feature": {"requirements": {
                      "unlock": [{"opensAtWave": "14"}]}}}})",
                  "opensAtWave wants a wave's number"},
             Case{"a wave's enemy behind its resistance",
                  R"({"entityTemplateId": "e_gems", "components": {
                      "stage": {"waves": [{"enemies": [["Splash", "e_coins"]]}]}}})",
                  "An enemy is a name"},
             Case{"a wave's chest with a number behind it",
                  R"({"entityTemplateId": "e_gems", "components": {
                      "stage": {"waves": [{"pays": [["e_coins", "two"]]}]}}})",
                  "A wave pays a chest"},
             Case{"a wave that pays in two ways",
                  R"({"entityTemplateId": "e_gems", "components": {
                      "stage": {"waves": [{"pays": ["e_coins"], "waveCompleteGrants": []}]}}})",
                  "Write all that a wave gives into its pays"},
             Case{"a chest as a resource",
                  R"({"entityTemplateId": "e_gems", "components": {"chest": {}, "stage": {
                      "path": [{"position": [0, 0]}, {"position": [1, 0]}], "waves": [{"pays": [[2, "e_gems"]]}]}}})",
                  "grants e_gems as a resource"},
             Case{"a card as a chest",
                  R"({"entityTemplateId": "e_gems", "components": {"resource": {}, "iap": {"grants": [
                      {"grantType": "ChestGrant", "grantSubjectId": "e_gems"}]}}})",
                  "grants e_gems as a chest"},
             Case{"a chest as a table",
                  R"({"entityTemplateId": "e_gems", "components": {"chest": {}, "iap": {"grants": [
                      {"grantType": "LootTableGrant", "grantSubjectId": "e_gems", "grantAmount": 1}]}}})",
                  "grants e_gems as a loot table"},
             Case{"two chests in one grant",
                  R"({"entityTemplateId": "e_gems", "components": {"chest": {}, "iap": {"grants": [
                      {"grantType": "ChestGrant", "grantSubjectId": "e_gems", "grantAmount": 2}]}}})",
                  "only one would arrive"},
             Case{"a grant without a type",
                  R"({"entityTemplateId": "e_gems", "components": {"resource": {}, "iap": {"grants": [
                      {"grantSubjectId": "e_gems", "grantAmount": 5}]}}})",
                  "grants e_gems without a grantType"},
             Case{"a resource without a subject",
                  R"({"entityTemplateId": "e_gems", "components": {"iap": {"grants": [
                      {"grantType": "ResourceGrant", "grantAmount": 5}]}}})",
                  "grants something without a grantSubjectId"},
             Case{"a resource without an amount",
                  R"({"entityTemplateId": "e_gems", "components": {"resource": {}, "iap": {"grants": [
                      {"grantType": "ResourceGrant", "grantSubjectId": "e_gems"}]}}})",
                  "grants e_gems without a grantAmount"},
             Case{"a range of one number",
                  R"({"entityTemplateId": "e_gems", "components": {"resource": {}, "iap": {"grants": [
                      {"grantType": "RandomResourceGrant", "grantSubjectId": "e_gems",
                          "minAmount": 30, "maxAmount": 30}]}}})",
                  "grants e_gems without a minAmount below its maxAmount"},
             Case{"a resource that is taken",
                  R"({"entityTemplateId": "e_gems", "components": {"resource": {}, "iap": {"grants": [
                      {"grantType": "ResourceGrant", "grantSubjectId": "e_gems", "grantAmount": -5}]}}})",
                  "grants e_gems without a grantAmount of 1 or more"},
             Case{"a table without a subject",
                  R"({"entityTemplateId": "e_gems", "components": {"iap": {"grants": [
                      {"grantType": "LootTableGrant", "grantAmount": 1}]}}})",
                  "grants something without a grantSubjectId"},
             Case{"a table without an amount",
                  R"({"entityTemplateId": "e_gems", "components": {"lootTable": {}, "iap": {"grants": [
                      {"grantType": "LootTableGrant", "grantSubjectId": "e_gems"}]}}})",
                  "grants e_gems without a grantAmount"},
             Case{"a chest without a subject",
                  R"({"entityTemplateId": "e_gems", "components": {"iap": {"grants": [
                      {"grantType": "ChestGrant", "grantAmount": 1}]}}})",
                  "grants something without a grantSubjectId"},
             Case{"ad-free time without an amount",
                  R"({"entityTemplateId": "e_gems", "components": {"iap": {"grants": [
                      {"grantType": "ExtendAdFreeGrant"}]}}})",
                  "grants something without a grantAmount"},
             Case{"a number behind what a wave pays",
                  R"({"entityTemplateId": "e_gems", "components": {"resource": {}, "stage": {
                      "path": [{"position": [0, 0]}, {"position": [1, 0]}], "waves": [{"pays": [["e_gems", 15]]}]}}})",
                  "grants 15 as a resource"},
             Case{"a wave that pays no list",
                  R"({"entityTemplateId": "e_gems", "components": {
                      "stage": {"waves": [{"pays": "e_coins"}]}}})",
                  "A wave's pays stand in [ ]"},
             Case{"no components", R"({"entityTemplateId": "e_gems"})", "no components"},
             Case{"a stage without a way",
                  R"({"entityTemplateId": "e_gems", "components": {
                      "stage": {"path": [{"position": [1, 2]}]}}})",
                  "fewer than two points"},
             Case{"ad-free time in a chest",
                  R"({"entityTemplateId": "e_gems", "components": {
                      "chest": {"lootTableEtid": "e_gems"}, "lootTable": {"rolls": [{"outcomes": [{"grants": [
                          {"grantType": "LootTableGrant", "grantSubjectId": "e_gems"},
                          {"grantType": "ExtendAdFreeGrant", "grantAmount": 60}]}]}]}}})",
                  "puts a ExtendAdFreeGrant into a chest"},
             Case{"a resource in a chest that lacks a name for it",
                  R"({"entityTemplateId": "e_gems", "components": {
                      "chest": {"lootTableEtid": "e_gems"}, "lootTable": {"rolls": [{"outcomes": [{"grants": [
                          {"grantType": "ResourceGrant", "grantSubjectId": "e_coins"}]}]}]}}})",
                  "only resources that have chestAssets"},
             Case{"a range of hammers among the daily cards",
                  R"({"entityTemplateId": "e_gems", "components": {
                      "dailyBonus": {"randomCards": {"lootTableEntityTemplateId": "e_gems"}},
                      "lootTable": {"rolls": [{"outcomes": [{"grants": [{"grantType": "RandomResourceGrant",
                          "grantSubjectId": "e_coins", "minAmount": 40, "maxAmount": 80}]}]}]}}})",
                  "puts a RandomResourceGrant among the daily cards"},
             Case{"a table among the daily cards",
                  R"({"entityTemplateId": "e_gems", "components": {
                      "dailyBonus": {"randomCards": {"lootTableEntityTemplateId": "e_gems"}},
                      "lootTable": {"rolls": [{"outcomes": [{"grants": [{"grantType": "LootTableGrant",
                          "grantSubjectId": "e_coins", "grantAmount": 1}]}]}]}}})",
                  "puts a LootTableGrant among the daily cards"},
         }) {
        SCOPED_TRACE(c.name);
        const std::string refusal = Refusal({{"coins.json", coins}, {"wrong.json", c.text}});
        EXPECT_NE(refusal.find(c.reason), std::string::npos) << refusal;
        EXPECT_NE(refusal.find("wrong.json"), std::string::npos) << refusal;
    }
    // Stands apart from the rows because two different names meet on one number here: both have id
    // 1, and the message blames e_twin.
    EXPECT_NE(Refusal({{"base.json", R"({"entityTemplateId": "e_base", "components": {}})"},
                       {"twin.json", R"({"entityTemplateId": "e_twin", "components": {}})"}})
                  .find("Encountered duplicate id 1 on et named e_twin"),
              std::string::npos);
}

TEST_F(EntityTemplateCompilerTest, NamesAMisspeltFieldWithoutTheWholeFile) {
    const std::string stage = R"({"entityTemplateId": "e_gems", "components": {"stage": {
        "stageBkgPrefab": "Art/Ground", "waves": [{}, {"wavPower": 7}]}}})";
    const std::string refusal = Refusal({{"stage.json", stage}});
    // Waves count from 0, so waves[1] is the second one, which has the misspelt field.
    for (const char* words : {"stage.json", "waves[1]", "wavPower"})
        EXPECT_NE(refusal.find(words), std::string::npos) << refusal;
    // The prefab is a sound value from the same stage; finding it would mean that the message
    // quotes more than the faulty place.
    EXPECT_EQ(refusal.find("Art/Ground"), std::string::npos) << refusal;
}

TEST_F(EntityTemplateCompilerTest, RefusesACatalogThatWouldSellTheWrongThing) {
    const auto catalog = [](std::string name, std::string items) {
        return Text(R"({"entityTemplateId": ")", name, R"(", "components": {"shopCatalog": {"contents": [)",
                    items, "]}}}");
    };
    const std::string nuts = R"({"itemId": "nuts"})";
    // The price is pasted behind requirementType, so it has to begin with the quoted type and may
    // go on with further fields.
    const auto costing = [](std::string price) {
        return Text(R"({"itemId": "honey", "requirements": {"cost": [{"requirementType": )", price, "}]}}");
    };
    // The first row spells out std::pair to give the list its type, which the bare braces below it
    // could not do. In the second row nuts returns with an iapEntityTemplateId and is accepted. A
    // price of 0 passes, and a negative amount is refused only where it is a price: the same -50
    // does no harm in a TimestampRequirement.
    for (const auto& [items, reason] :
         {std::pair(nuts + "," + nuts, "wrong.json has two items with the itemId nuts"),
          {nuts + R"(,{"itemId": "nuts", "iapEntityTemplateId": "e_gems"})", "none"},
          {costing(R"("ResourceRequirement", "checkAmount": -50)"),
           "wrong.json has a price below 0 for honey"},
          {costing(R"("ResourceRequirement", "checkAmount": 0)"), "none"},
          {costing(R"("TimestampRequirement", "checkAmount": -50)"), "none"}}) {
        // other.json sells nuts as well, so the rows that expect none also show that an itemId
        // only has to be unique within its own catalog.
        const std::string refusal =
            Refusal({{"other.json", catalog("e_gems", nuts)}, {"wrong.json", catalog("e_coins", items)}});
        EXPECT_NE(refusal.find(reason), std::string::npos) << items << refusal;
    }
}

TEST_F(EntityTemplateCompilerTest, NamesAllFeaturesThatWaitForEachOther) {
    const auto feature = [](std::string name, std::string waitsFor) {
        return Text(R"({"entityTemplateId": ")", name,
                    R"(", "components": {"feature": {"requirements": {"unlock": [
                        {"requirementType": "FeatureUnlockedRequirement", "checkSubjectId": ")",
                    waitsFor, R"("}]}}}})");
    };
    const std::string open = R"({"entityTemplateId": "e_base", "components": {"feature": {}}})";
    // A chain is fine as long as it ends: e_coins waits for e_gems, that for e_base, and e_base
    // for nothing.
    EXPECT_TRUE(Compile({{"a.json", feature("e_coins", "e_gems")},
                         {"b.json", feature("e_gems", "e_base")},
                         {"open.json", open}}));
    // e_gems now waits for e_coins, which closes the circle. Both files have to be named, while
    // e_base stands outside and must not be.
    const std::string refusal = Refusal({{"a.json", feature("e_coins", "e_gems")},
                                         {"b.json", feature("e_gems", "e_coins")},
                                         {"open.json", open}});
    EXPECT_NE(refusal.find("a.json"), std::string::npos) << refusal;
    EXPECT_NE(refusal.find("b.json"), std::string::npos) << refusal;
    EXPECT_EQ(refusal.find("open.json"), std::string::npos) << refusal;
}

TEST_F(EntityTemplateCompilerTest, NamesTheWrongTableOfIds) {
    // In the first table e_coins has the ids 2 and 4, and neither may win silently. The second has
    // two blanks where the tab belongs, and the message quotes that line in full.
    for (const auto& [ids, reason] :
         {std::pair("e_coins\t2\ne_gems\t3\ne_coins\t4\n", "ids.txt has two lines for e_coins"),
          {"e_coins  2\n", "e_coins  2\nA name, a tab and a number make a line of "}}) {
        // This ids.txt overwrites the standard table that Compile has just written.
        const std::string refusal = Refusal(
            {{"coins.json", R"({"entityTemplateId": "e_coins", "components": {}})"}, {"ids.txt", ids}});
        EXPECT_NE(refusal.find(reason), std::string::npos) << refusal;
        EXPECT_NE(refusal.find("ids.txt"), std::string::npos) << refusal;
    }
}

TEST_F(EntityTemplateCompilerTest, WarnsOfForgottenTags) {
    // Missing tags are only a warning, so the files must still compile. e_coins and e_gems need no
    // components of their own, since they inherit those of e_base.
    ASSERT_TRUE(Compile({
        {"base.json", R"({"entityTemplateId": "e_base", "tags": ["Abstract"], "components": {}})"},
        {"coins.json", R"({"entityTemplateId": "e_coins", "inherits": "e_base", "tags": ["Resource"]})"},
        {"gems.json", R"({"entityTemplateId": "e_gems", "inherits": "e_base"})"},
    }));
    std::string warnings;
    for (const auto& line : log.lines)
        if (line.level == LogLevel::Warn) warnings += line.message + "\n";
    EXPECT_NE(warnings.find("gems.json has no tags of its own"), std::string::npos) << warnings;
    EXPECT_EQ(warnings.find("coins.json"), std::string::npos) << warnings;
}

TEST_F(EntityTemplateCompilerTest, TheHashFollowsTheTextsAndNotTheFolders) {
    const std::string coins = R"({"entityTemplateId": "e_coins", "components": {}})";
    const std::string gems = R"({"entityTemplateId": "e_gems", "components": {}})";
    // Dereferences the result at once, so it is only for files that compile.
    const auto hash = [this](const Files& files) { return Compile(files)->Index().content_hash(); };

    const std::string original = hash({{"a.json", coins}, {"b.json", gems}});
    EXPECT_EQ(original.size(), 32);
    // The same two texts under other names, now in the opposite order of paths, with a file beside
    // them that is not JSON: none of this may reach the hash.
    EXPECT_EQ(hash({{"b/x.json", coins}, {"a.json", gems}, {"notes.txt", "?"}}), original);
    // A blank changes nothing in the parsed template but does change the text, and the hash
    // follows the text.
    EXPECT_NE(hash({{"a.json", coins}, {"b.json", gems + " "}}), original);
    EXPECT_NE(hash({{"a.json", coins}}), original);
}

TEST_F(EntityTemplateCompilerTest, AsksTheServiceForTheIds) {
    std::string answer = "e_coins\t42\n";
    // Captures answer by reference, so the end of the test can change the reply without a new
    // server.
    const LocalServer service(
        [&](const auto&, auto& response) { response.set_content(answer, "text/plain"); });
    const Files files{{"coins.json", R"({"entityTemplateId": "e_coins", "components": {}})"}};

    // 42 can only come from the service, as the standard table gives e_coins the id 2.
    EXPECT_TRUE(Compile(files, service.Url("/ids"))->Index().entity_id_to_name().contains(42));
    // The service is sent just the name that the files use, with a line break behind it.
    EXPECT_EQ(service.Requests()[0].body, "e_coins\n");
    EXPECT_EQ(service.Requests()[0].get_param_value("Action"), "MapContentIds");

    answer = "no such product";
    // A reply that is not a table must fail the compile and not leave e_coins without an id.
    EXPECT_FALSE(Compile(files, service.Url("/ids")));
}

}
