/*
 * Keeps the pictures on the battlefield in step with the game state. Path effects and ad bags are
 * tracked by id: a view is made when an id first appears and let go when its info carries the
 * Remove flag. The reticle is a single view that exists while a power-up is being aimed. Clear
 * lets go of everything at once.
 */
#include "battle/board/field_views.h"

#include <algorithm>
#include <utility>

#include "battle/board/path_effect.h"
#include "battle/board/piece.h"
#include "commands/battle/ad_bag_command.h"
#include "presentation/sound_manager.h"
#include "runtime/resources.h"
#include "schema/content/power_up.pb.h"
#include "schema/content/projectile.pb.h"
#include "simulation/state/game_loop_state.h"

namespace Zedoza::Game {

constexpr float SmallestReticle = 80;  // radius in board units: it must show around the finger

static std::string_view GetLayout(AdBagType type) {
    switch (type) {
        case AdBagType::Coins: return "UI/GameLoop/AdBag/CoinAdBag";
        case AdBagType::MergeLevel: return "UI/GameLoop/AdBag/MergeLevelAdBag";
        case AdBagType::UpgradeCurrency: return "UI/GameLoop/AdBag/UpgradeCurrencyAdBag";
    }
    return {};
}

// A still picture, or the first frame of a moving one.
static QUrl FindStill(const std::string& art) {
    if (art.empty()) return {};
    // If "Fire_0.svg" exists, "Fire" gives "Fire_0"; otherwise the name is used as it is.
    return ServiceLocator::AssetManager->FindSprite(FindResource(art + "_0", ".svg") ? art + "_0" : art);
}

static PathEffect* AddZone(QQuickItem& world, Vector2 middle, float radius) {
    // The size is the full width and height: a radius of 80 makes a piece of 160 by 160.
    return AddPiece<PathEffect>(world, "UI/GameLoop/PathEffect", middle, {2 * radius, 2 * radius});
}

// Accepts null. deleteLater waits for the event loop, so a view that is still handling an event
// isn't destroyed under it.
static void Remove(QQuickItem* view) {
    if (view) view->deleteLater();
}

void FieldViews::UpdateState(const GameLoopState& state) {
    UpdatePathEffects(state);
    UpdateReticle(state);
    UpdateAdBags(state);
}

void FieldViews::UpdatePathEffects(const GameLoopState& state) {
    for (const auto& info : state.activePathEffectInfos) {
        // The entry is made even if no view comes of it, so a failed one stays null and isn't
        // tried again on each update.
        const auto [entry, isNew] = activePathEffects_.try_emplace(info->id);
        PathEffect*& view = entry->second;
        if (isNew) view = AddZone(*world_, info->position, info->component->effect_radius());
        if (isNew && view) view->Setup(FindStill(info->component->effect_prefab()));
        // Tested after the creation, so an effect that is new and already flagged still gets its
        // view and its ending.
        if (!info->HasFlag(PathEffectInfo::Remove)) continue;
        // The view is told that it has ended and isn't deleted here. view refers into the map
        // entry, so this must precede the erase.
        if (view) emit view->ended();
        activePathEffects_.erase(entry);
    }
}

void FieldViews::UpdateReticle(const GameLoopState& state) {
    // The exchange clears the pointer along with the removal, so the next aiming starts with a new
    // view.
    if (!state.activePowerUp || !state.activeReticleInfo)
        return Remove(std::exchange(activeReticleEffect_, nullptr));
    if (!activeReticleEffect_) CreateReticle(*state.activeReticleInfo);
    if (activeReticleEffect_) PlacePiece(*activeReticleEffect_, state.activeReticleInfo->position);
}

// The zone takes precedence; without one, projectileComponent must be set, as it is read
// unchecked.
void FieldViews::CreateReticle(const ReticleInfo& info) {
    const schema::PathEffectComponent* zone = info.pathEffectComponent;
    const schema::ProjectileComponent* shot = info.projectileComponent;
    // Radii of 30 and 50 give the minimum of 80, while 30 and 120 give 120. The minimum doesn't
    // apply to a zone, which shows its true radius.
    const float radius = zone ? zone->effect_radius()
                              : std::max({shot->motor_impact_radius(), shot->aoe_radius(), SmallestReticle});
    activeReticleEffect_ = AddZone(*world_, info.position, radius);
    if (activeReticleEffect_)
        activeReticleEffect_->SetupReticle(FindStill(zone ? zone->effect_prefab() : shot->impact_prefab()));
}

void FieldViews::UpdateAdBags(const GameLoopState& state) {
    for (const auto& info : state.adBagInfos) {
        // Other players' bags get neither a view nor a sound.
        if (info->playerId != state.ActivePlayerId()) continue;
        const auto [entry, isNew] = activeAdBags_.try_emplace(info->id);
        if (isNew) {
            entry->second = AddPiece<QQuickItem>(*world_, GetLayout(info->type), info->position);
            if (const auto sound = ServiceLocator::Sound) sound->PlayClip("BagDropped");
        }
        if (!info->HasFlag(AdBagInfo::Remove)) continue;
        // Comes before the erase, which makes entry invalid.
        Remove(entry->second);
        activeAdBags_.erase(entry);
    }
}

void FieldViews::Clear() {
    // The maps are emptied before their views are removed. Path effects are deleted without the
    // ended signal here.
    for (const auto& [id, view] : std::exchange(activePathEffects_, {})) Remove(view);
    for (const auto& [id, view] : std::exchange(activeAdBags_, {})) Remove(view);
    Remove(std::exchange(activeReticleEffect_, nullptr));
}

}
