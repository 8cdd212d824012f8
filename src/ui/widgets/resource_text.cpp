#include "ui/widgets/resource_text.h"

#include "player/model_events.h"
#include "player/player.h"
#include "runtime/game_state.h"
#include "runtime/game_time.h"
#include "runtime/logger.h"
#include "ui/qml_type.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.ResourceText");

static const QmlType<ResourceText> registered;

ResourceText::ResourceText() {
    if (const auto player = GameState::Player)
        resourceChanges_ =
            ResourceChangedModelEvent::Subscribe(*player, [this](const auto&) { emit changed(); });
    else log.Error("Resource text had a null player");
}

QString ResourceText::Text() const {
    const auto player = GameState::Player;
    if (!player || !resourceEtid_) return {};
    return QString::number(player->GetResourceValue(resourceEtid_, GameTime::Now(), true));
}

}

#include "moc_resource_text.cpp"
