#pragma once

#include <QCoroTask>
#include <cstdint>
#include <map>
#include <memory>

namespace Zedoza::Game {

class IEntityTemplateProvider;
class ISimulationManager;
class Player;

// The two players of a duel against the bot. They live only as long as the program.
class MultiplayerManager {
public:
    static constexpr std::int64_t PlayerId = 1;
    static constexpr std::int64_t BotId = 2;

    explicit MultiplayerManager(std::shared_ptr<const IEntityTemplateProvider> templates)
        : templates_(std::move(templates)) {}
    QCoro::Task<> Init();

    // Both are null for an id that takes no part.
    std::shared_ptr<Player> GetPlayer(std::int64_t playerId) const;
    std::shared_ptr<ISimulationManager> GetSimulation(std::int64_t playerId) const;

private:
    struct Participant {
        std::shared_ptr<ISimulationManager> simulation;
        std::shared_ptr<Player> player;
    };
    Participant Find(std::int64_t playerId) const;

    std::shared_ptr<const IEntityTemplateProvider> templates_;
    std::map<std::int64_t, Participant> participants_;
};

}
