/*
 * Converts grants and loot tables between schema records and JSON, in both directions. Parsing is
 * recursive: a grant may hold a table, whose rolls hold outcomes, whose grants go through
 * ParseGrant again. A failure travels up as an empty optional, so the outermost call refuses the
 * whole tree. Writing follows the same nesting. The template provider turns names into ids on the
 * way in and ids into names on the way out.
 */
#include "content/grants/grant_json.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "content/entity_template_provider.h"
#include "content/member_name.h"
#include "runtime/configuration/dictionary_extensions.h"
#include "runtime/logging/logger.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game {

using namespace DictionaryExtensions;

namespace {

const Logger log("Zedoza.Game.Grant");
const Logger lootLog("Zedoza.Game.LootTableComponent");

// Adds the record of each object in the list. One that fails refuses them all.
template <class Record>
bool ParseAll(const Json& list, const IEntityTemplateProvider& templates,
              std::optional<Record> (&parse)(const Json&, const IEntityTemplateProvider&),
              google::protobuf::RepeatedPtrField<Record>* records, std::string_view notAnObject,
              std::string_view failed) {
    // Records added before a failure stay in the output, so a caller must drop the parent record
    // when this returns false, as the parsers below do.
    for (const Json& item : list) {
        // A non-object and a failed parse both end as an empty record; the check is repeated below
        // just to choose the message.
        auto record = item.is_object() ? parse(item, templates) : std::nullopt;
        if (!record) {
            lootLog.Error(item.is_object() ? failed : notAnObject);
            return false;
        }
        records->Add(std::move(*record));
    }
    return true;
}

std::optional<schema::LootTableOutcome> ParseOutcome(const Json& object,
                                                     const IEntityTemplateProvider& templates) {
    schema::LootTableOutcome outcome;
    outcome.set_weight(SafeGetInt(object, "Weight"));
    // The smallest weight is 1, so an outcome can't be listed with no chance at all.
    if (outcome.weight() < 1) {
        lootLog.Error("Failed to parse loot table outcome, invalid weight");
        return {};
    }
    const Json* grants = SafeGetList(object, "Grants");
    // The list must be there but may be empty, which makes an outcome that gives nothing.
    if (!grants || !ParseAll(*grants, templates, ParseGrant, outcome.mutable_grants(),
                             "Failed to parse grant in loot table outcome, was not a dictionary",
                             "Failed to parse grant in loot table outcome"))
        return {};
    return outcome;
}

std::optional<schema::LootTableRoll> ParseRoll(const Json& object, const IEntityTemplateProvider& templates) {
    schema::LootTableRoll roll;
    // A count below 1 is raised rather than refused: 0 and -3 both become one roll.
    roll.set_roll_count(std::max(SafeGetInt(object, "RollCount"), 1));
    // Stands when the JSON has no roll type. A type that is given but unknown refuses the roll
    // instead of falling back to this.
    roll.set_roll_type(schema::Weighted);
    if (const std::string text = SafeGetString(object, "RollType"); !text.empty()) {
        const auto type = ParseMember<schema::LootTableRollType>(text);
        if (!type) {
            lootLog.Error("Failed to parse loot table roll type type ", text);
            return {};
        }
        roll.set_roll_type(*type);
    }
    const Json* outcomes = SafeGetList(object, "Outcomes");
    // Unlike the grants of an outcome, this list may not be empty, since a roll needs something to
    // pick from.
    if (!outcomes || outcomes->empty()) {
        lootLog.Error("Failed to parse loot table roll, no outcomes present");
        return {};
    }
    if (!ParseAll(*outcomes, templates, ParseOutcome, roll.mutable_outcomes(),
                  "Failed to parse loot table roll, an outcome was not a dictionary",
                  "Failed to parse loot table roll, failed to parse "))
        return {};
    return roll;
}

// The parser and the writer both ask here which types carry expiringSeconds, so the two stay in
// step when a type is added.
bool Expires(schema::GrantType type) {
    return type == schema::DiscountedResourceGrant || type == schema::ExpiringResourceGrant;
}

Json OutcomeToJson(const schema::LootTableOutcome& outcome, const IEntityTemplateProvider& templates) {
    Json grants = Json::array();
    // Goes back through the public writer, so a loot grant inside an outcome is written with its
    // own nested table.
    for (const schema::Grant& grant : outcome.grants()) grants.push_back(ToJsonDictionary(grant, templates));
    return {{"Weight", outcome.weight()}, {"Grants", grants}};
}

Json RollToJson(const schema::LootTableRoll& roll, const IEntityTemplateProvider& templates) {
    Json outcomes = Json::array();
    for (const schema::LootTableOutcome& outcome : roll.outcomes())
        outcomes.push_back(OutcomeToJson(outcome, templates));
    return {
        {"RollCount", roll.roll_count()}, {"RollType", MemberName(roll.roll_type())}, {"Outcomes", outcomes}};
}

}

