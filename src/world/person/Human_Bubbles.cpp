// What a person says and shows: bubbles, small effects and the goods in its hands.

#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/person/Human.h"
#include "world/shop/Item.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/time/MonthReport.h"

#include <algorithm>

namespace lumistra {

// --- Bubbles

void Human::AddEffectFukidashi(int fukidashiTime, int fukidashiId, int fukidashiIndex, int wait, int jampMode) {
    fukidashiList_.emplace_back(MapEffects::EFID_H_FUKIDASHI, -wait, fukidashiTime, fukidashiId, fukidashiIndex, jampMode);
}
void Human::AddEffectFukidashiIcon(int fukidashiTime, int fukidashiId, int fukidashiIndex, int wait, int jampMode) {
    fukidashiList_.emplace_back(MapEffects::EFID_H_FUKIDASHI_ICON, -wait, fukidashiTime, fukidashiId, fukidashiIndex, jampMode);
}

namespace {

// Draws whether a bubble comes up, and then which of its texts; -1: none.
int DrawText(const HumanTables::BubbleKind& kind) {
    if (RuleMath::Random(HumanTables::BubbleKind::ALWAYS) >= kind.chance) return -1;
    const auto end = std::ranges::find(kind.texts, nullptr);
    return RuleMath::Random(static_cast<int>(end - kind.texts.begin()));
}

} // namespace

void Human::Regist_charaFukidashi(int charaFukidashiId, int wait, int jampMode) {
    const BubbleKind& kind = GetBubbleKind(charaFukidashiId);
    const int text = DrawText(kind);
    if (text != -1) AddEffectFukidashi(kind.time, charaFukidashiId, text, wait, jampMode);
}
void Human::Regist_charaFukidashiIcon(int charaFukidashiId, int wait, bool isJamp) {
    const BubbleKind& kind = GetBubbleKind(charaFukidashiId);
    const int text = DrawText(kind);
    const int jampMode = isJamp ? FUKIDASHI_JAMP_MODE_NORMAL : FUKIDASHI_JAMP_MODE_NONE;
    if (text != -1) AddEffectFukidashiIcon(kind.time, charaFukidashiId, text, wait, jampMode);
}

int Human::GetFukidashiTime() const {
    int time = 0;
    for (const Bubble& bubble : fukidashiList_) time += bubble.time - bubble.count;
    return time;
}

void Human::Update_fukidashi() {
    std::erase_if(fukidashiList_, [](Bubble& bubble) { return ++bubble.count == bubble.time; });
}

// --- Things in hand

// Tools belong to one kind of work; bags and carts go everywhere.
bool Human::IsHaveObject() const {
    if (haveObj_ == HAVEOBJ_C_BROOM) return seb_ == SEB_H_CLERK_CLEAN;
    if (haveObj_ >= HAVEOBJ_C_CO_FRYPAN && haveObj_ <= HAVEOBJ_C_CO_KNIFE) return seb_ == SEB_H_CLERK_COOK;
    if (haveObj_ >= HAVEOBJ_C_SP_MIKE && haveObj_ <= HAVEOBJ_C_SP_LOUDSPEAKER) return seb_ == SEB_H_CLERK_BARKER;
    return haveObj_ != HAVEOBJ_NONE;
}

void Human::Update_haveObj() {
    if (seb_ == SEB_H_CLERK_CLEAN)
        SetHaveObj(HAVEOBJ_C_BROOM);
    else if (!IsHaveObject())
        SetHaveObj(HAVEOBJ_NONE);
}

void Human::SetHaveIconValue(int haveIconId, int haveIconIndex, bool haveTray) {
    if (IsPasser()) return;
    if (haveIconId == -1)
        haveIconList_.clear();
    else
        haveIconList_.emplace_back(haveIconId, haveIconIndex, haveTray);
}

// --- Effects. Behind kind, count and place stands what the kind needs: for VStop speed, acceleration and up to three values, for
// others their values at once. The y of VStop is in hundredths of a pixel.

void Human::AddEffectHeart(int id, int sx, int sy, int wait, int type) {
    effect_.emplace_back(id, -wait, sx, sy, 0, type);
}
void Human::AddEffectVStop(int id, int sx, int sy, int wait, int value, int value2, int value3) {
    effect_.emplace_back(id, -wait, sx, sy * 100, MapEffects::GetEffectV0(id), MapEffects::GetEffectA(id), value, value2, value3);
}
void Human::AddEffectAnime(int id, int wait, int sx, int sy, int value) {
    effect_.emplace_back(id, -wait, sx, sy, value);
}
void Human::AddEffectAnimeValue2(int id, int wait, int sx, int sy, int value1, int value2) {
    effect_.emplace_back(id, -wait, sx, sy, value1, value2);
}

namespace {

// An empty wallet spills a heart or a treasure when its picture has opened.
void DropFromWallet(const Human& human, const HumanEffect& effect) {
    const auto [id, count, x, y, type, value, end6, end7, end8] = effect.v;
    const bool isHeart = type == MonthReport::MAINGETITEMTYPE_HEART;
    const Ref<Item> item = Item::RegistItemObj(isHeart ? Item::TYPE_HEART : Item::TYPE_ITEM, *human.map_, human);
    if (!item) return;
    item->dropItemType_ = type;
    item->dropItemValue_ = value;
}

bool IsDropMoment(int id, int count) {
    constexpr int OPEN = MapEffects::EFF_WALLETITEM_TIME[6]; // when the last picture begins
    return (id == MapEffects::EFID_WALLETITEM && count == OPEN) || (id == MapEffects::EFID_WALLETITEM_ONLYITEM && count == 0);
}

} // namespace

// When an effect ends, the next one moves up to its place and waits for the next step.
void Human::UpdateEffect() {
    for (std::size_t i = 0; i < effect_.size(); ++i) {
        auto& [id, count, x, y, speed, acceleration, value, value2, value3] = effect_[i].v;
        const MapEffects::EffectData& kind = MapEffects::EFFECT_DATA.at(id);
        if (kind.type == MapEffects::EFTYPE_VSTOP) MapEffects::MoveToStop(id, count, y, speed, acceleration);
        if (IsDropMoment(id, count)) DropFromWallet(*this, effect_[i]);
        if (++count != kind.end) continue;

        const bool isHeart = id == MapEffects::EFID_NOTEONESELF; // which a shelf has thrown
        const int interest = value2, shelfUid = value3;
        effect_.erase(effect_.begin() + static_cast<std::ptrdiff_t>(i));
        if (!isHeart) continue;
        Regist_buyInterestMeter(Shelf::GetShelfFromUid(shelfUid, *map_).Get(), interest, true);
        SetNextUseShelfIfIdle("updateEffect()");
    }
}

} // namespace lumistra
