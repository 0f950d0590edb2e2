#pragma once
// One texture that holds the characters drawn lately, each in the size in pixels at which it shows. UI thread.

#include "engine/FontFace.h"
#include "engine/Texture.h"

#include <cstdint>
#include <vector>

namespace lumistra::engine {

class GlyphAtlas {
public:
    struct Glyph {
        std::uint64_t key = 0;          // 0: a free entry
        std::int16_t left = 0, top = 0; // in the character's em box
        std::int16_t x = 0, y = 0;      // in the texture, whose rows start with the glyph's top row
        std::int16_t width = 0, height = 0;
    };

    static GlyphAtlas& The();

    // The glyph, painted if it is new; none when there is no room for a new one.
    const Glyph* Get(const FontFace& face, char32_t codePoint, int size, FontStyle style) {
        const std::uint64_t key = Key(face, codePoint, size, style);
        const Glyph& entry = glyphs_[Find(key)];
        return entry.key == key ? &entry : Add(key, face, codePoint, size, style);
    }
    // Forgets all glyphs. What was drawn with them stays as it is.
    void Clear();

    // The texture, with all new glyphs uploaded. That changes no glyph which waits to be drawn, so nothing has to be drawn
    // before.
    Texture& GetTexture();

private:
    struct Row {
        int y, height, used;
    };

    // A hash table that is fuller than this makes long searches.
    static constexpr int ENTRY_BITS = 13, ENTRIES = 1 << ENTRY_BITS, MOST_GLYPHS = ENTRIES * 3 / 4;

    GlyphAtlas();
    // Never 0, as there is no size 0.
    static std::uint64_t Key(const FontFace& face, char32_t codePoint, int size, FontStyle style) {
        return static_cast<std::uint64_t>(face.Number()) << 48 | static_cast<std::uint64_t>(style) << 44 |
               static_cast<std::uint64_t>(size) << 24 | codePoint;
    }
    // The entry of the key, or the free one where it belongs.
    std::size_t Find(std::uint64_t key) const {
        constexpr std::uint64_t SCATTER = 0x9E3779B97F4A7C15; // similar keys get distant entries
        std::size_t at = key * SCATTER >> (64 - ENTRY_BITS);
        while (glyphs_[at].key != key && glyphs_[at].key != 0) at = (at + 1) % ENTRIES;
        return at;
    }
    const Glyph* Add(std::uint64_t key, const FontFace& face, char32_t codePoint, int size, FontStyle style);
    bool Place(Glyph& glyph, int size);

    Texture texture_;
    std::vector<Row> rows_;
    std::vector<Glyph> glyphs_; // a hash table
    int count_ = 0;
};

} // namespace lumistra::engine
