/*
 * Turns authored JSON templates into the parsed content library, refuses content that would
 * misbehave in the game, and builds the index that describes the library. Load keeps a fixed
 * order: ids are checked, inheritance is flattened, each template is parsed into entityTemplates_,
 * then come the checks and last the derivations. Parsing fills positions_ and fileNames_, through
 * which the checks get from an id to its components and its file. The first failure is logged and
 * ends Load with false. GenerateIndex belongs after a successful Load and uses up the checksums
 * that parsing left in the templates.
 */
#include "content/build/content_set.h"

#include <algorithm>
#include <deque>
#include <google/protobuf/util/json_util.h>
#include <map>
#include <nlohmann/json.hpp>
#include <set>

#include "common/files/hash.h"
#include "content/build/entity_template_preprocessor.h"
#include "content/member_name.h"
#include "runtime/configuration/dictionary_extensions.h"
#include "runtime/logging/logger.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.ContentSet");

namespace {

constexpr std::string_view InheritsKey = "inherits";
constexpr std::string_view TagsKey = "tags";

bool HasTag(const schema::EntityTemplate& et, schema::EntityTag tag) {
    return std::ranges::find(et.tags(), tag) != et.tags().end();
}

// Works on the JSON, so it can be asked before parsing. On flattened data it also sees tags that
// came from an ancestor.
bool IsAbstract(const Json& data) {
    const auto tags = data.find(TagsKey);
    return tags != data.end() && std::ranges::find(*tags, "Abstract") != tags->end();
}

// For log lines: a failed conversion is ignored and leaves whatever text there is.
std::string ToJsonText(const schema::EntityTemplate& et) {
    std::string text;
    (void)google::protobuf::util::MessageToJsonString(et, &text);
    return text;
}

// What decides whether the template is open; null where nothing does.
const schema::RequirementSet* GateOf(const schema::ComponentSet& components) {
    // The first of the three that is present counts, in this order.
    if (components.has_feature()) return &components.feature().requirements();
    if (components.has_daily_bonus()) return &components.daily_bonus().requirements();
    if (components.has_single_time_grant()) return &components.single_time_grant().claim_requirements();
    return nullptr;
}

// The templates whose gates these requirements ask about.
void CollectAskedGates(const google::protobuf::RepeatedPtrField<schema::Requirement>& requirements,
                       std::set<std::int32_t>& asked) {
    for (const schema::Requirement& requirement : requirements) {
        if (requirement.requirement_type() == schema::FeatureUnlockedRequirement ||
            requirement.requirement_type() == schema::DailyBonusUnlockedAndReadyRequirement ||
            requirement.requirement_type() == schema::SingleTimeRewardAvailableRequirement)
            asked.insert(requirement.check_subject_id());
        // Descends whatever the requirement's type is, so a gate asked about inside a nested group
        // is found too.
        CollectAskedGates(requirement.sub_requirements(), asked);
    }
}

// A cost is taken from the player, so an amount of -5 would hand out 5.
bool PaysTheBuyer(const schema::Requirement& cost) {
    return cost.requirement_type() == schema::ResourceRequirement && cost.check_amount() < 0;
}

// Without it players would see a blank, "+0" or nothing, or even lose what they have.
const char* FindMissingField(const Json& grant) {
    // A field that is absent and one written as null both read as null here. The result names what
    // is missing for the log line; nullptr means that nothing is.
    const Json type = grant.value("grantType", Json()), subject = grant.value("grantSubjectId", Json()),
               amount = grant.value("grantAmount", Json());
    // CheckGrants passes every object of a template through here. One with none of these three
    // fields isn't a grant and is let through.
    if (type.is_null()) return subject.is_null() && amount.is_null() ? nullptr : "grantType";
    const auto isOneOf = [&](auto... types) { return ((type == types) || ...); };
    if (subject.is_null() && isOneOf("ResourceGrant", "LootTableGrant", "ChestGrant"))
        return "grantSubjectId";
    // Equal bounds fail as well: 5 and 5 is refused, 5 and 6 passes. JSON null compares below
    // numbers, so a missing maxAmount fails against any number, and so do two missing bounds.
    if (type == "RandomResourceGrant" && grant.value("minAmount", Json()) >= grant.value("maxAmount", Json()))
        return "minAmount below its maxAmount";
    // A ChestGrant may leave its amount out, so it isn't listed. An ExtendAdFreeGrant needs an
    // amount but no subject.
    if (!isOneOf("ResourceGrant", "LootTableGrant", "ExtendAdFreeGrant")) return nullptr;
    // 0 and 0.5 are refused. An amount that is no number isn't judged here.
    return amount.is_null() || (amount.is_number() && amount < 1) ? "grantAmount of 1 or more" : nullptr;
}

// The templates with their ancestors' data, each behind its parent; none when they inherit in a circle.
std::vector<ProcessedEntityTemplate> Flatten(std::vector<ProcessedEntityTemplate> templates) {
    // Templates in a circle would go round the queue forever. CheckIds has already made sure that
    // each parent exists, so what is still waiting after this many steps waits for a circle.
    constexpr int maximumSteps = 1'000'000;
    std::deque<ProcessedEntityTemplate> queue(std::move_iterator(templates.begin()),
                                              std::move_iterator(templates.end()));
    std::vector<ProcessedEntityTemplate> flattened;
    std::unordered_map<std::int32_t, std::size_t> positions;  // in flattened, by id
    for (int step = 1; !queue.empty(); ++step) {
        if (step == maximumSteps) {
            log.Error("Failed to parse content library after ", step,
                      " iterations, suspect an inheritance cycle around ", queue.front().fileName);
            return {};
        }
        ProcessedEntityTemplate next = std::move(queue.front());
        queue.pop_front();
        if (next.data.contains(InheritsKey)) {
            // Holds finished templates only. A parent found here already carries its own
            // ancestors' data, so a single merge brings in the whole line.
            const auto parent = positions.find(DictionaryExtensions::SafeGetInt(next.data, InheritsKey));
            if (parent == positions.end()) {
                // The parent comes later in the queue. If a child stands before its parent, the
                // child goes to the back, the parent is flattened, and the child finds it on its
                // next turn.
                queue.push_back(std::move(next));
                continue;
            }
            // A reference into flattened, good until the push_back below may move the elements.
            const Json& inherited = flattened[parent->second].data;
            // Has to be asked before the merge, which would give the template its parent's tags
            // and hide that it had none.
            if (!next.data.contains(TagsKey) && IsAbstract(inherited))
                log.Warn(next.fileName, " has no tags of its own, so it is abstract like ",
                         flattened[parent->second].entityTemplateName, " and no part of the game");
            ContentSet::Merge(next.data, inherited);
        }
        // The size before the push_back is the index that the template is about to get.
        positions[next.entityTemplateId] = flattened.size();
        flattened.push_back(std::move(next));
    }
    return flattened;
}

}

