// Whether a new game takes over what an earlier one has left. Without any such game it opens the next window at once.

#include "game/form/frame/SubForm.h"
#include "game/main/AppData.h"

namespace lumistra {

namespace {

class CarryOver : public SubForm {
    void Step() override {
        if (Answer(subForm_)) return Close();
        apdat_->newGame_.refrectContinueGameDataSlot_ = -1;
        subForm_ = Make(TYPE_NEWGAME);
        subForm_->guestData_ = guestData_;
        Push(subForm_);
    }
};

} // namespace

MAKE_SCREEN(CarryOver)

} // namespace lumistra
