#pragma once

#include <map>
#include <string>

#include "content/requirement_value.h"

namespace Zedoza::Game {

// Lets ordinary requirements test a record of named numbers, which must outlive the provider.
class DictionaryRequirementsValueProvider final : public IGetRequirementsValue {
public:
    using Dictionary = std::map<std::string, std::int32_t>;

    explicit DictionaryRequirementsValueProvider(const Dictionary& values) : values_(values) {}

    std::int32_t GetCurrentRequirementsValue(const schema::Requirement& requirement,
                                             DateTime time) const override;

private:
    const Dictionary& values_;
};

}