// The child's own values win, and only objects are merged in depth. A child {a: {x: 1}} and a
// parent {a: {x: 2, y: 3}, b: 4} give {a: {x: 1, y: 3}, b: 4}. An array isn't joined with the
// parent's but kept whole, tags included, and a null in the child also keeps the parent's value
// out.
void ContentSet::Merge(Json& child, const Json& parent) {
    for (const auto& [key, value] : parent.items()) {
        const auto own = child.find(key);
        if (own == child.end()) child[key] = value;
        else if (own->is_object() && value.is_object()) Merge(*own, value);
    }
}

// Nothing here empties the members, and a failure leaves them partly filled, so a ContentSet is
// good for one Load.
bool ContentSet::Load(std::vector<ProcessedEntityTemplate> templates) {
    if (!CheckIds(templates)) return false;
    // Taken before the templates are moved away. Flatten answers an empty list on a circle, which
    // the comparison below notices.
    const std::size_t count = templates.size();
    const std::vector<ProcessedEntityTemplate> flattened = Flatten(std::move(templates));
    if (flattened.size() != count) return false;
    log.Info("Finished flattening entity templates, content library contains ", flattened.size());

    if (!std::ranges::all_of(flattened, [this](const auto& et) { return Parse(et); })) return false;
    if (!CheckGates() || !CheckStages() || !CheckChests() || !CheckDailyCards() || !CheckCatalogs())
        return false;
    // An abstract template's heirs fill in what its grants lack.
    if (!std::ranges::all_of(flattened, [this](const auto& et) {
            // Goes through the flattened JSON, where grants are found at any depth without naming
            // the components that can hold them.
            return IsAbstract(et.data) || CheckGrants(et.data, et.fileName);
        }))
        return false;
    // A derivation may also write to another template, the target of a link, but adds none, so the
    // loop's references stay good.
    for (schema::EntityTemplate& et : entityTemplates_) {
        if (DoDerivations(et)) continue;
        log.Error("Failed a derivation for an entity template etid: ", ToJsonText(et));
        return false;
    }
    log.Info("Finished parsing entity templates, final library contains ", entityTemplates_.size());
    return true;
}

