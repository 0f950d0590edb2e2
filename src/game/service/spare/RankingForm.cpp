/*
 * Draws a ranking button, recognises touches on it and starts the account pages it stands for.
 * Drawing also records what a press will do, so touch handling depends on the latest DrawButton
 * call.
 */
#include "game/service/spare/RankingForm.h"

#include "app/Vuvevuvu.h"
#include "game/service/AccountPages.h"
#include "game/service/SignButton.h"

namespace lumistra {

using engine::Routine;

void RankingForm::DrawButton(Graphics& g, int x, int y, int type, std::string value, int proc) {
    // Shared by all buttons: with two drawn in a frame, a touch acts with the values of the
    // second.
    type_ = std::to_string(type);
    value_ = std::move(value);
    proc_ = proc;
    SignButton::Draw(g, R::Library::Vuvevuvu::RANKING, x, y, BUTTON_VALUE);
}

bool RankingForm::OnTouchEvent(const TouchEvent& e) {
    if (!SignButton::IsTouched(e, BUTTON_VALUE)) return true;
    // Pressing and moving are consumed as well, but only the release starts something.
    if (e.type == TouchEvent::TYPE_UP) DoProcRanking(proc_, type_, value_);
    return false;
}

void RankingForm::DoProcRanking(int proc, const std::string& type, const std::string& value) {
    // PROC_TYPE_SET_OPEN passes this test and the next, so it starts two routines, registering
    // first. The two _ALL procedures pass none.
    if (proc == PROC_TYPE_SET || proc == PROC_TYPE_SET_OPEN) Routine::Start(AccountPages::SetRankData(value, type));
    if (proc == PROC_TYPE_OPEN || proc == PROC_TYPE_SET_OPEN) Routine::Start(AccountPages::OpenRankPage(type));
    if (proc == PROC_TYPE_SET_VIEW) Routine::Start(AccountPages::SetAndViewRankData(value, type));
}

} // namespace lumistra
