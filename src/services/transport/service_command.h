#pragma once

#include <QCoroTask>
#include <nlohmann/json.hpp>
#include <string>
#include <string_view>

#include "common/files/json.h"
#include "runtime/network/http_request_manager.h"
#include "services/transport/base_response.h"

namespace Zedoza::Services {

// One request to a web service of the backend.
struct ServiceCommand {
    std::string service;  // its path: "Identity"
    std::string action;
    Json body;
    Game::HttpOptions::TextPairs furtherQuery = {};  // after the action
    bool isSigned = false;  // the service checks that the request comes from the game
};

struct ServiceReply : BaseResponse {
    Json content = {};  // an object, or null where no readable reply came
};

// Always ends with a reply. Bodies and replies hold credentials, so neither is ever logged.
QCoro::Task<ServiceReply> PostCommand(ServiceCommand command);

// JSON as the services read it: without spaces, and in ASCII, as signatures need it.
std::string ToWireText(const Json& value);

// The signature of a request with this body.
std::string HashBody(std::string_view body);

}
