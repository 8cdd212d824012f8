#pragma once

#include "common/numbers/vector2.h"

namespace Zedoza::Game {

class Player;
struct GameLoopState;
struct TowerInfo;

// One finger on a battle. A test moves it in the simulation or on the window.
class Finger {
public:
    virtual ~Finger() = default;

    virtual Player& ActivePlayer() = 0;
    virtual const GameLoopState& State() = 0;

    virtual void Drag(Vector2 from, Vector2 to) = 0;  // in board units
    virtual void TapBuyButton() = 0;
    virtual void TapContinueButton() = 0;  // the battle waits for it
    virtual void Wait(double seconds) = 0;
};

// Plays as somebody does who sees the game for the first time: a move every few seconds.
class Newcomer {
public:
    explicit Newcomer(Finger& finger, double secondsBetweenActions = 3)
        : finger_(finger), secondsBetweenActions_(secondsBetweenActions) {}

    bool Act();  // false: there was nothing to do but watch

private:
    bool Place();
    bool Merge();
    bool Exchange();
    bool MakeRoom();
    bool Buy();

    int Worth(const TowerInfo& tower);
    const TowerInfo* FindBestInWaiting();

    Finger& finger_;
    double secondsBetweenActions_;
    bool isMakingRoom_ = false;
};

}
