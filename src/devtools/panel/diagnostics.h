#pragma once

#include <string>

namespace Zedoza::Game {

// Who plays, with which build, on which device: a line for each fact.
std::string DescribeSession(const std::string& advertisingId, const std::string& messagingToken);

}
