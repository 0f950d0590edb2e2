#pragma once
// Choose a kind of shop: rows with its icon and name, and on the right what the list adds.

#include "core/Ref.h"
#include "game/lists/ListWindow.h"

#include <string>
#include <vector>

namespace lumistra {

class ShopFormList : public ListWindow {
protected:
    std::vector<Ptr<StoreFormData>> forms_;

    virtual std::string Title() const = 0;
    virtual bool IsListed(const StoreFormData& form) const = 0;
    // Its goods: their level, how many are known, the best year of a shop, and research that runs. The row's frame begins at y.
    virtual void PaintForm(Graphics& g, const StoreFormData& form, int y) const;

    static bool HasShop(const StoreFormData& form); // the player runs one

    void SetUp() override;
    Rows GetRows() const final { return {21, 57, 191, 32, 5}; }
    int Count() const final { return static_cast<int>(forms_.size()); }
    StoreFormData& Form(int row) const { return *forms_[row]; }
    void PaintRow(Graphics& g, int row, int y) const final;
    void Paint(Graphics& g) override;

private:
    static void PaintResearch(Graphics& g, const StoreFormData& form, int y);
};

} // namespace lumistra
