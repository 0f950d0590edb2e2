#pragma once
// What a shop can build, in five tabs, with the tools that remove and move. Choosing something leads to the shop floor, where the
// player places it.

#include "core/Ref.h"
#include "game/frame/SubForm.h"

#include <array>
#include <cstdint>
#include <vector>

namespace lumistra {

class BuildWindow : public SubForm {
public:
    explicit BuildWindow(int chosen = EMPTY) : chosen_(chosen) { type_ = TYPE_BUILD; }

    static constexpr int TABS = 5, COLUMNS = 2, ROWS = 3;
    static constexpr int EMPTY = -99; // a cell; the others hold a kind of object or ShelfData::TENANTID_...
    using Tabs = std::array<std::vector<int>, TABS>;

    static Tabs GetTabs(Ptr<const StoreFormData> shopForm); // whole rows, at least three

    bool IsMenu() const override { return true; }
    bool OnTouchEvent(TouchEvent& e) override;
    int GetTouchValue(int type, int index) override;
    void SetTouchValue(int type, int value) override;

private:
    static constexpr int HOP_TIME = 4; // of the shop's number when another shop is listed

    void SetUp() override;
    void Step() override;
    CameraPoint Origin(int /*viewWidth*/, int /*viewHeight*/) const override { return {}; }
    void Paint(Graphics& g) override;

    const std::vector<int>& Cells() const { return tabs_[page_]; }
    int Selected() const;
    static bool IsObject(int entry) { return entry >= 0; }
    static ShelfData& ObjectOf(int entry);
    static bool IsLocked(const ShelfData& object);
    static bool HasNoneLeft(const ShelfData& object); // of a limited kind
    const Ref<Map>& Shop() const;
    void FindChosen();
    void ReadKeys();
    void TurnTab(int step);

    void Choose(int entry);
    static std::int64_t PriceOf(int entry);
    void StartTool(int entry, int mode);
    void ChooseObject(ShelfData& object);
    void GoAndPlace() const;

    // --- BuildWindow_Draw.cpp. The window grows with the view: places inside it are in units of its least size.
    struct Layout {
        int left = 0, top = 0;
        int scaleX = 100, scaleY = 100; // percent

        int X(int units) const { return left + units * scaleX / 100; }
        int Y(int units) const { return top + units * scaleY / 100; }
        int Width(int units) const { return units * scaleX / 100; }
        int Height(int units) const { return units * scaleY / 100; }
    };
    static Layout GetLayout();
    void PaintTabs(Graphics& g, const Layout& at) const;
    void PaintNewMarks(Graphics& g, const Layout& at) const; // of the tabs
    void PaintCell(Graphics& g, const Layout& at, int cell) const;
    void PaintObject(Graphics& g, const ShelfData& object, const Box& picture, bool isSelected) const;
    static void PaintKind(Graphics& g, const ShelfData& object, const Box& picture);
    static void PaintLocked(Graphics& g, const ShelfData& object, const Box& picture);
    void PaintGoods(Graphics& g, const ShelfData& object, const Box& picture) const;
    bool IsOutOfReach(const ShelfData& object) const; // too dear, none left, or no goods for it
    void PaintName(Graphics& g) const;
    void PaintShopNumber(Graphics& g, const Layout& at) const;

    const int chosen_; // what the player was at, or EMPTY
    int shopIndex_ = 0;
    int hop_ = 0; // steps until the number has landed
    Tabs tabs_;
};

} // namespace lumistra
