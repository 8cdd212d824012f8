/*
 * Scans a text once from left to right and swaps each quoted word that begins with e_ for a
 * number. The first overload scans and asks a callback for ids; the second supplies a callback
 * that searches the content.
 */
#include "content/templates/entity_template_names.h"

#include "content/entity_template_provider.h"
#include "runtime/logging/logger.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.EntityTemplateNames");

std::string ReplaceEntityTemplateNames(
    std::string_view text, const std::function<std::optional<std::int32_t>(const std::string&)>& findId) {
    constexpr std::string_view beginning = "\"e_";
    std::string replaced;
    for (;;) {
        const auto start = text.find(beginning);
        const auto end = start == text.npos ? text.npos : text.find('"', start + beginning.size());
        // An opening quote without a closing one ends the scan, and the rest is kept as it is.
        if (end == text.npos) return replaced.append(text);

        replaced += text.substr(0, start);
        const std::string name(text.substr(start + 1, end - start - 1));
        // The quotes go too: with id 49774, {"item":"e_coins"} becomes {"item":49774}.
        if (const auto id = findId(name)) replaced += std::to_string(*id);
        else replaced += text.substr(start, end - start + 1);
        // Moves past the closing quote even when no id was found; otherwise the same name would be
        // found forever.
        text.remove_prefix(end + 1);
    }
}

std::string ReplaceEntityTemplateNames(std::string_view text, const IEntityTemplateProvider& content) {
    return ReplaceEntityTemplateNames(text, [&](const std::string& name) -> std::optional<std::int32_t> {
        if (const auto* et = content.GetEntityTemplateByNameThisIsExpensive(name))
            return et->entity_template_id();
        log.Error("failed to lookup etid for ", name, " - not replacing");
        return {};
    });
}

}
