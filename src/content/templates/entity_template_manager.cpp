/*
 * Loads the game data archive and answers lookups of its templates by id, name and tag. Init
 * stores the folder and InitLazily fetches the archive through ManifestManager, with one forced
 * retry if it can't be opened. Open reads all templates and the index into memory. Lookups by name
 * or tag get ids from index_ and then messages from loadedEntityTemplates_, so they need a
 * successful Open first; until then they log an error and find nothing.
 */
#include "content/templates/entity_template_manager.h"

#include <stdexcept>

#include "content/archive/brick_file.h"
#include "content/archive/manifest_manager.h"
#include "content/templates/entity_template.h"
#include "content/templates/entity_template_index.h"
#include "runtime/configuration/environment.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game {

namespace {

const Logger log("Zedoza.Game.EntityTemplateManager");

constexpr auto GameDataZipName = "GameData.zip";  // an archive of our own format, whatever its name says
constexpr auto GameDataVersionFileName = "GameDataVersion.txt";
constexpr auto GameDataManifestPath = "Data/GameData.bin";

// Reads Environment::Current, which must therefore be set before a load.
std::string GenerateUrlPathFromVersion(const ApplicationVersion& version) {
    const Environment& environment = *Environment::Current;
    return Text(environment.AssetPath(), "GameData-", version.ToVersionString(), '-', Environment::Platform(),
                ".bin");
}

schema::EntityTemplate ReadTemplate(const Brickpack::BrickEntry& entry) {
    schema::EntityTemplate et;
    // A message that is cut off between two fields can still parse, so the length is compared as
    // well. The id test catches an entry that holds another template's message.
    const bool isWhole = std::ssize(entry.contents) == entry.contentLength;
    if (!isWhole || !et.ParseFromString(entry.contents) || et.entity_template_id() != entry.id)
        throw std::runtime_error(Text("Entity template ", entry.id, " is damaged"));
    return et;
}

}

EntityTemplateManager::EntityTemplateManager() = default;
// Defaulted here, where EntityTemplateIndex is a complete type, as deleting the index requires.
EntityTemplateManager::~EntityTemplateManager() = default;

QCoro::Task<bool> EntityTemplateManager::Init(std::filesystem::path persistentDataFolder) {
    // Stored first, because InitLazily builds its paths from binPath_.
    binPath_ = std::move(persistentDataFolder);
    return InitLazily(false);
}

QCoro::Task<bool> EntityTemplateManager::InitLazily(bool force) {
    log.Info("Initializing ET repo with lazy ETs at path ", binPath_.string());
    const auto file = co_await ManifestManager::LoadFileDefinedInManifest(
        GameDataManifestPath, binPath_ / GameDataVersionFileName, binPath_ / GameDataZipName,
        GenerateUrlPathFromVersion, force);
    // Both versions are stored before success is tested, so they are updated after a failed load,
    // too.
    loadedVersion_ = file.loadedVersion;
    requiredVersion_ = file.requiredVersion;
    if (!file.succeeded) {
        log.Error("Failed to load game data zip file");
        if (ServiceLocator::Manifest) ServiceLocator::Manifest->Forget();
        co_return false;
    }

    // Init can end in three ways: true once the archive is open, false if a load failed, or an
    // exception if the archive still can't be opened after the forced load.
    try {
        Open();
        co_return true;
    } catch (const std::exception& error) {
        // With force this is already the second try. Throwing here keeps the recursion from going
        // on.
        if (force) {
            ServiceLocator::Manifest->Forget();
            throw;
        }
        // The retry stands after the handler because C++ allows no co_await inside a catch block.
        log.Error("Caught exception opening content, will fetch it again ", error.what());
    }
    // Its version file still matches, so without force a damaged archive would fail every later start, too.
    co_return co_await InitLazily(true);
}

