// A new look for a shop: which shop, which parts of it, which look for a part; and the darkness in which the work is done. The
// rules are in world/shop/Remodelling.h.

#include "world/shop/Remodelling.h"
#include "ContentIds.h"
#include "EventIds.h"
#include "app/ResourceManager.h"
#include "game/build/BuildWindows.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/PictureSets.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/DimView.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/map/GameForm.h"
#include "game/map/GameView.h"
#include "game/map/TownForm.h"
#include "graphics/screen/Canvas.h"
#include "graphics/sprite/Seb.h"
#include "input/surface/TouchOption.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/tables/MapchipData.h"
#include "world/town/Store.h"

#include <algorithm>
#include <array>
#include <utility>
#include <vector>

namespace lumistra {

using namespace content;

namespace {

// Lets the player pick a shop, then its parts, then a look for a part, and plays the dark
// interlude in which the change takes effect. RemodelledShop pushes RemodelledParts, which pushes
// PartLooks. The looks being tried are kept in the shared Map::LAYOUT_CHANGEP and not in the shop:
// PartLooks writes them, and RemodelledParts draws, sums and compares them. Remodelling::Begin
// must run before the parts are shown, Order follows on the button, and RemodelWork calls Finish
// while the view is black. Closing with 0 tells the window below that the choice was confirmed.
const MapchipData& LookOf(int chip) {
    return AppData::GetInstance().tables.mapchipData_[chip];
}
// Hands out a reference, so assigning to the result changes the shared array that both windows
// draw from. The values are row numbers for LookOf.
int& TriedLook(int part) { // as the window shows the shop before anything is paid
    return Map::LAYOUT_CHANGEP.at(part);
}
const char* NameOf(int part) {
    return Map::LAYOUT_NAME[part];
}
// A price of 0 can be met without asking the save, so a shop left as it is never shows its cost as
// too high.
bool CanPay(std::int64_t price) {
    return price == 0 || AppData::GetInstance().save.ChPayMoney(price);
}

// What a box shows of a part: a frame of its picture, how far that must move to stand in the middle, and how many side by side.
struct Piece {
    int frame, x, y, copies;
};
// In the order of the part numbers: roof, floor, outer wall, inner wall. Copies should be odd,
// since DrawLook goes from half of them down to minus half: 3 gives 1, 0, -1, while 2 would give
// three as well.
constexpr std::array<Piece, Map::LAYOUT_MAX> PIECES = {{{0, 10, 12, 3}, {0, 0, 0, 1}, {2, -2, -10, 3}, {0, -2, -6, 3}}};

void DrawLook(Graphics& g, int part, const MapchipData& look, int x, int y, int width, int height) {
    constexpr int MIDDLE = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, STEP_X = 20, STEP_Y = -10;
    WindowDrawing::Draw_gradation(g, x + 1, y + 1, width - 1, height - 1, 0xF5F1E6, 0xF5DDA0);
    WindowTools::OutlineBox(g, x, y, width, height, 0xBABABA);
    // The copies reach beyond the box and are cut off at its frame. The clip must be popped at the
    // end, or later drawing would be cut too.
    g.ClipRect(x + 1, y + 1, width - 1, height - 1);
    const Piece& piece = PIECES[part];
    // Runs from the upper right to the lower left, so a copy in front covers the one behind it.
    // With three copies the offsets are 20, -10, then 0, 0, then -20, 10.
    for (int copy = piece.copies / 2; copy >= -(piece.copies / 2); --copy)
        PictureSets::GetInstance().resMapChip_->seb[look.seb_]->DrawAnchor(
            g, static_cast<float>(x + width / 2 + piece.x + STEP_X * copy),
            static_cast<float>(y + height / 2 + piece.y + STEP_Y * copy), piece.frame, Seb::ALL, MIDDLE);
    g.PopClip();
}

// --- Which shop

class RemodelledShop : public SubForm {
    static int Count() { return static_cast<int>(AppData::GetInstance().world.maps_.size()); }

