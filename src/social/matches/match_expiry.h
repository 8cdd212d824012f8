#pragma once

#include <cstdint>
#include <vector>

#include "services/social/matches/match_commands.h"

// A format may end matches whose player doesn't move. The warnings travel with each turn, in the sender's
// words.
namespace Zedoza::Game {

std::vector<Services::Social::ExpiryNotification> GenerateExpiryMessages(
    const Services::Social::FormatConfiguration& format, std::int32_t stakes);
std::vector<Services::Social::ExpiryNotification> GenerateExpiryMessages(
    const Services::Social::Match& match);

// A format with a single reminder goes by the service's own first one.
// Waits for invitations that nobody notices.
bool ExpiresSoon(const Services::Social::Match& match, const std::vector<std::int32_t>& serviceReminders,
                 DateTime now);

}
