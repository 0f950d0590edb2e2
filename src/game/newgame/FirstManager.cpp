// Who runs the first shop: name, face, talent and the points that the player spreads over the abilities.

#include "ContentIds.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/FormManager.h"
#include "game/frame/SubForm.h"
#include "game/map/GameView.h"
#include "game/newgame/ChoiceRows.h"
#include "game/start/TitleForm.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/GrowTypeData.h"
#include "world/tables/GuestData.h"

#include <algorithm>
#include <array>

namespace lumistra {

using namespace content;

namespace {

constexpr int FIRST_PARAM = 1, PARAMS = 4; // strength gets no points
// These are the values of select_ and of the touches: the abilities take 4 to 7, CREATE is 8 and
// ROWS 9. Paint relies on the order too, as its LINES are numbered from FAMILY_NAME and those
// before FACE open an entry.
enum { FAMILY_NAME, GIVEN_NAME, FACE, TALENT, FIRST_ABILITY, CREATE = FIRST_ABILITY + PARAMS, ROWS };

// What the player changes stands at once, so that nobody needs this window's answer.
class FirstManager : public SubForm {
    // The same object that NewGameStart shows and copies from in Finish, which is why changes
    // remain whether this window closes with 1 or 0.
    const Ref<GuestData> manager_ = GuestData::data_heroCharaData_;
    std::vector<GuestData::Face> faces_;
    std::vector<Ptr<GrowTypeData>> talents_;
    // Indexes into the two lists above, not ids.
    int face_ = 0, talent_ = 0;

    bool IsAlwaysDrawn() const override { return true; }

    void SetUp() override {
        faces_ = GuestData::GetDispFaceDataList();
        const auto face = std::ranges::find(faces_, manager_->faceImg_, &GuestData::Face::image);
        // A face missing from the list starts the counter at the first one; the manager keeps the
        // image until the player turns to another.
        face_ = face == faces_.end() ? 0 : static_cast<int>(face - faces_.begin());
        for (GrowTypeData& talent : apdat_->tables.growTypeData_)
            if (talent.Check(GrowTypeData::FLAG_INIT_SELECT)) talents_.push_back(&talent);
        const Ptr<GrowTypeData> own = &apdat_->tables.growTypeData_[manager_->growType_];
        if (!own->Check(GrowTypeData::FLAG_INIT_SELECT)) talents_.push_back(own); // brought along from an earlier game
        // The manager's own talent is in the list by now, by its flag or by the line above, so the
        // search finds it and talent_ is a valid index.
        talent_ = static_cast<int>(std::ranges::find(talents_, own) - talents_.begin());
        UpdateAbilities();
    }

    // Whoever comes from an earlier game has learned already.
    void UpdateAbilities() {
        constexpr int START_LEVEL = 5;
        // For a new manager the gains of each level are worked out afresh from the talent. They
        // replace the old ones, so turning through the talents does not add them up. growType_
        // must be set before the call.
        if (!manager_->Check(GuestData::FLAG_USE_CONTINUEDATA))
            for (int i = 0; i < manager_->lvUpAddP_.Length(); ++i)
                manager_->lvUpAddP_.At(i) =
                    manager_->GetAddParam(i, START_LEVEL, 1, apdat_->tables.growTypeData_[manager_->growType_]);
        // Needed in both cases, because the values on screen come from param_.
        manager_->Update_param();
    }

    void Step() override {
        MoveCursor(select_, ROWS, Canvas::KEY_UP, Canvas::KEY_DOWN);
        // Comes after the cursor, so that left and right act on the row just reached.
        Turn();
        if (IsDecided())
            Decide();
        else if (IsBack())
            Close(0);
    }

