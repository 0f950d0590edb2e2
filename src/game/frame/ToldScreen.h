#pragma once
// Ends the file of a window that must be told what it shows. It has a function of its own, which whoever opens it calls:
//
//     Ref<SubForm> MakeRankUp(int fame) {
//         return New<RankUp>(fame);
//     }
//     TOLD_SCREEN(RankUp)
//
// SubForm::Make, which knows no more than its number, fails.

#include "core/Errors.h"
#include "game/frame/SubForm.h"

#define TOLD_SCREEN(Class)                                                                                                       \
    Ref<SubForm> Make##Class() {                                                                                                 \
        throw ArgumentException(#Class " must be told what it shows");                                                           \
    }
