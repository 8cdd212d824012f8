#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace schema {
class EntityTemplate;
enum EntityTag : int;
}

namespace Zedoza::Game {

// Content lookups. Templates are read-only and live as long as the content they come from; none is null.
class IEntityTemplateProvider {
public:
    virtual ~IEntityTemplateProvider() = default;

    virtual const schema::EntityTemplate* GetEntityTemplateById(std::int32_t etid) const = 0;
    virtual const schema::EntityTemplate* GetEntityTemplateByNameThisIsExpensive(
        std::string_view name) const = 0;
    virtual bool EntityTemplateExists(std::string_view name) const = 0;
    virtual std::vector<const schema::EntityTemplate*> GetEntityTemplatesByTag(
        schema::EntityTag tag, bool includeAbstract) const = 0;
    virtual std::string GetEntityTemplateName(std::int32_t etid) const = 0;  // "unknown" for an unknown one
};

}
