/*
 * Builds the values that describe a price, one function for each kind. Only a resource price looks
 * at the player and the content; the others are put together from fixed parts or the given text.
 */
#include "ui/widgets/price.h"

#include "player/player.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "schema/content/resource.pb.h"
#include "ui/texts/format.h"
#include "ui/widgets/icon.h"

namespace Zedoza::Game {

Price Price::Resource(std::int32_t resourceEtid, const BigDouble& amount) {
    const Player& player = *GameState::Player;
    const schema::EntityTemplate* et = player.GetEntityTemplateById(resourceEtid);
    const schema::ResourceComponent* resource = player.TryGetResourceComponent(resourceEtid);
    // Both ways of counting end up as a BigDouble, so that one comparison serves them. A resource
    // without a component is counted the ordinary way.
    const BigDouble owned = resource && resource->is_big()
                                ? player.GetBigResourceValue(resourceEtid)
                                : BigDouble(player.GetResourceValue(resourceEtid, GameTime::Now(), true));
    // Owning exactly the amount is enough: at a price of 50, 50 will do and 49 is too little.
    return {.kind = "resource",
            .text = Format::Amount(resourceEtid, amount),
            .icon = et ? ToQt(Icon::AssetOf(*et, false)) : QString(),
            .isTooHigh = owned < amount};
}

Price Price::Money(std::string_view storeText) { return {.kind = "money", .text = ToQt(storeText)}; }

// Has the same text as Free; kind and icon tell them apart.
Price Price::Video() { return {.kind = "video", .text = QLoc::alize("free"), .icon = "Art/Icons/Video"}; }

Price Price::Free() { return {.kind = "free", .text = QLoc::alize("free")}; }

}

#include "moc_price.cpp"
