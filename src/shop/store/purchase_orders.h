#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>

#include "player/rules/grant_manager.h"
#include "schema/content/grant.pb.h"

namespace Zedoza::Game {

// What the player asked for. The store knows only its own product, which several templates may share.
struct PurchaseOrder {
    std::int32_t etid = 0;
    std::string location;
    GrantList goods = {};                        // none: the product's own, whatever they are by then
    std::optional<std::int32_t> trialDays = {};  // that the store offered; none in an older game's order
    std::string payment = {};                    // its name, should the store give it none
};

// The purchases under way, by store product id. They are kept on the device, for a payment that arrives in a
// later run.
class PurchaseOrders {
public:
    void Load();

    std::optional<PurchaseOrder> Find(const std::string& storeProductId) const;
    void Set(const std::string& storeProductId, std::optional<PurchaseOrder> order);  // none: it is over

private:
    void Save() const;

    std::map<std::string, PurchaseOrder> orders_;
};

}
