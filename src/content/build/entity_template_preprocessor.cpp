/*
 * Replaces the names in raw templates by numeric ids and hands on parsed data in the same order.
 * The names are gathered first, because the id source is asked for all of them at once. With the
 * numbers known, each template's source text is rewritten, parsed again and freed of shorthand.
 * Problems are thrown, so one bad template stops the whole set.
 */
#include "content/build/entity_template_preprocessor.h"

#include <set>
#include <stdexcept>

#include "common/files/game_file.h"
#include "common/texts/parse.h"
#include "content/build/shorthand.h"
#include "content/templates/entity_template_names.h"
#include "runtime/configuration/dictionary_extensions.h"
#include "runtime/game_constants.h"
#include "runtime/logging/logger.h"
#include "runtime/network/http_request_manager.h"

namespace Zedoza::Game::EntityTemplatePreprocessor {

static const Logger log("Zedoza.Game.EntityTemplatePreprocessor");

namespace {

// The attribute lets a function end on a failure without a return value, as the catch in Parse
// does.
[[noreturn]] void Fail(const auto&... reason) { throw std::runtime_error(Text(reason...)); }

// Every name in the text must belong to a template of the set.
std::string ReplaceNames(const RawEntityTemplate& raw, const std::string& ownName,
                         const std::set<std::string>& names, const ContentIds& contentIds,
                         const std::string& idSource) {
    // A number alone is not enough. If the id source lists Sword as 12 but no template here is
    // called Sword, the first check passes and the second one fails, so no reference to an absent
    // template gets into the text.
    return ReplaceEntityTemplateNames(raw.sourceText, [&](const std::string& name) {
        const auto id = contentIds.find(name);
        if (id == contentIds.end())
            Fail("failed to map ", name, " in ", ownName, " ", raw.fileName, ": it has no number in ",
                 idSource);
        if (!names.contains(name))
            Fail("failed to map ", name, " in ", ownName, " this entity template seems to no longer exist ",
                 raw.fileName);
        return std::optional(id->second);
    });
}

Json Parse(const std::string& mappedText, const std::string& fileName) {
    try {
        return Json::parse(mappedText);
    } catch (const Json::exception& error) {
        Fail("Caught error parsing json ", fileName, " ", error.what());
    }
}

// The result runs parallel to raws: names[i] belongs to raws[i], and the caller relies on that.
std::vector<std::string> GatherNames(const std::vector<RawEntityTemplate>& raws) {
    std::vector<std::string> names;
    std::set<std::string> unique;
    for (const RawEntityTemplate& raw : raws) {
        if (!raw.data.contains("entityTemplateId"))
            Fail("Raw entity template didn't have an entity template id ", raw.fileName);
        const std::string name = DictionaryExtensions::SafeGetString(raw.data, "entityTemplateId");
        if (name.empty()) Fail("Raw entity template didn't have a valid string ", raw.fileName);
        if (!unique.insert(name).second) Fail("Duplicate entity template name ", raw.fileName);
        names.push_back(name);
    }
    return names;
}

// The service corrects itself by a later line; in a file it is a merge gone wrong.
ContentIds ParseContentIds(std::string_view lines, const std::string& fileName = {}) {
    ContentIds ids;
    while (!lines.empty()) {
        const std::string_view line = lines.substr(0, lines.find('\n'));
        // The extra one is for the line break, and min covers a last line without one. For
        // "A\t1\nB\t2" the first pass drops 4 of 7 characters; the second has 3 left and drops 3,
        // not 4, which would run past the end.
        lines.remove_prefix(std::min(line.size() + 1, lines.size()));
        if (Trim(line).empty()) continue;

        const auto tab = line.find('\t');
        // For "Sword\t12" the tab is at 5 and the number is read from 6 on. A line without a tab
        // counts as invalid, just like one whose number can't be parsed.
        const auto id = tab == line.npos ? std::nullopt : ParseInteger<std::int32_t>(line.substr(tab + 1));
        if (!id)
            Fail("Got invalid record set back ", Trim(line),
                 fileName.empty() ? "" : "\nA name, a tab and a number make a line of " + fileName);
        // The name is taken as it stands, without trimming, so a space before the tab becomes part
        // of it. A repeated name overwrites the earlier id, and fails only when a file name was
        // given.
        if (!ids.insert_or_assign(std::string(line.substr(0, tab)), *id).second && !fileName.empty())
            Fail(fileName, " has two lines for ", line.substr(0, tab));
    }
    return ids;
}

}

QCoro::Task<ContentIds> MapContentIds(std::string idSource, std::vector<std::string> names) {
    log.Info("Mapping ", names.size(), " IDs");
    // Anything without "://" is taken as a file path. The names are not used then, so a file may
    // hold more of them than the set needs; a missing one is noticed later, at the lookup.
    if (idSource.find("://") == idSource.npos)
        co_return ParseContentIds(GameFile::ReadAllText(idSource), idSource);

    std::string body;
    for (const std::string& name : names) body += name + "\n";
    HttpRequestManager requests;
    const HttpResponse response =
        co_await requests.Post(idSource, body,
                               {.queryParams = {{"Action", "MapContentIds"},
                                                {"ProductId", std::to_string(GameConstants::ProductId)}},
                                .cacheBust = true,
                                .retry = true});
    if (!response.success) Fail("Failed to remap content ids - ", response.bytes, response.error);
    co_return ParseContentIds(response.bytes);
}

QCoro::Task<std::vector<ProcessedEntityTemplate>> PreprocessEntityTemplates(
    std::vector<RawEntityTemplate> raws, std::string idSource) {
    const std::vector<std::string> names = GatherNames(raws);
    // The source is copied, not moved, because the error messages below still name it.
    const ContentIds contentIds = co_await MapContentIds(idSource, names);
    log.Info("Got ", contentIds.size(), " mappings back");

    const std::set<std::string> unique(names.begin(), names.end());
    std::set<std::int32_t> ids;
    std::vector<ProcessedEntityTemplate> processed;
    for (std::size_t i = 0; i < raws.size(); ++i) {
        const RawEntityTemplate& raw = raws[i];
        const auto id = contentIds.find(names[i]);
        if (id == contentIds.end())
            Fail("failed to map ", names[i], " ", raw.fileName, ": it has no number in ", idSource);
        // Two names can share a number without being noticed while the lines are parsed: "A\t7"
        // and "B\t7" are different keys. The second of them stops here, since ids must be unique
        // within the set.
        if (!ids.insert(id->second).second)
            Fail("Encountered duplicate id ", id->second, " on et named ", names[i], " ", raw.fileName);

        // The names are replaced in the source text, not in raw.data, so the JSON has to be parsed
        // a second time.
        std::string mappedText = ReplaceNames(raw, names[i], unique, contentIds, idSource);
        Json data = Parse(mappedText, raw.fileName);
        // This comes after the parse and works on data alone; mappedText keeps the text as it was
        // before the shorthand was written out.
        WriteOutShorthand(data, raw.fileName);
        processed.push_back({.entityTemplateId = id->second,
                             .entityTemplateName = names[i],
                             .data = std::move(data),
                             .fileName = raw.fileName,
                             .fileCheckSum = raw.fileCheckSum,
                             .mappedText = std::move(mappedText)});
    }
    co_return processed;
}

}
