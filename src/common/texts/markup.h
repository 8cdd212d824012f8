#pragma once

#include <string>
#include <string_view>

// The game's own tags, the only ones that a rich label obeys: <color=#FF2E65>…</color> and
// <link=https://…>…</link>.
namespace Zedoza::Markup {

// Somebody else's text, whose tags are then shown like any other letters. It looks the same as before.
std::string Literal(std::string_view text);

// As the HTML that labels know, with everything else escaped. A link that isn't wanted leaves its words.
std::string ToHtml(std::string_view markup, bool withLinks);

}
