/*
 * Fills one class's section of the tower menu. componentComplete sets the names, colour and towers
 * once, then leaves bonus, stars and upgrade state to UpdateTowerClassUI, which runs through
 * KeepFresh. Clicks open the dialog of a tower or of the class, and nothing of the player's is
 * changed here.
 */
#include "battle/hud/tower_class_container.h"

#include "battle/board/swarm/damage_color.h"
#include "battle/dialogs/tower_class_display.h"
#include "battle/dialogs/upgrade_dialogs.h"
#include "commands/battle/upgrade_commands.h"
#include "commands/rules/feature.h"
#include "content/templates/known_ets.h"
#include "content/templates/template_texts.h"
#include "player/idle_number_format.h"
#include "player/progression.h"
#include "presentation/qml/qml_type.h"
#include "runtime/clock/game_time.h"
#include "schema/player/player.pb.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<TowerClassContainer> registered;

void TowerClassContainer::componentComplete() {
    ScreenItem::componentComplete();
    const auto towerClass = static_cast<schema::TowerClass>(towerClass_);
    const schema::TowerClassDisplay& display = GetTowerClassDisplay(towerClass);
    const QString name = ToQt(TemplateTexts::ClassName(towerClass, display));
    classNameText_ = QLoc::alize("tower_class_header", {{"tower", name.toStdString()}});
    classColor_ = GetColor(display.color());
    // English is recognised by the translated name being equal to the template's own, so a
    // language that keeps the English name gets small letters, too.
    const bool isEnglish = name == ToQt(display.display_name());  // other languages keep their capitals
    bonusDmgInfoText_ =
        QLoc::alize("bonus_damage_info", {{"tower", (isEnglish ? name.toLower() : name).toStdString()}});
    const auto& towers = GameState::Player->GetTowersInClass(towerClass);
    towerEtids_ = {towers.begin(), towers.end()};
    // The towers have a signal of their own, so later updates of the texts don't make QML build
    // the list again.
    emit towersChanged();
    KeepFresh([this] { UpdateTowerClassUI(); });
}

void TowerClassContainer::UpdateTowerClassUI() {
    const Player& player = *GameState::Player;
    const auto towerClass = static_cast<schema::TowerClass>(towerClass_);
    const std::int32_t bonus = Progression::CalcBonusDamage(player, towerClass);
    const bool hasBonus = bonus >= 1 && Feature::IsUnlocked(KnownETs::BonusDamageUIFeature);
    // A bonus of 25 goes to Format::Gain as 0.25; dividing by 100 instead of 100.0 would cut it to
    // 0.
    bonusDmgText_ = hasBonus ? Format::Gain(bonus / 100.0) : QString();

    hasPrestiged_ = player.Record().prestige_count() >= 1;
    stars_ = player.GetTowerClassStars(towerClass);
    // Without a star there is no multiplier to name, so that text takes no argument.
    prestigeInfoText_ =
        stars_ < 1 ? QLoc::alize("prestige_info_none")
                   : QLoc::alize("prestige_info",
                                 {{"mult", IdleNumberFormat::Format(Progression::CalcPrestigeBonusDamage(
                                               player, towerClass))}});
    upgradeButtonText_ = QString::number(player.GetTowerClassUpgradeCost(towerClass));
    // The command class answers this itself, so its conditions aren't repeated here. The answer
    // depends on the time as well as on the player.
    canUpgrade_ = UpgradeClassCommand::CanUpgrade(player, towerClass, GameTime::Now());
}

void TowerClassContainer::OnTowerListItemClicked(int towerEtid) {
    TaskExtensions::WrapErrors(
        TowerUpgradeDialog::Display(static_cast<schema::TowerClass>(towerClass_), towerEtid));
}

void TowerClassContainer::OnUpgradeClicked() {
    TaskExtensions::WrapErrors(ClassUpgradeDialog::Display(static_cast<schema::TowerClass>(towerClass_)));
}

}

#include "moc_tower_class_container.cpp"
