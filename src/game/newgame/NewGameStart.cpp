// How a new game begins: the name of the shop, its manager and its kind, and then the town.

#include "game/draw/Icons.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/map/GameView.h"
#include "game/newgame/ChoiceRows.h"
#include "game/start/TitleForm.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/GuestData.h"
#include "world/tables/StoreFormData.h"

#include <array>

namespace lumistra {

namespace {

enum { NAME, MANAGER, SHOP_FORM, START, ROWS };

class NewGameStart : public SubForm {
    std::vector<Ptr<StoreFormData>> forms_;
    const Ref<GuestData> manager_ = GuestData::data_heroCharaData_;

    static NewGameChoice& Choice() { return AppData::GetInstance().save.newGame_; }

    void SetUp() override {
        if (Choice().newGameName_.empty()) Choice().newGameName_ = "にぎやかストア";
        const int slot = Choice().refrectContinueGameDataSlot_;
        if (slot < 0) {
            if (manager_->Check(GuestData::FLAG_USE_CONTINUEDATA)) Choice().newGame_changeName_ = false; // nobody typed it
            GuestData::Reset_heroCharaData();
        } else {
            udat_->ReflectContinueGameData_heroClerkData(manager_, slot);
        }
        if (!Choice().newGame_changeName_) {
            manager_->name1_ = GuestData::NEWGAME_FAMILYNAME;
            manager_->name2_ = GuestData::NEWGAME_NAME.at(static_cast<std::size_t>(manager_->gender_));
        }
        for (StoreFormData& form : apdat_->tables.storeFormData_)
            if (form.Check(StoreFormData::FLAG_INIT_SELECT)) forms_.push_back(&form);
        ChooseForm(0);
    }

    void Step() override {
        if (const std::optional<int> town = Answer(subForm_); town == 1) return Finish(1);
        MoveCursor(select_, ROWS, Canvas::KEY_UP, Canvas::KEY_DOWN);
        if (select_ == SHOP_FORM && forms_.size() < 2) // nothing to choose
            select_ = canvas_->CheckKeyRepeat(Canvas::KEY_UP) ? MANAGER : START;
        if (select_ == SHOP_FORM) {
            int form = page_;
            if (MoveCursor(form, static_cast<int>(forms_.size()), Canvas::KEY_LEFT, Canvas::KEY_RIGHT)) ChooseForm(form);
        }
        if (IsDecided())
            Decide();
        else if (IsBack())
            Finish(0);
    }

    void ChooseForm(int form) {
        page_ = form;
        Choice().newGameStoreFormData_ = forms_.at(static_cast<std::size_t>(form));
    }

    void Decide() {
        switch (select_) {
        case NAME:
            return TitleForm::SetName("お店の名前(全角７文字)", LT(Choice().newGameName_), 14, [](const OptText& name) {
                if (name) Choice().newGameName_ = *name;
                FormManagerBase::GetInstance()->DrawAllForms();
            });
        case SHOP_FORM: select_ = START; return;
        default: break;
        }
        const Ref<SubForm> next = Make(select_ == MANAGER ? TYPE_NEWGAME2 : TYPE_NEWGAME_MAPSELECT);
        if (select_ == START) subForm_ = next;
        Push(next);
    }

    // The game that begins takes the manager from the player's choice.
    void Finish(int result) {
        NewGameChoice& choice = Choice();
        choice.newGame_faceImg_ = manager_->faceImg_;
        choice.newGame_gender_ = manager_->gender_;
        choice.newGame_growType_ = manager_->growType_;
        choice.newGame_bonusPElse_ = manager_->bonusPElse_;
        for (std::size_t i = 0; i < choice.newGame_bonusP_.size(); ++i)
            choice.newGame_bonusP_[i] = manager_->bonusP_.At(static_cast<int>(i));
        Screens::GetInstance().frmTitle_->newGame_form_result_ = result;
        Close(result);
    }

    void Paint(Graphics& g) override {
        static constexpr std::array<ChoiceRow, 3> LINES = {
            {{"お店の名前", 53, 18}, {"最初の店長", 72, 36}, {"最初のお店", 109, 49}}};
        WindowDrawing::DrawWindow2(g, 238, 197, "新規ゲームスタート");
        WindowDrawing::DrawBox3(g, 15, 50, 224, 161);
        for (int i = 0; i < 3; ++i) ChoiceRows::DrawRow(g, LINES[static_cast<std::size_t>(i)], i, select_ == i, i != SHOP_FORM);
        constexpr int X = ChoiceRows::MIDDLE;
        DrawLabel(g, LT(Choice().newGameName_), X, 56, SC_WINDOW_BLACK, CENTERED, 100);
        DrawPerson(g, ChoiceRows::VALUE_X + 16, 105, manager_, 2, frame_);
        DrawLabel(g, GuestData::GetName12(*manager_), X + 12, 76, SC_WINDOW_BLACK, CENTERED, 90);
        DrawLabel(g, "能力を変更する", X + 12, 92, SC_WINDOW_GRAY, CENTERED, 90);
        const StoreFormData& form = *Choice().newGameStoreFormData_;
        DrawLabel(g, form.name_, X, 113, SC_WINDOW_BLACK, CENTERED, 100);
        Icons::Draw_icon(g, X - 12, 128, Icons::ICON_STOREFORM, form.icon_);
        if (const int forms = static_cast<int>(forms_.size()); forms > 1) {
            ChoiceRows::DrawCount(g, page_, forms, X + 50, 143);
            ChoiceRows::DrawArrows(g, 127, SHOP_FORM);
        }
        Draw_winSelectBox(g, 78, 170, 84, select_ == START, GameView::VALUE_SELECT, START);
        DrawLabel(g, "スタート", 120, 175, SC_WINDOW_WHITE, CENTERED);
        if (select_ == START) DrawFinger(g, 164, 183);
        ChoiceRows::DrawHint(g, Hint(), 204);
    }
    std::string Hint() const {
        const bool isTakenOver = Choice().refrectContinueGameDataSlot_ >= 0;
        if (select_ == MANAGER && isTakenOver) return LT("給料は毎月<0>です", YEN(manager_->GetSallary()));
        if (select_ == MANAGER && manager_->bonusPElse_ > 0) return "残りのポイントはあとでも使えます";
        return isTakenOver ? "前のゲームの店長たちもいっしょです" : "経営するお店の情報を入力してね";
    }
};

} // namespace

MAKE_SCREEN(NewGameStart)

} // namespace lumistra
