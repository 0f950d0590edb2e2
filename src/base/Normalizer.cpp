/*
 * Normalizes UTF-8 text with utf8proc, after a shortcut for ASCII and a cleaning of everything
 * else.
 */
#include "base/Normalizer.h"

#include "core/Utf8.h"

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <new>
#include <utf8proc.h>

namespace lumistra {

std::string Normalizer::Normalize(std::string_view text, NormalizationForm form) {
    // ASCII characters are the same in all four forms, so such a text, an empty one included,
    // needs no mapping.
    const bool isAscii = std::ranges::all_of(text, [](char sign) { return static_cast<unsigned char>(sign) < 0x80; });
    if (isAscii) return std::string(text);

    const bool isComposed = form == NormalizationForm::C || form == NormalizationForm::KC;
    const bool isCompatible = form == NormalizationForm::KC || form == NormalizationForm::KD;
    const int options =
        UTF8PROC_STABLE | (isComposed ? UTF8PROC_COMPOSE : UTF8PROC_DECOMPOSE) | (isCompatible ? UTF8PROC_COMPAT : 0);
    const std::string valid = utf8::Clean(text);
    utf8proc_uint8_t* result = nullptr;
    const utf8proc_ssize_t length =
        utf8proc_map(reinterpret_cast<const utf8proc_uint8_t*>(valid.data()), static_cast<utf8proc_ssize_t>(valid.size()),
                     &result, static_cast<utf8proc_option_t>(options));
    if (length < 0) throw std::bad_alloc(); // nothing else can fail in a valid text
    // utf8proc allocates the result with malloc, so it must go back through free, even if building
    // the string throws. The pointer is given by length, not by a closing zero.
    const std::unique_ptr<utf8proc_uint8_t, decltype(&std::free)> owner(result, &std::free);
    return {reinterpret_cast<const char*>(result), static_cast<std::size_t>(length)};
}

} // namespace lumistra
