#pragma once
// Wordings for players with a game controller, in place of those for a touch screen. Only consoles have them.

#include "core/Ref.h"
#include "core/Utf8.h"
#include "text/language/TranslationTable.h"

#include <string_view>

namespace lumistra::text {

TextMap ReadConsoleFile(std::string_view source);                            // a source line, then its wording
TextMap ReadConsoleList(std::string_view source, std::string_view language); // "en:source => wording" and other languages

Ref<const TextMap> MakeConsoleTexts(int column); // a TextColumn
// The wording for a text, or none; also none while no hints to buttons are shown.
OptText FindConsoleText(const TextMap& texts, std::string_view text);

} // namespace lumistra::text
