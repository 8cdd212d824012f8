#pragma once

#include "common/date_time.h"

namespace Zedoza::Game {

class Player;

// When the chests come that cost no money: the ones for adverts and the shop's free ones.
namespace ChestCooldownUtils {

void InitializePlayer(Player& player);

enum class ChestState { FreeAvailable, W2EAvailable, GemsAvailable, OnCooldown };
ChestState GetAdChestState(const Player& player);
TimeSpan GetAdChestCooldownTime(const Player& player);  // zero or less when a chest is ready
void OnConsumeAdChest(Player& player);

// Negative when the chest is ready, zero when the shop has no such chest.
TimeSpan GetFreeNormalChestTimeLeft(const Player& player);
TimeSpan GetFreeSilverChestTimeLeft(const Player& player);
TimeSpan GetFreeGoldChestTimeLeft(const Player& player);
// None before there is a tower menu for their cards. The one for an advert counts only while there is a video
// to watch.
bool AreAnyFreeOrAdChestsAvailable(const Player& player, bool hasVideo);
void SetFreeChestTimeLeft(Player& player, TimeSpan timeLeft);  // of them all

}

}
