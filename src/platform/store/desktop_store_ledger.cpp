/*
 * Stores the ledger as a JSON array in the data folder, one object for each entry. Read builds a
 * new ledger each time and Write saves all of its entries, so a change is lost unless its caller
 * writes the same ledger back.
 */
#include "platform/store/desktop_store_ledger.h"

#include <nlohmann/json.hpp>

#include "common/files/game_file.h"
#include "common/files/json.h"
#include "runtime/application.h"
#include "runtime/configuration/dictionary_extensions.h"

namespace Zedoza::Game {

using namespace DictionaryExtensions;

static std::filesystem::path File() { return Application::DataFolder() / "desktop_store.json"; }

DesktopStoreLedger DesktopStoreLedger::Read() {
    DesktopStoreLedger ledger;
    if (!GameFile::ExistsWithLength(File())) return ledger;
    const Json rows = TryParseJson(GameFile::ReadAllText(File()));
    // Content that isn't an array counts as an empty ledger, and the next Write puts its own rows
    // in its place.
    if (!rows.is_array()) return ledger;
    for (const Json& row : rows)
        ledger.entries.push_back(
            {{SafeGetString(row, "product"), SafeGetString(row, "transaction"),
              SafeGetString(row, "subscription"), DateTime::FromUnixSeconds(SafeGetLong(row, "expiresOn"))},
             SafeGetBool(row, "isPaid"),
             SafeGetBool(row, "isConfirmed"),
             SafeGetInt(row, "renewsForDays")});
    return ledger;
}

bool DesktopStoreLedger::Write() const {
    Json rows = Json::array();
    for (const auto& [purchase, isPaid, isConfirmed, renewsForDays] : entries) {
        Json row = {{"product", purchase.storeProductId},
                    {"transaction", purchase.transactionId},
                    {"isPaid", isPaid},
                    {"isConfirmed", isConfirmed}};
        // Only subscriptions have these three; for other products the keys are absent and Read
        // falls back on its getters.
        if (!purchase.subscriptionId.empty())
            row.update({{"subscription", purchase.subscriptionId},
                        {"expiresOn", purchase.expiresOn.UnixSeconds()},
                        {"renewsForDays", renewsForDays}});
        rows.push_back(std::move(row));
    }
    try {
        GameFile::WriteAllText(File(), rows.dump(2));
        return true;
    } catch (const FileError&) {
        // Sell relies on this answer to report a sale that wasn't kept as failed.
        return false;
    }
}

}
