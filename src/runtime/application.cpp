/*
 * Holds the process's one data folder path, which is empty until set.
 */
#include "runtime/application.h"

namespace Zedoza::Game {

static std::filesystem::path dataFolder;

const std::filesystem::path& Application::DataFolder() { return dataFolder; }

void Application::SetDataFolder(std::filesystem::path folder) { dataFolder = std::move(folder); }

}
