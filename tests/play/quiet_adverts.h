#pragma once

#include <array>

namespace Zedoza::Game {

// How every played game begins: the player agrees to adverts without a form, a rewarded video is in stock and
// ends by itself, and nothing interrupts. A test of adverts undoes the piece that it is about.
void KeepAdvertsQuiet();
void AllowPrompts();  // without it the planner only brings rewards that are waiting

// What the game says at error level in the everyday course of a video, whether it is watched, left or
// missing.
inline constexpr std::array EverydayAdErrors{
    "Rewarded video completed",         "Rewarded video closed",
    "likely user closed out",           "Attempted to remove from adViewInfo map from an empty trigger map",
    "Rewarded video failed to display", "Failed displaying ad for",
    "Failed to load rewarded ad",       "Failed loading ad for"};

}
