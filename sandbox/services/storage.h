#pragma once

#include <string>

#include "sandbox/core/call.h"

namespace Zedoza::Sandbox {

struct BlobAddress {
    PlayerId owner;
    std::string name;  // its kind, such as "GameSave"
    std::string id = "";
    std::string subject = "";
};

// An address that is good for one blob, one use ("Get" or "Post") and one day.
Json SignUrl(Call& call, const BlobAddress& blob, const std::string& use);

}
