#pragma once
// People as they are painted: on the floor of a shop, in windows, and what hangs over their heads.

#include "world/tables/Names.h"

#include <optional>

namespace lumistra {

void InsertPerson(const Human& human, int index); // into the picture of its map, where it is the index-th person
// isSubForm: in a window, without gauges and marks.
void DrawPerson(Graphics& g, const Human& human, int x, int y, bool isSubForm, bool isOnlyHead = false);

// --- The pictures of a person, each with its place (Person_Figure.cpp)
struct Figure {
    struct Layer {
        int ox, oy; // from the person's drawing point
        int seb, img, frame, scale;
    };
    Layer body, face; // the body lies at the person's own place
};
Figure FigureOf(const Human& human);

// Something in its hands. It lies before the body or behind it.
struct HeldPicture {
    int ox, oy; // as those of a figure
    int img, seb, frame, addDepth;
};
std::optional<HeldPicture> PictureOfHeld(int haveObj, int direct, int step); // of the person's pose

// --- Over its head (Person_Gauges.cpp)
void DrawOverlays(Graphics& g, const Human& human, const Figure& figure, int x, int y);
void DrawBubbles(Graphics& g, const Human& human, int x, int y);
void DrawExperience(Graphics& g, const Human& human, int x, int y);
void DrawRest(Graphics& g, const Human& clerk, int x, int y, int count); // in a staff room, after so many steps
void DrawWalletBar(Graphics& g, const Human& guest, int x, int y);
int WalletBarWidth(const Human& guest);

} // namespace lumistra
