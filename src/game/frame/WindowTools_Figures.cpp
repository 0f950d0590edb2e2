// Backgrounds of scenes, fades, and the figures that tell the player something. Their pictures are loaded when one is first
// needed, and stay.

#include "ContentIds.h"
#include "app/ResourceManager.h"
#include "game/draw/PictureSets.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/MayorLook.h"
#include "game/frame/WindowTools.h"
#include "game/map/GameView.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"
#include "services/Log.h"
#include "world/GameConstants.h"

#include <algorithm>

namespace lumistra {

using namespace content;

namespace {

// A set that is not there has no pictures; the reason is in the log.
void LoadOnce(Ref<ResourceManager>& set, const OptText& images, const OptText& animations) {
    if (set) return;
    // The set is assigned before it is loaded. If loading throws, the set stays there without its
    // pictures, the test above holds from then on, and neither the attempt nor the log entry is
    // repeated with every frame.
    set = New<ResourceManager>(images, animations, "", "", "", "", "");
    try {
        set->Load(GameConstants::RS_RESOURCE, GameConstants::RSRES_COMSP);
    } catch (const std::exception&) {
        Log::Error("pictures of windows", std::current_exception());
    }
}

Ptr<Image> EventPicture(int imgId) {
    // Must come first, since the set is used through its reference right after. Later calls return
    // at once.
    WindowTools::Load_resComEventBack();
    return PictureSets::GetInstance().resComEventBack_->GetImage(imgId);
}

} // namespace

void WindowTools::Load_resComBuild() {
    LoadOnce(PictureSets::GetInstance().resComBuild_, "img_build.inf", "seb_build.inf");
}
void WindowTools::Load_resComEventBack() {
    LoadOnce(PictureSets::GetInstance().resComEventBack_, "img_eventBack.inf", "");
}
void WindowTools::Load_resComContest() {
    LoadOnce(PictureSets::GetInstance().resComContest_, "img_contest.inf", "seb_contest.inf");
}
void WindowTools::Load_resComNews() {
    LoadOnce(PictureSets::GetInstance().resComNews_, "img_news.inf", "");
}
void WindowTools::Load_resComChara() {
    LoadOnce(PictureSets::GetInstance().resComChara_, "img_chara.inf", "seb_chara.inf");
}

// --- Backgrounds

void WindowTools::Draw_winEventBack(Graphics& g, int imgId, int ox, int oy) {
    g.DrawImage(EventPicture(imgId), ox, oy);
}
void WindowTools::Draw_winEventBack(Graphics& g, int imgId, int ox, int oy, int sx, int sy, int w, int h) {
    g.DrawImage(EventPicture(imgId), ox, oy, sx, sy, w, h);
}
void WindowTools::Draw_event02Back(Graphics& g, int ox, int oy, int sx, int sy, int w, int h) {
    constexpr int TILE = 60, WIDTH = 240;
    const Ptr<Image> tile = EventPicture(RESCOMSP_IMG_WIN_EVENTBACK02);
    g.ClipRect(ox, oy, w, h);
    // Four tiles of 60 make up a wall 240 wide. It is moved back by sx and sy, so that this point
    // of it lands on ox, oy, and the clip cuts off the rest. The wall ends at 240, so sx + w
    // should not go beyond that.
    for (int x = 0; x < WIDTH; x += TILE) g.DrawImage(tile, ox + x - sx, oy - sy);
    g.PopClip();
}
void WindowTools::DrawSecretary(Graphics& g) {
    // With 28 for both ox and sx the wall lines up with the window's left edge, and columns 28 to
    // 210 of it show. The wall comes first, or it would cover the secretary.
    Draw_event02Back(g, 28, 82, 28, 38, 183, 42);
    Draw_winChara(g, WINCHARA01_HISHO, 120, 119);
}

void WindowTools::Draw_winEventRect(Graphics& g, int ox, int oy) {
    constexpr int HALF = 38;
    const Ptr<Image> half = EventPicture(RESCOMSP_IMG_WIN_EVENTRECT);
    g.DrawImage(half, ox, oy);
    // The picture holds the left half only; its mirror image, 38 further on, completes the 76. The
    // flip mode stays in g, so it must be set back or later pictures would be mirrored too.
    g.SetFlipMode(Graphics::FLIP_HORIZONTAL);
    g.DrawImage(half, ox + HALF, oy);
    g.SetFlipMode(Graphics::FLIP_NONE);
}

// The pattern covers the plane in bands, each moved by a third of its width, so that pieces drawn apart fit together.
void WindowTools::Draw_fadeOutImg(Graphics& g, int dx, int dy, int w, int h) {
    // Every piece ends at a border of the pattern or of the area, whichever comes first, so it is
    // at least one pixel in size and the loops end. An empty area draws nothing. dx and dy must
    // not be negative, since % could then point outside the picture.
    constexpr int WIDTH = 120, HEIGHT = 40, SHIFT = WIDTH / 3;
    for (int y = dy, pieceHeight; y < dy + h; y += pieceHeight) {
        const int sy = y % HEIGHT, band = y / HEIGHT;
        pieceHeight = std::min(HEIGHT - sy, dy + h - y);
        for (int x = dx, pieceWidth; x < dx + w; x += pieceWidth) {
            // Counts from x itself and not from dx; this is what makes neighbouring pieces match.
            // At x = 100, y = 50 the band is 1, so sx is (100 + 40) % 120 = 20 and sy is 10. After
            // three bands the shift is back at 0.
            const int sx = (x + SHIFT * band) % WIDTH;
            pieceWidth = std::min(WIDTH - sx, dx + w - x);
            WindowDrawing::DrawComImage(g, RESCOM_IMG_FADEOUT, x, y, {sx, sy, pieceWidth, pieceHeight});
        }
    }
}
void WindowTools::Draw_fadeOutBack(Graphics& g) {
    GameView& view = *GameView::GetInstance();
    // The fade takes its own origin for this one drawing. Without the matching PopOrigin, whatever
    // is drawn next would be displaced.
    g.PushOrigin(0, 0);
    Draw_fadeOutImg(g, 0, 0, view.GetGameWidth() + GameView::EDGE, view.GetGameHeight() + GameView::EDGE);
    g.PopOrigin();
}

// --- Figures

void WindowTools::DrawHosts(Graphics& g, int left, int right, int y, WinCharaSeb pose, int step) {
    Draw_winChara(g, WINCHARA00_PRESIDENT, left, y, pose, TO_THE_RIGHT, step);
    Draw_winChara(g, WINCHARA01_HISHO, right, y, pose, TO_THE_LEFT, step);
}
// The set begins with radish, mortan and polka, who have an animation each, with a frame for each side. Then come president and
// secretary, with two animations for each pose: to the left and to the right.
void WindowTools::Draw_winChara(Graphics& g, WinChara charaId, int dx, int dy, WinCharaSeb winCharaSeb, int direct,
                                int animeIndex) {
    // Ten animations for each host, five poses with two sides. The set must keep the order of
    // WinChara and WinCharaSeb, because the index is calculated from their values.
    constexpr int POSES = 2 * WINCHARA_SEB_MAX;
    const bool isRight = direct == TO_THE_RIGHT;
    switch (charaId) {
    case WINCHARA00_PRESIDENT:
    case WINCHARA01_HISHO: {
        // A secretary who cheers to the right is 10 * 1 + 2 * 2 + 1 = 15 after the president's
        // first animation.
        const int pose = RESCOMCHARA_SEB_CHARA00_WALK_L + POSES * charaId + 2 * winCharaSeb + isRight;
        return DrawFrame_winChara(g, dx, dy, pose, animeIndex);
    }
    case WINCHARA02_RADISH:
    case WINCHARA03_MORTAN:
    // Here the side picks the frame, 0 for right and 1 for left; pose and animeIndex have no
    // effect. Polka is animation 4 - 2 = 2.
    case WINCHARA04_POLKA: return DrawFrame_winChara(g, dx, dy, charaId - WINCHARA02_RADISH, isRight ? 0 : 1);
    default: break;
    }
}
void WindowTools::DrawFrame_winChara(Graphics& g, int ox, int oy, int sebId, int frame) {
    // Loads the set before the line below uses its reference.
    Load_resComChara();
    const ResourceManager& figures = *PictureSets::GetInstance().resComChara_;
    // A figure the set does not have is left out without an error. sebId counts from 0.
    if (sebId >= figures.seb.Length() || !figures.seb[sebId]) return;
    figures.seb[sebId]->DrawFrame(g, ox, oy, *figures.img, frame, Seb::ALL);
}

void WindowTools::Draw_charaClip2(Graphics& g, int dx, int dy, const Ref<GuestData>& guestData, int direct, int clipW,
                                  int clipH) {
    // The clip begins one row above dy and the person is placed 27 below it, so a small clipH
    // leaves only the upper part in view.
    g.ClipRect(dx, dy - 1, clipW, clipH);
    DrawPerson(g, dx + 8, dy + 27, guestData, {.facing = direct});
    g.PopClip();
}
void WindowTools::DrawBoxedFace(Graphics& g, int dx, int dy, const Ref<GuestData>& guestData, int direct) {
    constexpr int WIDTH = 16, HEIGHT = 20, RISE = 3;
    // Places the face so that it ends with the box behind it. For a box at rows 100 to 115 the
    // clip runs from 96 to 115: the head rises 4 rows above it and nothing shows below.
    Draw_charaClip2(g, dx, dy - RISE, guestData, direct, WIDTH, HEIGHT);
}
void WindowTools::Draw_mayorSet(Graphics& g, int dx, int dy, const Ref<GuestData>& clerkData, int updateCnt, int direct) {
    // Only side and count are passed on; pose, step, lift and scale keep the defaults of
    // PersonPose.
    DrawMayor(g, dx, dy, clerkData, {.facing = direct, .count = updateCnt});
}

} // namespace lumistra
