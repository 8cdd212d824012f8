/*
 * Turns one wave's configuration and the player's record into the values that a segment of the
 * wave bar shows. Setup overwrites each field and then emits the one signal that the properties
 * share, so a segment can be set up again for another wave. It asks FindRewardIcon only about
 * waves that can still pay. Nothing here listens to the player, so the values are as old as the
 * last Setup.
 */
#include "battle/screen/wave_bar_segment.h"

#include <algorithm>

#include "battle/board/swarm/damage_color.h"
#include "common/texts/qt_text.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"
#include "ui/widgets/icon.h"

namespace Zedoza::Game {

static const QmlType<WaveBarSegment> registered;

namespace {

// Of the most exciting grant that still counts; empty without one.
std::string FindRewardIcon(const Player& player, const schema::WaveConfig& wave) {
    const auto& grants = wave.wave_complete_grants();
    const auto find = [&](schema::GrantType type, auto counts) -> const schema::Grant* {
        const auto found = std::ranges::find_if(
            grants, [&](const schema::Grant& grant) { return grant.grant_type() == type && counts(grant); });
        // Points into the wave's own grants, so it holds only as long as the wave does.
        return found == grants.end() ? nullptr : &*found;
    };
    const auto always = [](const schema::Grant&) { return true; };
    // A class that the player already has is passed over, and a lesser reward can take its place.
    const auto isNewClass = [&](const schema::Grant& grant) {
        return !player.IsTowerClassUnlocked(static_cast<schema::TowerClass>(grant.grant_subject_id()));
    };
    // With 5 placements of at most 6 there is room, with 6 there is none; after the first prestige
    // the grant no longer counts.
    const auto hasRoom = [&](const schema::Grant&) {
        const schema::Player& record = player.Record();
        return record.prestige_count() < 1 &&
               record.tower_placement_states_size() < player.GetMaxTowerPlacements();
    };

    // The order of these checks is the ranking; the order of the grants in the wave matters only
    // within one kind.
    if (find(schema::ChestGrant, always)) return "Art/Icons/Chest";
    if (const schema::Grant* grant = find(schema::TowerClassUnlock, isNewClass))
        return Icon::AssetOf(
            player, player.GetTowerEtid(static_cast<schema::TowerClass>(grant->grant_subject_id()), 0));
    if (find(schema::TowerPlacement, hasRoom)) return "Art/Board/Placement";
    for (const std::int32_t resource : {KnownETs::PremiumCurrency, KnownETs::Coins})
        if (find(schema::ResourceGrant,
                 [&](const auto& grant) { return grant.grant_subject_id() == resource; }))
            return Icon::AssetOf(player, resource);
    return {};
}

}

void WaveBarSegment::Setup(const Player& player, const schema::WaveConfig& wave, int waveNumber,
                           int waveIndex) {
    const int lastCompleted = player.Record().last_completed_wave_index();
    waveNumber_ = waveNumber;
    // The phase compares wave numbers, while replay and payment below compare wave indexes with
    // the last completed one.
    phase_ = waveNumber < player.CurWaveNumber()    ? Finished
             : waveNumber == player.CurWaveNumber() ? Current
                                                    : Next;
    isBoss_ = wave.is_boss_wave();
    canReplay_ = isBoss_ && player.LostBossWave() && waveIndex == lastCompleted + 1;

    enemyIcon_.clear();
    enemyColor_ = Qt::transparent;
    // A boss wave shows its first listed enemy, another wave the one of highest value, the earlier
    // on a tie. Without enemies both give end().
    const auto face = isBoss_
                          ? wave.enemies().begin()
                          : std::ranges::max_element(wave.enemies(), {}, &schema::WaveConfig::Enemy::value);
    if (face != wave.enemies().end()) {
        if (const schema::EntityTemplate* et = player.GetEntityTemplateById(face->etid()))
            enemyIcon_ = ToQt(et->components().enemy().wave_progress_icon());
        if (face->resistance())
            enemyColor_ = GetColor(player.GeneralConfig().resistance_colors(), face->resistance());
    }

    // A wave pays once: whoever fell back behind it has its reward already.
    const bool isPaid =
        waveIndex <= lastCompleted || player.IsStageComplete(player.Record().cur_stage_etid());
    rewardIcon_ = isPaid ? QString() : ToQt(FindRewardIcon(player, wave));
    emit changed();
}

}

#include "moc_wave_bar_segment.cpp"
