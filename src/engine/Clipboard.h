#pragma once
// The system's clipboard, for text.

#include <string>

namespace lumistra::engine {

class Clipboard {
public:
    static void SetText(const std::string& text);
    static std::string GetText();
};

} // namespace lumistra::engine
