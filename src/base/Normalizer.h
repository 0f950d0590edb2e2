#pragma once
// Brings texts that look alike into one form: letters with their marks in one character (C) or apart (D), and with K also
// characters that only vary another one, such as half-width kana and numbers in circles.

#include <string>
#include <string_view>

namespace lumistra {

enum class NormalizationForm { C, D, KC, KD };

class Normalizer {
public:
    static std::string Normalize(std::string_view text, NormalizationForm form);
};

} // namespace lumistra
