#pragma once

#include <QCoroTask>
#include <cstdint>
#include <map>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

#include "common/files/json.h"
#include "content/build/raw_entity_template.h"

namespace Zedoza::Game {

struct ProcessedEntityTemplate {
    std::int32_t entityTemplateId = 0;
    std::string entityTemplateName;
    Json data;  // with ids in place of all names, and nothing in shorthand
    std::string fileName;
    std::string fileCheckSum;
    std::string mappedText;  // what data was read from
};

// Numbers the templates: authors refer to them by name, the game by id. Every problem throws a
// std::runtime_error with the reason.
namespace EntityTemplatePreprocessor {

// The templates in their order. They must define every name that they refer to.
QCoro::Task<std::vector<ProcessedEntityTemplate>> PreprocessEntityTemplates(
    std::vector<RawEntityTemplate> raws, std::string idSource);

// The source is the address of the service that assigns the ids, or a file with a copy of its answer: lines
// of a name, a tab and an id.
using ContentIds = std::map<std::string, std::int32_t, std::less<>>;
QCoro::Task<ContentIds> MapContentIds(std::string idSource, std::vector<std::string> names);

}

}