    void Step() override {
        AppData& game = AppData::GetInstance();
        if (frame_ == 1) game.events.ExecEventOnce(EventIds::EVENT_INIT_LAYOUT_WINDOW);
        // The parts window answers 0 after an order, and then this list goes as well. When it was
        // left by back it gives no such answer, and the list stays open for another shop.
        if (Answer(subForm_) == 0) return Close();
        MoveCursor(select_, Count(), Canvas::KEY_UP, Canvas::KEY_DOWN);
        if (IsDecided()) {
            const Ref<Map>& shop = game.world.GetMap(select_);
            // Works out the shop's points from its present looks before the parts window opens.
            shop->store_->Update_townPoint(shop.Get());
            // The window is kept in subForm_, because a later Step reads its answer from there.
            Push(subForm_ = MakeRemodelledParts(shop));
        } else if (IsBack()) {
            Close();
        }
    }
    void Paint(Graphics& g) override {
        DrawDialog(g, 211, 79, 192, "改装する");
        DrawSecretary(g);
        // Rows are 25 apart: one stands at 141, two at 131 and 156, three at 118, 143 and 168.
        const int top = Count() == 1 ? 141 : Count() == 2 ? 131 : 118; // up to three rows in the middle of the box
        for (int shop = 0; shop < Count(); ++shop) {
            const int y = top + 25 * shop;
            Draw_winSelectBox(g, 55, y, 134, shop == select_, GameView::VALUE_SELECT, shop);
            DrawLabel(g, LT("<0>号店を変更", shop + 1), 123, y + 5, SC_WINDOW_WHITE, CENTERED, 120);
            if (shop == select_) DrawFinger(g, 190, y + 11);
        }
    }
};

// --- Its parts: roof and floor on the left, both walls on the right, the button below

class RemodelledParts : public SubForm {
public:
    explicit RemodelledParts(const Ref<Map>& shop) : shop_(shop) { type_ = TYPE_LAYOUT_SELECT1; }

private:
    // The button takes the number after the last part, so one select_ covers both and PaintPart
    // can compare it with a part directly.
    static constexpr int BUTTON = Map::LAYOUT_MAX;
    const Ref<Map> shop_;

    void SetUp() override { Remodelling::Begin(shop_); }

