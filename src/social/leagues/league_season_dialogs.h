#pragma once

#include <QtQml/qqmlregistration.h>

#include "services/social/leagues/league_records.h"
#include "social/events/standings.h"
#include "ui/dialogs/base_dialog.h"

// The dialogs before a player's first season, and after each.
namespace Zedoza::Game {

// Explains leagues in a few pages. It can't be closed until the player has once read them all, which earns
// their first points.
class LeagueTutorialDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(bool, canClose);

public:
    static QCoro::Task<> Display();
    static bool WasShown();

    void Show();
    Q_INVOKABLE void OnComplete();  // every page has been seen
    void OnEscapePressed() override;
};

// Tells how a season ended and hands out its chest, slide by slide. The league's dialog follows it.
class LeagueRewardsDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT

public:
    enum class Slide { None, Intro, FinalLeaderboard, RewardPreview, RewardDetails, NextSeason };
    Q_ENUM(Slide)

private:
    Q_PROPERTY(QAbstractItemModel* rows MEMBER rows_ CONSTANT)
    SHOWN(Slide, slide);      // None while one fades out
    SHOWN(QString, outcome);  // "promoted", "demoted", "stayed"
    SHOWN(int, position);
    SHOWN(QString, newTierId);
    SHOWN(QString, newTierName);
    SHOWN(QString, chest);         // an asset, which "_Open" opens; empty where the prize names none
    SHOWN(QVariantList, rewards);  // RewardLineItems
    SHOWN(ShownProfile, me);

public:
    static QCoro::Task<> Display(Services::Social::LeagueReward performance);

    void Show(const Services::Social::LeagueReward& performance);
    Q_INVOKABLE void OnContinueClicked() { Continue(); }  // the chest's, too

protected:
    void OnClosing() override;

private:
    ScreenTask BeginLoad();
    ScreenTask Continue();
    ScreenTask ClaimChest();
    Slide NextSlide() const;
    void Turn(Slide slide);

    Services::Social::LeagueReward performance_;
    Standings rows_;
};

}
