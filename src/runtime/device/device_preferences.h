#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>

namespace Zedoza {

// Small settings of this device, by key. They belong to no player and outlive restarts.
struct DevicePreferences {
    // Until then, and with an empty path, nothing outlives the program.
    static void Open(std::filesystem::path file);

    // What is stored, else `missing`, which also tells the kind of value.
    static std::int32_t Get(std::string_view key, std::int32_t missing);
    static float Get(std::string_view key, float missing);
    static std::string Get(std::string_view key, std::string missing);

    static void Set(std::string_view key, std::int32_t value);
    static void Set(std::string_view key, float value);
    static void Set(std::string_view key, std::string value);

    // Also runs when the application ends. A phone may end it unasked, so save when it is suspended.
    static void Save();
};

}