    void Step() override {
        // The cursor moves first, so a decision in the same step applies to the place it has just
        // reached.
        MoveOverParts();
        if (IsDecided() && select_ == BUTTON)
            Confirm();
        else if (IsDecided())
            Push(MakePartLooks(shop_, select_));
        else if (IsBack())
            GiveUp();
    }
    void GiveUp() {
        shop_->store_->Update_townPoint(shop_.Get()); // without what was only tried
        Close();
    }
    // Up and down lead around a column and over the button, left and right to the other column.
    void MoveOverParts() {
        // Where the keys lead from roof, floor, outer wall, inner wall and button.
        static constexpr std::array<int, BUTTON + 1> UP = {BUTTON, Map::LAYOUT_ROOF, BUTTON, Map::LAYOUT_WALL,
                                                           Map::LAYOUT_WALLIN},
                                                     DOWN = {Map::LAYOUT_GROUND, BUTTON, Map::LAYOUT_WALLIN, BUTTON,
                                                             Map::LAYOUT_WALL};
        // Keeps the index inside the tables even if nothing is selected: -1 would be taken as the
        // roof.
        const auto from = static_cast<std::size_t>(std::clamp(select_, 0, BUTTON));
        // From the button up leads to the inner wall and down to the outer one, so both enter the
        // right column. Left and right add 2 and wrap at 4: 0 goes to 2, 3 goes to 1; on the
        // button they do nothing.
        if (canvas_->CheckKeyRepeat(Canvas::KEY_UP))
            select_ = UP[from];
        else if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN))
            select_ = DOWN[from];
        else if (select_ != BUTTON && (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT) || canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)))
            select_ = (select_ + 2) % Map::LAYOUT_MAX;
    }

    void Confirm() {
        // If the order is refused, the window stays open with the tried looks as they are.
        if (!Remodelling::Order(*shop_)) return;
        Close(0);
        // Confirming without any change closes the window but leaves the view where it is.
        if (Map::LAYOUT_CHANGEP != shop_->layout_) ShowShop();
    }
    void ShowShop() const { // from the town or another shop, which keep their cameras
        UserData& player = UserData::GetInstance();
        if (player.camera.isTownField_)
            return Screens::GetInstance().frmTown_->GoMainForm(shop_->mapIndex_, GameForm::STATE_CHASE_CHARA);
        // Stores the new shop's index and keeps the old one, which ChangeMap needs to know what is
        // being left. If it is the same shop, just the view is switched.
        const int before = std::exchange(player.camera.nowMapIndex_, shop_->mapIndex_);
        constexpr bool TO_TOWN = false;
        if (before != shop_->mapIndex_) Screens::GetInstance().frmGame_->ChangeMap(TO_TOWN, before);
        FormManager::GetInstance()->ChangeView(Screens::GetInstance().frmGame_);
    }

    // --- Picture
    void Paint(Graphics& g) override {
        WindowDrawing::DrawWindow2(g, 238, 197, "改装の設定");
        WindowDrawing::DrawBox3(g, 15, 52, 225, 174);
        // Two columns of two: the quotient picks the column and the remainder the row, so part 3
        // stands at 126, 114.
        for (int part = 0; part < Map::LAYOUT_MAX; ++part) PaintPart(g, part, 27 + 99 * (part / 2), 56 + 58 * (part % 2));
        PaintTownPoints(g);
        Draw_winSelectBox(g, 159, 175, 66, select_ == BUTTON, GameView::VALUE_SELECT, BUTTON);
        DrawLabel(g, "決定", 192, 180, SC_WINDOW_WHITE, CENTERED);
        if (select_ == BUTTON) DrawFinger(g, 226, 186);
        DrawLabel(g, LT("<0>号店", shop_->store_->figures_.number), 18, 205, SC_WINDOW_WHITE);
        DrawLabel(g, "費用", 116, 205, SC_WINDOW_WHITE);
        const int price = Remodelling::GetPrice(*shop_);
        NumberDrawing::Draw_moneyBill(g, PriceDigits(CanPay(price), true), 229, 206, price, 1, RIGHT);
    }
    void PaintPart(Graphics& g, int part, int x, int y) const {
        constexpr int WIDTH = 89, PICTURE = 39, LABEL = 17;
        const bool isSelected = part == select_;
        // The tried look, not the one the shop has now; the two differ until the work is finished.
        const MapchipData& look = LookOf(TriedLook(part));
        DrawLook(g, part, look, x, y, WIDTH, PICTURE);
        // The list of points may be shorter than the index, so the length is tested before the
        // value is read. A look that gives nothing shows no icon here.
        if (const int point = look.GetTopLandPIdex(); point < look.landP_.Length() && look.landP_[point] > 0) {
            Icons::Draw_icon(g, x + 2, y + 2, Icons::ICON_8ELEMENT, point);
            NumberDrawing::DrawNumImage(g, DARK_DIGITS, look.landP_[point], x + 19, y + 6);
        }
        if (Remodelling::IsChanged(*shop_, part)) {
            OutlineBox(g, x + 1, y + 1, WIDTH - 2, PICTURE - 2, 0xFF4040);
            DrawStringBold_colorAndFontSize(g, "変更あり", x + WIDTH - 4, y + PICTURE - 12, SC_WINDOW_RED, SC_WINDOW_WHITE, 9,
                                            RIGHT);
        }
        DrawPanel(g, x, y + PICTURE, WIDTH, LABEL, 0xBABABA, isSelected ? SC_WINDOW_SELECT : 0xE1E1E1);
        DrawString_colorAndFontSize(g, NameOf(part), x + 5, y + PICTURE + 4, SC_WINDOW_BLACK, 10, LEFT);
        DrawString_colorAndFontSize(g, "#" + std::to_string(look.GetBelongLayoutNo()), x + WIDTH - 5, y + PICTURE + 4,
                                    SC_WINDOW_BLACK, 10, RIGHT);
        // The area is the label alone, but its margin of PICTURE reaches up over the picture, so a
        // touch on either selects the part.
        GameView::AddTouch(g, GameView::ID_RECT, x, y + PICTURE, WIDTH, LABEL, GameView::VALUE_SELECT | part,
                           TouchOption::Create()->Margin(5, 5, PICTURE, 0));
        if (isSelected) DrawFinger(g, x + 91, y + 49);
    }
    static void PaintTownPoints(Graphics& g) {
        constexpr int POINTS = 8, STEP = 17;
        for (int point = 0; point < POINTS; ++point) {
            // Adds up what the tried looks of all parts give for this point, skipping looks whose
            // list is too short. Looks giving 3, 0, 2 and 0 show 5; a sum of 0 leaves the icon
            // without a number.
            int sum = 0;
            for (const int chip : Map::LAYOUT_CHANGEP)
                if (const MapchipData& look = LookOf(chip); point < look.landP_.Length()) sum += look.landP_[point];
            const int x = 15 + STEP * point;
            Icons::Draw_icon(g, x, 176, Icons::ICON_8ELEMENT, point);
            if (sum > 0) NumberDrawing::DrawNumImage(g, RESCOM_SEB_NUMBER23, sum, x + 8, 190, 0, Graphics::ANCHOR_CENTER);
        }
    }
};

