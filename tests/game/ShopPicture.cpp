#include "tests/game/ShopPicture.h"

#include "app/ResourceManager.h"
#include "engine/Files.h"
#include "engine/RenderTexture.h"
#include "engine/Window.h"
#include "game/main/AppData.h"
#include "game/sim/person/Human.h"
#include "game/sim/player/UserData.h"
#include "game/sim/shop/Item.h"
#include "game/sim/shop/Map.h"
#include "game/sim/shop/Shelf.h"
#include "graphics/screen/Offscreen.h"

namespace lumistra::test {

namespace {

void LoadPictures() {
    AppData& app = AppData::GetInstance();
    if (app.resCom_) return;
    if (!engine::Window::IsOpen()) engine::Window::Open("test", 90, 160);
    for (const auto& [set, record] : {std::pair{&ResourceSets::resCom_, AppData::RSRES_COM},
                                      {&ResourceSets::resMapChip_, AppData::RSRES_MAPCHIP},
                                      {&ResourceSets::resMapChipNight_, AppData::RSRES_MAPCHIP_NIGHT},
                                      {&ResourceSets::resEffect_, AppData::RSRES_EFFECT},
                                      {&ResourceSets::resHuman_, AppData::RSRES_HUMAN},
                                      {&ResourceSets::resClerk_, AppData::RSRES_CLERK}}) {
        app.*set = New<ResourceManager>();
        (app.*set)->Load(AppData::RS_RESOURCE, record);
    }
}

void DrawFloor(Graphics& g, Map& shop) {
    AppData& app = AppData::GetInstance();
    app.ClearZSortObjects();
    shop.Draw(g);
    for (int i = 0; i < shop.humans_.Size(); ++i) shop.humans_.ElementAt(i)->Draw(g, i);
    for (const Ref<Item>& item : shop.itemList_) item->Draw(g, shop);
    app.Zsort();
    app.DrawZSortObjects(g);
    for (const Ref<Shelf>& shelf : shop.shelfList_) shelf->Draw(g, shop);
    shop.Draw_effHeart(g);
}

} // namespace

ShopPicture::ShopPicture(Map& shop, const Size& size, int scale) : scale_(scale) {
    LoadPictures();
    const int width = size.width * 100 / scale, height = size.height * 100 / scale;
    FloorViewState& view = UserData::floorView_;
    view.VIEW_W = width, view.VIEW_H = height, view.scale_ = scale;
    UserData::SetDrawCenter(0, 0, width, height);
    engine::Window::BeginPicture();
    constexpr int DENSITY = 1;
    const Ref<Offscreen> target = Offscreen::CreateOffscreen(
        [&](Graphics& g, Offscreen&) {
            DrawFloor(g, shop);
            return true;
        },
        nullptr,
        [&] {
            return Offscreen::Layout{width, height};
        },
        0, DENSITY);
    target->Render();
    const Ref<Image>& image = target->GetImage();
    scale_ = DENSITY;
    picture_.width = width * DENSITY, picture_.height = height * DENSITY;
    picture_.pixels = As<engine::RenderTexture>(image->GetImage())
                          ->Read({0, image->Height() - picture_.height, picture_.width, picture_.height});
    target->Dispose();
}

engine::Pixel ShopPicture::At(CameraPoint point) const {
    return picture_.pixels[(picture_.height - 1 - point.y * scale_) * picture_.width + point.x * scale_];
}

void ShopPicture::Save(const std::string& file) const {
    engine::Files::Write(file, engine::EncodePng(picture_));
}

} // namespace lumistra::test
