#pragma once

#include <string>

namespace lumistra::engine {

// The system's clipboard, for text.
class Clipboard {
public:
    static void SetText(const std::string& text);
    static std::string GetText();
};

} // namespace lumistra::engine
