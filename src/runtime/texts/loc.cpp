#include "runtime/texts/loc.h"

#include "common/texts/markup.h"
#include "common/texts/string_utils.h"
#include "runtime/game_constants.h"
#include "runtime/service_locator.h"
#include "runtime/texts/localization.h"
#include "schema/content/localization.pb.h"

namespace Zedoza::Game {

// Blobs come in chat messages: one made to nest or to grow without end must not exhaust stack or memory.
constexpr int MostPhrases = 8;

static std::string Localize(const schema::LocalizationBlob& blob, int& phrasesLeft) {
    if (!blob.has_key() || phrasesLeft-- <= 0) return {};
    const auto texts = ServiceLocator::LocalizationManager;
    if (texts && !texts->HasKey(blob.key().sheet(), blob.key().key())) return {};  // a newer game's, or none
    Substitutions substitutions;
    for (const auto& [name, value] : blob.substitutions())
        substitutions[name] = value.literal().empty() ? Localize(value.blob(), phrasesLeft) : value.literal();
    return StringUtils::TruncateString(Loc::alize(blob.key().sheet(), blob.key().key(), substitutions),
                                       GameConstants::MaxChatMessageLen, "");
}

std::string Loc::alize(std::string_view key, const Substitutions& substitutions) {
    return alize(schema::General, key, substitutions);
}

std::string Loc::alize(schema::LocalizationSheet sheet, std::string_view key,
                       const Substitutions& substitutions) {
    const auto texts = ServiceLocator::LocalizationManager;
    if (!texts) return std::string(key);     // the rules also run without texts
    Substitutions literals = substitutions;  // a name must not bring colours or links into a text
    for (auto& [name, value] : literals) value = Markup::Literal(value);
    return texts->Localize(sheet, key, literals);
}

std::string Loc::alize(const schema::LocalizationKey& key) { return alize(key.sheet(), key.key()); }

std::string Loc::alize(const schema::LocalizationBlob& blob) {
    int phrasesLeft = MostPhrases;
    return Localize(blob, phrasesLeft);
}

bool Loc::HasKey(schema::LocalizationSheet sheet, std::string_view key) {
    const auto texts = ServiceLocator::LocalizationManager;
    return texts && texts->HasKey(sheet, key);
}

}
