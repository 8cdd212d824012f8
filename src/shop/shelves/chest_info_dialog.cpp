/*
 * Fills a dialog with what a shop chest can hold: ranges of coins and hammers, the number of cards
 * and the guaranteed rarities. GetChest follows the item's first grant to its chest component, and
 * the rest is read only once it has found one. The shop's chest tile uses the same static lookups,
 * so the tile and the dialog agree on name and guarantees.
 */
#include "shop/shelves/chest_info_dialog.h"

#include "content/templates/components.h"
#include "content/templates/template_texts.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "schema/content/entity_template.pb.h"
#include "schema/content/localization.pb.h"
#include "ui/texts/format.h"
#include "ui/widgets/reward.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.ChestInfoDialog");
static const QmlType<ChestInfoDialog> registered;

static QVariant Tile(QString icon, QString amount) {
    return QVariant::fromValue(Reward{std::move(icon), std::move(amount)});
}

// Silver shares the platinum frame, and a type not named here falls through to diamond.
static QString FrameOf(schema::ChestType type) {
    if (type == schema::ChestTypeGold) return "gold";
    return type == schema::ChestTypePlatinum || type == schema::ChestTypeSilver ? "platinum" : "diamond";
}

QCoro::Task<> ChestInfoDialog::Display(const schema::ShopItem* item) {
    return ShowDialog<ChestInfoDialog>("UI/GameScene/ChestInfoDialog", item);
}

void ChestInfoDialog::Show(const schema::ShopItem* item) {
    const schema::ChestComponent* chest = GetChest(*item);
    // GetChest has already logged the reason; the dialog's fields keep their defaults.
    if (!chest) return;
    chestName_ = GetChestName(*item);
    chestIcon_ = ToQt(item->presentation().icon().path());
    frame_ = FrameOf(chest->chest_type());

    contents_ = {
        Tile("Art/Icons/Coin", Format::Range(chest->min_coin_range(), chest->max_coin_range())),
        Tile("Art/Icons/Hammer", Format::Range(chest->min_hammer_range(), chest->max_hammer_range())),
        Tile("Art/Icons/Cards", QString::number(chest->cards_amt()))};
    // Appends to the list, so Show is meant to run once per dialog. The rarity serves twice:
    // "Epic" names the badge, and its lower case completes the key "chest_guaranteed_epic".
    for (const auto& [rarity, count] : GetGuarantees(*chest))
        guaranteed_ << Tile("UI/Icons/RarityBadges/" + rarity,
                            QLoc::alize(schema::Shop, "chest_guaranteed_" + rarity.toLower().toStdString(),
                                        {{"count", std::to_string(count)}}));
}

const schema::ChestComponent* ChestInfoDialog::GetChest(const schema::ShopItem& item) {
    // The order matters: contents(0) may be read only after the list is known not to be empty, and
    // its subject is looked up as a chest only after its type has been checked.
    if (item.contents().empty()) log.Error("Shop item doesn't contain any grants");
    else if (item.contents(0).grant_type() != schema::ChestGrant)
        log.Error("Shop items grant is not a chest");
    else if (const auto& components = ComponentsOf(*GameState::Player, item.contents(0).grant_subject_id());
             components.has_chest())
        return &components.chest();
    else log.Error("Chest etid does not exist");
    return nullptr;
}

QString ChestInfoDialog::GetChestName(const schema::ShopItem& item) {
    // Reads the first grant and dereferences its template without a check, so call it only after
    // GetChest has returned a chest for the same item.
    return ToQt(
        TemplateTexts::Name(*GameState::Player->GetEntityTemplateById(item.contents(0).grant_subject_id())));
}

std::vector<std::pair<QString, int>> ChestInfoDialog::GetGuarantees(const schema::ChestComponent& chest) {
    // Keep this order from common to rare: the chest tile takes the last entry as the one to
    // advertise.
    std::vector<std::pair<QString, int>> guarantees{{"Rare", chest.guaranteed_rare()},
                                                    {"Epic", chest.guaranteed_epic()},
                                                    {"Legendary", chest.guaranteed_legendary()}};
    // Rarities without a guarantee drop out: counts of 3, 1 and 0 leave Rare 3 and Epic 1.
    std::erase_if(guarantees, [](const auto& guarantee) { return guarantee.second < 1; });
    return guarantees;
}

}

#include "moc_chest_info_dialog.cpp"
