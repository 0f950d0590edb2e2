#pragma once
// A window with rows, one of them selected. A list says where its rows stand, what they show and what deciding does.

#include "game/frame/SubForm.h"

#include <string_view>

namespace lumistra {

class ListWindow : public SubForm {
public:
    static constexpr int BUTTON = 999; // in select_: the button below the list, which only a touch selects

protected:
    struct Rows {
        int x, y, width, height, visible;
    };
    virtual Rows GetRows() const = 0;
    virtual int Count() const = 0;
    virtual void PaintRow(Graphics& g, int row, int y) const = 0;
    virtual bool Follow() { return false; } // reads what a window that it opened has said; true ends the step
    virtual void Turn() {}                  // the keys to the left and right
    virtual void Decide(int row) = 0;
    virtual void Back() { Close(); }
    virtual int TouchFlags() const { return 0; }
    virtual bool TouchDecides(int /*row*/) const { return true; } // or it only selects the row

    void Step() override;
    void PaintRows(Graphics& g) const; // the visible rows with their touch areas, the selected one with the finger

    int LastVisible() const;      // one behind the last row that shows
    void CloseIfEmpty(int event); // with the talk that says why

    // Several lists in one window, each with a tab above the box: keys and touches open another one at its first row.
    void TurnPages(int count);
    void PaintPageTab(Graphics& g, int x, int y, int page, std::string_view label) const;
    static void PaintTab(Graphics& g, int x, int y, std::string_view label, bool isOpen = true);

private:
    int openPage_ = 0; // the one that TurnPages has opened last
};

} // namespace lumistra
