#pragma once
// What an object of a shop is like: what it holds, how good it is, whom it reaches and what its neighbours do to it. The first
// page leads on to what can be set there. Also the card of a kind of object that is not placed yet.

#include "core/Array.h"
#include "core/Ref.h"
#include "game/frame/SubForm.h"
#include "world/tables/ShelfData.h"

#include <vector>

namespace lumistra {

class ShelfCard : public SubForm {
public:
    ShelfCard(const Ref<Map>& shop, const Ref<Shelf>& object);
    ShelfCard(const Ref<Map>& shop, const ShelfData& kind) : shop_(shop), kind_(kind) { type_ = TYPE_SHELF_INFO_DATA; }

private:
    using Effect = Ints<int, ShelfData::SURROUNDEFFIDX_MAX>;
    enum class Use { None, Room, Material, Menu, Goods, Tickets };
    static constexpr int MAIN_PAGE = 0, EFFECTS_ON_PAGE = 6;

    void Step() override;
    void Paint(Graphics& g) override;

    // Touches turn the objects through page_, and the pages of a card through scrollValue_.
    int& Number() { return page_; } // of the shown object in shelves_
    int Number() const { return page_; }
    int& Page() { return scrollValue_; } // main page, range, effects
    int Page() const { return scrollValue_; }
    Ptr<Shelf> Shown() const; // none for a kind of object
    const ShelfData& Type() const;
    Use GetUse() const;
    int Pages() const;
    int FirstEffectPage() const { return Type().effRangeValue_ > 0 ? 2 : 1; } // the range, if it has one, comes before
    void FindEffects();
    void Open(Use use, const Ref<Shelf>& object);

    // --- ShelfCard_Draw.cpp
    void PaintMainPage(Graphics& g) const;
    void PaintPicture(Graphics& g) const;
    void PaintLevel(Graphics& g) const;
    void PaintCosts(Graphics& g) const;
    void PaintContents(Graphics& g) const;
    void PaintGoods(Graphics& g) const;
    void PaintValues(Graphics& g) const;
    void PaintPriceAndStock(Graphics& g, int priceY, int stockY) const;
    void PaintTownPoints(Graphics& g) const;
    void PaintRange(Graphics& g) const;
    void PaintEffects(Graphics& g) const;
    void PaintEffect(Graphics& g, const Effect& effect, int y) const;
    void PaintBottom(Graphics& g) const;
    int ValueOf(int param) const; // ShelfData::PARAM_...; of a kind of object, the least
    bool HasLevel() const;        // guests buy nothing from what has none
    bool IsWorkplace() const;     // what counts there are surroundings and efficiency

    const Ref<Map> shop_;
    const ShelfData& kind_;           // of the object on which the card opened
    std::vector<Ref<Shelf>> shelves_; // of the shop, that stand in the same part of it
    std::vector<Effect> effects_;     // that the shown one receives
};

} // namespace lumistra
