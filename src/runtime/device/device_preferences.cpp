/*
 * Keeps the preferences as one JSON object in memory, which Open loads and Save writes back whole.
 * Get and Set touch only that object, so a change reaches the disk with the next Save. The flag
 * isChanged spares the writing when nothing was set.
 */
#include "runtime/device/device_preferences.h"

#include <QCoreApplication>
#include <nlohmann/json.hpp>

#include "common/files/game_file.h"
#include "common/files/json.h"
#include "runtime/logging/logger.h"

namespace Zedoza {

namespace {

const Logger log("Zedoza.DevicePreferences");

std::filesystem::path openFile;
Json values = Json::object();
bool isChanged = false;

Json Read(const std::filesystem::path& file) {
    if (!GameFile::ExistsWithLength(file)) return Json::object();
    Json read = TryParseJson(GameFile::ReadAllText(file));
    // JSON of another kind, such as a list, counts as unreadable too. Moving the file aside keeps
    // the next Save from overwriting it.
    if (read.is_object()) return read;
    auto aside = file;
    aside += ".unreadable";
    log.Error("Device preferences are unreadable, keeping them as ", aside.string());
    GameFile::Move(file, aside);
    return Json::object();
}

template <class Value>
Value Stored(std::string_view key, Value missing, bool (Json::*isKind)() const noexcept) {
    // A value of the wrong kind counts as missing. The float reader accepts whole numbers as well,
    // but the integer reader refuses 1.0.
    const auto value = values.find(key);
    return value != values.end() && ((*value).*isKind)() ? value->template get<Value>() : missing;
}

template <class Value>
void Store(std::string_view key, Value value) {
    values[std::string(key)] = std::move(value);
    isChanged = true;
}

}

void DevicePreferences::Open(std::filesystem::path file) {
    // Writes pending changes to the previous file before the path and the values are replaced.
    Save();
    values = Json::object();
    openFile = std::move(file);
    try {
        values = Read(openFile);
    } catch (const FileError& error) {
        log.Error("Failed to read device preferences, leaving them as they are: ", error.what());
        // Without a path Save does nothing, so the file that couldn't be read isn't overwritten.
        openFile.clear();
    }
    qAddPostRoutine(&DevicePreferences::Save);
}

std::int32_t DevicePreferences::Get(std::string_view key, std::int32_t missing) {
    return Stored(key, missing, &Json::is_number_integer);
}
float DevicePreferences::Get(std::string_view key, float missing) {
    return Stored(key, missing, &Json::is_number);
}
std::string DevicePreferences::Get(std::string_view key, std::string missing) {
    return Stored(key, std::move(missing), &Json::is_string);
}

void DevicePreferences::Set(std::string_view key, std::int32_t value) { Store(key, value); }
void DevicePreferences::Set(std::string_view key, float value) { Store(key, value); }
void DevicePreferences::Set(std::string_view key, std::string value) { Store(key, std::move(value)); }

void DevicePreferences::Save() {
    if (!isChanged || openFile.empty()) return;
    try {
        // Invalid UTF-8 is replaced, since dump would otherwise throw an exception that the
        // handler below doesn't catch.
        GameFile::WriteAllText(openFile, values.dump(2, ' ', false, Json::error_handler_t::replace));
        // Cleared only after the write, so that a failed one is tried again at the next Save.
        isChanged = false;
    } catch (const FileError& error) {
        log.Error("Failed to save device preferences: ", error.what());
    }
}

}
