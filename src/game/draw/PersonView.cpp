/*
 * Shows people in windows by dressing shared substitutes and painting them like people of the map.
 * CreateDispHuman has to fill the slots first. Before a drawing, SetDispPlayerData copies looks,
 * pose and counters from a guest's record, and the drawing functions then paint that slot or file
 * it in the DrawList. The slots are static, so all windows share what was set last.
 */
#include "game/draw/PersonView.h"

#include "game/draw/DrawList.h"
#include "game/draw/Person.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/tables/GuestData.h"

namespace lumistra {

void PersonView::CreateDispHuman() {
    for (Ref<Human>& human : dispHuman_)
        if (!human) human = New<Human>();
}

void PersonView::SetDispPlayerData(int seb, const Ref<GuestData>& guestData, int animeIndex, int direct, int updateCnt, int scale,
                                   const Ref<Human>& human, int lift) {
    if (!guestData || !human) return;
    human->clerkData_ = guestData;
    human->seb_ = seb;
    human->charaDataId_ = -1;
    human->charaType_ = guestData->charaType_;
    human->faceImg_ = guestData->faceImg_;
    // A clerk's body follows from gender and current uniform; everybody else has a fixed one in
    // the record.
    human->bodyImg_ = guestData->charaType_ == GuestData::CHARATYPE_CLERK
                          ? GuestData::GetBodyImg(guestData->gender_, guestData->career_.uniform)
                          : guestData->bodyImg_;
    human->gender_ = guestData->gender_;
    human->animeIndex_ = animeIndex;
    human->direct_ = direct;
    human->sebCnt_ = human->stateCnt_ = updateCnt;
    human->scale_ = scale;
    human->pos_.y_ = static_cast<float>(lift);
}

void PersonView::DrawDispPlayer(Graphics& g, int x, int y, int, int dispHumanIndex) {
    DrawProxy(g, x, y, dispHumanIndex, false);
}

void PersonView::DrawDispPlayerHead(Graphics& g, int x, int y, int, int dispHumanIndex) {
    DrawProxy(g, x, y, dispHumanIndex, true);
}

void PersonView::DrawProxy(Graphics& g, int x, int y, int index, bool isOnlyHead) {
    // An index outside the array makes at() throw, while a slot that is still empty draws nothing.
    const Ref<Human>& human = dispHuman_.at(index);
    if (!human) return;
    // With a lift of 10 the figure is painted at y - 10, and DrawFigure adds the 10 again for the
    // shadow.
    DrawPerson(g, *human, x, y - ToInt(human->pos_.y_), true, isOnlyHead);
    human->charaType_ = GuestData::CHARATYPE_GUEST; // until it is dressed again
}

void PersonView::DrawDispPlayerZSort(Graphics&, int x, int y, int dispHumanIndex) {
    const Ref<Human>& human = dispHuman_.at(dispHumanIndex);
    if (!human) return;
    const Figure::Layer body = FigureOf(*human).body;
    DrawList::GetInstance().InsertDrawObject(DrawList::GOBJTYPE_PLAYER_USERMODE, dispHumanIndex, y + 10,
                                             {body.img, body.seb, body.frame}, {x, y});
}

} // namespace lumistra
