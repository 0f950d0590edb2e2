// What a person does at a shelf, step by step, until the use is over. It depends on the attitude in which the shelf is used and
// on what a use yields: goods, money, experience, hearts, strength. TIMELINES at the end of the file has a function for each
// pair; its constants are the steps of the game at which something happens.

#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/person/Commands.h"
#include "world/person/Human.h"
#include "world/shop/EffHeart.h"
#include "world/shop/Group.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"

#include <algorithm>

namespace lumistra {

namespace {

struct Use {
    Human& human;
    Shelf& shelf;
    const ShelfData& type;
    int step; // from 1 on
};
using Timeline = bool (*)(const Use& use); // true: over

// What the bill names where a use yields no goods: nothing that is shown, or the first row of the goods, which stands for a
// service.
constexpr int NO_GOODS = -1, SERVICE = 0;
constexpr bool PAID = true, TO_PAY = false; // what goes on the bill

// --- Poses
void Stand(Human& human) {
    human.seb_ = Human::SEB_H_WALK;
    human.sebCnt_ = 0;
}
void Reach(Human& human) {
    human.seb_ = Human::SEB_H_GET;
    human.sebCnt_ = 1;
}

void ReachBetween(const Use& use, int from, int to) {
    if (use.step >= from && use.step < to)
        Reach(use.human);
    else
        Stand(use.human);
}

// Who takes something reaches out at first.
void ReachThenStand(const Use& use) {
    if (use.type.useAttitude_ == ShelfData::USE_ATTITUDE_GET && use.step >= HumanTables::GET_LENGTH) Stand(use.human);
}

void DropIconsOfAll(const Human& human) {
    if (human.haveIconList_.empty()) return;
    for (const Weak<Human>& member : human.group_->sub_)
        if (member) member->DropIcon();
}

// --- What a use yields

// Only a till takes money from what the guest's card shows; here the purse alone gets smaller.
void Earn(const Use& use, const ScreenPoint& at) {
    const int income = use.shelf.param_[ShelfData::PARAM_PRICE];
    AppData::GetInstance().effects.AddEffectVStop(MapEffects::EFID_GETMONEY, use.human.map_->mapIndex_, at.x, at.y, 0, income);
    use.human.BookIncome(income);
}

void Sell(const Use& use, const ScreenPoint& at, int goodsId) {
    Earn(use, at);
    use.human.AddBuyList(use.shelf, goodsId, 1, PAID);
}

void GainExp(const Use& use) {
    const int gained = use.human.StockExp_miniStatisfyPt(use.shelf);
    use.human.AddEffectVStop(MapEffects::EFID_MINISATISFYPOINT, use.human.screen_pos_.x, use.human.screen_pos_.y, 0, gained);
}

// The shelf charges the guest with a heart of its colour.
void ChargeHeart(const Use& use) {
    const int colour = use.shelf.GetHeartColorIndex();
    const int interest = use.human.GetGuestData().GetHeartChargeDamage(&use.shelf);
    use.human.AddEffectVStop(MapEffects::EFID_NOTEONESELF, use.human.screen_pos_.x, use.human.screen_pos_.y, 0, colour, interest,
                             use.shelf.uid_);
    use.human.AddBuyList(use.shelf, NO_GOODS, 1, TO_PAY);
}

// --- Taking goods

// As many as the purse allows, and what lies there.
int GoodsOfOneTake(const Human& human, const Shelf& shelf) {
    const int count = human.wallet_.DrawCount(shelf.param_[ShelfData::PARAM_PRICE], human.GetOneTakeNumMax(false));
    return std::min(count, shelf.goods_.count);
}

void LetGoodsFly(Human& human, const Shelf& shelf, int goodsNum) {
    constexpr int FIRST_DELAY = 9, HAND_ASIDE = 9, HAND_HEIGHT = 26;
    const GoodsData* goods = shelf.GetGoodsData();
    if (!goods) return;
    const auto icon = goods->GetIconDrawInfo(GoodsData::ON_FLOOR);
    human.screen_pos_ = Camera::ConvertGlobalToScreen(human.pos_); // the way to its place may have ended in this very step
    const bool looksRight = human.direct_ == GameConstants::DIRECT_UP || human.direct_ == GameConstants::DIRECT_RIGHT;
    const int x = human.screen_pos_.x + (looksRight ? HAND_ASIDE : -HAND_ASIDE), y = human.screen_pos_.y + HAND_HEIGHT;
    for (int i = 0; i < goodsNum; ++i)
        AppData::GetInstance().effects.AddEffectVStop(MapEffects::EFID_GETITEM, human.map_->mapIndex_, x, y,
                                                      FIRST_DELAY + i * Human::GetFlightInterval(goodsNum),
                                                      icon[GoodsData::ICONINFOIDX_ICONID], icon[GoodsData::ICONINFOIDX_INDEX]);
}

void HoldGoods(Human& human, const GoodsData& goods) {
    const auto icon = goods.GetIconDrawInfo(GoodsData::ON_FLOOR);
    human.SetHaveIconValue(icon[GoodsData::ICONINFOIDX_ICONID], icon[GoodsData::ICONINFOIDX_INDEX], false);
}

// What all takes have brought goes on the bill.
void PutInCart(Human& human, const Shelf& shelf) {
    const GoodsData* goods = shelf.GetGoodsData();
    if (!goods) return;
    human.AddBuyList(shelf, goods->id_, shelf.tempTakeGoodsSum_, TO_PAY);
    human.SetHaveObj(Human::HAVEOBJ_CART);
    HoldGoods(human, *goods);
}

bool TakeGoods(const Use& use) {
    constexpr int FLY = 1, TAKE = 7, END = 25;
    Human& human = use.human;
    Shelf& shelf = use.shelf;
    if (use.step == FLY) {
        if (shelf.GetStockRate() == 0) {
            human.Regist_charaFukidashi(Human::CF_ID_USE_EMPTYSHELF);
            return true;
        }
        shelf.tempTakeGoodsNum_ = GoodsOfOneTake(human, shelf);
        LetGoodsFly(human, shelf, shelf.tempTakeGoodsNum_);
    } else if (use.step == TAKE) {
        shelf.SubShopProduct(shelf.tempTakeGoodsNum_);
        shelf.tempTakeGoodsSum_ += shelf.tempTakeGoodsNum_;
        if (shelf.HasTakeLeft()) return true; // commands::UseShelfUse begins the next take
        PutInCart(human, shelf);
    } else {
        ReachThenStand(use);
    }
    return use.step >= END;
}

// --- Paying on the spot

bool BuyAtStall(const Use& use) {
    constexpr int PAY = 9, REACH = 33, TAKE = 42, END = 54;
    ReachBetween(use, REACH, END);
    const GoodsData& goods = *use.shelf.GetGoodsData();
    if (use.step == PAY) Sell(use, use.human.screen_pos_, goods.id_);
    if (use.step == TAKE) HoldGoods(use.human, goods);
    return use.step >= END;
}

bool TakePaid(const Use& use) {
    constexpr int PAY = 7, END = 21;
    if (use.type.IsDisplayShelfData()) return BuyAtStall(use);
    ReachThenStand(use);
    if (use.step == PAY) Sell(use, use.human.screen_pos_, NO_GOODS);
    return use.step >= END;
}

constexpr int GAIN = 30, GAIN_END = 86; // most uses yield something once

bool EndGain(const Use& use) {
    if (use.step < GAIN_END) return false;
    if (use.type.useAttitude_ == ShelfData::USE_ATTITUDE_SIT) DropIconsOfAll(use.human);
    return true;
}

bool Pay(const Use& use) {
    if (use.step == GAIN) Sell(use, use.human.screen_pos_, SERVICE);
    return EndGain(use);
}

// --- Enjoying

bool Enjoy(const Use& use) {
    ReachThenStand(use);
    if (use.step == GAIN) {
        GainExp(use);
        use.human.AddBuyList(use.shelf, SERVICE, 1, TO_PAY);
    }
    return EndGain(use);
}

bool SitAndFeel(const Use& use) {
    if (use.step == GAIN) ChargeHeart(use);
    return use.step >= GAIN_END;
}

bool Stay(const Use& use) {
    constexpr int END = 51;
    return use.step >= END;
}

int BubbleAbout(const Shelf& shelf) {
    if (shelf.GetShelfData().mapchipPattern_ == ShelfData::MAPCHIPPATTERN_4MATH) return Human::CF_ID_GUEST_SEE_HUGE;
    switch (shelf.GetMapchipData().spShelfInfo_) {
    case MapchipData::SPSHELFINFO_STONESTATUE: return Human::CF_ID_GUEST_SEE_STONE;
    case MapchipData::SPSHELFINFO_GLASSCASE: return Human::CF_ID_GUEST_SEE_GLASS;
    default: return Human::CF_ID_GUEST_SEE_PAINTING;
    }
}

// Hearts fly to whoever looks, one for each take.
bool Look(const Use& use) {
    constexpr int SPEAK = 15, FIRST_HEART = 60, INTERVAL = 7, REST = 31;
    use.shelf.tempTakeNum_ = std::max(use.shelf.tempTakeNum_, 1);
    ReachThenStand(use);
    if (use.step == SPEAK) {
        use.human.Regist_charaFukidashi(BubbleAbout(use.shelf));
        use.human.AddBuyList(use.shelf, NO_GOODS, 1, TO_PAY);
    }
    const int sinceFirst = use.step - FIRST_HEART, hearts = use.shelf.tempTakeNum_;
    if (sinceFirst >= 0 && sinceFirst % INTERVAL == 0 && sinceFirst / INTERVAL < hearts)
        use.human.map_->AddEffHeart(use.shelf, use.human, EffHeart::EFFHEARTFROMINFO_SHELFBONUS);
    return use.step >= FIRST_HEART + INTERVAL * hearts + REST;
}

// --- Objects that refresh staff or collect points

void ReachForAWhile(const Use& use) {
    constexpr int REACH = 5, END = 20;
    if (use.type.useAttitude_ == ShelfData::USE_ATTITUDE_GET) ReachBetween(use, REACH, END);
}

int DrawRecovery(const Shelf& shelf) {
    const int eva = (shelf.GetParamEva(ShelfData::PARAM_QUALITY) + shelf.GetParamEva(ShelfData::PARAM_CHARM)) / 2;
    const int usual = RuleMath::RateConvert(eva, 0, 1000, 5, 50);
    const int spread = RuleMath::Random(usual / 5) - usual / 10;
    return usual + spread + RuleMath::Random(2) - 1;
}

bool Recover(const Use& use) {
    constexpr int SPEAK = 20, RECOVER = 60, END = 141;
    ReachForAWhile(use);
    if (use.step == SPEAK) use.human.Regist_charaFukidashi(Human::CF_ID_CLERK_RECOVER);
    if (use.step == RECOVER) {
        const GuestData& data = use.human.GetGuestData();
        const int amount = DrawRecovery(use.shelf);
        auto& recovery = use.human.recovery_;
        recovery.state = Human::CLERKRECOVERSTATE_RECOVER;
        recovery.stateCount = 0;
        recovery.from = data.nowPhysical_;
        recovery.to = std::min(data.nowPhysical_ + amount, data.GetParam(GuestData::PARAM_PHYSICAL));
        recovery.added = amount;
    }
    return use.step >= END;
}

bool CollectPoints(const Use& use) {
    constexpr int SPEAK = 30, COLLECT = 70, END = 128, POINTS = 35;
    ReachForAWhile(use);
    if (use.step == SPEAK) use.human.Regist_charaFukidashi(Human::CF_ID_CLERK_RECOVER);
    if (use.step == COLLECT && use.shelf.backyard_) {
        auto& work = *use.shelf.backyard_;
        work.state = Shelf::BYDPSTATE_EFF;
        work.stateCount = 0;
        work.shownFrom = work.point;
        work.shownTo = work.point + POINTS;
    }
    return use.step >= END;
}

// --- Behind a door

constexpr int ROOM_END = 61, LONG_ROOM_END = 101;

bool StayInRoom(const Use& use) {
    return use.step >= ROOM_END;
}

bool PayInRoom(const Use& use) {
    constexpr int LOWER = 13;
    if (use.step == GAIN) {
        const ScreenPoint middle = Camera::ConvertGlobalToScreen(use.shelf.GetCenterGPos());
        Sell(use, {middle.x, middle.y + LOWER}, NO_GOODS);
    }
    return use.step >= LONG_ROOM_END;
}

bool EnjoyInRoom(const Use& use) {
    if (use.step < LONG_ROOM_END) return false;
    GainExp(use);
    return true;
}

bool FeelInRoom(const Use& use) {
    if (use.step < LONG_ROOM_END) return false;
    ChargeHeart(use);
    return true;
}

// --- A cash machine fills the purse, not the wish to spend.
bool Withdraw(const Use& use) {
    constexpr int REACH = 6, WAIT = 21, SHOW = 36, FIRST = 56, LAST = 86, END = 106;
    Human& human = use.human;
    ReachBetween(use, REACH, WAIT);
    if (use.step == SHOW) human.flag_ |= Human::FLG_DISP_WALLET;
    if (use.step >= FIRST && use.step < LAST) {
        const int percent = RuleMath::RateConvert(use.shelf.GetParamEva(ShelfData::PARAM_QUALITY), 0, 1000, 50, 200);
        const int all = percent * human.GetGuestData().GetHaveMoneyMax() / 100;
        const auto sumAt = [all](int step) { return RuleMath::RateConvert(step, FIRST, LAST, 0, all); };
        const int now = sumAt(use.step + 1) - sumAt(use.step);
        human.wallet_.initial += now;
        human.wallet_.money += now;
    }
    if (use.step < END) return false;
    human.flag_ &= ~Human::FLG_DISP_WALLET;
    return true;
}

// Tables and the like, whose use is told in Commands_ShelfUse.cpp.
bool Endless(const Use&) {
    return false;
}

// By attitude, then by what the shelf yields: nothing, money, experience, hearts, a heart of one's own, strength, points.
constexpr Timeline TIMELINES[][7] = {
    {TakeGoods, TakePaid, Enjoy, Look, TakeGoods, Recover, CollectPoints},                // GET
    {Stay, Pay, Enjoy, Stay, SitAndFeel, Recover, CollectPoints},                         // SIT
    {Endless, Endless, Endless, Endless, Endless, Endless, Endless},                      // EAT
    {Stay, Pay, Enjoy, Look, Stay, Recover, Stay},                                        // SEE
    {Endless, Endless, Endless, Endless, Endless, Endless, Endless},                      // STAND
    {Endless, Endless, Endless, Endless, Endless, Endless, Endless},                      // NOTUSE
    {StayInRoom, PayInRoom, EnjoyInRoom, FeelInRoom, FeelInRoom, StayInRoom, StayInRoom}, // TOILET
    {Withdraw, Withdraw, Withdraw, Withdraw, Withdraw, Withdraw, Withdraw},               // ATM
};

} // namespace

int Human::GetFlightInterval(int goods) {
    return RuleMath::RateConvert(goods, 2, 5, 6, 3);
}

void Human::BreakOffUse(Shelf& shelf) {
    if (shelf.FirstUser() == this) {
        if (shelf.tempTakeGoodsSum_ > 0 && !wallet_.HasTakenFrom(shelf)) PutInCart(*this, shelf);
        shelf.tempTakeGoodsSum_ = 0;
    }
    for (Command command : queue_.list_) {
        if (command.Opcode() != SCR_SET_SHELF_ITEM) continue;
        const auto [shelfUid, type] = command.Arguments<2>();
        if (type == Shelf::ITEMTYPE_SETNONE_REGISTCOOK) commands::SetShelfItem(*this, command);
    }
}

bool Human::UseShelf(Shelf& shelf, int updateCnt) {
    const ShelfData& type = shelf.GetShelfData();
    if (type.IsDisplayShelfData() && !shelf.GetGoodsData()) return true;

    const int attitude = type.useAttitude_, yield = type.usePType_;
    const bool isHidden = attitude == ShelfData::USE_ATTITUDE_TOILET;
    if (isHidden) flag_ |= FLG_NOTDISP;
    if (isHidden || attitude == ShelfData::USE_ATTITUDE_SEE) sebCnt_ = 0;
    if (attitude < 0 || attitude >= std::ssize(TIMELINES) || yield < 0 || yield >= std::ssize(TIMELINES[0])) return false;
    const bool isOver = TIMELINES[attitude][yield]({*this, shelf, type, updateCnt});
    if (isHidden && isOver) flag_ &= ~FLG_NOTDISP;
    return isOver;
}

} // namespace lumistra
