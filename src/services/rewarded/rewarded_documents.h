#pragma once

#include <nlohmann/json.hpp>
#include <optional>
#include <vector>

#include "runtime/configuration/dictionary_extensions.h"
#include "services/transport/record_reading.h"

// What the readers of the service's documents share. Each reader takes null for an object that is missing.
namespace Zedoza::Services::Rewarded {

inline const Json* AsObject(const Json& value) { return value.is_object() ? &value : nullptr; }

// Those that are rejected are left out.
template <class Record>
[[nodiscard]] std::vector<Record> ParseEach(const Json* list) {
    std::vector<Record> records;
    if (!list) return records;
    for (const Json& item : *list)
        if (auto record = Record::Parse(AsObject(item))) records.push_back(std::move(*record));
    return records;
}

}
