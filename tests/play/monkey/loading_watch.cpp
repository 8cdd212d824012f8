/*
 * Counts the frames in which a loading screen shows though no reply is due, and those since the
 * player did what leaves it, and throws when either run grows too long. Each call counts as one
 * frame.
 */
#include "play/monkey/loading_watch.h"

#include <algorithm>
#include <chrono>
#include <stdexcept>

#include "runtime/network/http_request_manager.h"
#include "runtime/service_locator.h"
#include "ui/loading_screen.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;
using Frames = std::chrono::duration<int, std::ratio<1, 60>>;

void LoadingWatch::Count() {
    constexpr int Patience = Frames(60s).count();  // between the tries of a request nothing is awaited
    const auto latency = HttpRequestManager::AddedLatency;
    // A latency of 12 s sets 720 frames anew at each call; once it is gone they count down, so
    // late replies still excuse the screen.
    heldFrames_ = latency > 10s ? std::chrono::ceil<Frames>(latency).count() : std::max(0, heldFrames_ - 1);

    const LoadingScreen* shown = LoadingScreen::Shown();
    const bool isIdle = shown && heldFrames_ == 0 && !ServiceLocator::Requests->IsAwaitingReply();
    idleFrames_ = isIdle ? idleFrames_ + 1 : 0;
    if (idleFrames_ > Patience) throw std::runtime_error("The loading screen waits for nothing");

    leftFrames_ = shown && shown == left_ ? leftFrames_ + 1 : 0;
    if (leftFrames_ > Frames(1s).count()) throw std::runtime_error("The loading screen can't be left");
}

void LoadingWatch::ExpectToLeave() {
    LoadingScreen* shown = LoadingScreen::Shown();
    if (shown && shown->property("canLeave").toBool()) left_ = shown;
}

}
