#pragma once

#include <QCoroTask>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>

#include "content/entity_template_provider.h"
#include "runtime/configuration/application_version.h"

namespace Zedoza::Game {

class EntityTemplateIndex;

// The content of the running game.
class EntityTemplateManager final : public IEntityTemplateProvider {
public:
    EntityTemplateManager();
    ~EntityTemplateManager() override;

    // Brings the content archive in the player's data folder up to date and opens it.
    QCoro::Task<bool> Init(std::filesystem::path persistentDataFolder);
    // With force, the archive is fetched even when it seems to be up to date.
    QCoro::Task<bool> InitLazily(bool force);

    const schema::EntityTemplate* GetEntityTemplateById(std::int32_t etid) const override;
    const schema::EntityTemplate* GetEntityTemplateByNameThisIsExpensive(
        std::string_view name) const override;
    bool EntityTemplateExists(std::string_view name) const override;
    std::vector<const schema::EntityTemplate*> GetEntityTemplatesByTag(schema::EntityTag tag,
                                                                       bool includeAbstract) const override;
    std::string GetEntityTemplateName(std::int32_t etid) const override;
    std::string GetEntityTemplateName(const schema::EntityTemplate* et) const;

    // Waits for developers' tools.
    const std::optional<ApplicationVersion>& LoadedVersion() const { return loadedVersion_; }
    const std::optional<ApplicationVersion>& RequiredVersion() const { return requiredVersion_; }
    std::string DataVersionString() const;  // waits for developers' tools

private:
    void Open();

    std::filesystem::path binPath_;
    std::optional<ApplicationVersion> loadedVersion_;  // on the device before the last load
    std::optional<ApplicationVersion> requiredVersion_;
    std::unique_ptr<EntityTemplateIndex> index_;
    std::unordered_map<std::int32_t, schema::EntityTemplate> loadedEntityTemplates_;
};

}
