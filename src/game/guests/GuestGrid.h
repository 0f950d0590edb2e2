#pragma once
// Kinds of guests in two columns, and below them what the selected one likes and where it comes to.

#include "core/Ref.h"
#include "game/frame/SubForm.h"

#include <string>
#include <vector>

namespace lumistra {

class GuestGrid : public SubForm {
protected:
    static constexpr int COLUMNS = 2, ROWS = 3;
    std::vector<Ref<GuestData>> guests_; // filled up with empty cells

    virtual std::string Title() const = 0;
    virtual int Pages() const { return 1; }
    virtual void Decide(const Ref<GuestData>& guest) = 0; // none: an empty cell

    void FillUp();
    void Step() override;
    void Paint(Graphics& g) override;

private:
    int Count() const { return static_cast<int>(guests_.size()); }
    void MoveSideways(int step);
    void PaintCell(Graphics& g, int cell, int x, int y) const;
    void PaintBottom(Graphics& g) const;
};

} // namespace lumistra
