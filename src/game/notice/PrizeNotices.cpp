// What the player gets: prizes, things, people, luck, and a higher rank.

#include "ContentIds.h"
#include "EventIds.h"
#include "app/ResourceManager.h"
#include "base/StringUtil.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/PictureSets.h"
#include "game/draw/TextDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/ThingIcons.h"
#include "game/frame/WindowTools.h"
#include "game/notice/NoticeWindow.h"
#include "game/notice/Notices.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/Gift.h"
#include "world/person/Human.h"
#include "world/tables/ContestData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/RouletteData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownTenantData.h"

#include <string>
#include <utility>
#include <vector>

namespace lumistra {

namespace {

// One of the staff by uid, or else a row of the table.
Ref<GuestData> Person(const Gift& gift) {
    const Ref<GuestData> clerk = gift.kind == Gift::STAFF ? UserData::GetInstance().staff.GetClerkData(gift.id) : nullptr;
    return clerk ? clerk : AppData::GetInstance().tables.guestData_[gift.id];
}

// What a gift is called and how it looks.
struct GiftView : Gift {
    using Line = EventWindow::Line;

    std::string Name() const {
        const AppData& game = AppData::GetInstance();
        switch (kind) {
        case STAFF: return GuestData::GetName12(*Person(*this));
        case GUEST: return GuestData::GetName1(*Person(*this));
        case ITEM: return TextDrawing::LT(game.tables.itemData_[id].name_);
        case GOODS: return TextDrawing::LT(game.tables.goodsData_[id].name_);
        case TENANT: return TextDrawing::LT(game.tables.townTenantData_[id].name_);
        case SHOP_FORM: return TextDrawing::LT(game.tables.storeFormData_[id].name_);
        case SHELF: return TextDrawing::LT(game.tables.shelfData_[id].name_);
        default: return {};
        }
    }

    // An amount or an item in one line, with its icon.
    Line AmountOrThing() const {
        constexpr int ICON = 18;
        if (kind == MONEY) return {NumberDrawing::Draw_moneyBill, id};
        if (kind == HEARTS) return {NumberDrawing::Draw_heartNum, id};
        if (kind == COINS) return {NumberDrawing::Draw_coinNum, id};
        const std::string number = count >= 1 ? " " + TextDrawing::LT("<0>ｺ", count) : "";
        const ItemData& item = AppData::GetInstance().tables.itemData_[id];
        return {ICON, [&item](Graphics& g, int x, int y) { DrawIconOf(g, x, y - 2, item); }, Name() + number};
    }

    std::vector<Line> Lines() const { // that the player got it
        constexpr const char* GOT = "を獲得しました!";
        const std::string name = Name();
        const auto quoted = [&](const char* what) { return std::vector<Line>{what, TextDrawing::LT("「<0>」", name), GOT}; };
        switch (kind) {
        case STAFF: return {"ｽﾀｯﾌの", TextDrawing::LT("<0>さんが", name), "仲間になりました!"};
        case GUEST:
            if (!TextDrawing::Jp()) return {TextDrawing::LT("<0>さんが_2", name), "訪れるようになりました!"};
            return {"お客の", TextDrawing::LT("<0>さんが", name), "訪れるようになりました!"};
        case ITEM: return quoted("アイテムの");
        case GOODS: return quoted("商品の");
        case TENANT: return quoted("誘致施設の");
        case SHOP_FORM: return quoted("お店ﾀｲﾌﾟの");
        case SHELF: return {name, "を入手しました!"};
        default: return {AmountOrThing(), GOT};
        }
    }

