/*
 * Passes text to and from SDL's clipboard, and frees what SDL allocates.
 */
#include "engine/Clipboard.h"

#include <SDL.h>

namespace lumistra::engine {

void Clipboard::SetText(const std::string& text) {
    SDL_SetClipboardText(text.c_str());
}

std::string Clipboard::GetText() {
    char* text = SDL_GetClipboardText();
    // Null counts as no text.
    const std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

} // namespace lumistra::engine
