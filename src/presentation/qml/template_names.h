/*
 * Gives QML layouts readable names for template ids, as an enum whose values come straight from
 * KnownETs.
 */
#pragma once

#include <QObject>
#include <QtQml/qqmlregistration.h>

#include "content/templates/known_ets.h"

namespace Zedoza::Game {

// What layouts call the templates that they ask for: ResourceAmount { resourceEtid: Template.Gems }
class Template : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It only holds names")

public:
    // The numbers follow KnownETs by themselves, but layouts refer to these names as text, so
    // renaming one means changing the layouts too.
    enum Id {
        Coins = KnownETs::Coins,
        Gems = KnownETs::PremiumCurrency,
        Hammers = KnownETs::UpgradeCurrency,

        AdLadder = KnownETs::FeatureW2ELadder,
        DailyCards = KnownETs::MainDailyBonusEtid,
        DailyLadder = KnownETs::DailyBonusRvLadder,
        Decoration = KnownETs::FeatureDecoration,
        Events = KnownETs::FeatureEvents,
        Leaderboard = KnownETs::FeatureLeaderboard,
        Leagues = KnownETs::FeatureLeagues,
        Map = KnownETs::MapFeature,
        OfferWall = KnownETs::FeatureOfferWall,
        Prestige = KnownETs::PrestigeFeature,
        TowerMenu = KnownETs::TowerMenuFeature,
    };
    // Puts the enum into the meta-object, where QML looks the names up.
    Q_ENUM(Id)
};

}