// Also fills idToName_, which NameOfSubject and GenerateIndex read later.
bool ContentSet::CheckIds(std::span<const ProcessedEntityTemplate> templates) {
    std::set<std::int32_t> ids;
    for (const ProcessedEntityTemplate& et : templates) {
        if (!ids.insert(et.entityTemplateId).second) {
            log.Error("Duplicate entity template ", et.entityTemplateId, " found another definition at ",
                      et.fileName);
            return false;
        }
        idToName_.emplace_back(et.entityTemplateId, et.entityTemplateName);
    }
    // A second pass, because a child may stand before its parent in the list and ids is complete
    // only now.
    for (const ProcessedEntityTemplate& et : templates) {
        if (!et.data.contains(InheritsKey)) continue;
        const std::int32_t parent = DictionaryExtensions::SafeGetInt(et.data, InheritsKey, -1);
        if (ids.contains(parent)) continue;
        log.Error(et.fileName, " wanted to inherit from ", parent, " but it was not in our content set ",
                  et.mappedText);
        return false;
    }
    return true;
}

bool ContentSet::Parse(const ProcessedEntityTemplate& flattened) {
    schema::EntityTemplate et;
    // The parser's default options refuse unknown fields, so a misspelled key fails the load
    // instead of being dropped.
    const auto status = google::protobuf::util::JsonStringToMessage(flattened.data.dump(), &et);
    if (!status.ok() || !et.has_components()) {
        log.Error("Caught exception parsing entity template into protobuf ", flattened.entityTemplateName,
                  " ", flattened.fileName, " -- ", status.ok() ? "it has no components" : status.ToString());
        return false;
    }
    schema::DerivedComponent& derived = *et.mutable_components()->mutable_derived();
    // Derived data is computed, not authored: whatever the JSON or an ancestor brought along is
    // thrown away. The checksum set next stays only until GenerateIndex collects it.
    derived.Clear();
    derived.set_content_md5(flattened.fileCheckSum);
    // Keyed by the id that came with the template, while later checks look up by
    // entity_template_id in the message. The two must agree, or fileNames_.at throws.
    positions_[flattened.entityTemplateId] = entityTemplates_.size();
    fileNames_[flattened.entityTemplateId] = flattened.fileName;
    entityTemplates_.push_back(std::move(et));
    return true;
}

// An unknown id answers an empty component set, so callers can ask has_ or loop over its lists
// without a test of their own. The reference is good as long as entityTemplates_ doesn't grow.
const schema::ComponentSet& ContentSet::ComponentsOf(std::int32_t etid) const {
    const auto found = positions_.find(etid);
    return found == positions_.end() ? schema::ComponentSet::default_instance()
                                     : entityTemplates_[found->second].components();
}

