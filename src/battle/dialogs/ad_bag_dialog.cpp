/*
 * Offers the content of an ad bag for watching a video. Show finds the bag in the battle's state
 * and copies what it needs; OnSelect closes the dialog and starts Claim, which outlasts it and
 * works on its own copies.
 */
#include "battle/dialogs/ad_bag_dialog.h"

#include <algorithm>
#include <array>

#include "commands/battle/ad_bag_command.h"
#include "common/numbers/integer.h"
#include "presentation/qml/qml_type.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"
#include "runtime/service_locator.h"
#include "schema/content/localization.pb.h"
#include "simulation/game_loop_manager.h"
#include "simulation/state/game_loop_state.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.AdBagDialog");
static const QmlType<AdBagDialog> registered;

static std::string NameOf(AdBagType type) {
    constexpr std::array Names{"Coins", "MergeLevel", "UpgradeCurrency"};
    // The names stand in the order of the enum's values; a value beyond them throws.
    return Names.at(static_cast<std::size_t>(type));
}

static std::int32_t WholePart(const BigDouble& amount) { return ToInteger<std::int32_t>(amount.ToDouble()); }

QCoro::Task<> AdBagDialog::Display(AdBagType adBagType, std::int32_t adBagId) {
    return ShowDialog<AdBagDialog>("UI/GameScene/AdBagDialog", adBagType, adBagId);
}

void AdBagDialog::Show(AdBagType adBagType, std::int32_t adBagId) {
    const auto& bags = ServiceLocator::GameLoopManager->State()->adBagInfos;
    const auto bag = std::ranges::find(bags, adBagId, &AdBagInfo::id);
    // The bag may have left the battle by the time the dialog opens.
    if (bag == bags.end()) {
        log.Error("Failed to find an ad bag by ID ", adBagId);
        return Close();
    }
    adBagType_ = adBagType;
    adBagId_ = adBagId;
    // Copied, so that the claim gives the amount that was shown, whatever becomes of the bag.
    amount_ = (*bag)->amount;
    bagIcon_ = "Art/Items/Bag_" + ToQt(NameOf(adBagType));

    const auto describe = [this](const char* key, const char* placeholder, const QString& amount) {
        messageText_ = QLoc::alize(schema::Embedded, key, {{placeholder, amount.toStdString()}});
    };
    const QString whole = Format::Number(WholePart(amount_));
    // Coins can grow huge and are shortened; levels and hammers are shown as whole numbers.
    switch (adBagType) {
        case AdBagType::Coins: return describe("adbagdialog_coinstext", "coins", Format::Short(amount_));
        case AdBagType::MergeLevel: return describe("adbagdialog_mergeleveltext", "level", whole);
        case AdBagType::UpgradeCurrency: return describe("adbagdialog_hammersstext", "hammers", whole);
    }
}

void AdBagDialog::OnSelect() {
    // A second tap on a closed dialog must not claim the bag again.
    if (IsClosed()) return;
    Close();
    // Nobody awaits the claim here, so its errors are handed to WrapErrors.
    TaskExtensions::WrapErrors(Claim(adBagType_, adBagId_, amount_));
}

QCoro::Task<> AdBagDialog::Claim(AdBagType adBagType, std::int32_t adBagId, BigDouble amount) {
    // The reward is queued only if the video reports success. The statistics get the whole part of
    // the amount, the command the full one.
    if (co_await WatchVideo(NameOf(adBagType), Stats::PhylumAdBag, AdBagCommand::GetCurrencyName(adBagType),
                            WholePart(amount)))
        co_await PlayerCommand::Enqueue(AdBagCommand::Create(adBagType, adBagId, amount));
}

}

#include "moc_ad_bag_dialog.cpp"
