#pragma once

#include <QString>

#include "common/numbers/big_double.h"
#include "ui/lists/list_model.h"

namespace Zedoza::Game {

// What something costs, as a PriceButton shows it.
struct Price {
    Q_GADGET

public:
    // Affordable by what the player has at this moment.
    static Price Resource(std::int32_t resourceEtid, const BigDouble& amount);
    static Price Money(std::string_view storeText);  // empty while the store hasn't answered
    static Price Video();
    static Price Free();

    FIELD(QString, kind);  // "resource", "money", "video", "free"
    FIELD(QString, text);
    FIELD(QString, icon);  // an asset, or none
    FIELD(bool, isTooHigh);

    bool operator==(const Price&) const = default;
};

}
