#pragma once

#include <cstdint>
#include <nlohmann/json_fwd.hpp>
#include <set>
#include <span>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "common/date_time.h"
#include "common/files/json.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game {

struct ProcessedEntityTemplate;

// The compiled content: every template with its ancestors' data merged in, and the index over them all.
class ContentSet {
public:
    // Once for a set. False after an error line: the set is then of no use.
    [[nodiscard]] bool Load(std::vector<ProcessedEntityTemplate> templates);
    // After a successful load.
    void GenerateIndex(DateTime builtOn);

    // Each stands behind the one that it inherits from.
    const std::vector<schema::EntityTemplate>& EntityTemplates() const { return entityTemplates_; }
    const schema::EntityTemplateIndex& Index() const { return index_; }

    // Adds what only the parent has, object by object. A list or a plain value of the child stands whole.
    static void Merge(Json& child, const Json& parent);

private:
    bool CheckIds(std::span<const ProcessedEntityTemplate> templates);
    [[nodiscard]] bool Parse(const ProcessedEntityTemplate& flattened);
    const schema::ComponentSet& ComponentsOf(std::int32_t etid) const;  // empty for an id that is not here
    bool CheckGates() const;
    bool CheckStages() const;
    bool CheckChests() const;
    bool CheckChestTable(std::int32_t etid, std::set<std::int32_t>& checked) const;
    bool CheckChestLoot(const schema::LootTableComponent& loot, const std::string& fileName,
                        std::set<std::int32_t>& checked) const;
    bool CheckDailyCards() const;
    bool CheckCatalogs() const;
    bool CheckGrants(const Json& data, const std::string& fileName) const;
    bool CheckGrant(const Json& grant, const std::string& fileName) const;
    std::string NameOfSubject(const Json& subject) const;
    bool DoDerivations(schema::EntityTemplate& et);
    bool DoBidirectionalEtidMapping(const schema::EntityTemplate& et);

    std::vector<std::pair<std::int32_t, std::string>> idToName_;  // in source order
    std::vector<schema::EntityTemplate> entityTemplates_;
    std::unordered_map<std::int32_t, std::size_t> positions_;  // in entityTemplates_, by id
    std::unordered_map<std::int32_t, std::string> fileNames_;  // by id
    schema::EntityTemplateIndex index_;
};

}
