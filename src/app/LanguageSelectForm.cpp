/*
 * Lets the user pick a language from a window in the middle of the screen and leaves the index of
 * the choice, as text, in result_. Update moves the selection by the keys and closes the form;
 * Draw asks GetLayout for the window's place and size, then draws each language and sets its touch
 * area in the same loop, so that picture and touch stay together. Up to ONE_COLUMN languages stand
 * in one column, more in two.
 */
#include "app/LanguageSelectForm.h"

#include "app/IApplication.h"
#include "app/ResourceManager.h"
#include "app/Vuvevuvu.h"
#include "core/IntMath.h"
#include "graphics/context/MatrixScope.h"
#include "graphics/image/Image.h"
#include "graphics/screen/Canvas.h"
#include "graphics/sprite/Seb.h"
#include "text/richtext/TextLayout.h"

namespace lumistra {

namespace {

constexpr int BACKGROUND = static_cast<int>(0x80000000);
constexpr int ONE_COLUMN = 6; // so many languages at most

// The picture with the names that no font can write.
Ptr<Image> Names() {
    using R::Library::Vuvevuvu;
    // Null without the library's resource; DrawLanguageTitle then writes the name with the font.
    return Vuvevuvu::GetResource() ? Vuvevuvu::GetResource()->GetImage(Vuvevuvu::IMG_LANGUAGE_NAMES) : nullptr;
}

} // namespace

// index_ stays the present language while select_ moves. Members are set in the order of their
// declaration, so langs_ has to be declared before draw2rows_, which reads its size.
LanguageSelectForm::LanguageSelectForm(std::vector<std::string> languages, int index, const OptText& customPackLocation)
    : LibraryFormBase(FORMID_LANGUAGESELECT, true), langs_(std::move(languages)), index_(index),
      draw2rows_(langs_.size() > ONE_COLUMN), location_(customPackLocation) {
    select_ = index;
}

bool LanguageSelectForm::Init() {
    // Update asks for the same label by its text, so both must change together.
    SetSoftLabel("", "戻る");
    return LibraryFormBase::Init();
}

bool LanguageSelectForm::Update() {
    LibraryFormBase::Update();
    MoveSelection();
    if (GetCanvas().CheckKeyPulse(Canvas::KEY_SELECT)) {
        result_ = std::to_string(select_);
        return Pop();
    }
    // Going back leaves result_ as it was.
    return IsPushSoftLabel("戻る", 0) ? Pop() : true;
}

void LanguageSelectForm::MoveSelection() {
    const int count = static_cast<int>(langs_.size());
    if (count == 0) return;
    const auto move = [&](int key, int step) {
        const bool moves = GetCanvas().CheckKeyRepeat(key);
        // Adding count keeps the sum from falling below 0: of 7 languages, a step of -2 from 0
        // leads to 5.
        if (moves) select_ = (select_ + step + count) % count;
        return moves;
    };
    if (!draw2rows_) {
        move(Canvas::KEY_UP, -1);
        move(Canvas::KEY_DOWN, 1);
        return;
    }
    // Of two keys at once only the first one counts here.
    if (!move(Canvas::KEY_UP, -2) && !move(Canvas::KEY_DOWN, 2) && !move(Canvas::KEY_LEFT, -1)) move(Canvas::KEY_RIGHT, 1);
}

LanguageSelectForm::Layout LanguageSelectForm::GetLayout(float screenWidth, float screenHeight) const {
    constexpr int NARROW = 400, MARGIN = 16, BORDERS = 2;
    constexpr int ITEM_WIDTH = 150, ROW_HEIGHT = 28, LOW_ROW_HEIGHT = 26;
    constexpr float SMALLER = 0.75f;
    const int count = static_cast<int>(langs_.size()), columns = draw2rows_ ? 2 : 1;
    // Rounds up: 7 languages in two columns need (7 + 1) / 2 = 4 rows.
    const int rows = (count + columns - 1) / columns, rowHeight = draw2rows_ ? LOW_ROW_HEIGHT : ROW_HEIGHT;
    Layout layout{.width = columns * ITEM_WIDTH + BORDERS,
                  .height = rows * rowHeight + TITLE_HEIGHT,
                  .rowHeight = rowHeight,
                  .itemWidth = ITEM_WIDTH};
    // On 320 by 240 the window of 302 is drawn at 0.75 and takes 226.5. On 300 by 500 the width
    // shrinks instead: 300 - 16 = 284, which leaves (284 - 2) / 2 = 141 for each item.
    if (draw2rows_ && screenWidth < NARROW && screenWidth > screenHeight) {
        layout.scale = SMALLER; // it lacks height, too
    } else if (draw2rows_ && screenWidth - MARGIN < static_cast<float>(layout.width)) {
        layout.width = ToInt(screenWidth) - MARGIN;
        layout.itemWidth = (layout.width - BORDERS) / 2;
    }
    layout.x = screenWidth / 2 - static_cast<float>(layout.width / 2) * layout.scale;
    layout.y = screenHeight / 2 - static_cast<float>(layout.height / 2) * layout.scale;
    return layout;
}

void LanguageSelectForm::Draw(Graphics& g) {
    LibraryFormBase::Draw(g);
    g.PushOrigin(0, 0);
    const SizeF view = GetViewSize(g);
    g.FillRect(0, 0, view.Width, view.Height, BACKGROUND);

    const Layout layout = GetLayout(view.Width, view.Height);
    float x = layout.x, y = layout.y;
    const MatrixScope scale(g, Matrix::Scale(layout.scale, layout.scale));
    g.BeginLocalCoordination(&x, &y); // sets them to 0 in a scaled window; touch areas need the place on the screen
    const int count = static_cast<int>(langs_.size());
    DrawWindow(g, x, y, layout.width, layout.height, "Select Language(" + std::to_string(count) + ")");
    for (int i = 0; i < count; ++i) {
        // In two columns, language 5 stands on the right in row 2, both counted from 0.
        const int column = draw2rows_ && i % 2 ? layout.width / 2 : 0, row = draw2rows_ ? i / 2 : i;
        const float dx = static_cast<float>(column), dy = static_cast<float>(TITLE_HEIGHT + row * layout.rowHeight);
        DrawLanguage(g, layout, i, x + dx, y + dy);
        const auto size = [&](int length) { return ToInt(static_cast<float>(length) * layout.scale); };
        // Place and size are scaled by hand from layout.x and layout.y, as x and y may be 0 by
        // now. The index shares one number with VALUE_SELECT and must fit into the bits that it
        // leaves free.
        AddTouch(ID_DLGCMD, ToInt(layout.x + dx * layout.scale), ToInt(layout.y + dy * layout.scale), size(layout.itemWidth),
                 size(layout.rowHeight), VALUE_SELECT | i);
    }
    g.EndLocalCoordination();
    g.PopOrigin();
}

void LanguageSelectForm::DrawLanguage(Graphics& g, const Layout& layout, int index, float x, float y) const {
    enum Frames { NORMAL = 1, SELECTED, PRESENT };
    constexpr int INSET = 16, TOP = 4, FRAME = 2; // the last one around the present language
    const bool isSelected = index == select_;
    if (const Ref<Seb> window = R::Library::Vuvevuvu::GetSeb(R::Library::Vuvevuvu::WINDOW)) {
        // The present language gets a frame 2 wider on each side: of 150 it takes 122, the others
        // 118. If it is selected too, the selection is drawn inside that frame, so both can be
        // seen.
        if (index == index_)
            window->DrawHorizontalLayer(g, x + INSET - FRAME, y + TOP, layout.itemWidth - 2 * (INSET - FRAME), PRESENT, 0);
        if (index != index_ || isSelected)
            window->DrawHorizontalLayer(g, x + INSET, y + TOP + FRAME, layout.itemWidth - 2 * INSET,
                                        isSelected ? SELECTED : NORMAL, 0);
    }
    DrawLanguageTitle(g, langs_[index], x, y, layout.itemWidth, layout.rowHeight, isSelected ? SELECTED_COLOR : TEXT_COLOR);
}

// The fonts have no letters for two of the languages: these names are pictures.
void LanguageSelectForm::DrawLanguageTitle(Graphics& g, const std::string& title, float dx, float dy, int width, int height,
                                           int color) {
    constexpr int LINE_SPACE = 6, INSET_X = 20, INSET_Y = 4, PICTURE_Y = 7;
    constexpr int SMALLER = 3; // than the picture, by this factor
    constexpr Rect THAI(104, 210, 152, 42), HINDI(104, 252, 152, 42);
    const bool isHindi = title == "हिंदी" || title == "हिन्दी";
    const Ptr<Image> names = isHindi || title == "ไทย" ? Names() : nullptr;
    if (!names) {
        TextLayout::Draw(nullptr, g, title, dx + INSET_X, dy + INSET_Y, static_cast<float>(width - 2 * INSET_X),
                         static_cast<float>(height - 2 * INSET_Y), color, LINE_SPACE,
                         Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
        return;
    }
    const Rect& part = isHindi ? HINDI : THAI;
    const MatrixScope small(g, Matrix::Scale(1.0f / SMALLER, 1.0f / SMALLER));
    // The picture is 152 wide and drawn at a third, so half of that, 152 / 6, is taken off the
    // middle of the item to centre it.
    g.DrawImage(names, static_cast<float>(width / 2) + dx - static_cast<float>(part.Width) / (2 * SMALLER), dy + PICTURE_Y,
                part.X, part.Y, part.Width, part.Height);
}

} // namespace lumistra
