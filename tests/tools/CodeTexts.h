#pragma once
// The Japanese texts that stand in source code and that players see.

#include <string>
#include <string_view>
#include <vector>

namespace lumistra::test {

struct CodeText {
    std::string text;
    int line;
};

// Literals beside each other are one text. Left out is what only developers read (failures, logs), what is chosen by language
// on the spot, and tables of characters.
std::vector<CodeText> FindCodeTexts(std::string_view code);

} // namespace lumistra::test
