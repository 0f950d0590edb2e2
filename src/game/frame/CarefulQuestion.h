#pragma once
// The question before what costs much or cannot be undone. It begins on "No", so that one press too many does no harm.

#include "game/frame/SubForm.h"

namespace lumistra {

constexpr int DEAR = 10'000; // from this sum on also where the player pays or loses money every day

inline Ref<SubForm> MakeCarefulQuestion(std::string_view text) {
    constexpr int NO = 1;
    return SubForm::MakeQuestion(text, NO);
}

} // namespace lumistra
