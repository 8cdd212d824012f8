#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace Zedoza::Game {

class IEntityTemplateProvider;

// JSON written by people names templates, as in "e_coins"; records hold their ids.

// Puts the id that is found for it in place of every quoted name; without one the name stays.
std::string ReplaceEntityTemplateNames(
    std::string_view text, const std::function<std::optional<std::int32_t>(const std::string& name)>& findId);

// With the ids of the content. An unknown name is logged.
std::string ReplaceEntityTemplateNames(std::string_view text, const IEntityTemplateProvider& content);

}