    void Turn() {
        // The row is tested first; on other rows left and right must not move the face.
        if (select_ == FACE && MoveCursor(face_, static_cast<int>(faces_.size()), Canvas::KEY_LEFT, Canvas::KEY_RIGHT))
            return ChooseFace(faces_[face_]);
        if (select_ == TALENT && MoveCursor(talent_, static_cast<int>(talents_.size()), Canvas::KEY_LEFT, Canvas::KEY_RIGHT)) {
            // growType_ is an index into the talent table, and UpdateAbilities reads it from the
            // manager.
            manager_->growType_ = talents_[talent_]->id_;
            return UpdateAbilities();
        }
        // Leaves before the index below is formed, as the other rows have no points.
        if (select_ < FIRST_ABILITY || select_ >= CREATE) return;
        // Row 4 belongs to param 1 and row 7 to param 4. Both are references, so the lines below
        // change the manager directly.
        int &placed = manager_->bonusP_.At(select_ - FIRST_ABILITY + FIRST_PARAM), &inHand = manager_->bonusPElse_;
        const int step = Pressed(Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        // Neither side may fall below zero. With 0 placed and 5 in hand a step of -1 does nothing
        // and a step of 1 leaves 1 and 4; the sum stays the same.
        if (step == 0 || placed + step < 0 || inHand - step < 0) return;
        placed += step;
        inHand -= step;
        manager_->Update_param();
    }

    void ChooseFace(const GuestData::Face& face) {
        // Has to be found out before gender_ is overwritten.
        const bool isOtherGender = face.gender != manager_->gender_;
        manager_->faceImg_ = face.image;
        manager_->gender_ = face.gender;
        // The given name follows the gender only until the player has typed a name.
        if (isOtherGender && !apdat_->save.newGame_.newGame_changeName_)
            manager_->name2_ = GuestData::NEWGAME_NAME.at(face.gender);
    }

    void Decide() {
        // Twice the three full-width characters that the captions allow.
        constexpr int LENGTH = 6;
        // One function serves both names through the pointer to the member. The callback holds the
        // manager itself and not this window, so it does not depend on the window still being
        // there. Without a text the old name stays.
        const auto enter = [this](std::string_view caption, std::string GuestData::*name) {
            TitleForm::SetName(caption, LT((*manager_).*name), LENGTH, [manager = manager_, name](const OptText& text) {
                if (text) {
                    (*manager).*name = *text;
                    // Keeps ChooseFace and NewGameStart from putting the default names over the
                    // typed one.
                    AppData::GetInstance().save.newGame_.newGame_changeName_ = true;
                }
                FormManagerBase::GetInstance()->DrawAllForms();
            });
        };
        if (select_ == FAMILY_NAME)
            enter("名字(全角３文字)", &GuestData::name1_);
        else if (select_ == GIVEN_NAME)
            enter("名前(全角３文字)", &GuestData::name2_);
        else if (select_ == CREATE)
            Close(1);
        else
            select_ = CREATE;
    }

    void Paint(Graphics& g) override {
        static constexpr std::array<ChoiceRow, 4> LINES = {
            {{"名字", 33, 18}, {"名前", 52, 18}, {"顔", 71, 20}, {"ﾀｲﾌﾟ", 92, 18}}};
        constexpr int X = ChoiceRows::MIDDLE;
        WindowDrawing::DrawWindow2(g, 238, 237, "最初の店長の作成");
        WindowDrawing::DrawBox3(g, 15, 30, 224, 200);
        // Row numbers equal the indexes of LINES; the two names decide at once when touched, face
        // and talent are only selected.
        for (int i = 0; i < 4; ++i) ChoiceRows::DrawRow(g, LINES[i], i, select_ == i, i < FACE);
        DrawLabel(g, manager_->name1_, X, 36, SC_WINDOW_BLACK, CENTERED, 100);
        DrawLabel(g, manager_->name2_, X, 55, SC_WINDOW_BLACK, CENTERED, 100);
        ChoiceRows::DrawArrows(g, 79, FACE, select_ == FACE);
        Draw_charaClip2(g, X - 46, 71, manager_, TO_THE_LEFT, 21, 19);
        const bool isMan = manager_->gender_ == GuestData::GENDER_MALE;
        DrawLabel(g, isMan ? "男" : "女", X - 11, 75, isMan ? SC_WINDOW_BLUE : SC_WINDOW_RED, CENTERED, 26);
        ChoiceRows::DrawCount(g, face_, static_cast<int>(faces_.size()), X + 41, 75);
        ChoiceRows::DrawArrows(g, 99, TALENT, select_ == TALENT);
        DrawLabel(g, talents_[talent_]->name_, X - 12, 95, SC_WINDOW_BLACK, CENTERED, 60);
        ChoiceRows::DrawCount(g, talent_, static_cast<int>(talents_.size()), X + 41, 95);
        PaintAbilities(g);
        Draw_winSelectBox(g, 78, 196, 84, select_ == CREATE, GameView::VALUE_SELECT, CREATE);
        DrawLabel(g, "店長作成", 120, 201, SC_WINDOW_WHITE, CENTERED, 76);
        if (select_ == CREATE) DrawFinger(g, 164, 209);
        ChoiceRows::DrawHint(g, "パラメータを割り振って下さい。", 224);
    }

    void PaintAbilities(Graphics& g) const {
        constexpr int TOP = 117, STEP = 19;
        // Reaches from 114 to 191, just around the last row, which ends at 174 + 16 = 190.
        g.FillRect(18, TOP - 3, 183, 77, BROWN);
        for (int i = 0; i < PARAMS; ++i) {
            // Three numberings meet here: i counts lines, param is the index in the manager's
            // arrays, row is the value of select_. The second line has i 1, param 2 and row 5.
            const int param = i + FIRST_PARAM, row = i + FIRST_ABILITY, y = TOP + STEP * i, value = manager_->param_.At(param);
            if (row == select_) g.FillRect(20, y, 179, 16, SC_WINDOW_SELECT);
            GameView::AddTouch(g, GameView::ID_RECT_NOTSELECT, 20, y, 179, 16, GameView::VALUE_SELECT | row);
            // A fourth digit takes 8 from the name.
            const int room = value < 1000 ? 39 : 31; // before the digits
            DrawLabel(g, GuestData::PARAM_NAME.at(param), 24, y + 2, SC_WINDOW_WHITE, LEFT, room);
            NumberDrawing::DrawNumImage(g, LIGHT_DIGITS, value, 88, y + 3, 0, Graphics::ANCHOR_RIGHT);
            Icons::Draw_icon(g, 92, y + 2, Icons::ICON_RANK, Mayor::GetRankIndex(manager_->GetParamEva(param)));
            NumberDrawing::Draw_plusValue(g, 146, y + 3, manager_->bonusP_.At(param), LIGHT_DIGITS, Graphics::ANCHOR_RIGHT);
            ChoiceRows::DrawArrows(g, y + 7, row, row == select_, 156, 182);
        }
        WindowDrawing::DrawComImage(g, RESCOM_IMG_WINOBJ_CLERK01, 203, TOP + 20);
        DrawLabel(g, "pt", 218, TOP + 23, SC_WINDOW_BLACK, CENTERED);
        NumberDrawing::DrawNumImage(g, RESCOM_SEB_NUMBER11, manager_->bonusPElse_, 221, TOP + 36, 0, Graphics::ANCHOR_RIGHT);
    }
};

} // namespace

MAKE_SCREEN(FirstManager)

} // namespace lumistra
