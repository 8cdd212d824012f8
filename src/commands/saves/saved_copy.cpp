/*
 * Turns the bytes of a save into a player record, packs a record again, and tells which of two
 * saves has more play in it. Reading goes through three layers: the envelope, the cipher and the
 * JSON. Where one fails, an error is logged and the record stays null, but the bytes remain for
 * the caller to keep. PackPlayer gives only the payload, which the caller puts into an envelope.
 */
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

CryptUtil Cipher(const std::string& passphrase) {
    return CryptUtil(passphrase, Settings::Current().saveCipherSalt);
}

// Empty, and an error line, when no passphrase fits.
std::string Decipher(const std::string& payload) {
    // Before saves had a passphrase of their own, they took the text that signs requests.
    for (const std::string& passphrase :
         {Settings::Current().savePassphrase, Settings::Current().signingText})
        try {
            std::string json = Cipher(passphrase).Decrypt(payload);
            // A message in JSON starts with a brace. Any other text means that the passphrase
            // didn't fit, and the next one is tried just as after a CipherError.
            if (json.starts_with('{')) return json;
        } catch (const CipherError&) {
        }
    log.Error("A save can't be deciphered");
    return {};
}

}

std::string PackPlayer(const schema::Player& record) {
    std::string json;
    const auto status = google::protobuf::util::MessageToJsonString(record, &json);
    // Built once, at the first call, so later changes to the settings don't reach it. Saves that
    // still needed the older text get the new passphrase when they are next packed.
    static const CryptUtil cipher = Cipher(Settings::Current().savePassphrase);
    if (status.ok()) return cipher.Encrypt(json);
    log.Error("The player can't be written: ", status.ToString());
    return {};
}

SavedCopy::SavedCopy(std::string found, const ApplicationVersion& running) : bytes(std::move(found)) {
    // No bytes means no save, which is no error and isn't logged.
    if (bytes.empty()) return;
    schema::storage::SaveState state;
    if (!state.ParseFromString(bytes)) {
        log.Error("A save is no envelope");
        return;
    }
    lastModified = ToDateTime(state.last_modified());
    // Date and version are taken before deciphering, so they are known even when the payload can't
    // be read.
    isFromNewerApplication = ApplicationVersion::Parse(state.application_version()).IsAfter(running);
    if (const std::string json = Decipher(state.pay_load()); !json.empty()) ReadPlayer(json);
}

void SavedCopy::ReadPlayer(const std::string& json) {
    auto player = std::make_unique<schema::Player>();
    const auto strictly = google::protobuf::util::JsonStringToMessage(json, player.get());
    if (!strictly.ok()) {
        // The failed attempt may have filled some fields already.
        player->Clear();
        google::protobuf::util::JsonParseOptions leniently;
        leniently.ignore_unknown_fields = true;  // and enumerators
        const auto status = google::protobuf::util::JsonStringToMessage(json, player.get(), leniently);
        if (!status.ok()) {
            log.Error("A save holds no player: ", status.ToString());
            return;
        }
        // A record together with this text means that the save was read, but not whole.
        unknown = strictly.ToString();
    }
    record = std::move(player);
}

// Clocks go wrong, so dates decide only between equals.
bool SavedCopy::HasMorePlayThan(const SavedCopy& other) const {
    // Both records must be there. If just one save holds the other, that settles it; if both or
    // neither do, the play decides.
    const bool isLater = SaveLineage::Holds(*record, *other.record);
    if (isLater != SaveLineage::Holds(*other.record, *record)) return isLater;

    // Two devices went on from the same save. Playing takes towers and wins waves; a game that is only left
    // open saves, too.
    const auto play = [](const SavedCopy& copy) {
        return std::tuple(copy.record->next_tower_id(), copy.record->waves_completed_all_time(),
                          copy.record->save_version(), copy.lastModified);
    };
    // Tuples compare from the left: tower id 40 beats 38 whatever the waves, and only at equal ids
    // do the waves count. A full tie answers false both ways.
    return play(*this) > play(other);
}

SavedCopy& SavedCopy::operator=(SavedCopy&&) = default;
SavedCopy::~SavedCopy() = default;

}
