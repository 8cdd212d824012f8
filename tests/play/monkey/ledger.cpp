/*
 * Checks that what the player has bought and earned survives restarts, kills and changes of
 * device. Note follows the enqueued commands and writes a page when the wallet or the towers have
 * changed; Open compares those pages with what a newly loaded player holds; CheckPayments holds
 * the receipts and the known payments against that player. What they find gathers in complaints_
 * until Count throws it. Count has to be called again and again, as it also notices a new player
 * and a new event bus.
 */
#include "play/monkey/ledger.h"

#include <algorithm>
#include <ranges>
#include <set>
#include <stdexcept>

#include "commands/pipeline/command_table.h"
#include "common/texts/text.h"
#include "player/player.h"
#include "runtime/device/real_time.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/view_event_bus.h"
#include "schema/commands/player_command.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

// A save is due every ten seconds and made with the next frame.
constexpr double LongestUnsaved = 11;  // seconds

static schema::PlayerCommand ParsePayment(const std::string& bytes) {
    schema::PlayerCommand payment;
    payment.ParseFromString(bytes);
    return payment;
}

// Without the goods, which may be drawn anew.
static std::string IdentityOf(schema::PlayerCommand payment) {
    payment.clear_header();
    const google::protobuf::FieldDescriptor& field = *payment.GetReflection()->GetOneofFieldDescriptor(
        payment, payment.GetDescriptor()->FindOneofByName("PlayerCommandInternal"));
    google::protobuf::Message& message = *payment.GetReflection()->MutableMessage(&payment, &field);
    // Looked up by name, since a payment's message may lack either field.
    for (const char* goods : {"grants", "override_grants"})
        if (const auto* grants = message.GetDescriptor()->FindFieldByName(goods))
            message.GetReflection()->ClearField(&message, grants);
    return payment.ShortDebugString();
}

static std::string Compare(const std::map<std::int32_t, std::int32_t>& before,
                           const std::map<std::int32_t, std::int32_t>& now) {
    // Only for the message. It goes through what was there before, so a thing gone reads as "50 ->
    // 0" and a thing newly gained isn't listed.
    std::string differences;
    for (const auto& [etid, amount] : before) {
        const auto left = now.find(etid);
        if (left != now.end() && left->second == amount) continue;
        differences += Text(" ", GameState::Player->GetEntityTemplateName(etid), " ", amount, " -> ",
                            left == now.end() ? 0 : left->second, ";");
    }
    return differences;
}

void Ledger::ListenToCommands() {
    const std::shared_ptr<ViewEventBus> bus = ServiceLocator::ViewEvents;
    // Subscribes again only when the services have a new bus. The handler holds this, so the
    // ledger has to stay where it is while it listens.
    if (!bus || bus == bus_.lock()) return;
    bus_ = bus;
    listening_ = bus->Subscribe(schema::ViewEvent::kCommandEnqueued, [this](const schema::ViewEvent& event) {
        Note(event.command_enqueued().command_name());
    });
}

void Ledger::Count() {
    ListenToCommands();
    if (GameState::Player && player_.lock() != GameState::Player) Open();
    // Note runs inside the game's own event, so it only collects; the throw comes here, to the
    // ledger's caller, and the exchange lets a complaint out once.
    if (!complaints_.empty()) throw std::runtime_error(std::exchange(complaints_, {}));
}

void Ledger::ChangeDevice(bool isInTheCloud) {
    device_ = 1 - device_;
    const bool isOtherInTheCloud = std::exchange(isInTheCloud_, isInTheCloud);
    // There are two devices, 0 and 1. Only when isInTheCloud is set are the payments known on the
    // other one expected here too.
    if (isInTheCloud) paid_[device_].insert(paid_[1 - device_].begin(), paid_[1 - device_].end());
    if (!isInTheCloud || !isOtherInTheCloud) pages_.clear();  // either save may win
}

std::vector<std::string> Ledger::ListPayments() const {
    std::vector<std::string> payments;
    std::ranges::copy(std::views::values(paid_[device_]), std::back_inserter(payments));
    return payments;
}

void Ledger::NoteOnOtherDevice(const std::vector<std::string>& payments) {
    for (const std::string& payment : payments)
        paid_[1 - device_].emplace(IdentityOf(ParsePayment(payment)), payment);
}

