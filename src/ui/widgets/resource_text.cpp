/*
 * Turns a player's holding of one resource into label text. The constructor subscribes to the
 * player's resource changes and passes each on as changed, which makes QML bindings read Text
 * again. Text works the string out afresh at every read and keeps no copy.
 */
#include "ui/widgets/resource_text.h"

#include "player/model_events.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "schema/content/resource.pb.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.ResourceText");

static const QmlType<ResourceText> registered;

ResourceText::ResourceText() {
    if (const auto player = GameState::Player)
        resourceChanges_ =
            ResourceChangedModelEvent::Subscribe(*player, [this](const auto&) { emit changed(); });
    else log.Error("Resource text had a null player and couldn't register to set resource");
}

QString ResourceText::Text() const {
    const auto player = GameState::Player;
    if (!player)
        log.Error("Resource text had a null label or player and couldn't set resource: ", resourceEtid_);
    // Etid 0 means that no resource has been set yet: the text is empty and, as long as there is a
    // player, nothing is logged.
    if (!player || !resourceEtid_) return {};
    if (const auto* resource = player->TryGetResourceComponent(resourceEtid_); resource && resource->is_big())
        return Format::Short(player->GetBigResourceValue(resourceEtid_));
    return Format::Number(player->GetResourceValue(resourceEtid_, GameTime::Now(), true));
}

}

#include "moc_resource_text.cpp"