    void Draw(Graphics& g, int centerX, int floorY, int frame) const {
        const AppData& game = AppData::GetInstance();
        const auto greet = [&](int motion, int facing) {
            const int since = frame - EventWindow::UNROLLED, pose = since >= 0 ? motion : Human::SEB_H_WALK;
            const int step = pose == Human::SEB_H_WALK ? 0 : StepOf(since);
            WindowTools::DrawPerson(g, centerX, floorY, Person(*this), {pose, step, facing, frame});
        };
        switch (kind) {
        case STAFF: return greet(Human::SEB_H_WALK, TO_THE_RIGHT);
        case GUEST: return greet(Human::SEB_H_CHEER_GLAD, TO_THE_LEFT);
        case SHELF: return WindowTools::DrawObject(g, game.tables.shelfData_[id], centerX - 34, floorY - 62, 68, 66);
        default: return DrawIcon(g, centerX, floorY);
        }
    }

private:
    // Icons are twice as large here as anywhere else, each from its own corner on.
    void DrawIcon(Graphics& g, int centerX, int floorY) const {
        constexpr int TWICE = 2, ICON = 16, STORE_FORM_ICON = 24;
        const AppData& game = AppData::GetInstance();
        const int size = TWICE * (kind == SHOP_FORM ? STORE_FORM_ICON : ICON), x = centerX - size / 2, y = floorY - size - 8;
        g.PushMatrix(Matrix::Scale(TWICE, TWICE));
        if (kind == MONEY) Icons::Draw_icon(g, x, y, Icons::ICON_MONEYBILL2, 0);
        if (kind == HEARTS) WindowDrawing::DrawComImage(g, content::RESCOM_IMG_HEART02, x + 4, y + 4, Rect(11, 0, 11, 11));
        if (kind == COINS) WindowDrawing::DrawComImage(g, content::RESCOM_IMG_S_COIN, x + 4, y + 4);
        if (kind == SHOP_FORM) Icons::Draw_icon(g, x, y, Icons::ICON_STOREFORM, game.tables.storeFormData_[id].icon_);
        if (kind == ITEM) DrawIconOf(g, x, y, game.tables.itemData_[id]);
        if (kind == GOODS) DrawIconOf(g, x, y, game.tables.goodsData_[id]);
        g.PopMatrix();
    }
};

class GetObject : public NoticeWindow {
public:
    explicit GetObject(const Gift& gift) : gift_{gift} { type_ = TYPE_EVENT_GET_OBJECT; }

protected:
    void SetUp() override { Tell("イベント", gift_.Lines()); }

    const GiftView gift_;

private:
    void PaintPicture(Graphics& g) const override {
        if (gift_.kind == Gift::TENANT)
            PaintBuilding(g, AppData::GetInstance().tables.townTenantData_[gift_.id].GetMapchipTownData());
        else
            gift_.Draw(g, BOX_X, BOX_FLOOR, frame2_);
    }
    void PaintFront(Graphics& g) const override {
        const char* const words = gift_.kind == Gift::STAFF ? "よろしく!" : gift_.kind == Gift::GUEST ? "こんにちは!" : nullptr;
        if (words && frame2_ >= UNROLLED) NumberDrawing::Draw_fukidashi(g, LT(words), BOX_X, 91);
    }
    void Grant() override { gift_.Grant(); }
};

class ContestPrize : public GetObject {
public:
    ContestPrize(const ContestData& contest, const Gift& prize) : GetObject(prize), title_(LT("<0> 優勝", contest.name_)) {
        type_ = TYPE_EVENT_GET_CONTESTPRIZE;
    }

private:
    void SetUp() override { Tell(title_.c_str(), {"優勝賞品として", gift_.AmountOrThing(), "を獲得しました!!"}); }

    const std::string title_;
};

// What the wheel of luck has brought.
class LuckyEvent : public NoticeWindow {
public:
    explicit LuckyEvent(const RouletteData& event) : event_(event) { type_ = TYPE_EVENT_ROULETTE_BONUS; }

private:
    bool IsSad() const { return event_.Check(RouletteData::FLAG_SAD); }

    std::vector<Line> Lines() const {
        const std::string story = Replace(LT(event_.explain_), "<po=cm>", ""); // all lines are centred here
        const std::vector<std::string> lines = util::StringUtil::Split(story, "<br>");
        return {lines.begin(), lines.end()};
    }
    void SetUp() override {
        Tell("ﾗｯｷｰｲﾍﾞﾝﾄ", Lines(), IsSad() ? JINGLE_SORROW : JINGLE_JOY, IsSad());
        InviteThree(ThreeOfTheStaff());
    }
    void PaintPicture(Graphics& g) const override {
        PaintAnyShop(g);
        const std::string falls = AppData::IsSC() ? "下降" : "DOWN";
        PaintPlate(g, LT("来店率 ") + (event_.effValue_ >= 0 ? LT("+<0>%", event_.effValue_) : falls));
    }
    void Grant() override {
        AppData::GetInstance().events.ExecuteScript(event_.execsScript_);
        UserData::GetInstance().company.AddFullCustomerValue(event_.effValue_);
    }

