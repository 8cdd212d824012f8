/*
 * Reads version texts into three numbers and writes them back with the build padded to three
 * digits.
 */
#include "runtime/configuration/application_version.h"

#include "common/texts/parse.h"
#include "common/texts/text.h"
#include "runtime/logging/logger.h"

namespace Zedoza {

static const Logger log("Zedoza.ApplicationVersion");

ApplicationVersion ApplicationVersion::Parse(std::string_view line) {
    ApplicationVersion version;
    // starts_with counts as 1 or 0, so a single leading v is cut.
    std::string_view rest = line.substr(line.starts_with('v'));
    for (std::int32_t* number : {&version.majorVersion, &version.minorVersion, &version.buildVersion}) {
        // Without a dot, find gives npos and the minimum takes the whole rest.
        const std::size_t length = std::min(rest.find('.'), rest.size());
        const auto parsed = ParseInteger<std::int32_t>(rest.substr(0, length));
        if (!parsed) {
            log.Error("Caught parse exception parsing application version from ", line, " Setting to 0.0.0");
            return {.isValid = false};
        }
        *number = *parsed;
        if (length == rest.size()) break;
        // Drops the number and its dot: "1.4.7" leaves "4.7".
        rest.remove_prefix(length + 1);
    }
    return version;
}

std::string ApplicationVersion::ToVersionString() const {
    // 7 gives .007, 42 gives .042 and 123 gives .123.
    const char* separator = buildVersion <= 9 ? ".00" : buildVersion <= 99 ? ".0" : ".";
    return Text(majorVersion, ".", minorVersion, separator, buildVersion);
}

}
