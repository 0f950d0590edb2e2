/*
 * Answers what drawing over the game view has to ask: how much room there is, whether the map on
 * top is in its main state, and whether the select key pulsed. When the view, the forms or the
 * canvas are missing, the answer is a default area or false.
 */
#include "game/sim/player/Overlay.h"

#include "app/FormBase.h"
#include "app/FormManagerBase.h"
#include "game/form/view/GameView.h"
#include "game/main/GameConstants.h"
#include "game/sim/player/Camera.h"
#include "graphics/screen/Canvas.h"

namespace lumistra {

OverlayArea GetOverlayArea() {
    const Ptr<GameView> view = GameView::GetInstance();
    return view ? OverlayArea{view->GetGameWidth(), view->GetGameHeight(), GameView::GetSideSoftWidth()} : OverlayArea();
}

bool IsMapViewAtRest() {
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    if (!forms || forms->GetFormsNum() == 0) return false;
    switch (forms->GetTopForm()->GetId()) {
    case GameConstants::FORMID_GAME: return Camera::floorView_.state_ == FloorViewState::STATE_MAIN;
    case GameConstants::FORMID_TOWN: return Camera::townView_.state_ == TownViewState::STATE_MAIN;
    default: return false;
    }
}

bool IsSkipPressed() {
    const Ptr<Canvas> canvas = Canvas::GetInstance(false);
    return canvas && canvas->CheckKeyPulse(Canvas::KEY_SELECT);
}

// Takes the first mark above count in list order, so marks must ascend: with {10, 20, 30}, 12
// becomes 20. From the last mark on, count stays.
void SkipTo(int& count, std::initializer_list<int> marks) {
    for (const int mark : marks)
        if (count < mark) {
            count = mark;
            return;
        }
}

} // namespace lumistra
