#pragma once

#include <cstdint>
#include <string>

namespace Zedoza {

// The phone or tablet that the game runs on. A desktop computer stands in for one with Android.
struct Device {
    std::string id;             // unique, and the same at every start
    std::string advertisingId;  // empty: the device keeps it to itself
    std::string appSetId;       // the same for all of the maker's games; may be empty
    std::string model;
    std::string platform = "Android";
    std::string operatingSystem;  // "Android OS 13 / API-33 (...)"
    std::int32_t sdkLevel = 0;
    std::string locale;           // "pt_BR"; may be empty
    std::string networkOperator;  // may be empty

    // 0 where the device doesn't tell.
    std::int32_t systemMemorySize = 0;    // MB
    std::int32_t graphicsMemorySize = 0;  // MB
    std::int32_t processorCount = 0;
    std::int32_t processorFrequency = 0;  // MHz

    // As requests to the backend name it.
    std::string ReportedPlatform() const { return platform == "iOS" ? "IPhonePlayer" : platform; }

    static Device& Current();  // a test may play another device
};

namespace CarrierInfo {

inline std::string GetCarrierName() {
    const std::string& name = Device::Current().networkOperator;
    return name.empty() ? "Unknown" : name;
}

}

}
