// An invited guest is introduced, and takes its leave: whether it liked the shop, and what it bought there.

#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/TextDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/OkButton.h"
#include "game/frame/SubForm.h"
#include "game/frame/ThingIcons.h"
#include "game/guests/GuestFacts.h"
#include "game/guests/GuestWindows.h"
#include "game/kit/Lib_Random.h"
#include "world/AppData.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/town/Store.h"

#include <algorithm>
#include <array>

namespace lumistra {

namespace {

// One window for both ends of a visit. The constructor that is used sets type_, and Comes() reads
// it back to choose title, words, pose and the third line: tastes on arrival, purchases on
// leaving. kind_ must not be null, as every picture dereferences it; guest_ may be.
class InvitedGuest : public SubForm {
public:
    explicit InvitedGuest(const Ref<GuestData>& kind) : kind_(kind) { type_ = TYPE_GUEST_INVITE_START; }
    InvitedGuest(const Ref<Human>& guest, const Ref<GuestData>& kind, bool hasFailed)
        : guest_(guest), kind_(kind), isDisappointed_(hasFailed) {
        type_ = TYPE_GUEST_INVITE_END;
    }

private:
    static constexpr std::array GREETINGS = {"楽しみ!", "わくわく", "こんにちは!"};
    // Both lists need the same length: they share one declaration, whose std::array type is
    // deduced as one, and SetUp picks between them with a conditional that needs a single type.
    static constexpr std::array PRAISE = {"大満足!", "楽しかった!", "最高!", "感動した"},
                                REGRET = {"また誘ってね!", "うーむ", "まだまだ", "………"};
    static constexpr int LINES_Y = 98, LINE = 19, VALUES_X = 143, LINES_X = 108;

    bool Comes() const { return type_ == TYPE_GUEST_INVITE_START; }

    // The words are drawn by lot here rather than in Paint, so that the bubble keeps its text
    // while the window is open.
    void SetUp() override {
        const auto any = [](const auto& words) { return words[Lib::Random(static_cast<int>(words.size()))]; };
        words_ = Comes() ? any(GREETINGS) : any(isDisappointed_ ? REGRET : PRAISE);
    }
    void Step() override {
        if (IsDecided() || IsBack()) Close();
    }

    // --- Picture
    void Paint(Graphics& g) override {
        WindowDrawing::DrawWindow2(g, 238, 157, Comes() ? "本日の招待客" : "結果発表");
        DrawHosts(g, 38, 202, 99); // they stand behind the box
        WindowDrawing::DrawBox3(g, 12, 91, 222, 173);
        DrawName(g);
        Draw_winEventRect(g, 24, 94);
        DrawGuest(g);

        DrawCaptions(g);
        NumberDrawing::Draw_heart02(g, VALUES_X, LINES_Y + 1, kind_->inviteExp_, kind_->GetInviteExp(), LEFT);
        NumberDrawing::Draw_moneyBill(g, DARK_DIGITS, VALUES_X, LINES_Y + LINE + 2, std::max(kind_->GetHaveMoneyMax(), 0), 0,
                                      LEFT);
        if (Comes())
            GuestFacts::DrawPreferences(g, VALUES_X, LINES_Y + 2 * LINE, *kind_);
        else
            DrawPurchases(g);
        DrawLabel(g, GuestFacts::FavoriteShop(*kind_), VALUES_X, LINES_Y + 3 * LINE, SC_WINDOW_BLACK, LEFT, 74);

        DrawOkButton(g, 182);
        TouchAnywhere();
    }
    void DrawCaptions(Graphics& g) const { // in one size
        const std::array captions = {"興味", "財布", Comes() ? "好み" : WhatItDid(), "お店"};
        int size = 12;
        // The size found for one caption is where the next one starts, so the last result has
        // taken all four into account, each with 33 pixels of room.
        for (const char* const caption : captions) size = Get_strFitLen_fontSize(g, caption, size, VALUES_X - LINES_X - 2);
        g.SetColor(SC_WINDOW_BLUE);
        for (int i = 0; i < static_cast<int>(captions.size()); ++i)
            TextDrawing::DrawString(g, captions[i], LINES_X, LINES_Y + LINE * i, LEFT, size);
    }
    void DrawName(Graphics& g) const {
        constexpr int ICON = 18, FONT = 12;
        const std::string name = GuestData::GetName1(*kind_);
        // Icon and name are centred together on 120: a name 60 wide gives x = 120 - 39 = 81 and
        // ends at 81 + 18 + 60 = 159. Longer names count as 100, the width that the label is given
        // below.
        const int width = std::min(Get_strLen(g, name, FONT), 100), x = 120 - (width + ICON) / 2;
        Icons::Draw_icon(g, x, 74, Icons::ICON_GENERATION, kind_->generation_);
        DrawLabel(g, name, x + ICON, 77, SC_WINDOW_BLUE, LEFT, 100);
    }
    void DrawGuest(Graphics& g) const {
        constexpr int X = 62, Y = 157, BUBBLE = 106;
        const bool isGlad = !Comes() && !isDisappointed_;
        // A guest that arrives walks on the spot, a glad one cheers, and a disappointed one stands
        // still at step 0.
        const int step = Comes() ? WalkStep(frame_) : isGlad ? StepOf(frame_) : 0;
        DrawPerson(g, X, Y, kind_, {isGlad ? Human::SEB_H_CHEER_GLAD : Human::SEB_H_WALK, step, TO_THE_RIGHT, frame2_});
        NumberDrawing::Draw_fukidashi(g, LT(words_), X, BUBBLE);
    }

