#pragma once

#include <QTemporaryDir>
#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <random>
#include <set>
#include <string>

#include "common/date_time.h"
#include "play/monkey/gates.h"
#include "play/monkey/glance.h"
#include "play/monkey/ledger.h"
#include "play/monkey/loading_watch.h"
#include "play/monkey/next_release.h"
#include "play/monkey/tower_census.h"
#include "runtime/clock/time_zone.h"

namespace Zedoza::Game {

class ErrorWatch;
class PlayedGame;
class Player;
struct Fault;

// Plays a game at random, as the player whom its seed makes of it. It prints each step before it takes it,
// and throws at a panic or an error line that no fault explains, a lost tower, or a screen without a way out.
class Monkey {
public:
    Monkey(PlayedGame& closedGame, ErrorWatch& errors, std::uint32_t seed);
    ~Monkey();

    void Play(int steps);  // and ends in the battle
    // Plays the open game as it is, on a device whose player is also awake on another.
    void Join(int steps);
    const std::set<std::string>& Reached() const { return reached_; }
    const std::set<std::string>& Lessons() const { return lessons_; }  // that it has met
    std::set<std::string> VainControls() const;                        // that never had an effect
    std::vector<std::string> Payments() const { return ledger_.ListPayments(); }

private:
    enum class Role { Leader, Loner, Learner };  // to the first two everything is open
    enum class Keys { WithBack, TouchAlone };    // not every phone has a back key

    void Begin();
    void Equip();
    void Endow(Player& player);
    void ChooseTowers();
    void Act();

    void TouchSomething();
    void TouchAnywhere();
    void Swipe();
    void PressBack();
    void Linger();
    void Fight();
    void LetWaveRun();
    void VisitVillage();
    void Leave();
    void Restart();
    void Kill();
    void TakeOtherDevice();
    void PlayOnBothDevices();
    void OpenLater();
    void UpdateContent();
    void BePaid();
    void ChangeTimeZone();
    void SpendHammers();
    void AdvanceDeviceDate();
    void InjectFault();
    void CancelSubscriptions();
    void FinishOffers();
    void ScoreInEvents();
    void LeapAhead();
    void LoseWave();
    void Travel();
    void BeginAnew();
    void FollowPath(std::initializer_list<const char*> buttons);
    void GoHome();

    Glance Look();
    const Target* Choose(const std::vector<Target>& targets);
    double Curiosity(const std::string& name, int doors);
    void Touch(const Target& target);
    void TapControl(const Target& target, QPoint middle);
    void TouchBoard();
    void FollowHand();
    void Tap(QPoint point);
    void Drag(QPoint from, QPoint to);
    void LiftFinger();
    void FindWayOut(Keys keys);
    bool IsInBattle(const Glance& glance) const;

    void ApplyFaults();
    void EndFaults(int dueByStep);
    bool IsExplained(const std::function<bool(const Fault&)>& explains) const;
    void Pass(double seconds);
    void PassLoading();
    void Check();
    void Note(const std::string& deed);

    int Roll(int count) { return static_cast<int>(dice_() * std::uint64_t(count) >> 32); }
    bool OneIn(int count) { return Roll(count) == 0; }
    template <class List>
    auto Pick(const List& list) {
        return *std::next(std::begin(list), Roll(std::ssize(list)));
    }
    template <class T>
    T Pick(std::initializer_list<T> list) {
        return Pick<std::initializer_list<T>>(list);
    }
    QPoint Anywhere();

    PlayedGame& game_;
    ErrorWatch& errors_;
    const std::uint32_t seed_;
    const Role role_;
    std::mt19937 dice_;
    int step_ = 0;
    int frame_ = 0;
    std::deque<std::string> lastSteps_;

    QTemporaryDir pictures_;
    std::string remoteConfig_;
    std::chrono::milliseconds usualLatency_{};
    int wave_ = 0;  // at which it was last equipped
    std::int64_t equippedPlayer_ = 0;
    std::int64_t playerElsewhere_ = 0;         // whom the other device knows; 0: there is none
    std::map<const Fault*, int> faultsUntil_;  // a step
    std::map<const Fault*, int> echoesUntil_;  // a frame
    TimeSpan dateBehind_{};
    TimeZone zone_{"UTC0"};
    std::optional<NextRelease> nextRelease_;
    std::string stoppedByFault_;  // the run whose panic is explained
    std::string withoutConsent_;  // the run that has no adverts
    std::optional<QPoint> fingerDownAt_;
    TowerCensus towers_;
    Ledger ledger_;
    Gates gates_;
    LoadingWatch loading_;
    std::string lastAim_;  // of a lesson's hand
    int vainAims_ = 0;

    std::set<std::string> reached_, lessons_;
    std::map<std::string, int> tries_;      // by a target's name, and by name and look
    std::map<std::string, int> vainTries_;  // by a control's name; few are enough once it acted
    std::set<std::string> acting_;          // controls that had an effect
    std::map<std::string, std::set<std::string>> leadsTo_;  // screens, by a target's name
    std::map<std::string, std::set<std::string>> seenOn_;   // the targets' names, by screen
};

}
