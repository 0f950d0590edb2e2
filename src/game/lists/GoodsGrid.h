#pragma once
// Choose one of the goods: three rows of six cells, and below them what the selected one is like.

#include "core/Ref.h"
#include "game/frame/SubForm.h"

#include <string>
#include <vector>

namespace lumistra {

class GoodsGrid : public SubForm {
public:
    const Ptr<StoreFormData> form_; // whose goods these are

protected:
    static constexpr int EMPTY = -1, COLUMNS = 6, ROWS = 3;
    std::vector<int> cells_; // rows of the goods' table, or EMPTY

    // The goods of this form, with the values that they have in this shop, or else in the first one of the form.
    explicit GoodsGrid(StoreFormData& form, const Ref<Map>& shop = nullptr);

    enum class CountStyle { None, Plain, RedWithoutStock };

    virtual std::string Title() const = 0;
    virtual CountStyle Counts() const { return CountStyle::None; }
    virtual bool IsListed(const GoodsData& goods) const; // found ones are
    virtual bool IsDimmed(const GoodsData& goods) const; // grey although it is there
    virtual bool IsNew(const GoodsData& goods) const;
    virtual int ContestMark(const GoodsData&) const { return -1; } // drawn in the cell's corner; -1 none
    virtual bool ShowsMaterials() const { return true; }           // of dishes, in the panel; otherwise level and experience
    virtual int TouchId() const;
    virtual int TouchFlags() const { return 0; }
    virtual void Decide(Ptr<GoodsData> goods) = 0; // none: an empty cell
    virtual void Back();                           // what is new has been seen
    virtual bool Follow() { return false; }

    void Fill(Ptr<const ShelfData> rack = nullptr); // with the listed goods of the form, or of what the rack can show
    Ptr<GoodsData> Selected() const { return GoodsAt(select_); }
    Ptr<GoodsData> GoodsAt(int cell) const;

    void Step() override;
    void Paint(Graphics& g) override;

private:
    const Ref<Map> shop_;

    void KeepRowVisible();
    void PaintCells(Graphics& g) const;
    void PaintCell(Graphics& g, int cell, int x, int y) const;
    void PaintPanel(Graphics& g) const; // GoodsGrid_Panel.cpp
    void PaintValues(Graphics& g, const GoodsData& goods) const;
    void PaintMaterials(Graphics& g, const GoodsData& goods) const;
    void PaintHowToFind(Graphics& g, const GoodsData& goods) const;
};

} // namespace lumistra
