#pragma once

#include <QByteArray>
#include <filesystem>
#include <optional>

namespace Zedoza::Game {

// What a WAV file holds, as OpenAL takes it.
struct SoundFile {
    int format = 0;  // AL_FORMAT_...
    int samplesPerSecond = 0;
    QByteArray samples;
};

// None unless its samples are plain ones of 8 or 16 bits, mono or stereo.
std::optional<SoundFile> ReadSoundFile(const std::filesystem::path& resource);

}