    const RouletteData& event_;
};

// The fame passes another hundred, and the shops rise in rank. The mayor hands the prize over, and the guide tells the next one.
class RankUp : public NoticeWindow {
public:
    explicit RankUp(int fame) : fame_(fame) { type_ = TYPE_EVENT_REPUTATION100; }

private:
    void SetUp() override {
        Tell("お店ﾗﾝｸｱｯﾌﾟ!",
             {LT("<0>の評判が", AppData::GetInstance().save.Text(GameSave::SAVES_NAME)), LT("<0>を突破し…", fame_)}, SILENT);
        InviteThree(ThreeOfTheStaff());
        joy_ = std::exchange(play_.cues, {}); // nobody moves yet
    }
    // The rank itself rises after this notice; its second page shows the new one already.
    int Rank() const { return UserData::GetInstance().company.figures_.rank + page_; }
    void Step() override {
        EventWindow::Step();
        if (page_ == 1 && frame_ >= UNROLLED) Hail();
    }
    // The staff raise their arms again and again; the first of them says why.
    void Hail() {
        constexpr int ROUND = 38, UP = 30;
        const int from = frame_ - (frame_ - UNROLLED) % ROUND;
        for (Cue& cue : play_.cues)
            if (cue.who >= VISITOR) cue = {cue.who, HAIL, from, from + UP, STAY, cue.who == VISITOR ? "ばんざーい!" : nullptr};
    }
    void End() override {
        if (page_ == 0) {
            page_ = 1;
            frame_ = 0;
            jingle_ = JINGLE_FANFARE;
            play_.cues = joy_;
            play_.lines = {"お店のﾗﾝｸが", {DrawRank, Rank(), " " + LT("になりました!!")}};
            return;
        }
        // The first one shows first.
        Push(MakeRankUpPresent(UserData::GetInstance().mayor.GetNowMayorData()));
        Push(Make(TYPE_STORE_GUIDELINE_PRIZE_GET));
        AppData::GetInstance().events.ExecEvent(EventIds::EVENT_ANNOUNCE_RANKUPPRIZE);
        Push(Make(TYPE_STORE_GUIDELINE_RANKUP));
        Close();
    }
    void PaintStage(Graphics& g) const override {
        constexpr int HOP = 6;
        NoticeWindow::PaintStage(g);
        const bool hops = page_ == 0 && frame_ >= UNROLLED; // beyond the frame
        PaintPlate(g, LT("評判 <0>", fame_), 84 - (hops ? ToInt(RuleMath::GetParabolaValue(HOP, HOP, frame_ - UNROLLED)) : 0));
    }
    void PaintPicture(Graphics& g) const override {
        constexpr int SPARKLE = 8, STAR_HOP = 4, ABOVE_THE_STAR = 5;
        PaintAnyShop(g, ABOVE_THE_STAR);
        const int y = 141 - (page_ == 1 ? ToInt(RuleMath::GetParabolaValue(STAR_HOP, STAR_HOP, frame_)) : 0);
        DrawRank(g, content::RESCOM_SEB_NUMBER04, 100, y, Rank(), 3, LEFT);
        if (page_ == 1 && frame_ <= SPARKLE)
            PictureSets::GetInstance().resEffect_->DrawSeb(g, BOX_X, 120, content::RESEFFECT_SEB_DROPITEM, frame_ / 3);
    }

    // In the form that Line wants.
    static void DrawRank(Graphics& g, int digits, int x, int y, std::int64_t rank, int gap, int) {
        constexpr int STAR = 13;
        NumberDrawing::Draw_star(g, x, y - 1, 1, 1, LEFT);
        NumberDrawing::DrawNumImage(g, digits, rank, x + STAR + gap, y);
    }

    const int fame_;
    std::vector<Cue> joy_; // of the second page
};

} // namespace

Ref<SubForm> MakeGiftNotice(const Gift& gift) {
    return New<GetObject>(gift);
}
Ref<SubForm> MakeContestPrize(const ContestData& contest, const Gift& prize) {
    return New<ContestPrize>(contest, prize);
}
Ref<SubForm> MakeLuckyEvent(const RouletteData& event) {
    return New<LuckyEvent>(event);
}
Ref<SubForm> MakeRankUp(int fame) {
    return New<RankUp>(fame);
}

} // namespace lumistra
