#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class QUrl;

// What ships with the application. On a phone it is packed into the program and no file of the system's, so
// these names are for Qt alone: QFile, QDir, QImage, ResourceUrl.
namespace Zedoza {

// Where the program itself lies; without a Qt application, the working folder.
const std::filesystem::path& ProgramFolder();

// The folder assets/: packed, or beside the program, or above it.
const std::filesystem::path& ResourceRoot();

// The file of a resource path such as "Environment/environment"; none for a path that leads out of the
// resources, since names in such paths also come from other players.
std::optional<std::filesystem::path> FindResource(std::string_view path, std::string_view extension);

// The resource paths of a folder's files, by name.
std::vector<std::string> ListResources(std::string_view folder, std::string_view extension);

QUrl ResourceUrl(const std::filesystem::path& file);
std::optional<std::string> ReadTextResource(std::string_view path, std::string_view extension = ".txt");

}