// What the start itself gave, such as the club's gift, may not be saved yet, and no page was written before
// it.
void Ledger::ExpectRollback() {
    isKilled_ = true;
    // With the start at 100 seconds, a kill at 108 excuses either save and one at 112 doesn't. The
    // |= keeps an earlier excuse until the next Open.
    isEitherSave_ |= RealTime() < openedAt_ + LongestUnsaved;
}

Ledger::Page Ledger::Write(const schema::Player& record) {
    return {.time = RealTime(),
            .wallet = {record.wallet().begin(), record.wallet().end()},
            .towers = ListTowers(record)};
}

void Ledger::Note(const std::string& command) {
    ++commands_;
    if (!GameState::Player) return;
    if (player_.lock() != GameState::Player) return Open();
    Page now = Write(GameState::Player->Record());
    // A page holds until the next one's time. So the front page goes only when its successor is
    // older than 11 seconds: at 20, with pages of 0, 5 and 20, that of 0 goes and that of 5 stays,
    // since it still held at 9.
    if (pages_.empty() || now.wallet != pages_.back().wallet || now.towers != pages_.back().towers)
        pages_.push_back(std::move(now));
    while (pages_.size() > 1 && pages_[1].time < RealTime() - LongestUnsaved) pages_.pop_front();

    const auto type = std::ranges::find(AllCommands(), command, &CommandType::name);
    if (type != AllCommands().end() && type->isPaid) CheckPayments();
}

void Ledger::Open() {
    const schema::Player& record = GameState::Player->Record();
    player_ = GameState::Player;
    openedAt_ = RealTime();
    const Page now = Write(record);
    auto before = std::exchange(pages_, {now});
    for (Page& page : before) ForgetWhatContentLacks(page.towers);
    // Each flag is good for one start, so all three are cleared even if nothing is compared.
    const bool wasKilled = std::exchange(isKilled_, false);
    const bool isEitherSave = std::exchange(isEitherSave_, false);
    const bool isUpdated = std::exchange(isUpdated_, false);
    if (std::exchange(playerId_, record.id()) != record.id()) {
        for (Payments& payments : paid_) payments.clear();
    } else if (!before.empty() && !isEitherSave) {
        const auto isHeld = [&](const auto& amount) {
            const auto held = now.wallet.find(amount.first);
            return held != now.wallet.end() && held->second >= amount.second;
        };
        const auto isBack = [&](const Page& page) {
            return now.towers == page.towers &&
                   (isUpdated ? std::ranges::all_of(page.wallet, isHeld) : now.wallet == page.wallet);
        };
        // After a kill any of the kept pages may be the saved one; otherwise only the last will
        // do.
        if (wasKilled ? std::ranges::none_of(before, isBack) : !isBack(before.back()))
            Complain(Text("The start hasn't brought back what the player had:",
                          Compare(before.back().wallet, now.wallet), " ", before.back().towers.size(),
                          " towers -> ", now.towers.size()));
    }
    CheckPayments();
}

void Ledger::CheckPayments() {
    std::set<std::string> once;
    for (const schema::Receipt& receipt : GameState::Player->Record().receipts()) {
        const schema::PlayerCommand payment = ParsePayment(receipt.payment());
        if (!GetCommandType(payment).isPaid(payment, *GameState::Player)) continue;  // it has no id
        const std::string identity = IdentityOf(payment);
        if (!once.insert(identity).second) Complain(Text("The player was paid twice: ", identity));
        hasNewPayment_ |= paid_[device_].emplace(identity, receipt.payment()).second;
    }
    const auto isLost = [](const auto& known) {
        const schema::PlayerCommand payment = ParsePayment(known.second);
        return !GetCommandType(payment).isPaid(payment, *GameState::Player);
    };
    const auto lost = std::ranges::find_if(paid_[device_], isLost);
    if (lost == paid_[device_].end()) return;
    // Copied before the erase, which would take the key with it. The erase makes a loss known
    // once, and further lost payments wait for the next check.
    const std::string identity = lost->first;
    paid_[device_].erase(lost);
    Complain(Text("A payment is lost: ", identity));
}

}