void EntityTemplateManager::Open() {
    const auto path = binPath_ / GameDataZipName;
    log.Info("Begin parse brick from ", path.string());
    Brickpack::BrickFile archive(path);
    // Every template is read now, while a new download can still mend a damaged one.
    decltype(loadedEntityTemplates_) templates;
    // Reads into a local map, so that a damaged template, which makes ReadTemplate throw, leaves
    // the members as they were.
    for (const Brickpack::BrickEntryMeta& meta : archive.Entries())
        templates[meta.id] = ReadTemplate(archive.GetFromMeta(meta));
    log.Info("Finished brick parse, begin index parse");
    // Built before the merge: if the index can't be read, this throws while the old index and
    // templates are both still in place.
    index_ = std::make_unique<EntityTemplateIndex>(archive.GlobalMeta());
    // Ids that are already loaded are skipped by merge. If 7 is loaded and the archive holds 7 and
    // 8, only 8 is added and 7 keeps its earlier message.
    loadedEntityTemplates_.merge(templates);  // those that were handed out stay where they are
    log.Info("Finished index parse - found ", index_->EntityTemplateCount(), " entity templates");
}

const schema::EntityTemplate* EntityTemplateManager::GetEntityTemplateById(std::int32_t etid) const {
    const auto loaded = loadedEntityTemplates_.find(etid);
    if (loaded != loadedEntityTemplates_.end()) return &loaded->second;
    log.Error("Failed to find entity template by id ", etid);
    return nullptr;
}

const schema::EntityTemplate* EntityTemplateManager::GetEntityTemplateByNameThisIsExpensive(
    std::string_view name) const {
    if (!index_) {
        log.Error(
            "Called GetEntityTemplateByNameThisIsExpensive when index was unset (maybe during a restart)");
        return nullptr;
    }
    const auto etid = index_->GetEntityTemplateId(name);
    // An unknown name comes back as -1 and gives null here, without the error line that a lookup
    // of that id would write.
    return etid > 0 ? GetEntityTemplateById(etid) : nullptr;
}

bool EntityTemplateManager::EntityTemplateExists(std::string_view name) const {
    if (index_) return index_->GetEntityTemplateId(name) > 0;
    log.Error("Called EntityTemplateExists when index was unset (maybe during a restart)");
    return false;
}

std::vector<const schema::EntityTemplate*> EntityTemplateManager::GetEntityTemplatesByTag(
    schema::EntityTag tag, bool includeAbstract) const {
    if (!index_) {
        log.Error("No index was set in entity template manager");
        return {};
    }
    std::vector<const schema::EntityTemplate*> templates;
    for (const std::int32_t etid : index_->GetEntityTemplateIds(tag)) {
        const auto* et = GetEntityTemplateById(etid);
        // An id that the index lists but no loaded template has is logged by the lookup and left
        // out, so the result can be shorter than the index's list. The order stays the same.
        if (et && (includeAbstract || !EntityTemplate::Abstract(*et))) templates.push_back(et);
    }
    return templates;
}

std::string EntityTemplateManager::GetEntityTemplateName(std::int32_t etid) const {
    if (!index_) {
        log.Error("Called GetEntityTemplateName when index was unset (maybe during a restart)");
        return "INDEX_UNSET";
    }
    // Both failures are returned as ordinary text, which suits log lines; a caller that must know
    // whether a template exists should use EntityTemplateExists.
    const std::string* name = index_->GetEntityTemplateName(etid);
    return name ? *name : "unknown";
}

std::string EntityTemplateManager::GetEntityTemplateName(const schema::EntityTemplate* et) const {
    // The name is looked up by id in the index, so even a valid template gives "INDEX_UNSET"
    // before Open has succeeded.
    if (et) return GetEntityTemplateName(et->entity_template_id());
    log.Error("Called GetEntityTemplateName with null et, returning NULL_ET, ",
              index_ ? "index was set" : "index was null");
    return "NULL_ET";
}

std::string EntityTemplateManager::DataVersionString() const {
    // "Local" stands for having no loaded version, as before the first load.
    return loadedVersion_ ? loadedVersion_->ToVersionString() : "Local";
}

}