// Gates that wait for each other would ask one another without end.
bool ContentSet::CheckGates() const {
    std::map<std::int32_t, std::set<std::int32_t>> waiting;  // for the gates that they ask about
    for (const schema::EntityTemplate& et : entityTemplates_)
        if (const schema::RequirementSet* gate = GateOf(et.components())) {
            // Makes an entry even for a gate that asks about no other. Ids without an entry are
            // templates without a gate and hold nobody up.
            std::set<std::int32_t>& asked = waiting[et.entity_template_id()];
            CollectAskedGates(gate->unlock(), asked);
            CollectAskedGates(gate->visible(), asked);
        }
    // Whoever waits for nobody that is left can open; the others wait in a circle, or for one.
    const auto canOpen = [&](const auto& gate) {
        // Say 1 asks about 2, 2 about nobody, and 3 and 4 about each other. The first pass removes
        // 2, the second 1, the third nothing, which ends the loop with 3 and 4 left. A gate that
        // asks about itself stays as well.
        return std::ranges::none_of(gate.second, [&](std::int32_t etid) { return waiting.contains(etid); });
    };
    while (std::erase_if(waiting, canOpen) > 0) continue;
    if (waiting.empty()) return true;
    std::string files;
    for (const auto& [etid, asked] : waiting) files += Text("\n", fileNames_.at(etid));
    log.Error("Each of these waits for another to be unlocked, and none ever is:", files);
    return false;
}

bool ContentSet::CheckStages() const {
    for (const schema::EntityTemplate& et : entityTemplates_) {
        // An abstract stage may leave its path to its heirs. The tags are the flattened ones, so
        // an heir without tags of its own is passed over too.
        if (!et.components().has_stage() || HasTag(et, schema::Abstract)) continue;
        if (et.components().stage().path_size() >= 2) continue;
        log.Error(fileNames_.at(et.entity_template_id()), " has a path of fewer than two points");
        return false;
    }
    return true;
}

bool ContentSet::CheckChests() const {
    // Shared by all chests, so a table that several of them use is walked once.
    std::set<std::int32_t> checked;
    return std::ranges::all_of(entityTemplates_, [&](const schema::EntityTemplate& et) {
        return !et.components().has_chest() ||
               CheckChestTable(et.components().chest().loot_table_etid(), checked);
    });
}

bool ContentSet::CheckChestTable(std::int32_t etid, std::set<std::int32_t>& checked) const {
    // Marked before its loot is looked at, so tables that grant each other come to an end.
    // Answering true for a table met again hides nothing, because the first visit reports what is
    // wrong with it. An id outside the set is passed over here.
    if (!positions_.contains(etid) || !checked.insert(etid).second) return true;
    return CheckChestLoot(ComponentsOf(etid).loot_table(), fileNames_.at(etid), checked);
}

// Whoever opens a chest is shown the resources in it, by their chestAssets, and nothing else.
bool ContentSet::CheckChestLoot(const schema::LootTableComponent& loot, const std::string& fileName,
                                std::set<std::int32_t>& checked) const {
    // Tables and nested loot are judged by what they hold, down to the single grants. Whatever is
    // refused is logged at the spot, so callers just pass the false on.
    const auto isShown = [&](const schema::Grant& grant) {
        if (grant.grant_type() == schema::LootTableGrant)
            return CheckChestTable(grant.grant_subject_id(), checked);
        if (grant.grant_type() == schema::LootGrant) return CheckChestLoot(grant.loot(), fileName, checked);
        if ((grant.grant_type() == schema::ResourceGrant ||
             grant.grant_type() == schema::RandomResourceGrant) &&
            ComponentsOf(grant.grant_subject_id()).has_chest_assets())
            return true;
        log.Error(fileName, " puts a ", MemberName(grant.grant_type()),
                  " into a chest, which shows only resources that have chestAssets");
        return false;
    };
    for (const schema::LootTableRoll& roll : loot.rolls())
        for (const schema::LootTableOutcome& outcome : roll.outcomes())
            if (!std::ranges::all_of(outcome.grants(), isShown)) return false;
    return true;
}

