#pragma once

#include <algorithm>
#include <cstdint>
#include <google/protobuf/timestamp.pb.h>
#include <vector>

#include "common/date_time.h"
#include "common/numbers/big_double.h"
#include "common/numbers/integer.h"
#include "schema/values.pb.h"

// How records keep dates, big numbers and maps.
namespace Zedoza::Game {

// A date that was never set reads as the smallest one.
DateTime ToDateTime(const google::protobuf::Timestamp& timestamp);
google::protobuf::Timestamp ToTimestamp(DateTime time);

inline BigDouble ToBigDouble(const schema::BigDoubleValue& value) {
    return {value.mantissa(), value.exponent()};
}
schema::BigDoubleValue ToBigDoubleValue(const BigDouble& value);

// A map's own order changes from run to run, so whoever draws from it or takes the first match walks these.
template <class Map>
std::vector<typename Map::key_type> SortedKeys(const Map& map) {
    std::vector<typename Map::key_type> keys;
    keys.reserve(map.size());
    for (const auto& [key, value] : map) keys.push_back(key);
    std::ranges::sort(keys);
    return keys;
}

using Zedoza::Saturate;
inline std::int32_t Saturate(const BigDouble& value) { return Saturate(value.ToDouble()); }

// The entry, or the given value where there is none.
template <class Map>
typename Map::mapped_type ValueOr(const Map& map, const typename Map::key_type& key,
                                  typename Map::mapped_type otherwise) {
    const auto found = map.find(key);
    return found == map.end() ? otherwise : found->second;
}

}
