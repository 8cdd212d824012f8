/*
 * Shows the grants of a won wave one page at a time. Display opens the dialog with the list, Show
 * stores it, and each ShowNextGrant call fills the properties for the next grant or closes the
 * dialog when none is left. ShowGrant picks the page by grant type and emits the shared signal
 * once the helpers have set their texts and icon.
 */
#include "battle/screen/wave_complete_grants_dialog.h"

#include "battle/board/swarm/damage_color.h"
#include "common/texts/text.h"
#include "content/templates/known_ets.h"
#include "content/templates/template_texts.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"
#include "schema/content/entity_template.pb.h"
#include "ui/texts/format.h"
#include "ui/widgets/icon.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.WaveCompleteGrantsDialog");
static const QmlType<WaveCompleteGrantsDialog> registered;

QCoro::Task<> WaveCompleteGrantsDialog::Display(GrantList grants) {
    return ShowDialog<WaveCompleteGrantsDialog>(
        {.AssetName = "UI/GameScene/WaveCompleteGrantsDialog", .DialogLayer = 0}, std::move(grants));
}

void WaveCompleteGrantsDialog::Show(GrantList grants) {
    grants_ = std::move(grants);
    ShowNextGrant();
}

void WaveCompleteGrantsDialog::ShowNextGrant() {
    while (nextGrantIndex_ < grants_.size()) {
        // The index moves on before the page is shown, so the next call starts behind it. For a
        // chest, a placement and a resource, the first call skips index 0 and shows 1, the second
        // shows 2, and the third closes the dialog.
        const schema::Grant& grant = grants_[nextGrantIndex_++];
        if (grant.grant_type() == schema::ChestGrant) continue;
        ShowGrant(grant);
        // Under full automation nobody has to tap: the loop runs through the remaining grants,
        // still counting their statistics, and closes in the same call.
        if (!GameState::Player->IsFullAutomationEnabled()) return;
    }
    Close();
}

void WaveCompleteGrantsDialog::ShowGrant(const schema::Grant& grant) {
    // Not every page sets these two, so the last page's values would otherwise remain.
    icon_.clear();
    description_.clear();
    if (grant.grant_type() == schema::TowerPlacement) {
        page_ = TowerSlotPage;
        title_ = QLoc::alize(schema::Embedded, "wavecompletegrantsdialog_towerslotunlocked_header");
        message_ = QLoc::alize(schema::Embedded, "wavecompletegrantsdialog_towerslotunlocked_body");
        Stats::Count(StatsAction::tower_slot_unlocked);
    } else if (grant.grant_type() == schema::TowerClassUnlock) {
        ShowTowerClass(grant.grant_subject_id());
    } else if (grant.grant_type() == schema::ResourceGrant) {
        ShowResource(grant);
    } else {
        log.Error("Trying to show wave complete grants dialog for unhandled grant type: ",
                  schema::GrantType_Name(grant.grant_type()));
    }
    emit changed();
}

void WaveCompleteGrantsDialog::ShowTowerClass(std::int32_t towerClass) {
    const Player& player = *GameState::Player;
    page_ = TowerClassPage;
    title_ = QLoc::alize(schema::Embedded, "wavecompletegrantsdialog_towerunlocked_header");

    // The statistics get the configured name, the message the one from TemplateTexts.
    std::string name, shownName;
    const auto& displays = player.GeneralConfig().tower_class_displays();
    // The map's keys are strings, so class 3 is looked up as "3".
    if (const auto display = displays.find(std::to_string(towerClass)); display != displays.end()) {
        name = display->second.display_name();
        shownName = TemplateTexts::ClassName(towerClass, display->second);
        classColor_ = GetColor(display->second.color());
    }
    message_ =
        QLoc::alize(schema::Embedded, "wavecompletegrantsdialog_towerunlocked_body", {{"tower", shownName}});
    Stats::Count(StatsAction::tower_class_unlocked, StatsProp::type, name);

    const std::int32_t tower = player.GetTowerEtid(static_cast<schema::TowerClass>(towerClass), 0);
    if (const schema::EntityTemplate* et = player.GetEntityTemplateById(tower))
        description_ = ToQt(TemplateTexts::Description(*et));
    // The icon belongs to the entity linked to the tower, the description above to the tower
    // itself. Where a template isn't found, the value stays empty, as ShowGrant left it.
    if (const schema::EntityTemplate* card = player.GetEntityTemplateById(player.GetLinkedEtid(tower)))
        icon_ = ToQt(Icon::AssetOf(*card, false));
}

void WaveCompleteGrantsDialog::ShowResource(const schema::Grant& grant) {
    page_ = ResourcePage;
    title_ = QLoc::alize(schema::Embedded, grant.grant_subject_id() == KnownETs::Coins
                                               ? "wavecompletegrantsdialog_coinsgrant"
                                               : "wavecompletegrantsdialog_resourcegrant");
    // Cleared before the lookup, so that a resource without a template doesn't keep the previous
    // page's message.
    message_.clear();
    const schema::EntityTemplate* et = GameState::Player->GetEntityTemplateById(grant.grant_subject_id());
    if (!et) return;
    icon_ = ToQt(Icon::AssetOf(*et, false));
    message_ = ToQt(Text(TemplateTexts::RewardName(*et), " +", grant.grant_amount()));
    const std::string about = GameState::Player->GetEntityTemplateName(grant.grant_subject_id()) + "_desc";
    // The description is optional: without a text under this key it stays empty.
    if (Loc::HasKey(schema::Resources, about)) description_ = ToQt(Loc::alize(schema::Resources, about));
}

}

#include "moc_wave_complete_grants_dialog.cpp"
