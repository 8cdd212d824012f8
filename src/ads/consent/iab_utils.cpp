/*
 * Reads and writes the consent values kept by ConsentPlatform and turns their texts into lists of
 * ids. The framework's lists are rows of bits whose positions are the ids; the additional consent
 * string is split at "~" and then at ".". Each call goes back to the store, so results follow the
 * latest form.
 */
#include "ads/consent/iab_utils.h"

#include <QStringList>
#include <stdexcept>

#include "common/texts/parse.h"
#include "platform/consent/consent_platform.h"
#include "runtime/logging/logger.h"

namespace Zedoza::Game::IABUtils {

static const Logger log("Zedoza.Game.IABUtils");

std::string GetIABString(std::string_view key) {
    const auto stored = ConsentPlatform::Current().Stored(key);
    if (std::holds_alternative<std::int32_t>(stored))
        log.Error("failed to fetch IAB string (check type?), key: ", key, " exception: it is an integer");
    const auto* text = std::get_if<std::string>(&stored);
    return text ? *text : "";
}

std::int32_t GetIABInt(std::string_view key) {
    const auto stored = ConsentPlatform::Current().Stored(key);
    if (std::holds_alternative<std::string>(stored))
        log.Error("failed to fetch IAB int (check type?), key: ", key, " exception: it is a text");
    const auto* number = std::get_if<std::int32_t>(&stored);
    return number ? *number : -1;
}

void SetIABString(std::string_view key, std::string value) {
    ConsentPlatform::Current().Store(key, std::move(value));
}
void SetIABInt(std::string_view key, std::int32_t value) { ConsentPlatform::Current().Store(key, value); }

std::vector<std::int32_t> GetTCStringIDs(std::string_view bits) {
    std::vector<std::int32_t> ids;
    // Ids count from 1 while places count from 0: "1001" gives 1 and 4. Any character but '1'
    // counts as not set.
    for (std::size_t place = 0; place < bits.size(); ++place)
        if (bits[place] == '1') ids.push_back(static_cast<std::int32_t>(place + 1));
    return ids;
}

TransparencyAndConsentData GetTransparencyAndConsentData() {
    const auto ids = [](std::string_view key) { return GetTCStringIDs(GetIABString(key)); };
    // A missing key gives an empty list, just like a row of zeros.
    return {ids(IAB_KEY_VENDOR_CONSENTS),
            ids(IAB_KEY_VENDOR_LEGITIMATE_INTERESTS),
            ids(IAB_KEY_PURPOSE_CONSENTS),
            ids(IAB_KEY_PURPOSE_LEGITIMATE_INTERESTS),
            ids(IAB_KEY_PUBLISHER_CONSENT),
            ids(IAB_KEY_PUBLISHER_LEGITIMATE_INTERESTS),
            ids(IAB_KEY_PUBLISHER_CUSTOM_PURPOSES_CONSENTS),
            ids(IAB_KEY_PUBLISHER_CUSTOM_PURPOSES_LEGITIMATE_INTERESTS)};
}

// Throws to abandon the whole parse from any depth; ParseAdditionalConsentString catches it.
static std::int32_t ReadNumber(const QString& piece) {
    if (const auto number = ParseInteger<std::int32_t>(piece.toStdString())) return *number;
    throw std::invalid_argument("a piece is no integer");
}

static std::vector<std::int32_t> ReadNumbers(const QStringList& pieces) {
    std::vector<std::int32_t> numbers;
    for (const QString& piece : pieces) numbers.push_back(ReadNumber(piece));
    return numbers;
}

std::optional<AdditionalConsentData> ParseAdditionalConsentString(std::string_view text) try {
    if (text.empty()) return {};
    const QStringList parts = QString::fromUtf8(text).split('~');
    AdditionalConsentData data{.Version = ReadNumber(parts[0])};
    // value() answers an empty text past the end, where parts[1] would be out of range. "2" and
    // "2~" both give just the version.
    if (parts.value(1).isEmpty()) return data;
    data.UserConsentedIds = ReadNumbers(parts[1].split('.'));

    const QString disclosed = parts.value(2);
    const QStringList pieces = disclosed.split('.');
    // "dv." is caught first, as splitting it would hand an empty piece to ReadNumber. In
    // "2~3.7~dv.9" the pieces are "dv" and "9", and mid(1) leaves 9. An unknown prefix is logged
    // but keeps the version and the consented ids, whereas a piece that is no integer loses the
    // whole result.
    if (disclosed == "dv.") log.Warn("AC string Disclosed IDs has 'dv.' but no ids after: ", text);
    else if (pieces[0] == "dv") data.DisclosedIds = ReadNumbers(pieces.mid(1));
    else if (!disclosed.isEmpty()) log.Error("AC string Disclosed IDs format is incorrect: ", text);
    return data;
} catch (const std::invalid_argument& error) {
    log.Error("caught exception parsing ac string: ", text, " - ", error.what());
    return {};
}

}
