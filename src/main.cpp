// The program's entry: its options, the engine, and the game in it.

#include "game/start/Main.h"
#include "app/ApplicationHost.h"
#include "base/JThread.h"
#include "engine/Engine.h"
#include "native/desktop/DesktopPlugin.h"

#include <charconv>
#include <cstdio>
#include <optional>
#include <span>
#include <string_view>

namespace {

using namespace lumistra;

// Wrong options end with 2, while a failed start hands 1 to Leave, so a caller can tell them
// apart.
constexpr int WRONG_OPTIONS = 2;
constexpr int WORKERS_END_MILLIS = 2000;

constexpr const char* USAGE = "lumistra [--frames N] [--capture FILE.png] [--size WxH] [--language CODE]\n"
                              "  --frames    end by itself after so many frames\n"
                              "  --capture   write the last frame to a file\n"
                              "  --size      of the window, like 1280x720\n"
                              "  --language  like ja or en, instead of the desktop's\n";

// Takes a number above 0 from the start of the text.
bool TakeNumber(std::string_view& text, int& number) {
    // from_chars takes no leading blank or plus. It does read a minus, which then fails the test
    // for above 0; a number too large for an int is told by the error alone.
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // What follows the number stays in the text: "1280x720" leaves "x720" for TakeSize to go on
    // with.
    text.remove_prefix(static_cast<std::size_t>(end - text.data()));
    return error == std::errc() && number > 0;
}

// For "1280x720" the width takes 1280, the x is dropped, the height takes 720 and nothing is left;
// "1280x720p" fails on its rest. The width may be stored already when the height fails, but
// ReadOptions then drops the settings whole.
bool TakeSize(std::string_view text, engine::Settings& settings) {
    if (!TakeNumber(text, settings.width) || !text.starts_with('x')) return false;
    text.remove_prefix(1);
    return TakeNumber(text, settings.height) && text.empty();
}

bool TakeOption(std::string_view name, std::string_view value, engine::Settings& settings) {
    if (name == "--frames") return TakeNumber(value, settings.frames) && value.empty();
    if (name == "--size") return TakeSize(value, settings);
    if (name == "--capture")
        settings.capture = value;
    else if (name == "--language")
        settings.language = value;
    else
        return false;
    // Reached by the two text options alone: an empty file name or language is refused.
    return !value.empty();
}

std::optional<engine::Settings> ReadOptions(std::span<char* const> arguments) {
    engine::Settings settings;
    for (std::size_t i = 0; i < arguments.size(); i += 2) {
        // Options come in pairs. A last name without a value is refused before the place after it
        // is read, and a repeated option overwrites the earlier one.
        if (i + 1 == arguments.size() || !TakeOption(arguments[i], arguments[i + 1], settings)) return std::nullopt;
    }
    return settings;
}

} // namespace

int main(int count, char** arguments) {
    // The first argument is the program's own name, which subspan skips; that needs a count of at
    // least 1.
    const std::optional<engine::Settings> settings =
        ReadOptions(std::span(arguments, static_cast<std::size_t>(count)).subspan(1));
    if (!settings) {
        std::fputs(USAGE, stderr);
        return WRONG_OPTIONS;
    }
    try {
        engine::Engine::Open(*settings);
    } catch (const engine::StartException&) {
        engine::Engine::Leave(1);
    }
    native::DesktopPlugin::Install({arguments, arguments + count});
    Main game;
    ApplicationHost host(game);
    const int exitCode = engine::Engine::Run(host);
    // Comes after Run has returned, but while game and host, both locals of main, still exist.
    JThread::EndAll(WORKERS_END_MILLIS);
    engine::Engine::Leave(exitCode);
}
