#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Zedoza {

// Where the program itself lies.
const std::filesystem::path& ProgramFolder();

// What ships with the application: the folder assets/ beside the program or above it.
const std::filesystem::path& ResourceRoot();

// The file of a resource path such as "Environment/environment"; none for a path that leads out of the
// resources, since names in such paths also come from other players.
std::optional<std::filesystem::path> FindResource(std::string_view path, std::string_view extension);

// The resource paths of a folder's files, by name.
std::vector<std::string> ListResources(std::string_view folder, std::string_view extension);

std::optional<std::string> ReadTextResource(std::string_view path);  // a .txt file

}
