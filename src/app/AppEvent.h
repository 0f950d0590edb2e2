#pragma once
// What happens to the whole application, as its forms are told.

#include <string>
#include <vector>

namespace lumistra {

enum class AppEventType {
    Hidden = 0, // in the background
    Sleep = 1,
    Browser = 2, // a page is about to open in the browser; its address is the argument
    Exit = 3,
    Resume = 4 // in the foreground again
};

struct AppEvent {
    AppEventType Type;
    std::vector<std::string> Args{};
};

} // namespace lumistra
