#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "commands/pipeline/player_command.h"
#include "runtime/tasks/tasks.h"

namespace Zedoza::Game {

struct CommandType;

// Runs one player's commands in the order in which they were made. Commands made while others run, by those
// who listen to them, form a further batch right after it.
class CommandQueue : public std::enable_shared_from_this<CommandQueue> {
public:
    // Called after each batch, and with force after an urgent command.
    using Save = std::function<void(bool isForced)>;
    explicit CommandQueue(Save save) : save_(std::move(save)) {}

    void SetPlayer(std::shared_ptr<Player> player) { player_ = std::move(player); }
    QCoro::Task<PlayerCommandResult> Enqueue(PlayerCommand command);

    // After a failed command nothing runs any more, and nothing may be saved: the player is half changed.
    bool HasPanicked() const { return hasPanicked_; }

private:
    struct Entry {
        const CommandType& type;
        PlayerCommand command;
        CompletionSource<PlayerCommandResult> promise;
        PlayerCommandResult result;  // once it ran
    };

    void Process();
    static QCoro::Task<> ProcessNextFrame(std::weak_ptr<CommandQueue> queue);
    void RunBatch(std::vector<Entry> batch);
    PlayerCommandResult Run(const CommandType& type, const schema::PlayerCommand& command) const;
    void DeliverEvents(const schema::PlayerCommandResult& result) const;
    void Fail(const CommandType& type, const std::string& message);

    Save save_;
    std::shared_ptr<Player> player_;
    std::vector<Entry> waiting_;
    std::int64_t nextSequenceId_ = 0;
    bool isProcessing_ = false;
    bool hasPanicked_ = false;
};

}
