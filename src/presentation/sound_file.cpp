/*
 * Walks through the chunks of a WAV file until it has samples, and turns the header's channels and
 * bits into an OpenAL format. The file and the number stream share one read position, so the order
 * of reads matters.
 */
#include "presentation/sound_file.h"

#include <AL/al.h>
#include <QDataStream>
#include <QFile>

namespace Zedoza::Game {

// Gives 0 for a combination that has no format here, which ReadSoundFile turns into no result.
static int FindFormat(int channels, int bits) {
    if (bits == 16) return channels == 1 ? AL_FORMAT_MONO16 : channels == 2 ? AL_FORMAT_STEREO16 : 0;
    if (bits == 8) return channels == 1 ? AL_FORMAT_MONO8 : channels == 2 ? AL_FORMAT_STEREO8 : 0;
    return 0;
}

std::optional<SoundFile> ReadSoundFile(const std::filesystem::path& resource) {
    // "RIFF", a size and "WAVE" take four bytes each, so chunks start at 12.
    constexpr int firstChunk = 12, plainSamples = 1;
    QFile file(resource);
    if (!file.open(QFile::ReadOnly) || file.read(4) != "RIFF" || !file.seek(firstChunk)) return {};
    QDataStream numbers(&file);
    numbers.setByteOrder(QDataStream::LittleEndian);

    SoundFile sound;
    while (sound.samples.isEmpty()) {
        const QByteArray name = file.read(4);
        quint32 size = 0;
        numbers >> size;
        // Also ends the loop at the end of a file without samples.
        if (numbers.status() != QDataStream::Ok) return {};
        // Chunks are padded to an even length: 5 bytes that start at 20 put the next chunk at 26.
        const qint64 next = file.pos() + size + size % 2;
        if (name == "fmt ") {
            quint16 encoding = 0, channels = 0, bytesPerMoment = 0, bits = 0;
            quint32 bytesPerSecond = 0;
            numbers >> encoding >> channels >> sound.samplesPerSecond >> bytesPerSecond >> bytesPerMoment >>
                bits;
            if (encoding == plainSamples) sound.format = FindFormat(channels, bits);
        } else if (name == "data") {
            sound.samples = file.read(size);
        }
        file.seek(next);
    }
    // Also the case when the samples came before the format, since the loop ends with them.
    if (sound.format == 0) return {};
    return sound;
}

}
