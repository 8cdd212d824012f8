#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace Zedoza {

// Of the application, the content or its data. Its text is part of download addresses.
struct ApplicationVersion {
    std::int32_t majorVersion = 0;
    std::int32_t minorVersion = 0;
    std::int32_t buildVersion = 0;
    bool isValid = true;  // false for a text that did not parse; comparisons ignore it

    // "1.4.7" or "v1.4.7"; missing parts are 0, and those after the third are ignored. Any other text is
    // logged and gives the invalid 0.0.0.
    [[nodiscard]] static ApplicationVersion Parse(std::string_view line);

    std::string ToVersionString() const;  // 1.4.007

    bool IsAtleast(const ApplicationVersion& that) const { return Numbers() >= that.Numbers(); }
    bool IsAtleast(std::string_view that) const { return IsAtleast(Parse(that)); }
    bool IsAfter(const ApplicationVersion& that) const { return Numbers() > that.Numbers(); }
    bool IsExactly(const ApplicationVersion& that) const { return Numbers() == that.Numbers(); }

private:
    std::array<std::int32_t, 3> Numbers() const { return {majorVersion, minorVersion, buildVersion}; }
};

}
