// Who walks and what lies on the floor of a shop, and the hearts that fly over it.

#include "game/draw/ShopFloor.h"

#include "ContentIds.h"
#include "engine/DebugLog.h"
#include "game/draw/DrawList.h"
#include "game/draw/MapPicture.h"
#include "game/draw/Person.h"
#include "game/draw/WindowDrawing.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Item.h"
#include "world/shop/Map.h"

namespace lumistra {

using namespace content;

namespace {

// Puts one item into the draw list, with its shadow if fine pictures are on. Items that are
// neither appearing nor on the ground are left out here, so the caller can pass the whole list.
void InsertItem(const Item& item, const Map& map) {
    if (item.state_ != Item::STATE_APPEAR && item.state_ != Item::STATE_GROUND) return;
    constexpr int GROUND = 10; // the floor's art lies above the plane
    AppData& game = AppData::GetInstance();
    // The same spot is converted twice, at the item's own height and at height 0, so that the
    // picture can fly while its shadow and its sorting stay on the floor.
    const CameraPoint at = Camera::ConvertGlobalToCamera(item.pos_),
                      shadow = Camera::ConvertGlobalToCamera({item.pos_.x_, 0, item.pos_.z_});
    const int x = at.x, y = at.y - GROUND, brightness = BrightnessAt(map, item.address2_.InTile());
    // Trash is sorted by its own drawn y and is done here, without a shadow.
    if (item.type_ == Item::TYPE_TRASH) {
        if (IsInView(Camera::floorView_, x - 20, y - 10, 40, 20))
            DrawList::GetInstance().InsertDrawObject(DrawList::GOBJTYPE_COM_SEB, 0, y,
                                                     {RESCOM_IMG_GAME_TRASH, RESCOM_SEB_GAME_TRASH}, {x, y}, brightness);
        return;
    }
    if (!IsInView(Camera::floorView_, x - 10, y - 20, 20, 20)) return;
    const int depth = shadow.y - GROUND; // a flying item belongs to the ground below it
    // The shadow goes one step behind its item. With the item at camera y 60 and its ground point
    // at 100, the shadow is drawn at y 90 with depth 89, and the item at y 53 with depth 90.
    if (game.system.HasFinePictures())
        DrawList::GetInstance().InsertDrawObject(DrawList::GOBJTYPE_COM_SEB, 0, depth - 1,
                                                 {RESCOM_IMG_CLERK_SHADOW, RESCOM_SEB_CLERK_SHADOW}, {shadow.x, depth},
                                                 brightness);
    constexpr int TREASURE = 0, HEART = 12; // frames
    constexpr int SPACE = 3;                // below them in their pictures
    DrawList::GetInstance().InsertDrawObject(
        DrawList::GOBJTYPE_COM_SEB, 0, depth,
        {RESCOM_IMG_GAME_TRESURE, RESCOM_SEB_GAME_TRESURE, item.type_ == Item::TYPE_HEART ? HEART : TREASURE}, {x, y + SPACE},
        brightness);
}

} // namespace

// People are numbered from 0 in the order of the map's list. Their whole loop is one contained
// step; the items follow outside it.
void InsertPeopleAndItems(const Map& map) {
    engine::Failures::Contain("the picture of a person", [&map] {
        int index = 0;
        for (const Ref<Human>& human : map.humans_) InsertPerson(*human, index++);
    });
    for (const Ref<Item>& item : map.itemList_) InsertItem(*item, map);
}

void DrawHearts(Graphics& g, const Map& map) {
    if (!AppData::GetInstance().system.HasFinePictures()) return;
    struct Picture {
        int seb, img;
    };
    // Small and large, for each set of colours.
    constexpr Picture PICTURES[2][2] = {
        {{RESCOM_SEB_EFF_NOTE, RESCOM_IMG_EFF_NOTE}, {RESCOM_SEB_EFF_NOTE2, RESCOM_IMG_EFF_NOTE2}},
        {{RESCOM_SEB_EFF_NOTE3, RESCOM_IMG_EFF_NOTE3}, {RESCOM_SEB_EFF_NOTE4, RESCOM_IMG_EFF_NOTE4}}};
    constexpr int COLORS_OF_SET = 3;
    for (const EffHeart& heart : map.effHeartList_) {
        if (heart.flight_.stateCount < 0) continue;
        const CameraPoint at = Camera::ConvertGlobalToCamera({heart.place_.x, heart.place_.y, heart.place_.z});
        const bool isLarge = heart.flight_.size != 0;
        const int width = isLarge ? 14 : 8, height = isLarge ? 17 : 9;
        if (!IsInView(Camera::floorView_, at.x, at.y, width, height)) continue;
        const int color = heart.flight_.color;
        // Colours 0 to 2 use the first row and those from 3 on the second, counted from 0 again: a
        // large heart of colour 4 takes the NOTE4 pictures with colour 1.
        const bool isSecondSet = color >= COLORS_OF_SET;
        const Picture& picture = PICTURES[isSecondSet][isLarge];
        // The heart's place is the middle of its lower edge: at (100, 50) a large one is drawn
        // from (93, 33).
        WindowDrawing::DrawSeb(g, at.x - width / 2, at.y - height, picture.seb, picture.img,
                               isSecondSet ? color - COLORS_OF_SET : color);
    }
}

} // namespace lumistra