// --- The looks for one part. What is shown is tried out at once.

class PartLooks : public SubForm {
public:
    // before_ is read here, before anything can be tried in this window, and is what Step puts
    // back. looks_ is fetched once and stays the same while the window is open.
    PartLooks(const Ref<Map>& shop, int part)
        : shop_(shop), part_(part), before_(TriedLook(part)), looks_(Remodelling::GetLooks(*shop, part)) {
        type_ = TYPE_LAYOUT_SELECT2;
    }

private:
    enum Rows { LOOK, BUTTON, ROWS };
    const Ref<Map> shop_;
    const int part_, before_; // the look that back returns to
    const std::vector<Ptr<const MapchipData>> looks_;

    int Count() const { return static_cast<int>(looks_.size()); }

    void SetUp() override {
        // Opens on the look being tried, so that left and right go on from there; if it isn't in
        // the list, paging starts at 0.
        const auto present = std::ranges::find_if(looks_, [this](Ptr<const MapchipData> look) { return look->id_ == before_; });
        page_ = present == looks_.end() ? 0 : static_cast<int>(present - looks_.begin());
    }

    void Step() override {
        MoveCursor(select_, ROWS, Canvas::KEY_UP, Canvas::KEY_DOWN);
        // Writing at once is what makes the picture, points and price follow the page. LookOf
        // takes the stored id_ as a row number, so a look's id_ must equal its row in the table.
        if (select_ == LOOK && MoveCursor(page_, Count(), Canvas::KEY_LEFT, Canvas::KEY_RIGHT))
            TriedLook(part_) = looks_[page_]->id_;
        if (IsDecided()) {
            // The points are worked out with the tried looks. Nothing is paid yet; that waits for
            // the button in the parts window.
            shop_->store_->Update_townPoint(shop_.Get(), Map::LAYOUT_CHANGEP);
            Close();
        } else if (IsBack()) {
            TriedLook(part_) = before_;
            Close();
        }
    }

