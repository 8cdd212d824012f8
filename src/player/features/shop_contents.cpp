/*
 * Gathers from the content what a shop offers a player. FetchAll goes through the shelves,
 * FetchShelfContents merges the data sources of one shelf, and FetchContents finds the catalog
 * behind a source. FindShopItem searches the result of FetchAll, so the same requirements apply to
 * it. The results point into the content and are no copies.
 */
#include "player/features/shop_contents.h"

#include <algorithm>
#include <map>

#include "content/requirements/requirement_manager.h"
#include "player/player.h"
#include "player/record_values.h"
#include "runtime/logging/logger.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.ShopManager");

static const schema::ShopCatalog& FetchContents(const schema::StaticShopDataSource& source,
                                                const Player& player) {
    const schema::EntityTemplate* et = player.GetEntityTemplateById(source.entity_template_id());
    if (et && et->components().has_shop_catalog()) return et->components().shop_catalog();
    log.Error(et ? "Shop data source wasn't a catalog " : "Couldnt find shop file for data source ",
              source.entity_template_id());
    // An empty catalog lets the shelf go on with its other sources.
    return schema::ShopCatalog::default_instance();
}

std::vector<StockedShelf> FetchAll(const Player& player, std::int32_t shopEtid, DateTime time) {
    const schema::EntityTemplate* et = player.GetEntityTemplateById(shopEtid);
    if (!et || !et->components().has_shop()) {
        log.Error(et ? "Shop was null for etid " : "Failed to get shop et: ", shopEtid);
        return {};
    }
    std::vector<StockedShelf> stocked;
    const auto& shelves = et->components().shop().shelves();
    // Sorted because a protobuf map has no fixed order, and FindShopItem depends on which shelf
    // comes last.
    for (const std::string& name : SortedKeys(shelves))
        stocked.push_back({name, &shelves.at(name), FetchShelfContents(player, shelves.at(name), time)});
    return stocked;
}

std::vector<const schema::ShopItem*> FetchShelfContents(const Player& player, const schema::ShopShelf& shelf,
                                                        DateTime time) {
    std::vector<const schema::ShopItem*> contents;
    std::map<std::string_view, std::int32_t> priorities;  // by item id
    for (const schema::ShopDataSource& source : shelf.data_sources()) {
        if (!source.has_static_() ||
            !RequirementManager::CheckVisibleAndUnlocked(GetRequirements(source), player, time))
            continue;
        for (const schema::ShopItem& item : FetchContents(source.static_(), player).contents()) {
            // A new id starts with its own priority and so passes the test below. For one id with
            // priorities 2, 1 and 3, the 1 is skipped while 2 and 3 both stay in the contents; an
            // equal priority stays too.
            std::int32_t& priority = priorities.try_emplace(item.item_id(), item.priority()).first->second;
            if (priority > item.priority()) continue;
            priority = item.priority();
            contents.push_back(&item);
        }
    }
    return contents;
}

const schema::ShopItem* FindShopItem(const Player& player, std::int32_t shopEtid, std::string_view itemId,
                                     DateTime time) {
    const schema::ShopItem* found = nullptr;
    for (const StockedShelf& shelf : FetchAll(player, shopEtid, time)) {
        const auto item = std::ranges::find(shelf.contents, itemId, &schema::ShopItem::item_id);
        // No early exit, so that a later shelf replaces the find. The pointer leads to the content
        // and outlives the fetched shelves.
        if (item != shelf.contents.end()) found = *item;
    }
    return found;
}

}
