#include "commands/saves/saved_copy.h"

#include <google/protobuf/util/json_util.h>
#include <tuple>

#include "commands/saves/save_lineage.h"
#include "common/files/save_cipher.h"
#include "player/record_values.h"
#include "runtime/configuration/application_version.h"
#include "runtime/configuration/settings.h"
#include "runtime/logging/logger.h"
#include "schema/player/player.pb.h"
#include "schema/services/storage.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.LocalSimulationManager");

namespace {

const CryptUtil& Cipher() {
    static const CryptUtil cipher(Settings::Current().signingText, Settings::Current().saveCipherSalt);
    return cipher;
}

std::unique_ptr<schema::Player> UnpackPlayer(const std::string& payload, bool isFromNewerApplication) {
    try {
        auto record = std::make_unique<schema::Player>();
        google::protobuf::util::JsonParseOptions options;
        options.ignore_unknown_fields = isFromNewerApplication;
        const auto status =
            google::protobuf::util::JsonStringToMessage(Cipher().Decrypt(payload), record.get(), options);
        if (status.ok()) return record;
        log.Error("A save holds no player: ", status.ToString());
    } catch (const CipherError& error) {
        log.Error("A save can't be deciphered: ", error.what());
    }
    return nullptr;
}

}

std::string PackPlayer(const schema::Player& record) {
    std::string json;
    const auto status = google::protobuf::util::MessageToJsonString(record, &json);
    if (status.ok()) return Cipher().Encrypt(json);
    log.Error("The player can't be written: ", status.ToString());
    return {};
}

SavedCopy::SavedCopy(std::string found, const ApplicationVersion& running) : bytes(std::move(found)) {
    schema::storage::SaveState state;
    if (bytes.empty() || !state.ParseFromString(bytes)) return;
    lastModified = ToDateTime(state.last_modified());
    isFromNewerApplication = ApplicationVersion::Parse(state.application_version()).IsAfter(running);
    record = UnpackPlayer(state.pay_load(), isFromNewerApplication);
}

// Clocks go wrong, so dates decide only between equals.
bool SavedCopy::HasMorePlayThan(const SavedCopy& other) const {
    if (!record || !other.record) return lastModified > other.lastModified;
    const bool isLater = SaveLineage::Holds(*record, *other.record);
    if (isLater != SaveLineage::Holds(*other.record, *record)) return isLater;

    // Two devices went on from the same save. Playing takes towers; a game that is only left open saves, too.
    const auto play = [](const SavedCopy& copy) {
        return std::tuple(copy.record->next_tower_id(), copy.record->save_version(), copy.lastModified);
    };
    return play(*this) > play(other);
}

SavedCopy& SavedCopy::operator=(SavedCopy&&) = default;
SavedCopy::~SavedCopy() = default;

}