// Each card is one resource: a further table would leave those that the player missed blank.
bool ContentSet::CheckDailyCards() const {
    for (const schema::EntityTemplate& et : entityTemplates_) {
        // Fields that aren't set read as their defaults, so a template without a daily bonus gives
        // 0. Where no template has that id, ComponentsOf answers an empty set and the loops below
        // don't run.
        const auto table = et.components().daily_bonus().random_cards().loot_table_entity_template_id();
        for (const schema::LootTableRoll& roll : ComponentsOf(table).loot_table().rolls())
            for (const schema::LootTableOutcome& outcome : roll.outcomes())
                for (const schema::Grant& grant : outcome.grants()) {
                    if (grant.grant_type() == schema::ResourceGrant) continue;
                    log.Error(fileNames_.at(table), " puts a ", MemberName(grant.grant_type()),
                              " among the daily cards, where only a ResourceGrant makes a card");
                    return false;
                }
    }
    return true;
}

bool ContentSet::CheckCatalogs() const {
    for (const schema::EntityTemplate& et : entityTemplates_) {
        // New for each catalog: the same itemId may stand in two catalogs, but not twice in one.
        std::set<std::string> ids;
        for (const schema::ShopItem& item : et.components().shop_catalog().contents()) {
            // Such an item skips the price check below as well.
            if (item.iap_entity_template_id() != 0) continue;  // bought by its product, not by its own id
            const std::string& fileName = fileNames_.at(et.entity_template_id());
            if (!ids.insert(item.item_id()).second) {
                log.Error(fileName, " has two items with the itemId ", item.item_id(),
                          ", and whoever buys the second would get the first");
                return false;
            }
            if (std::ranges::any_of(item.requirements().cost(), PaysTheBuyer)) {
                log.Error(fileName, " has a price below 0 for ", item.item_id(),
                          ", which would pay whoever buys it");
                return false;
            }
        }
    }
    return true;
}

// Walks the whole tree: each object is tried as a grant, then its values are searched, and so are
// the elements of arrays. Plain values end the descent.
bool ContentSet::CheckGrants(const Json& data, const std::string& fileName) const {
    if (!data.is_structured()) return true;
    if (data.is_object() && !CheckGrant(data, fileName)) return false;
    return std::ranges::all_of(data, [&](const Json& part) { return CheckGrants(part, fileName); });
}

// For messages: the template's name, or the raw JSON where no template has that id.
std::string ContentSet::NameOfSubject(const Json& subject) const {
    if (subject.is_null()) return "something";
    const auto named = std::ranges::find_if(idToName_, [&](const auto& id) { return subject == id.first; });
    return named == idToName_.end() ? subject.dump() : named->second;
}

// Nobody gets a grant whose subject is of another kind, and each ChestGrant opens one chest.
bool ContentSet::CheckGrant(const Json& grant, const std::string& fileName) const {
    const Json type = grant.value("grantType", Json()), subject = grant.value("grantSubjectId", Json());
    if (const char* missing = FindMissingField(grant)) {
        log.Error(fileName, " grants ", NameOfSubject(subject), " without a ", missing);
        return false;
    }
    const bool isChest = type == "ChestGrant", isTable = type == "LootTableGrant";
    // Other types have no subject to verify here, and a subject that isn't an integer can't be
    // looked up. Past this line the subject converts to an id without throwing.
    if ((!isChest && !isTable && type != "ResourceGrant") || !subject.is_number_integer()) return true;

    const std::string name = NameOfSubject(subject);
    const schema::ComponentSet& components = ComponentsOf(subject);
    // Pairs the word for the message with the test that belongs to it. An id that no template has
    // fails as well, since ComponentsOf then answers an empty set.
    const auto [kind, isOfKind] = isChest   ? std::pair("chest", components.has_chest())
                                  : isTable ? std::pair("loot table", components.has_loot_table())
                                            : std::pair("resource", components.has_resource());
    if (!isOfKind) {
        log.Error(
            fileName, " grants ", name, " as a ", kind,
            ", which it isn't, so it would never arrive. In a wave's pays write a chest by itself, twice for "
            "two, and a resource behind its number; elsewhere write a ChestGrant for each chest");
        return false;
    }
    // An amount of 1 or none at all passes; 2 is refused.
    if (const Json amount = grant.value("grantAmount", Json()); isChest && amount.is_number() && amount > 1) {
        log.Error(fileName, " grants ", amount.dump(), " of ", name,
                  " at once, but only one would arrive. Write a ChestGrant for each");
        return false;
    }
    return true;
}

