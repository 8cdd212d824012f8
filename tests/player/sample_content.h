#pragma once

#include <map>
#include <memory>
#include <string>

#include "content/entity_template_provider.h"
#include "player/player.h"
#include "runtime/clock/stepped_clock.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game {

// A small game: two stages, a tower of each class and a second normal one, an enemy, a boss, a power-up, a
// chest. Ids that the code names are in KnownETs.
class SampleContent final : public IEntityTemplateProvider {
public:
    static constexpr std::int32_t SecondStage = 60001;  // 2 waves after the first stage's 3
    static constexpr std::int32_t PoisonTower =
        60011;  // 60010 + class; the normal one is KnownETs::FirstTowerEtid
    static constexpr std::int32_t RareTower = 60016;       // normal, too
    static constexpr std::int32_t FirstTowerCard = 60020;  // 60020 + class
    static constexpr std::int32_t RareTowerCard = 60026;
    static constexpr std::int32_t Projectile = 60030;
    static constexpr std::int32_t Enemy = 60040;
    static constexpr std::int32_t Boss = 60041;
    static constexpr std::int32_t MergeBoardSlots = 60050;
    static constexpr std::int32_t PowerUpSlots = 60051;
    static constexpr std::int32_t UtilityCard = 60052;
    static constexpr std::int32_t PowerUp = 60060;
    static constexpr std::int32_t PowerUpCard = 60061;
    static constexpr std::int32_t Chest = 60070;  // 5 cards of the rare tower
    static constexpr std::int32_t ChestLoot = 60071;
    static constexpr std::int32_t Subscription = 60080;
    static constexpr std::int32_t SubscriberGrants = 60081;

    SampleContent();

    // Adds a template, or replaces its components; the text is protobuf's text format of
    // schema::ComponentSet.
    schema::EntityTemplate& Add(std::int32_t etid, std::string name, const std::string& components,
                                std::initializer_list<schema::EntityTag> tags = {});
    schema::ComponentSet& Components(std::int32_t etid) { return *templates_.at(etid).mutable_components(); }

    const schema::EntityTemplate* GetEntityTemplateById(std::int32_t etid) const override;
    const schema::EntityTemplate* GetEntityTemplateByNameThisIsExpensive(
        std::string_view name) const override;
    bool EntityTemplateExists(std::string_view name) const override;
    std::vector<const schema::EntityTemplate*> GetEntityTemplatesByTag(schema::EntityTag tag,
                                                                       bool includeAbstract) const override;
    std::string GetEntityTemplateName(std::int32_t etid) const override;

private:
    std::map<std::int32_t, schema::EntityTemplate> templates_;
    std::map<std::int32_t, std::string> names_;
};

// A new player of the sample game, with a clock that the test moves and the same dice in every run.
struct SampleGame {
    explicit SampleGame(std::int64_t playerId = 7);

    SteppedClock clock;
    std::shared_ptr<SampleContent> content = std::make_shared<SampleContent>();
    std::shared_ptr<Player> player;

    DateTime Now() const { return clock.UtcNow(); }
    // As the next start of the game finds it.
    void Reload();
};

}
