/*
 * Mirrors a map of open orders in one JSON file in the data folder. Load merges the file into the
 * map, and Set changes the map and then rewrites the whole file. File errors are logged and go no
 * further, so the map in memory stays usable when the disk copy could not be read or written.
 */
#include "shop/store/purchase_orders.h"

#include <nlohmann/json.hpp>

#include "common/files/game_file.h"
#include "common/files/json.h"
#include "common/texts/string_extensions.h"
#include "runtime/application.h"
#include "runtime/configuration/dictionary_extensions.h"
#include "runtime/logging/logger.h"

namespace Zedoza::Game {

using namespace DictionaryExtensions;

static const Logger log("Zedoza.Game.PurchaseOrders");

static std::filesystem::path File() { return Application::DataFolder() / "purchase_orders.json"; }

static std::string Pack(const GrantList& grants) {
    schema::GrantListComponent list;
    *list.mutable_grants() = grants;
    // Serialized protobuf is arbitrary bytes, while the JSON library refuses to dump strings that
    // are not valid UTF-8, hence the Base64.
    return StringExtensions::Base64Encode(list.SerializeAsString());
}

static GrantList Unpack(const std::string& text) {
    schema::GrantListComponent list;
    const std::optional<std::string> bytes = StringExtensions::Base64Decode(text);
    // Text that fails to decode or parse yields an empty list, which an order takes to mean the
    // product's own goods.
    return bytes && list.ParseFromString(*bytes) ? list.grants() : GrantList();
}

void PurchaseOrders::Load() {
    try {
        const Json saved =
            GameFile::ExistsWithLength(File()) ? TryParseJson(GameFile::ReadAllText(File())) : Json();
        // A missing or empty file leaves a null value and ends here, as does a file holding
        // anything but an object.
        if (!saved.is_object()) return;
        for (const auto& [product, order] : saved.items()) {
            orders_[product] = {SafeGetInt(order, "etid"), SafeGetString(order, "location"),
                                Unpack(SafeGetString(order, "grants"))};
            // Set only when the key is there, so an order that never recorded a trial stays
            // distinct from one with 0 days.
            if (order.contains("trialDays")) orders_[product].trialDays = SafeGetInt(order, "trialDays");
            orders_[product].payment = SafeGetString(order, "payment");
        }
    } catch (const FileError& error) {
        log.Error("Failed to read the purchases under way: ", error.what());
    }
}

std::optional<PurchaseOrder> PurchaseOrders::Find(const std::string& storeProductId) const {
    const auto found = orders_.find(storeProductId);
    return found == orders_.end() ? std::nullopt : std::optional(found->second);
}

void PurchaseOrders::Set(const std::string& storeProductId, std::optional<PurchaseOrder> order) {
    // Ending an order that isn't in the map returns early and spares the write.
    if (order) orders_[storeProductId] = std::move(*order);
    else if (orders_.erase(storeProductId) == 0) return;
    Save();
}

void PurchaseOrders::Save() const {
    Json saved = Json::object();
    for (const auto& [product, order] : orders_) {
        saved[product] = {{"etid", order.etid},
                          {"location", order.location},
                          {"grants", Pack(order.goods)},
                          {"payment", order.payment}};
        if (order.trialDays) saved[product]["trialDays"] = *order.trialDays;
    }
    try {
        GameFile::WriteAllText(File(), saved.dump());
    } catch (const FileError& error) {
        log.Error("Failed to note a purchase under way: ", error.what());
    }
}

}
