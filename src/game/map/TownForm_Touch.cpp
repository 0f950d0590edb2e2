// What a finger does in town: a first tap moves the cursor to a tile, a second one selects it. Signs can be touched, too.

#include "app/ResourceManager.h"
#include "game/draw/MapPicture.h"
#include "game/draw/PictureSets.h"
#include "game/map/GameView.h"
#include "game/map/TouchEffect.h"
#include "game/map/TownForm.h"
#include "graphics/screen/Canvas.h"
#include "graphics/sprite/Seb.h"
#include "input/surface/TouchOption.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/MapchipTownData.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Plots.h"
#include "world/town/Store.h"

namespace lumistra {

namespace {

// Signs carry their tile as a number.
constexpr int COLUMNS = 100;
int ValueOf(const Tile& tile) {
    return tile.x + COLUMNS * tile.y;
}
Tile TileOf(int number) {
    return {number % COLUMNS, number / COLUMNS};
}

// The panel's buttons and its scroll bar change the same page.
bool IsPage(int kind) {
    return kind == GameView::VALUE_PAGE || kind == GameView::VALUE_SELECT || kind == GameView::VALUE_SCROLL;
}

bool IsSeenAt(const MapchipTown& chip, const ScreenPoint& world) {
    constexpr unsigned SHADOW = 100;
    if (chip.state_ != MapchipTown::STATE_MAIN) return false; // nothing stands there yet
    const Seb& looks = *PictureSets::GetInstance().resMapChipTown_->seb[chip.GetMapchipTownData().seb_];
    const int look = LookOf(chip.address_, looks);
    const Sprite picture = looks.GetSprite(look, 0);
    const ScreenPoint corner = MapTown::MAPCHIP_SPOS(chip.address_);
    const int x = world.x - corner.x - picture.X, y = corner.y - world.y - picture.Y;
    return x >= 0 && x < picture.W && y >= 0 && y < picture.H &&
           static_cast<unsigned>(looks.GetPixel(look, 0, x, y)) >> 24 > SHADOW;
}

// High buildings hide what lies behind them: a touch on the picture of one means the tile on which it stands. x leads to the
// lower right and y to the upper right, so a tile with more x than y lies nearer; the nearest picture under the finger counts.
ScreenPoint FindTouchedPlace(const ScreenPoint& world) {
    const Tile ground = Camera::ConvertScreenToAddress_wm(world);
    Tile seen = ground;
    for (const MapchipTown& chip : AppData::GetInstance().world.mapchipTown_) {
        const Tile step = chip.address_ - seen;
        const bool isInFront = step.x > step.y;
        if (isInFront && IsSeenAt(chip, world)) seen = chip.address_;
    }
    if (seen == ground) return world;
    const ScreenPoint corner = MapTown::MAPCHIP_SPOS(seen);
    return {corner.x + MapTown::STEP_W / 2, corner.y - MapTown::STEP_H / 2};
}

} // namespace

// The signs over parks and free plots were drawn with the world.
void TownForm::AddSignTouches(Graphics& g) {
    constexpr int HIDDEN = -1;
    const auto add = [&g](const MapchipTown& tile, int id, int kind) {
        const CameraPoint at = tile.touchDrawPos_getChance_;
        GameView::AddTouch(g, id, at.x, at.y, MapTown::TOWN_VACANT_RECT_W, MapTown::TOWN_VACANT_RECT_H,
                           kind | ValueOf(tile.address_),
                           TouchOption::Create(TouchOption::FLAG_MAX_PRIORITY)->Margin(5, 5, 5, 5));
    };
    for (const MapchipTown& tile : AppData::GetInstance().world.mapchipTown_) {
        if (tile.touchDrawPos_getChance_.x == HIDDEN) continue;
        if (tile.store_ && tile.store_->type_ == Store::TYPE_PARK)
            add(tile, GameView::ID_TOWN_GETCHANCE, GameView::VALUE_GETCHANCE);
        else if (&tile.GetMapchipTownData() == MapchipTownData::mapchipTownData_vacant.Get())
            add(tile, GameView::ID_TOWN_VACANT, GameView::VALUE_VACANT);
    }
}

bool TownForm::OnTouchEvent(TouchEvent& e) {
    const int id = e.component->id;
    if (id != GameView::ID_TOWN_GETCHANCE && id != GameView::ID_TOWN_VACANT) return MapForm::OnTouchEvent(e);
    if (e.type == TouchEvent::TYPE_CLICK) {
        const Tile tile = TileOf(GameView::NumberOf(e.component->value));
        view_->AddEffect(id == GameView::ID_TOWN_GETCHANCE ? TouchEffect::ID_GETCHANCE : TouchEffect::ID_VACANT, tile.x, tile.y,
                         -1, e.component);
    }
    return true;
}

int TownForm::GetTouchValue(int type, int index) {
    return IsPage(GameView::KindOf(type)) ? page_ : MapForm::GetTouchValue(type, index);
}

void TownForm::SetTouchValue(int type, int value) {
    const int kind = GameView::KindOf(type);
    if (IsPage(kind)) {
        page_ = value;
        return;
    }
    if (kind != GameView::VALUE_GETCHANCE && kind != GameView::VALUE_VACANT) return MapForm::SetTouchValue(type, value);
    MapchipTown* const chip = MapTown::GetMapchip(TileOf(value));
    if (!chip) return;
    Camera::camera_address = chip->address_;
    if (kind == GameView::VALUE_VACANT)
        SelectPlot(*chip);
    else if (chip->GetTenant())
        SelectPark(*chip);
}

void TownForm::OnTouchDown(const ScreenPoint& world) {
    const int state = GetState();
    const ScreenPoint place = state == STATE_MAIN ? FindTouchedPlace(world) : world;
    isClickOk_ = Camera::ConvertScreenToAddress_wm(place) == Camera::camera_address;
    if (state == STATE_MAIN || state == STATE_BUILD || state == STATE_FIRST_BUILD_MYSTORE) SetCursorPosition(place);
    udat_->camera.cursorCnt_ = Camera::CURSOR_MAX;
}

void TownForm::OnTap(const ScreenPoint&) {
    if (!isClickOk_) return;
    const MapchipTown* const chip = MapTown::GetMapchip(Camera::camera_address);
    if (!chip) return;
    const bool hasSomething = chip->GetTenant() || chip->GetMapchipTownData().Check(MapchipTownData::FLAG_VACANT);
    if (hasSomething || GetState() == STATE_BUILD || Plots::IsNewOpenStoreMapchip(chip)) canvas_->KeyClick(Canvas::KEY_SELECT);
}

} // namespace lumistra
