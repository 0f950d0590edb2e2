#pragma once
// Lets the player choose one of the languages on offer.

#include "app/LibraryFormBase.h"
#include "core/Utf8.h"

#include <optional>
#include <string>
#include <vector>

namespace lumistra {

class LanguageSelectForm : public LibraryFormBase {
public:
    LanguageSelectForm(std::vector<std::string> languages, int index, const OptText& customPackLocation);
    const char* ClassName() const override { return "LanguageSelectForm"; }

    // The number of the chosen language as a text; none while nothing is chosen. There is one result, with index 0.
    OptText GetResult(int index) const { return index == 0 ? result_ : std::nullopt; }

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;

private:
    // Where the window and its buttons stand; a narrow screen shows them smaller.
    struct Layout {
        int width, height, rowHeight, itemWidth;
        float x = 0, y = 0, scale = 1;
    };
    Layout GetLayout(float screenWidth, float screenHeight) const;
    void MoveSelection();
    void DrawLanguage(Graphics& g, const Layout& layout, int index, float x, float y) const;
    static void DrawLanguageTitle(Graphics& g, const std::string& title, float dx, float dy, int width, int height, int color);

    const std::vector<std::string> langs_;
    const int index_;        // the present one
    const bool draw2rows_;   // in two columns
    const OptText location_; // of the player's own pack; only kept
    OptText result_;
};

} // namespace lumistra