    // The shop that the guest has visited.
    Map& Shop() const {
        // The guest's link to its shop may have lapsed, and Lock then gives null; in that case, or
        // without a guest, the current shop stands in.
        const Ref<Map> shop = guest_ ? guest_->map_.Lock() : nullptr;
        return shop ? *shop : *AppData::GetInstance().world.GetNowMap();
    }
    const char* WhatItDid() const {
        const StoreFormData& form = Shop().store_->GetStoreFormData();
        if (form.regiType_ == StoreFormData::REGITYPE_ADMISSION) return "利用";
        const bool cooks = form.flag_ & StoreFormData::FLAG_REGI_COOK_STORE,
                   cooksForShelves = form.flag_ & StoreFormData::FLAG_REGI_COOK_SHELF_STORE;
        // Admission has been settled above. A shop that also cooks for its shelves counts as a
        // place to buy, so 飲食 is left for those that have the first flag alone.
        return cooks && !cooksForShelves ? "飲食" : "購入";
    }
    void DrawPurchases(Graphics& g) const {
        constexpr int SHOWN = 5, STEP = 15;
        if (!guest_) return;
        // The limit applies to entries of the list, not to icons: an entry skipped below is not
        // replaced by a sixth one. With 7 entries and one of the first five skipped, four icons
        // stand at 143, 158, 173 and 188.
        const int count = std::min(guest_->wallet_.GetBuyNum(), SHOWN), y = LINES_Y + 2 * LINE - 2;
        int x = VALUES_X;
        for (int i = 0; i < count; ++i) {
            const auto& bought = guest_->wallet_.buyList[i];
            // Must come before the lookup in goodsData_, which -1 can't index.
            if (bought.goodsId == -1) continue;
            const Ref<Shelf> shelf = Shop().GetShlefFormUid(bought.shelfUid);
            if (!shelf) continue; // nor is it told what stood on an object that is gone
            const bool cooks = shelf->GetShelfData().setGoodsType_ == GoodsData::SETGOODSTYPE_COOKING;
            // A cooking shelf is let through without goods of its own; other shelves need them.
            if (!cooks && !shelf->GetGoodsData()) continue;
            DrawCountedIconOf(g, x, y, AppData::GetInstance().tables.goodsData_[bought.goodsId]);
            NumberDrawing::DrawNumImage(g, DARK_DIGITS, bought.count, x + 15, y + 9, 0, RIGHT);
            x += STEP;
        }
    }

    const Ref<Human> guest_; // once it takes its leave
    const Ref<GuestData> kind_;
    const bool isDisappointed_ = false;
    const char* words_ = "";
};

} // namespace

Ref<SubForm> MakeInvitedGuest(const Ref<GuestData>& kind) {
    return New<InvitedGuest>(kind);
}
Ref<SubForm> MakeInvitationResult(const Ref<Human>& guest, const Ref<GuestData>& kind, bool hasFailed) {
    return New<InvitedGuest>(guest, kind, hasFailed);
}

} // namespace lumistra
