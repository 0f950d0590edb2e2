#pragma once
// Asks the player once for a review in the store, some time after the game wished so, or at the next start. The answer is kept
// across runs. Without a page for reviews nobody is asked.

#include "core/Ref.h"

namespace lumistra {

class ReviewForm;

class ReviewManager {
public:
    enum { STATE_NONE, STATE_START, STATE_SHOW, STATE_FINISH }; // START: it waits; SHOW: it is to ask
    static constexpr const char *PREF_STATE = "@REVIEW_MANAGER_STATE", *PREF_FRAME = "@REVIEW_MANAGER_WAIT";

    static void Start(int wait); // updates until it shows; -1: at once
    static bool Update();        // every frame; true when it has shown the question
    static bool IsFinish() { return state_ == STATE_FINISH; }
    static void ChangeState(int state, int frame);
    static void Reset();

private:
    static void Initialize();
    static void Show();
    static void Save();

    inline static int state_ = STATE_NONE, frame_ = 0, wait_ = 0; // the wait is not kept: a run that begins in START asks at once
    inline static Ref<ReviewForm> form_;                          // of this run
    inline static bool initialized_ = false;
};

} // namespace lumistra
