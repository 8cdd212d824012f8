/*
 * Unpacks the serialised index into hash maps in the constructor. The lookups then only read them.
 */
#include "content/templates/entity_template_index.h"

#include <stdexcept>

#include "content/member_name.h"
#include "schema/content/ordered_index.pb.h"

namespace Zedoza::Game {

EntityTemplateIndex::EntityTemplateIndex(const std::string& bytes) {
    schema::OrderedEntityTemplateIndex index;
    // Zero bytes count as a message without fields in protobuf, so an empty string has to be
    // refused separately.
    if (bytes.empty() || !index.ParseFromString(bytes))
        throw std::runtime_error("The content has no readable index");

    entityTemplateCount_ = index.entity_template_count();
    for (const auto& entry : index.entity_template_by_tag()) {
        const auto& ids = entry.value().entity_template_ids();
        idsByTag_[entry.key()].assign(ids.begin(), ids.end());
    }
    for (const auto& entry : index.entity_id_to_name()) {
        names_[entry.key()] = entry.value();
        // A repeated name overwrites the earlier entry: if ids 3 and 8 share one, both keep it in
        // names_, but idsByName_ holds whichever came last.
        idsByName_[entry.value()] = entry.key();
    }
}

std::int32_t EntityTemplateIndex::GetEntityTemplateId(std::string_view name) const {
    const auto found = idsByName_.find(std::string(name));
    return found == idsByName_.end() ? -1 : found->second;
}

const std::string* EntityTemplateIndex::GetEntityTemplateName(std::int32_t etid) const {
    const auto found = names_.find(etid);
    return found == names_.end() ? nullptr : &found->second;
}

const std::vector<std::int32_t>& EntityTemplateIndex::GetEntityTemplateIds(schema::EntityTag tag) const {
    // Static, since a reference to it is returned and must outlive the call.
    static const std::vector<std::int32_t> none;
    // The index spells tags with single capitals, as MemberName does. The schema's spelling would
    // miss a tag with adjacent capitals.
    const auto found = idsByTag_.find(MemberName(tag));
    return found == idsByTag_.end() ? none : found->second;
}

}
