#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace schema {
enum EntityTag : int;
}

namespace Zedoza::Game {

// Names the templates of the content and groups them by tag.
class EntityTemplateIndex {
public:
    // Reads a serialised schema::EntityTemplateIndex; throws when it is none.
    explicit EntityTemplateIndex(const std::string& bytes);

    std::int32_t EntityTemplateCount() const { return entityTemplateCount_; }
    std::int32_t GetEntityTemplateId(std::string_view name) const;      // -1: unknown
    const std::string* GetEntityTemplateName(std::int32_t etid) const;  // null: unknown
    // In the content's order.
    const std::vector<std::int32_t>& GetEntityTemplateIds(schema::EntityTag tag) const;

private:
    std::int32_t entityTemplateCount_;
    std::unordered_map<std::string, std::vector<std::int32_t>> idsByTag_;
    std::unordered_map<std::int32_t, std::string> names_;
    std::unordered_map<std::string, std::int32_t> idsByName_;
};

}
