#pragma once

#include <filesystem>
#include <string>

namespace Zedoza::Sandbox {

class Router;

// Each service is one source, which defines its tables and gives its actions to the router.
void AddServices(Router& router, const std::filesystem::path& contentFolder);

// Writes the content as a web server has to serve it, for everybody to read. Answers the version that
// discovery then names. Throws std::runtime_error.
std::string WriteRelease(const std::filesystem::path& contentFolder, const std::filesystem::path& folder);

}
