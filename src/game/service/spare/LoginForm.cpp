/*
 * Draws the account button by login state and turns touches on it into pages. The time of the
 * press is kept in a static shared by all callers, so OnTouchEvent has to see the press, the
 * holding and the release.
 */
#include "game/service/spare/LoginForm.h"

#include "app/Vuvevuvu.h"
#include "base/JSystem.h"
#include "game/service/AccountPages.h"
#include "game/service/SignButton.h"
#include "online/ZelunAccount.h"

namespace lumistra {

using engine::Routine;
using R::Library::Vuvevuvu;

void LoginForm::DrawButton(Graphics& g, int x, int y) {
    SignButton::Draw(g, ZelunAccount::IsLogined() ? Vuvevuvu::LINKED : Vuvevuvu::UNLINKED, x, y, BUTTON_VALUE);
}

bool LoginForm::OnTouchEvent(const TouchEvent& e) {
    constexpr std::int64_t LONG = 5000; // milliseconds
    if (!SignButton::IsTouched(e, BUTTON_VALUE)) return true;
    const std::int64_t now = JSystem::CurrentTimeMillis();
    if (e.type == TouchEvent::TYPE_DOWN) touchBegin_ = now;
    if (e.type == TouchEvent::TYPE_UP || e.type == TouchEvent::TYPE_LOST || e.type == TouchEvent::TYPE_CANCEL) touchBegin_ = 0;
    if (e.type == TouchEvent::TYPE_ON && touchBegin_ != 0 && now - touchBegin_ > LONG) {
        // Cleared at once, since further TYPE_ON events follow while the finger stays down; each
        // would otherwise reset the account again.
        touchBegin_ = 0;
        ZelunAccount::ResetUserObjectId();
        Routine::Start(AccountPages::OpenLoginPage());
    }
    if (e.type == TouchEvent::TYPE_UP) Routine::Start(AccountPages::CheckOpenPage()); // after a long press, too: a second page
    return false;
}

} // namespace lumistra