    void Paint(Graphics& g) override {
        DrawDialog(g, 211, 79, 170, LT("<0>を変更", NameOf(part_)));
        const MapchipData& look = LookOf(TriedLook(part_));
        DrawLook(g, part_, look, 31, 83, 88, 58);
        DrawLabel(g, std::to_string(page_ + 1) + "/" + std::to_string(Count()), 116, 128, SC_WINDOW_BLACK, RIGHT);

        DrawPanel(g, 121, 83, 88, 58, 0xBABBBB, 0xE1E1E1);
        // Protects the index below: with an empty list there is no point to read.
        if (!look.landP_.IsEmpty()) { // here a look that gives nothing shows its 0
            const int point = look.GetTopLandPIdex();
            Icons::Draw_icon(g, 125, 89, Icons::ICON_8ELEMENT, point);
            DrawLabel(g, Mayor::ELEMENT_NAME[point], 144, 91, SC_WINDOW_BLACK, LEFT, 40);
            NumberDrawing::DrawNumImage(g, DARK_DIGITS, look.landP_[point], 205, 93, 0, RIGHT);
        }
        NumberDrawing::Draw_moneyBill(g, PriceDigits(CanPay(look.layoutChangePrice_)), 205, 121, look.layoutChangePrice_, 1,
                                      RIGHT);
        PaintRows(g, look);
    }
    void PaintRows(Graphics& g, const MapchipData& look) const {
        constexpr int X = 76, Y = 149, WIDTH = 86, HEIGHT = 16;
        if (select_ == LOOK) FillBox(g, X, Y, WIDTH, HEIGHT, SC_WINDOW_SELECT);
        DrawLabel(g, LT(NameOf(part_)) + " #" + std::to_string(look.GetBelongLayoutNo()), X + WIDTH / 2, Y + 2, SC_WINDOW_BLACK,
                  CENTERED, WIDTH - 4);
        // While the row is selected, arrows change the page. Otherwise the row offers a touch that
        // selects it; the bare VALUE_SELECT is enough, as LOOK is 0.
        if (select_ == LOOK)
            DrawSideArrows(g, X - 10, X + WIDTH + 10, Y + 8, 40, 5, 40, 0);
        else
            GameView::AddTouch(g, GameView::ID_RECT, X, Y, WIDTH, HEIGHT, GameView::VALUE_SELECT,
                               TouchOption::Create()->Margin(20, 20, 10, 10));
        Draw_winSelectBox(g, 55, 171, 134, select_ == BUTTON, GameView::VALUE_SELECT, BUTTON);
        DrawLabel(g, "決定", 123, 176, SC_WINDOW_WHITE, CENTERED);
        if (select_ == BUTTON) DrawFinger(g, 190, 182);
    }
};

// --- The work, in the dark

class RemodelWork : public SubForm {
public:
    explicit RemodelWork(const Ref<Map>& shop) : shop_(shop) { type_ = TYPE_LAYOUT_CHANGE; }

private:
    // Dark from 10 to 40, bright again from 60 to 90, closed at 100. CHANGE must lie between DARK
    // and BRIGHTER, or the player would see the shop switch.
    static constexpr int BEGIN = 10, DARK = 40, CHANGE = 50, BRIGHTER = 60, BRIGHT = 90, END = 100; // frames

    void Step() override {
        // The equality makes this happen a single time. Finish comes first, because the picture is
        // to be renewed from the new looks.
        if (frame_ == CHANGE) {
            Remodelling::Finish(*shop_);
            Screens::GetInstance().frmGame_->RenewPicture();
        }
        if (frame_ >= END) Close(0);
    }
    // A fixed origin at the corner, in place of a centred window, lets the black begin at 0, 0.
    CameraPoint Origin(int /*viewWidth*/, int /*viewHeight*/) const override { return {}; }
    void Paint(Graphics& g) override {
        constexpr int BLACK = 255;
        // One ramp up and one down, split at BRIGHTER: alpha is 0 at frame 10, 255 at 40 and back
        // to 0 at 90.
        const int alpha = frame_ <= BRIGHTER ? RuleMath::RateConvert(frame_, BEGIN, DARK, 0, BLACK)
                                             : RuleMath::RateConvert(frame_, BRIGHTER, BRIGHT, BLACK, 0);
        // The view's size is extended by EDGE so that no bright strip is left at the right and
        // bottom.
        DimBox(g, 0, 0, view_->GetGameWidth() + GameView::EDGE, view_->GetGameHeight() + GameView::EDGE, alpha);
    }

    const Ref<Map> shop_;
};

} // namespace

// The classes are hidden in this file's unnamed namespace, so other files get these windows
// through the functions declared in BuildWindows.h.
Ref<SubForm> MakeRemodelledParts(const Ref<Map>& shop) {
    return New<RemodelledParts>(shop);
}
Ref<SubForm> MakePartLooks(const Ref<Map>& shop, int part) {
    return New<PartLooks>(shop, part);
}
Ref<SubForm> MakeRemodelWork(const Ref<Map>& shop) {
    return New<RemodelWork>(shop);
}

// The shop list needs no argument from its caller and is registered by the macro instead of having
// a function in that header.
MAKE_SCREEN(RemodelledShop)

} // namespace lumistra