std::optional<schema::Grant> ParseGrant(const Json& object, const IEntityTemplateProvider& templates) {
    const std::string typeText = SafeGetString(object, "grantType");
    if (typeText.empty()) {
        log.Error("Couldn't find a grant type");
        return {};
    }
    const auto type = ParseMember<schema::GrantType>(typeText);
    if (!type) {
        log.Error("Failed to parse grant type ", typeText);
        return {};
    }

    const schema::EntityTemplate* subject = nullptr;
    // A loot grant names no subject. Other types need one that the content knows, even a type that
    // turns out to be unsupported further down.
    if (type != schema::LootGrant) {
        const std::string name = SafeGetString(object, "grantSubjectId");
        if (name.empty()) {
            log.Error("Grant had no etid");
            return {};
        }
        subject = templates.GetEntityTemplateByNameThisIsExpensive(name);
        if (!subject) {
            log.Error("Couldn't find a reward et by id ", name);
            return {};
        }
    }
    // The default of -1 lets a missing amount fail the same check as a negative one. An amount of
    // 0 passes, and loot grants need the field too.
    const std::int32_t amount = SafeGetInt(object, "grantAmount", -1);
    if (amount < 0) {
        log.Error("No grant amount in reward tier found");
        return {};
    }

    schema::Grant grant;
    if (type == schema::LootGrant) {
        const Json* loot = SafeGetDict(object, "loot");
        if (!loot) {
            log.Error("No loot in grant found");
            return {};
        }
        auto table = ParseLootTable(*loot, templates);
        if (!table) {
            log.Error("Reward tier failed to parse loot grant");
            return {};
        }
        *grant.mutable_loot() = std::move(*table);
    } else if (type == schema::ResourceGrant || Expires(*type)) {
        // The subject can't be null here: types other than LootGrant have returned above if the
        // lookup failed.
        grant.set_grant_subject_id(subject->entity_template_id());
        if (Expires(*type)) grant.set_expiring_seconds(SafeGetInt(object, "expiringSeconds"));
    } else {
        // Accepted as a grant that gives nothing, so that the rest of its reward still counts.
        log.Error("Parsed unsupported grant type ", MemberName(*type));
        // Returns before type and amount are set, so the record keeps its defaults. As the
        // optional holds a value, ParseAll adds it and goes on.
        return grant;
    }
    grant.set_grant_type(*type);
    grant.set_grant_amount(amount);
    return grant;
}

std::optional<schema::LootTableComponent> ParseLootTable(const Json& object,
                                                         const IEntityTemplateProvider& templates) {
    schema::LootTableComponent table;
    const Json* rolls = SafeGetList(object, "Rolls");
    // A table without a Rolls list is accepted and comes out empty; a single bad roll refuses the
    // table.
    if (rolls && !ParseAll(*rolls, templates, ParseRoll, table.mutable_rolls(),
                           "Failed to parse loot table component, roll was not an object",
                           "Failed to parse loot table component - failed to prase roll"))
        return {};
    return table;
}

Json ToJsonDictionary(const schema::Grant& grant, const IEntityTemplateProvider& templates) {
    const auto type = grant.grant_type();
    Json object{{"grantType", MemberName(type)}, {"grantAmount", grant.grant_amount()}};
    if (grant.has_loot()) object["loot"] = ToJsonDictionary(grant.loot(), templates);
    // A name stored in the record wins over the lookup by id. ParseGrant stores just the id, so
    // grants it made take the lookup, which gives "unknown" for an id the content lacks.
    if (type == schema::ResourceGrant || Expires(type))
        object["grantSubjectId"] = grant.grant_subject().empty()
                                       ? templates.GetEntityTemplateName(grant.grant_subject_id())
                                       : grant.grant_subject();
    if (Expires(type)) object["expiringSeconds"] = grant.expiring_seconds();
    return object;
}

Json ToJsonDictionary(const schema::LootTableComponent& table, const IEntityTemplateProvider& templates) {
    Json rolls = Json::array();
    for (const schema::LootTableRoll& roll : table.rolls()) rolls.push_back(RollToJson(roll, templates));
    return {{"Rolls", rolls}};
}

}
