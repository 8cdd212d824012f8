#include "commands/pipeline/receipts.h"

#include <algorithm>

#include "commands/pipeline/command_result.h"
#include "commands/pipeline/command_table.h"
#include "player/model_events.h"
#include "player/player.h"
#include "player/record_values.h"
#include "runtime/clock/game_time.h"
#include "runtime/logging/logger.h"
#include "schema/commands/player_command.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.Receipts");

// A payment can be undone while another device plays on from an earlier save, which is a matter of hours. At
// the quickest, with twenty helps a day, this many reach back two days.
constexpr int KeptOfEachKind = 50;

static schema::PlayerCommand PaymentOf(const schema::Receipt& receipt) {
    schema::PlayerCommand payment;
    if (!payment.ParseFromString(receipt.payment())) payment.Clear();
    return payment;
}

// A save remembers only the latest help that it was paid for, so older help may be known to it all the same.
// Nor does a service list that any more.
static bool IsForgotten(const schema::Receipt& receipt, const schema::PlayerCommand& payment) {
    const bool isHelp = payment.has_record_request_clicked() || payment.has_record_request_claimed();
    return isHelp && GameTime::Now() - ToDateTime(receipt.paid_on()) > std::chrono::days(14);
}

void Receipts::Add(const google::protobuf::Message& payment, const CommandContext& context) {
    const PlayerCommand command(payment);
    auto& receipts = *context.player.Record().mutable_receipts();
    schema::Receipt& receipt = *receipts.Add();
    *receipt.mutable_paid_on() = ToTimestamp(context.commandTime);
    receipt.set_payment(command.Envelope().SerializeAsString());

    const auto isOfThisKind = [kind = command.Envelope().PlayerCommandInternal_case()](const auto& other) {
        return PaymentOf(other).PlayerCommandInternal_case() == kind;
    };
    if (std::ranges::count_if(receipts, isOfThisKind) > KeptOfEachKind)
        receipts.erase(std::ranges::find_if(receipts, isOfThisKind));
}

std::vector<schema::ModelEvent> Receipts::CarryOver(const schema::Player& passedOver, Player& kept) {
    kept.CommandTime = GameTime::Now();
    for (const schema::Receipt& receipt : passedOver.receipts()) {
        const schema::PlayerCommand payment = PaymentOf(receipt);
        if (payment.PlayerCommandInternal_case() == 0) continue;
        const CommandType& type = GetCommandType(payment);
        if (!type.isPaid || type.isPaid(payment, kept) || IsForgotten(receipt, payment)) continue;

        const PlayerCommandResult result = type.execute(payment, {kept, kept.CommandTime});
        if (Succeeded(result)) log.Info("Carried over from another save: ", type.name);
        else log.Error("Failed to carry over from another save: ", type.name);
    }
    // The services count each token once, whoever sends it.
    kept.Record().mutable_due_points()->insert(passedOver.due_points().begin(),
                                               passedOver.due_points().end());
    return kept.Events().TakeRaised();
}

}
