/*
 * Expands the short forms of a content file in place, so that later steps meet only full objects.
 * WriteOutShorthand first replaces wave gates anywhere in the document, then rewrites each stage
 * wave: a boss joins the enemies, and enemies and pays are expanded entry by entry. Whatever can't
 * be read ends in Fail, whose std::runtime_error WriteOutShorthand throws again with the file
 * name. By then the data may be half rewritten, so a caller must drop it.
 */
#include "content/build/shorthand.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "common/texts/text.h"

namespace Zedoza::Game {

namespace {

[[noreturn]] void Fail(const auto&... reason) { throw std::runtime_error(Text(reason...)); }

// Searches depth first through objects and arrays. A gate is replaced whole, which is why a key
// beside it is an error: it would vanish.
void WriteOutGates(Json& data) {
    if (const auto wave = data.is_object() ? data.find("opensAtWave") : data.end(); wave != data.end()) {
        if (data.size() != 1 || !wave->is_number_integer() || *wave < 1)
            Fail("opensAtWave wants a wave's number and nothing beside it");
        data = {{"requirementType", "WaveReachedRequirement"},
                {"checkType", "GreaterThanOrEqualTo"},
                {"checkAmount", *wave}};
        return;
    }
    if (data.is_structured())
        for (Json& value : data) WriteOutGates(value);
}

// Two leading numbers mean a count and an id, while a number before a text is an id with its
// resistance. So [3, 1207, "Splash"] becomes value 3, fixedNumber true, etid 1207 and resistance
// DamageTypeSplash; a bare 1207 gets value 1 and no fixedNumber.
void WriteOutEnemy(Json& entry) {
    if (entry.is_object()) return;
    Json parts = entry.is_array() ? entry : Json::array({entry});
    Json enemy = {{"value", 1}};
    if (parts.size() > 1 && parts[0].is_number() && parts[1].is_number()) {  // how many come
        enemy = {{"value", parts[0]}, {"fixedNumber", true}};
        parts.erase(0);
    }
    if (parts.empty() || parts.size() > 2 || !parts[0].is_number_integer() ||
        (parts.size() == 2 && !parts[1].is_string()))
        Fail("An enemy is a name, behind how many come and before what they resist, not ", entry.dump());
    enemy["etid"] = parts[0];
    if (parts.size() == 2) enemy["resistance"] = "DamageType" + parts[1].get<std::string>();
    entry = std::move(enemy);
}

void WriteOutEnemies(Json& enemies) {
    // Must be asked before the loop, after which each entry is an object. A first enemy that the
    // author wrote out keeps the author's value.
    const bool isFirstWritten = enemies.empty() || enemies[0].is_object();
    for (Json& entry : enemies) WriteOutEnemy(entry);
    // The wave bar shows whoever has the largest value. Without a fixed number it means nothing else from 1
    // on, so whoever is named first gets it.
    if (isFirstWritten || enemies[0].contains("fixedNumber")) return;
    // With 1207 first and [3, 1208] behind it, the first one's value rises from 1 to 3.
    for (const Json& other : enemies)
        enemies[0]["value"] = std::max(enemies[0].value("value", 1.0), other.value("value", 1.0));
}

void WriteOutPay(Json& entry) {
    if (entry.is_object()) return;
    if (entry.is_number_integer()) entry = {{"grantType", "ChestGrant"}, {"grantSubjectId", entry}};
    else if (entry.is_array() && entry.size() == 2 && entry[0].is_number_integer() &&
             entry[1].is_number_integer())
        entry = {{"grantType", "ResourceGrant"}, {"grantAmount", entry[0]}, {"grantSubjectId", entry[1]}};
    else Fail("A wave pays a chest, or a number and a resource, not ", entry.dump());
}

void WriteOutWave(Json& wave) {
    for (const char* list : {"enemies", "pays"})
        if (wave.contains(list) && !wave[list].is_array())
            Fail("A wave's ", list, " stand in [ ], even a single one");
    if (const auto boss = wave.find("boss"); boss != wave.end()) {
        // The boss goes in front, so that WriteOutEnemies gives him the largest value. This has to
        // happen before the enemies are expanded below.
        Json enemies = Json::array({*boss});
        for (const Json& company : wave.value("enemies", Json::array())) enemies.push_back(company);
        wave["enemies"] = std::move(enemies);
        wave["isBossWave"] = true;
        wave.erase("boss");
    }
    if (wave.contains("wavePower")) wave["overrideDefaultWavePower"] = true;
    if (const auto enemies = wave.find("enemies"); enemies != wave.end()) WriteOutEnemies(*enemies);
    if (const auto pays = wave.find("pays"); pays != wave.end()) {
        if (wave.contains("waveCompleteGrants"))
            Fail("Write all that a wave gives into its pays, since waveCompleteGrants beside it are lost");
        for (Json& entry : *pays) WriteOutPay(entry);
        wave["waveCompleteGrants"] = std::move(*pays);
        wave.erase("pays");
    }
}

}

void WriteOutShorthand(Json& data, const std::string& fileName) {
    // The pointer is tested with contains first, because indexing a missing path would create it
    // in the data.
    try {
        WriteOutGates(data);
        const Json::json_pointer waves("/components/stage/waves");
        if (data.contains(waves))
            for (Json& wave : data[waves]) WriteOutWave(wave);
    } catch (const std::runtime_error& error) {
        Fail(error.what(), " ", fileName);
    }
}

}
