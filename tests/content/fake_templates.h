/*
 * Keeps templates that a test adds by hand and answers the provider's lookups by walking through
 * them in the order in which they were added. Add returns a reference into the store, so the test
 * fills in components afterwards, and the changes show in later lookups. Nothing rejects a
 * repeated id or name, and the first match wins.
 */
#pragma once

#include <deque>
#include <string>
#include <utility>

#include "content/entity_template_provider.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game {

// Content that a test writes itself.
class FakeTemplates : public IEntityTemplateProvider {
public:
    // Gives each template its one tag here, which GetEntityTemplatesByTag relies on when it reads
    // tag 0.
    schema::EntityTemplate& Add(std::int32_t etid, std::string name,
                                schema::EntityTag tag = schema::UnknownTag) {
        auto& [ownName, et] = templates_.emplace_back(std::move(name), schema::EntityTemplate());
        et.set_entity_template_id(etid);
        et.add_tags(tag);
        return et;
    }

    const schema::EntityTemplate* GetEntityTemplateById(std::int32_t etid) const override {
        for (const auto& [name, et] : templates_)
            if (et.entity_template_id() == etid) return &et;
        return nullptr;
    }
    const schema::EntityTemplate* GetEntityTemplateByNameThisIsExpensive(
        std::string_view wanted) const override {
        for (const auto& [name, et] : templates_)
            if (name == wanted) return &et;
        return nullptr;
    }
    bool EntityTemplateExists(std::string_view name) const override {
        return GetEntityTemplateByNameThisIsExpensive(name);
    }
    // Compares only the first tag, so tags that a test adds itself have no effect. The flag is
    // ignored.
    std::vector<const schema::EntityTemplate*> GetEntityTemplatesByTag(schema::EntityTag tag,
                                                                       bool) const override {
        std::vector<const schema::EntityTemplate*> tagged;
        for (const auto& [name, et] : templates_)
            if (et.tags(0) == tag) tagged.push_back(&et);
        return tagged;
    }
    // An id that isn't there gives a placeholder name instead of an error.
    std::string GetEntityTemplateName(std::int32_t etid) const override {
        for (const auto& [name, et] : templates_)
            if (et.entity_template_id() == etid) return name;
        return "unknown";
    }

private:
    // Growing a deque at its end leaves references to its elements valid. A vector could move them
    // and break the references that Add has returned.
    std::deque<std::pair<std::string, schema::EntityTemplate>> templates_;  // templates keep their place
};

}
