/*
 * Reads the parsed JSON of a request member by member and throws UnreadableRequest when a value
 * does not fit. The typed readers go through Member, which tells a missing value from one of the
 * wrong type. Fields holds a reference, so the JSON must outlive it and the Fields taken from it.
 */
#include "sandbox/core/call.h"

#include <utility>

namespace Zedoza::Sandbox {

namespace {

// Each is both the answer for a missing member and the sample of the type expected.
const Json NoText = "", NoFlag = false, NoNumber = 0, NoObject = Json::object(), NoList = Json::array();

std::int64_t ToNumber(const Json& value) {
    if (!value.is_number_integer()) throw UnreadableRequest();
    return value;
}

}

bool Fields::Has(const char* key) const { return object_.contains(key) && !object_[key].is_null(); }

const Json& Fields::Member(const char* key, const Json& missing) const {
    if (!Has(key)) return missing;
    const Json& member = object_[key];
    // Numbers are exempt: the parser types a 5 as unsigned while NoNumber is signed, so ToNumber
    // checks them instead.
    if (member.type() != missing.type() && !missing.is_number()) throw UnreadableRequest();
    return member;
}

std::string Fields::String(const char* key, std::size_t maxBytes) const {
    const Json& text = Member(key, NoText);
    // dump() adds the quotes: a text of 2 letters comes out as 4 bytes.
    constexpr std::size_t quotes = 2;
    if (text.dump().size() > maxBytes + quotes) throw UnreadableRequest();
    return text;
}

bool Fields::Flag(const char* key) const { return Member(key, NoFlag); }

std::int64_t Fields::LongNumber(const char* key) const { return ToNumber(Member(key, NoNumber)); }

std::int32_t Fields::Number(const char* key) const {
    const std::int64_t number = LongNumber(key);
    if (!std::in_range<std::int32_t>(number)) throw UnreadableRequest();
    return std::int32_t(number);
}

std::vector<std::int64_t> Fields::Numbers(const char* key) const {
    std::vector<std::int64_t> numbers;
    for (const Json& each : Member(key, NoList)) numbers.push_back(ToNumber(each));
    return numbers;
}

Fields Fields::Object(const char* key) const { return Fields(Member(key, NoObject)); }

std::vector<Fields> Fields::Objects(const char* key) const {
    std::vector<Fields> objects;
    for (const Json& each : Member(key, NoList)) objects.emplace_back(each);
    return objects;
}

std::string Call::Argument(const std::string& name) const {
    const auto found = query.find(name);
    return found == query.end() ? "" : found->second;
}

}
