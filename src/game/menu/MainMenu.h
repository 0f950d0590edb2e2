#pragma once
// The hub of the game, over the shop floor or the town: five categories on the left, the entries of the selected one on the
// right.

#include "core/Ref.h"
#include "game/frame/SubForm.h"
#include "game/menu/MenuEntries.h"

#include <array>
#include <vector>

namespace lumistra {

class MainMenu : public SubForm {
    static constexpr int CATEGORIES = MenuEntries::MENU_ELSE + 1, VISIBLE_ENTRIES = 4, OPENED = 3; // frames until it is open
    static constexpr int LEFT_COLUMN = 0, RIGHT_COLUMN = 1;                                        // page_
    static constexpr int ENTRY_STEP = 41;                                                          // from one entry to the next

    bool IsMenu() const override { return true; }
    CameraPoint Origin(int, int) const override { return {}; }

    void SetUp() override;
    void Step() override;
    void Paint(Graphics& g) override; // MainMenu_Draw.cpp

    static void OpenOrHideEntries();
    static void EndWithoutSaving();
    void ChooseCategory();
    void ChooseEntry();
    void ReadSoftKeys();
    void Open(const MenuEntries::Entry& entry);
    void TakePhoto();
    const std::vector<const MenuEntries::Entry*>& Entries() const { return entries_[select_]; }

    static void PaintGround(Graphics& g, int centerX, int centerY);
    void PaintBustle(Graphics& g) const;
    void PaintCategory(Graphics& g, int category, int x, int y) const;
    void PaintCategoryName(Graphics& g, int category, int x, int y) const;
    void PaintEntry(Graphics& g, int entry, int x, int y) const;

    std::array<std::vector<const MenuEntries::Entry*>, CATEGORIES> entries_;
    int listed_ = 0; // whose entries were shown last
};

} // namespace lumistra
