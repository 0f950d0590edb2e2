#pragma once
// Choose one of the staff: rows with head and name, and the columns that a list adds.

#include "core/Ref.h"
#include "game/lists/ClerkColumns.h"
#include "game/lists/ListWindow.h"

#include <string>
#include <vector>

namespace lumistra {

class ClerkList : public ListWindow {
protected:
    std::vector<Ref<GuestData>> clerks_;
    // The common columns behind the first page, on which only heads have room beside them. A list with other pages overrides
    // Pages and paints by page_.
    std::vector<ClerkColumns::Page> further_;

    static std::vector<Ref<GuestData>> Available(); // who neither governs nor runs a delegated shop

    static std::vector<Ref<GuestData>> AvailableByShop(); // the same, those who wait in the break room last
    void ListManagers();                                  // of those available; without any the list says so and closes
    static bool IsAway(const GuestData& clerk);           // on a trip or at research: can be sent nowhere else

    virtual std::string Title() const = 0;
    virtual std::string Hint() const { return {}; } // below the list, translated
    virtual const char* Tab() const { return nullptr; }
    virtual int Pages() const { return 1 + static_cast<int>(further_.size()); } // the keys to the left and right turn them
    virtual void PaintHeader(Graphics&) const {}
    virtual void PaintColumns(Graphics& g, const GuestData& clerk, int y) const; // level and workplace
    virtual void PaintBottom(Graphics& g) const;
    virtual void PaintFigure(Graphics& g, int row, int y) const; // the head; high rows have room for more
    virtual int NameColour(const GuestData&) const { return SC_WINDOW_BLACK; }
    virtual void FitNames(Graphics& g) { nameSize_ = ClerkColumns::NameSize(g, clerks_); } // before the rows are painted

    const GuestData& Clerk(int row) const { return *clerks_[row]; }
    void Remove(int row);

    Rows GetRows() const override { return {19, 67, 197, 19, 7}; }
    int Count() const final { return static_cast<int>(clerks_.size()); }
    void Turn() override;
    void PaintRow(Graphics& g, int row, int y) const final;
    void Paint(Graphics& g) override;

    int nameSize_ = 0; // that of the longest name, for all

private:
    bool IsFurther() const { return page_ > 0 && !further_.empty(); }
    ClerkColumns::Page Columns() const { return further_[page_ - 1]; }
};

} // namespace lumistra
