// Asks for a review in the store, once a shop has done well. Without a store page nobody is asked.

#include "game/frame/SubForm.h"
#include "game/kit/Lib_Links.h"
#include "game/service/Offers.h"
#include "world/AppData.h"
#include "world/UserData.h"

namespace lumistra {

namespace {

class ReviewRequest : public SubForm {
    void Step() override {
        if (!Offers::StorePage()) return Close();
        if (!subForm_) return Ask();
        if (Answer(subForm_) != 0) return Close();
        AppData::GetInstance().system.Int(SystemSave::SYSSAVEI_REVIEWED) = 0; // the player went to the page
        Push(Make(TYPE_SAVE));
        Lib::OpenReviewPage();
        Close();
    }
    void Ask() {
        const int shop = UserData::GetInstance().town.growth_.lastQuotaStore;
        Push(subForm_ = MakeQuestion(LT("<0>号店のﾉﾙﾏ達成おめでとう!<br>ぜひ、ﾚﾋﾞｭｰをお願いします!", shop)));
    }
};

} // namespace

MAKE_SCREEN(ReviewRequest)

} // namespace lumistra
