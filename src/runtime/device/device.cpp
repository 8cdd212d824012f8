/*
 * Describes the desktop computer as an Android device of SDK level 33, from what Qt, sysconf and
 * the processor's system file report, once, at the first call of Current.
 */
#include "runtime/device/device.h"

#include <QLocale>
#include <QSysInfo>
#include <fstream>
#include <thread>
#include <unistd.h>

#include "common/files/hash.h"
#include "common/texts/text.h"

namespace Zedoza {

namespace {

// The machine's own id must stay on it, so the game shows digests of it.
std::string Identifier(std::string_view purpose) {
    // The purpose is hashed along with the machine's id, so each purpose gets a different
    // identifier that is the same at every start. Where the host name has to stand in, renaming
    // the computer changes them all.
    std::string machine = QSysInfo::machineUniqueId().toStdString();
    if (machine.empty()) machine = QSysInfo::machineHostName().toStdString();
    return HashUtils::SHA256(Text(purpose, ":", machine)).substr(0, 32);
}

std::string Locale() {
    const QLocale locale = QLocale::system();
    return locale.language() == QLocale::C ? "" : locale.name().toStdString();
}

std::int32_t SystemMemorySize() {
    // Dividing by 1024 between the steps keeps the product small: 4194304 pages of 4096 bytes
    // become 4096, then 16777216 KB, then 16384 MB.
    return static_cast<std::int32_t>(sysconf(_SC_PHYS_PAGES) / 1024 * sysconf(_SC_PAGESIZE) / 1024);
}

std::int32_t ProcessorFrequency() {
    // Stays 0 where the file can't be opened; 3600000 kHz gives 3600 MHz.
    std::int32_t kilohertz = 0;
    std::ifstream("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq") >> kilohertz;
    return kilohertz / 1000;
}

}

Device& Device::Current() {
    static Device desktop{
        .id = Identifier("device"),
        .advertisingId = Identifier("advertising"),
        .appSetId = Identifier("app set"),
        .model = "Desktop " + QSysInfo::currentCpuArchitecture().toStdString(),
        .operatingSystem = "Android OS 13 / API-33 (" + QSysInfo::prettyProductName().toStdString() + ")",
        .sdkLevel = 33,
        .locale = Locale(),
        .systemMemorySize = SystemMemorySize(),
        .processorCount = static_cast<std::int32_t>(std::thread::hardware_concurrency()),
        .processorFrequency = ProcessorFrequency(),
    };
    return desktop;
}

}
