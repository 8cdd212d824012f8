/*
 * Stamps a player's commands, runs them in batches and answers their senders. Enqueue adds to
 * waiting_ and calls Process, which hands what waits to RunBatch. A batch that goes well first
 * changes the player, is then handed to save_, and after that reaches the listeners and the
 * promises. The first failure sets hasPanicked_, which stops the rest of the batch and turns later
 * commands away. SetPlayer has to come before the first Enqueue.
 */
#include "commands/pipeline/command_queue.h"

#include "commands/pipeline/command_table.h"
#include "common/guid.h"
#include "player/model_events.h"
#include "player/player.h"
#include "player/record_values.h"
#include "runtime/application.h"
#include "runtime/clock/game_time.h"
#include "runtime/clock/time_manager.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/view_event_bus.h"
#include "schema/commands/player_command.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.LocalSimulationManager");

// Counting starts at 0, so up to 11 batches run in one go: the first and 10 that follow from it.
constexpr int MaxChainedBatches = 10;

static void RaiseCommandEnqueued(const std::string& name) {
    schema::ViewEvent event;
    event.mutable_command_enqueued()->set_command_name(name);
    ViewEventBus::Raise(event);
}

QCoro::Task<PlayerCommandResult> CommandQueue::Enqueue(PlayerCommand command) {
    if (hasPanicked_ || !player_) co_return Error("The player takes no commands");
    // Throws for a command without a type before a sequence number is used up.
    const CommandType& type = GetCommandType(command.Envelope());

    if (ServiceLocator::Time) ServiceLocator::Time->Update();  // the last frame may be long ago
    schema::PlayerCommandHeader& header = *command.Envelope().mutable_header();
    header.set_sequence_id(nextSequenceId_++);
    header.set_command_id(NewGuid());
    header.set_session_id(GameState::SessionId);
    *header.mutable_created_on() = ToTimestamp(GameTime::Now());

    const CompletionSource<PlayerCommandResult> promise;
    waiting_.push_back({type, command, promise, {}});
    // Mostly the promise is kept by the time this returns. When a listener enqueues during a
    // batch, Process returns at once and the await below waits for a later batch.
    Process();
    RaiseCommandEnqueued(type.name);
    co_return co_await promise.Task();
}

void CommandQueue::Process() {
    if (isProcessing_) return;
    isProcessing_ = true;
    // Emptying waiting_ first lets listeners add to it while the batch is being iterated.
    for (int chained = 0; !waiting_.empty() && chained <= MaxChainedBatches; ++chained)
        RunBatch(std::exchange(waiting_, {}));
    isProcessing_ = false;

    if (waiting_.empty()) return;
    log.Error("Commands keep calling for further commands; the rest waits for the next frame");
    TaskExtensions::WrapErrors(ProcessNextFrame(weak_from_this()));
}

QCoro::Task<> CommandQueue::ProcessNextFrame(std::weak_ptr<CommandQueue> queue) {
    co_await NextFrame();
    // The weak pointer lets the queue be destroyed before the frame comes.
    if (const auto self = queue.lock()) self->Process();
}

void CommandQueue::RunBatch(std::vector<Entry> batch) {
    player_->CommandTime = GameTime::Now();
    for (Entry& entry : batch) {
        if (hasPanicked_) break;
        entry.result = Run(entry.type, entry.command.Envelope());
        if (!entry.result->successful()) Fail(entry.type, entry.result->error_message());
    }
    if (!hasPanicked_) {
        save_(false);
        for (const Entry& entry : batch) DeliverEvents(*entry.result);
    }
    // If the second of three commands fails, the first still gets its own result, the second its
    // error, and the third, which never ran, the text below.
    for (const Entry& entry : batch)
        entry.promise.SetResult(entry.result ? entry.result : Error("An earlier command failed"));
}

PlayerCommandResult CommandQueue::Run(const CommandType& type, const schema::PlayerCommand& command) const {
    PlayerCommandResult result;
    try {
        // The time is that of the stamp in Enqueue, so a command that had to wait still runs as of
        // its creation.
        result = type.execute(command, {*player_, ToDateTime(command.header().created_on())});
    } catch (const std::exception& error) {
        // A throwing executor thus counts as a failed command and ends in Fail, too.
        result = Error(error.what());
    }

    result->set_for_command(command.header().command_id());
    if (!result->successful()) return result;
    CommandProcessedModelEvent::Raise(*player_);
    for (schema::ModelEvent& event : player_->Events().TakeRaised()) {
        event.set_raised_by_command(command.header().command_id());
        *result->add_model_events() = std::move(event);
    }
    // This save comes in the middle of the batch and includes the commands that ran before this
    // one.
    if (type.isUrgent) {
        log.Info(type.name, " was urgent, so we are forcing an immediate save");
        save_(true);
    }
    return result;
}

void CommandQueue::DeliverEvents(const schema::PlayerCommandResult& result) const {
    for (const schema::ModelEvent& event : result.model_events()) {
        // Caught for each event, so that the following ones are still delivered.
        try {
            player_->Events().Deliver(event);
        } catch (const std::exception& error) {
            log.Error("A listener failed: ", error.what());  // the player's change stands without it
        }
    }
}

void CommandQueue::Fail(const CommandType& type, const std::string& message) {
    hasPanicked_ = true;
    Stats::Count(StatsAction::command_failed, StatsProp::command_type, type.messageName,
                 StatsProp::command_name, type.name, StatsProp::message, message);
    log.Error(type.messageName, " command failed - ", message);
    Application::Panic("Command Failed", message);
}

}
