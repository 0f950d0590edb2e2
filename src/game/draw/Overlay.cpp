/*
 * Tells a scene over a map view how large that view is and whether the shop floor or the town lies
 * undisturbed on top, and turns a tap on a given area into the select key.
 */
#include "game/draw/Overlay.h"

#include "app/FormBase.h"
#include "app/FormManagerBase.h"
#include "game/map/GameView.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/TouchOption.h"
#include "world/Camera.h"
#include "world/GameConstants.h"

namespace lumistra {

OverlayArea GetOverlayArea() {
    const Ptr<GameView> view = GameView::GetInstance();
    return view ? OverlayArea{view->GetGameWidth(), view->GetGameHeight(), GameView::GetSideSoftWidth()} : OverlayArea();
}

bool IsMapViewAtRest() {
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    // The count is tested before GetTopForm is used, so an empty stack of forms counts as not at
    // rest, just as a missing manager does.
    if (!forms || forms->GetFormsNum() == 0) return false;
    switch (forms->GetTopForm()->GetId()) {
    case GameConstants::FORMID_GAME: return Camera::floorView_.state_ == FloorViewState::STATE_MAIN;
    case GameConstants::FORMID_TOWN: return Camera::townView_.state_ == TownViewState::STATE_MAIN;
    default: return false;
    }
}

void AddSkipTouch(Graphics& g, int x, int y, int w, int h, const TouchMargin& margin) {
    GameView::AddTouch(
        g, GameView::ID_KEYCLICK, x, y, w, h, GameView::VALUE_KEY | Canvas::KEYID_SELECT,
        TouchOption::Create(TouchOption::FLAG_TOP_PRIORITY)->Margin(margin.left, margin.right, margin.top, margin.bottom));
}

} // namespace lumistra
