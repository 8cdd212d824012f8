#pragma once

#include <filesystem>

namespace Zedoza::Sandbox {

class Router;

// Each service is one source, which defines its tables and gives its actions to the router.
void AddServices(Router& router, const std::filesystem::path& contentFolder);

}
