/*
 * Draws a part of the world into an offscreen image and reads the pixels back, so that tests can
 * compare or save them. The base constructor does all the work, from loading the packed pictures
 * to reading the image; the derived classes only choose the view, the size and what is drawn.
 */
#include "tests/game/WorldPicture.h"

#include "app/ResourceManager.h"
#include "engine/Files.h"
#include "engine/RenderTexture.h"
#include "engine/Window.h"
#include "game/draw/DrawList.h"
#include "game/draw/MapObjects.h"
#include "game/draw/PictureSets.h"
#include "game/draw/Town.h"
#include "graphics/screen/Offscreen.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/town/MapTown.h"

#include <gtest/gtest.h>

namespace lumistra::test {

namespace {

void LoadPictures() {
    // The first set stands for all of them: once it is there, the pictures are not loaded again.
    if (PictureSets::GetInstance().resCom_) return;
    // Rendering needs a window, but a test that runs the whole game may have opened one already.
    if (!engine::Window::IsOpen()) engine::Window::Open("test", 90, 160);
    for (const auto& [set, record] : {std::pair{&PictureSets::resCom_, GameConstants::RSRES_COM},
                                      {&PictureSets::resMapChip_, GameConstants::RSRES_MAPCHIP},
                                      {&PictureSets::resMapChipNight_, GameConstants::RSRES_MAPCHIP_NIGHT},
                                      {&PictureSets::resMapChipTown_, GameConstants::RSRES_MAPCHIPTOWN00},
                                      {&PictureSets::resMapChipTownNight_, GameConstants::RSRES_MAPCHIPTOWN_NIGHT},
                                      {&PictureSets::resEffect_, GameConstants::RSRES_EFFECT},
                                      {&PictureSets::resHuman_, GameConstants::RSRES_HUMAN},
                                      {&PictureSets::resClerk_, GameConstants::RSRES_CLERK}}) {
        PictureSets::GetInstance().*set = New<ResourceManager>();
        (PictureSets::GetInstance().*set)->Load(GameConstants::RS_RESOURCE, record);
    }
}

} // namespace

WorldPicture::WorldPicture(MapViewState& view, const Size& size, int scale, const std::function<void(Graphics&)>& draw) {
    LoadPictures();
    // The size is that of the result at full zoom; a smaller scale shows more of the world. At
    // scale 50, 480 by 400 becomes 960 by 800.
    const int width = size.width * 100 / scale, height = size.height * 100 / scale;
    view.VIEW_W = width, view.VIEW_H = height, view.scale_ = scale;
    Camera::SetDrawCenter(0, 0, width, height);
    engine::Window::BeginPicture();
    constexpr int DENSITY = 1;
    const Ref<Offscreen> target = Offscreen::CreateOffscreen(
        [&](Graphics& g, Offscreen&) {
            draw(g);
            return true;
        },
        nullptr,
        [&] {
            return Offscreen::Layout{width, height};
        },
        0, DENSITY);
    target->Render();
    const Ref<Image>& image = target->GetImage();
    picture_.width = width, picture_.height = height;
    // The image may be higher than the picture, so the part read starts at the difference of the
    // heights. The rows come bottom first.
    picture_.pixels = As<engine::RenderTexture>(image->GetImage())->Read({0, image->Height() - height, width, height});
    target->Dispose();
}

// Turns the rows round: in a picture 40 high, y 0 is found in row 39. The point must lie inside
// the picture, as nothing checks it.
engine::Pixel WorldPicture::At(CameraPoint point) const {
    return picture_.pixels[(picture_.height - 1 - point.y) * picture_.width + point.x];
}

void WorldPicture::Save(const std::string& file) const {
    engine::Files::Write(file, engine::EncodePng(picture_));
}

DrawnPicture::DrawnPicture(const Draw& draw) : WorldPicture(Camera::floorView_, {120, 40}, 100, draw) {}

void SameLook::Expect() const {
    const DrawnPicture picture(drawn);
    EXPECT_TRUE(picture == DrawnPicture(same)) << name;
    // Two empty pictures would be equal too, so what is drawn must also differ from nothing.
    EXPECT_FALSE(picture == DrawnPicture([](Graphics&) {})) << name << " cannot be seen";
}

TownPicture::TownPicture(const Size& size, int scale)
    : WorldPicture(Camera::townView_, size, scale, [](Graphics& g) {
          // The list is shared, so what an earlier picture left is cleared first. The train has to
          // be in it before the sorting, or it would not take its place in depth among the other
          // objects.
          DrawList::GetInstance().ClearZSortObjects();
          DrawTown(g);
          InsertTrain(UserData::GetInstance().train);
          DrawList::GetInstance().Zsort();
          DrawZSortObjects(g);
      }) {}

} // namespace lumistra::test
