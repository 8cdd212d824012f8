#pragma once

#include <QVariantList>

#include "common/numbers/big_double.h"
#include "ui/lists/list_model.h"

namespace schema {
class Grant;
}

namespace Zedoza::Game {

// Something to be had, as a RewardTile shows it.
struct Reward {
    Q_GADGET

public:
    static Reward Of(const schema::Grant& grant);
    static Reward Of(std::int32_t resourceEtid, const BigDouble& amount);

    // For a RewardRow. Grants with nothing to show, such as counters, are left out.
    static QVariantList ListOf(const auto& grants) {
        QVariantList rewards;
        for (const schema::Grant& grant : grants)
            if (const Reward reward = Of(grant); reward != Reward{}) rewards << QVariant::fromValue(reward);
        return rewards;
    }

    FIELD(QString, icon);    // an asset
    FIELD(QString, amount);  // "1,500", "5–20", "2h"; none for a single chest or tower

    bool operator==(const Reward&) const = default;
};

}
