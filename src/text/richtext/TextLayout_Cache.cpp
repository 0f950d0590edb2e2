// Texts that are drawn and measured again and again are laid out once.

#include "app/IApplication.h"
#include "core/Finally.h"
#include "core/IntMath.h"
#include "graphics/fonts/LocalizedSize.h"
#include "services/Profiler.h"
#include "text/language/Language.h"
#include "text/richtext/TextFormat.h"
#include "text/richtext/TextLayout.h"

#include <algorithm>
#include <utility>

namespace lumistra {

// Keeps finished layouts, so that the static Draw, StringWidthF and StringWidth lay a text out
// only when something in its key differs. Draw first settles anchor and font size for the
// language, as both go into the key, then lets the layout that was found draw itself and returns
// the bounds of its blocks; the measuring methods read only its width. On a miss, Find fills an
// empty or long unused slot, or appends one. The layout stays the property of its slot: use it at
// once and do not keep the reference.
class TextLayout::Cache {
public:
    // Texts are compared by their letters, not by address. A setting that changes the blocks must
    // be a field here, or a layout made with another value would be found.
    struct Key {
        std::string_view text;
        float width, height;
        int color = Graphics::BLACK, lineSpace = 0, anchor = Graphics::ANCHOR_LEFT_TOP, font;
        float scaleRatio = 100;
        int language = Language::Revision();

        bool operator==(const Key&) const = default;
    };

    // Built at the first call, when its empty slots already ask Language::Revision for their
    // default keys.
    static Cache& Get() {
        static Cache cache;
        return cache;
    }

    TextLayout& Find(Key key) {
        std::string replaced;
        // Replaced before the search, so that a changed replacement leads to another key. The key
        // looks at this local string until the slot has a copy of its own.
        if (HasReplaceWords()) key.text = replaced = Replace(key.text);
        const int now = IApplication::GetCurrentApp() ? IApplication::TotalFrames() : 0;
        for (Slot& slot : slots_) {
            if (!slot.layout || slot.key != key) continue;
            slot.lastAccess = now;
            return *slot.layout;
        }
        Slot& slot = Free(now);
        auto layout = std::make_unique<TextLayout>(true, true);
        layout->scaleRatio_ = key.scaleRatio;
        // The settings come before SetReplacedText, as they count only from the next text on.
        layout->SetSize(key.width, key.height);
        layout->color_ = key.color;
        layout->lineSpace_ = key.lineSpace;
        layout->anchor_ = key.anchor;
        // Without a line space a full line does not wrap, though a line feed still begins a new
        // one.
        layout->multiLine_ = layout->format_ = key.lineSpace > 0;
        layout->SetFontSize(key.font);
        layout->SetReplacedText(std::string(key.text));
        // Typing begins at 0 letters, of which Draw would show nothing.
        layout->Flush();
        slot.text = std::make_unique<const std::string>(key.text);
        slot.key = key;
        // The text of the caller may be gone by the next search. The copy is on the heap, so the
        // view stays valid when slots_ grows and moves its slots.
        slot.key.text = *slot.text;
        slot.lastAccess = now;
        slot.layout = std::move(layout);
        return *slot.layout;
    }

    void Clear() {
        for (Slot& slot : slots_) slot = Slot();
    }
    // Drops the layouts, too. With size 0 Free appends the first slot; a negative size would turn
    // into a huge count.
    void SetSize(int size) {
        slots_.clear();
        slots_.resize(size);
    }
    int Size() const { return static_cast<int>(slots_.size()); }

private:
    struct Slot {
        Key key{};
        std::unique_ptr<const std::string> text; // that the key looks at
        int lastAccess = 0;
        std::unique_ptr<TextLayout> layout;
    };

    // An empty slot, or the one that was not used for longest. What this picture or the last one shows stays.
    Slot& Free(int now) {
        Ptr<Slot> oldest;
        for (Slot& slot : slots_) {
            if (!slot.layout) return slot;
            // In frame 100 a slot last used in frame 99 stays, and one of frame 98 may go. Without
            // an application the frame is 0 throughout, so no slot is given up and their number
            // grows.
            if (slot.lastAccess < now - 1 && (!oldest || slot.lastAccess < oldest->lastAccess)) oldest = &slot;
        }
        return oldest ? *oldest : slots_.emplace_back();
    }

    static constexpr int DEFAULT_CACHE_SIZE = 20;
    std::vector<Slot> slots_ = std::vector<Slot>(DEFAULT_CACHE_SIZE);
};

RectF TextLayout::Draw(Ptr<const TextFormat> lf, Graphics& g, std::string_view text, float x, float y, float w, float h,
                       int color, int lineSpace, int anchor) {
    const auto sample = Profiler::BeginSample("TextLayout");
    if (anchor == 0) anchor = Graphics::ANCHOR_LEFT_TOP;
    if (lf && !Language::Japanese()) {
        // The 0.01 lifts a value that float arithmetic left just below a whole number, such as
        // 11.9999.
        x = static_cast<float>(ToInt(lf->GetX(x) + 0.01f));
        y = static_cast<float>(ToInt(lf->GetY(y) + 0.01f));
        anchor = lf->GetAnchor(anchor);
    }
    Font font = g.GetFont();
    const LocalizedSize size(font, lf); // the font may be smaller from here on
    const bool isLower = (anchor & Graphics::ANCHORS_LOWER) != 0;
    if (!isLower) y += size.Lowering();
    if (isLower) g.SetFontScaleOffsetEnable(false); // its lines stand where they belong already
    const Finally end{[&] {
        if (isLower) g.SetFontScaleOffsetEnable(true);
    }};

    TextLayout& layout = Cache::Get().Find({.text = text,
                                            .width = w,
                                            .height = h,
                                            .color = color,
                                            .lineSpace = lineSpace,
                                            .anchor = anchor,
                                            .font = font.GetSize(),
                                            .scaleRatio = g.GetScale()});
    // Letters that shrank stand a little lower.
    if (anchor & Graphics::ANCHOR_MIDDLE && !layout.textBlocks_.empty())
        y += static_cast<float>(font.GetHeight() - layout.GetRenderingFontSize()) / 4;
    layout.Draw(g, x, y);

    if (layout.textBlocks_.empty()) return {0, y, 0, h};
    // Blocks may begin left of x: without a box, a right-aligned line of 30 pixels has room 0 - 30
    // and thus begins at -30.
    float left = layout.textBlocks_.front().x, right = left;
    for (const TextBlock& block : layout.textBlocks_) {
        left = std::min(left, block.x);
        right = std::max(right, block.x + block.width);
    }
    return {left, y, right - left, h};
}

float TextLayout::StringWidthF(Ptr<const TextFormat> lf, const Font& font, std::string_view text) {
    constexpr float WIDE_ENOUGH = 1000;
    Font sized = font;
    // Changes the copy, so the key must take height and size from it afterwards.
    const LocalizedSize size(sized, lf);
    return Cache::Get()
        .Find({.text = text, .width = WIDE_ENOUGH, .height = static_cast<float>(sized.GetHeight()), .font = sized.GetSize()})
        .textWidth_;
}
int TextLayout::StringWidth(Ptr<const TextFormat> lf, const Font& font, std::string_view text) {
    return ToInt(StringWidthF(lf, font, text) + 0.01f);
}

void TextLayout::ClearCache() {
    // Layouts hold their texts as translated, so both caches are emptied together.
    Cache::Get().Clear();
    Language::ClearCache();
}
void TextLayout::SetCacheSize(int size) {
    Cache::Get().SetSize(size);
}
int TextLayout::GetCacheSize() {
    return Cache::Get().Size();
}

} // namespace lumistra
