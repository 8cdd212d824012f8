#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "platform/ads/desktop_ad_mediation.h"
#include "platform/store/desktop_purchase_service.h"
#include "sandbox/behaviour.h"

namespace Zedoza::Game {

// The world around the game; by default all is well.
struct Circumstances {
    Sandbox::Behaviour backend;
    bool hasAdverts = true;
    bool answersAdverts = true;
    DesktopAdMediation::Outcome advert = DesktopAdMediation::Outcome::OnScreen;
    DesktopPurchaseService::Outcome payment = DesktopPurchaseService::Outcome::OnScreen;
    bool losesConfirmations = false;  // so the store delivers again
    TimeSpan dateBehind{};            // the device's
    std::chrono::milliseconds latency{};
};

// Something that goes wrong for a while, and what the game may say about it meanwhile.
struct Fault {
    const char* name;
    void (*inject)(Circumstances&);
    std::vector<std::string_view> errors;  // words of the lines
    bool stopsTheStart = false;
    int echoSeconds = 0;  // after its end, until the game has given up what it began meanwhile
};

std::span<const Fault> AllFaults();

// What the game says at error level in the everyday course of things that the monkey does.
std::span<const char* const> EverydayErrors();

}