bool ContentSet::DoDerivations(schema::EntityTemplate& et) {
    // Templates without a resource read 0 here and are left alone. The test for the tag keeps it
    // from being added twice, which would list the template twice under it in the index.
    if (et.components().resource().initial_value() != 0 && !HasTag(et, schema::ResourceWithIV))
        et.add_tags(schema::ResourceWithIV);
    if (et.components().has_bidirectional_etid_link() && !DoBidirectionalEtidMapping(et)) {
        log.Error("Failed a bidirectional mapping derivation for an entity template etid: ",
                  et.entity_template_id());
        return false;
    }
    // Flattened tags count, so this also marks an heir that got the tag from its parent.
    if (HasTag(et, schema::Abstract)) et.mutable_components()->mutable_derived()->set_is_abstract(true);
    return true;
}

// Makes a one-sided link mutual and refuses a third party. If 10 links to 20 and 20 has no link,
// 20 gets one to 10. If 30 then links to 20 as well, 20 still points to 10, and the load fails
// with all three files named.
bool ContentSet::DoBidirectionalEtidMapping(const schema::EntityTemplate& et) {
    const std::int32_t id = et.entity_template_id();
    const std::int32_t targetId = et.components().bidirectional_etid_link().etid();
    const auto target = positions_.find(targetId);
    if (target == positions_.end()) {
        log.Error("Failed to do BiDi etid link for etid: ", id, ", there is no etid2: ", targetId);
        return false;
    }
    schema::ComponentSet& components = *entityTemplates_[target->second].mutable_components();
    // Written only where the target has no link, so an authored one is kept and then compared
    // below.
    if (!components.has_bidirectional_etid_link()) components.mutable_bidirectional_etid_link()->set_etid(id);
    const std::int32_t linkedBack = components.bidirectional_etid_link().etid();
    if (linkedBack == id) return true;
    log.Error("Failed to do BiDi etid link for etid: ", id, " to etid2: ", targetId,
              " because etid2 already has an existing linkage to etid3: ", linkedBack, "\n",
              fileNames_.at(id), " and ", fileNames_.at(linkedBack), " are both linked with ",
              fileNames_.at(targetId));
    return false;
}

// Good for one call after Load: it takes the checksums out of the templates, and a second call
// would hash empty ones.
void ContentSet::GenerateIndex(DateTime builtOn) {
    index_.Clear();
    index_.mutable_built_on()->set_seconds(builtOn.UnixSeconds());
    index_.set_entity_template_count(static_cast<std::int32_t>(entityTemplates_.size()));
    // Runs after the derivations, so the tags that they add are listed too. A template appears
    // under each of its tags.
    for (const schema::EntityTemplate& et : entityTemplates_)
        for (const int tag : et.tags())
            (*index_.mutable_entity_template_by_tag())[MemberName(static_cast<schema::EntityTag>(tag))]
                .add_entity_template_ids(et.entity_template_id());
    for (const auto& [id, name] : idToName_) (*index_.mutable_entity_id_to_name())[id] = name;

    // In the order of the ids, so that moving files about changes nothing.
    std::map<std::int32_t, std::string> checkSums;
    for (schema::EntityTemplate& et : entityTemplates_) {
        schema::DerivedComponent& derived = *et.mutable_components()->mutable_derived();
        // Copied before the field is cleared below, which keeps the per-file checksums out of the
        // finished templates.
        checkSums[et.entity_template_id()] = derived.content_md5();
        derived.clear_content_md5();
    }
    std::string joined;
    // The map goes by ascending id: checksums "bb" of template 7 and "aa" of template 3 join to
    // "aabb", whichever was loaded first. A changed checksum, or a template added or removed,
    // changes the joined text and with it the content hash.
    for (const auto& [id, checkSum] : checkSums) joined += checkSum;
    index_.set_content_hash(HashUtils::CreateMD5(joined));
}

}
