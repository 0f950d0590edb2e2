#pragma once
// What only tells becomes a question for a window with "Yes" and "No". In English such texts ask by themselves.

#include "world/Words.h"

namespace lumistra {

inline std::string AsQuestion(std::string_view told) {
    return Words::LT(told) + (Words::Jp() ? "<br>よろしいですか?" : "");
}

} // namespace lumistra
