/*
 * Describes the build and the device to the rest of the game. Load reads a text resource of
 * key=value lines and publishes the result as Current. The constructor takes the version texts
 * from those lines, and the type and log level from a table by environment name. The other methods
 * derive their answers from the device, the configuration, the settings and the game's constants.
 */
#include "runtime/configuration/environment.h"

#include <QLocale>
#include <algorithm>
#include <ranges>
#include <stdexcept>

#include "common/texts/parse.h"
#include "common/texts/qt_text.h"
#include "runtime/configuration/settings.h"
#include "runtime/device/device.h"
#include "runtime/resources.h"
#include "schema/services/discovery.pb.h"

namespace Zedoza::Game {

namespace {

struct NamedEnvironment {
    std::string_view name;
    EnvironmentType type;
    LogLevel minLogLevel;
};

constexpr NamedEnvironment Environments[] = {
    {"prod", EnvironmentType::Production, LogLevel::Error},
    {"dev", EnvironmentType::Dev, LogLevel::Info},
    {"local", EnvironmentType::Local, LogLevel::On},
};

// The backend knows some languages by codes that have since been replaced.
constexpr std::pair<QLocale::Language, std::string_view> LanguageCodes[] = {
    {QLocale::Afrikaans, "AF"},
    {QLocale::Arabic, "AR"},
    {QLocale::Basque, "EU"},
    {QLocale::Belarusian, "BY"},
    {QLocale::Bulgarian, "BG"},
    {QLocale::Catalan, "CA"},
    {QLocale::Czech, "CS"},
    {QLocale::Danish, "DA"},
    {QLocale::Dutch, "NL"},
    {QLocale::English, "EN"},
    {QLocale::Estonian, "ET"},
    {QLocale::Faroese, "FO"},
    {QLocale::Finnish, "FI"},
    {QLocale::French, "FR"},
    {QLocale::German, "DE"},
    {QLocale::Greek, "EL"},
    {QLocale::Hebrew, "IW"},
    {QLocale::Hungarian, "HU"},
    {QLocale::Icelandic, "IS"},
    {QLocale::Indonesian, "IN"},
    {QLocale::Italian, "IT"},
    {QLocale::Japanese, "JA"},
    {QLocale::Korean, "KO"},
    {QLocale::Latvian, "LV"},
    {QLocale::Lithuanian, "LT"},
    {QLocale::NorwegianBokmal, "NO"},
    {QLocale::NorwegianNynorsk, "NO"},
    {QLocale::Polish, "PL"},
    {QLocale::Portuguese, "PT"},
    {QLocale::Romanian, "RO"},
    {QLocale::Russian, "RU"},
    {QLocale::Serbian, "SH"},
    {QLocale::Croatian, "SH"},
    {QLocale::Slovak, "SK"},
    {QLocale::Slovenian, "SL"},
    {QLocale::Spanish, "ES"},
    {QLocale::Swedish, "SV"},
    {QLocale::Thai, "TH"},
    {QLocale::Turkish, "TR"},
    {QLocale::Ukrainian, "UK"},
    {QLocale::Vietnamese, "VI"},
};

}

void Environment::Load() {
    const auto description = ReadTextResource("Environment/environment");
    // Thrown before Current changes, so a former environment stays in place.
    if (!description) throw std::runtime_error("The description of the build is missing");
    Current = std::make_shared<Environment>(*description, GameConstants::EnvName);
}

Environment::Environment(std::string_view description, std::string_view environmentName) {
    for (const auto part : std::views::split(description, '\n')) {
        const std::string_view line = Trim(std::string_view(part.begin(), part.end()));
        const auto separator = line.find('=');
        if (separator == line.npos) continue;
        const std::string_view key = line.substr(0, separator);
        std::string_view value = line.substr(separator + 1);
        // Cuts the value at a second equals sign: "version=1.4.7=x" gives 1.4.7. Without one, find
        // gives npos and the whole value stays.
        value = value.substr(0, value.find('='));
        // The keys are tested line by line, so a repeated key overwrites the earlier value.
        if (key == "version") AppVersion = ApplicationVersion::Parse(value);
        if (key == "built_on") BuiltOnString = value;
        if (key == "xq_version") XqVersion = value;
    }

    const auto found = std::ranges::find(Environments, environmentName, &NamedEnvironment::name);
    // An unknown name is no error: Type and MinLogLevel keep their initial values.
    if (found == std::end(Environments)) return;
    Type = found->type;
    MinLogLevel = found->minLogLevel;
}

void Environment::GetAndroidAppSetId() {
    AndroidAppSetId = Device::Current().appSetId;
    WriteToConsole(LogLevel::Info, Text("ASID: ", AndroidAppSetId));
}

// The lower-case form is also a folder in AssetPath.
std::string Environment::Platform() { return ToQt(Device::Current().platform).toLower().toStdString(); }

std::int32_t Environment::AndroidVersion() const { return Device::Current().sdkLevel; }

// Turns en_US into en-US. The fallback serves only an empty locale.
std::string Environment::SystemLocale() const {
    std::string locale = Device::Current().locale;
    std::ranges::replace(locale, '_', '-');
    return locale.empty() ? "en-US" : locale;
}

// Looks only at the locale's language, so de_AT and de_DE both give DE. Some languages share a
// code, as Serbian and Croatian do with SH, and one outside the table gives EN.
std::string Environment::DeviceLanguageApproximate() const {
    const auto language = QLocale(ToQt(Device::Current().locale)).language();
    for (const auto& [known, code] : LanguageCodes)
        if (known == language) return std::string(code);
    return "EN";
}

std::string Environment::DeviceId() const { return Device::Current().id; }

std::string Environment::AdvertisingId() const {
    const Device& device = Device::Current();
    // Without an advertising id this equals DeviceId.
    return device.advertisingId.empty() ? device.id : device.advertisingId;
}

std::string Environment::AssetBasePath() const {
    // Configuration must be set before this is called.
    return Text("https://", Configuration->cdn_url(), "/Assets");
}

// Ends in a slash, so a file's name can follow directly: prod on android ends in
// /Assets/prod/android/.
std::string Environment::AssetPath() const {
    return Text(AssetBasePath(), "/", GameConstants::EnvName, "/", Platform(), "/");
}

// The name changes with GameDataVersion, so states of different data versions don't share one.
std::string Environment::MainPlayerStateBlobName() const {
    return Text("PlayerState-", GameConstants::GameDataVersion);
}

// Hands out the settings' signingText by reference, without a copy.
const std::string& Environment::RedaDuruSessionId() { return Settings::Current().signingText; }

const std::string& Environment::XCodeBuildVersion() { return Settings::Current().helpIntegrityText; }

}
