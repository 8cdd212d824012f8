#pragma once

#include <QtQml/qqmlregistration.h>

#include "common/date_time.h"
#include "social/events/standings.h"
#include "ui/dialogs/base_dialog.h"
#include "ui/screen_guards.h"
#include "ui/widgets/hud_button_layout.h"

namespace Zedoza::Services::Social {
struct EventLeaderboard;
struct LeagueTier;
}

namespace Zedoza::Game {

// A group's rows with their prizes, and the lines of promotion and demotion. Without a tier, only the rows.
// For as long as profiles have to be fetched, the loading screen of the dialog that waits for them, if any,
// is up.
QCoro::Task<std::vector<StandingRow>> LoadLeagueStandings(BaseDialog* waiting,
                                                          Services::Social::EventLeaderboard board,
                                                          const Services::Social::LeagueTier* tier);

QString LeagueName(const std::string& tierId);

// The running season: the player's tier, the time that is left and the standings of their group.
class LeagueDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* rows MEMBER rows_ CONSTANT)
    SHOWN(QString, tierId);  // empty where the service names one that it has not described
    SHOWN(QString, tierName);
    SHOWN(QString, remainingTime);
    SHOWN(int, dayIndex);  // 0 to 6
    SHOWN(bool, hasBooster);
    SHOWN(bool, isLoaded);

public:
    static QCoro::Task<> Display(std::string source);  // where the player came from, for analytics

    void Show(const std::string& source);
    Q_INVOKABLE void OnDivisionsInfoClicked() const;
    Q_INVOKABLE void OnPointsInfoClicked() const;
    Q_INVOKABLE void OnLeaguesTutorialClicked() const;
    Q_INVOKABLE void OnBoosterClicked() const;

private:
    struct Seasons {
        std::int32_t current = 0;
        std::int32_t players = 0;  // the last that the service has told of

        static Seasons Now();
        bool operator==(const Seasons&) const = default;
    };

    void Render();
    ScreenTask BeginLoad(bool isAgain);
    bool ShowSeasonsEnd();  // if one has ended since the dialog opened

    Standings rows_;
    Seasons seasons_;
    bool isCutOff_ = false;  // an outage held back rows or names, which come with the next board
    DateTime boardLoadedOn_;
    std::int32_t openedIn_ = 0;  // the player's season
};

// The village's way to the league: through the tutorial the first time, and through a season's prize.
class LeagueHudButton : public BaseHUDButton {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, position);  // "3"; empty while it is unknown
    SHOWN(QString, remainingTime);
    SHOWN(bool, isCalling);

public:
    bool CanShow() const override;
    void Render() override;
    Q_INVOKABLE void OnLeaguesButtonClicked() { BeginRenderLeagues(); }

private:
    ScreenTask BeginRenderLeagues();
};

}
