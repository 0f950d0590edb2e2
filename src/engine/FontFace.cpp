#include "engine/FontFace.h"

#include "core/Lasting.h"
#include "engine/Resources.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_OUTLINE_H

#include <cstdlib>
#include <filesystem>
#include <string>

namespace lumistra::engine {

namespace {

constexpr int BASELINE = 860;    // below the top of the em box, in thousandths of the size
constexpr int HINTED_SIZES = 20; // smaller ones have their strokes on whole rows of pixels

// The fonts come with the program or with the system. This is the one place that knows where.
std::string FindFile(std::string_view file) {
    namespace fs = std::filesystem;
    const char* const set = std::getenv("XDG_DATA_DIRS");
    std::string folders = set && *set ? set : "/usr/local/share:/usr/share";
    std::vector<fs::path> places{fs::path(Resources::Folder()) / "Fonts"};
    for (std::size_t start = 0, end = 0; end != std::string::npos; start = end + 1) {
        end = folders.find(':', start);
        places.push_back(fs::path(folders.substr(start, end - start)) / "fonts");
    }
    for (const fs::path& place : places) {
        std::error_code error;
        fs::recursive_directory_iterator at(place, fs::directory_options::skip_permission_denied, error);
        for (; !error && at != fs::recursive_directory_iterator(); at.increment(error)) {
            if (at->path().filename() == file) return at->path().string();
        }
    }
    throw IOException("the font " + std::string(file) + " is missing; it belongs to the package fonts-vlgothic");
}

bool IsWithin(char32_t codePoint, char32_t first, char32_t last) {
    return codePoint >= first && codePoint <= last;
}

bool IsInvisible(char32_t c) {
    return c < 0x20 || IsWithin(c, 0x7F, 0x9F) || IsWithin(c, 0x200B, 0x200F) || IsWithin(c, 0x202A, 0x202E) ||
           IsWithin(c, 0x2060, 0x2064) || IsWithin(c, 0xFE00, 0xFE0F) || c == 0xFEFF;
}

bool IsCombiningMark(char32_t c) {
    return IsWithin(c, 0x300, 0x36F) || IsWithin(c, 0x20D0, 0x20FF) || c == 0x3099 || c == 0x309A;
}

// The boxes for missing characters have the usual width of their neighbours.
int MissingWidth(char32_t codePoint) {
    return codePoint < 0x1100 ? FontFace::EM / 2 : FontFace::EM;
}

constexpr int PIXEL = 64; // in the units of outlines

void Embolden(FT_Outline& outline, int size) {
    const FT_Pos strength = size * PIXEL / 24;
    FT_Outline_Embolden(&outline, strength);
    FT_Outline_Translate(&outline, -strength / 2, -strength / 2);
}

// Leans the outline around the middle of its height.
void Slant(FT_Outline& outline, int size) {
    constexpr FT_Fixed ONE = 0x10000;
    constexpr FT_Matrix SLANT{ONE, ONE / 5, 0, ONE};
    FT_Outline_Transform(&outline, &SLANT);
    FT_Outline_Translate(&outline, -size * PIXEL / 14, 0);
}

// A mark ends where the character ends on which it stands.
void MoveBack(FT_Outline& outline) {
    FT_BBox box;
    FT_Outline_Get_CBox(&outline, &box);
    FT_Outline_Translate(&outline, -box.xMax, 0);
}

} // namespace

Ptr<const FontFace> FontFace::Find(std::string_view name) {
    constexpr std::string_view EVEN = "VL-Gothic-Regular.ttf", PROPORTIONAL = "VL-PGothic-Regular.ttf";
    if (name == "Fonts/default") {
        static const FontFace& face = Lasting(new FontFace(0, "Fonts/default", EVEN));
        return &face;
    }
    if (name == "Fonts/default-ja") {
        static const FontFace& face = Lasting(new FontFace(1, "Fonts/default-ja", EVEN));
        return &face;
    }
    if (name == "Fonts/default-en") {
        static const FontFace& face = Lasting(new FontFace(2, "Fonts/default-en", PROPORTIONAL, Find("Fonts/default-ja")));
        return &face;
    }
    return nullptr;
}

FontFace::FontFace(int number, std::string_view name, std::string_view file, Ptr<const FontFace> fallback)
    : number_(number), name_(name), fallback_(fallback), widths_(CODE_POINTS) {
    const std::string path = FindFile(file);
    FT_Library library = nullptr; // one for each font, since threads may load fonts at the same time
    if (FT_Init_FreeType(&library) != 0 || FT_New_Face(library, path.c_str(), 0, &face_) != 0) {
        throw IOException("the font " + path + " cannot be read");
    }
    ReadWidths();
}

void FontFace::ReadWidths() {
    for (char32_t c = 0; c < CODE_POINTS; ++c) {
        widths_[c] = static_cast<std::int16_t>(fallback_ ? fallback_->Entry(c) : ~MissingWidth(c));
    }
    FT_UInt glyph = 0;
    for (FT_ULong c = FT_Get_First_Char(face_, &glyph); glyph != 0; c = FT_Get_Next_Char(face_, c, &glyph)) {
        FT_Fixed width = 0;
        if (c >= CODE_POINTS || FT_Get_Advance(face_, glyph, FT_LOAD_NO_SCALE, &width) != 0) continue;
        width = width * EM / face_->units_per_EM;
        if (!fallback_) width = width < EM * 3 / 4 ? EM / 2 : EM; // the even font, of which a few signs are a little off
        widths_[c] = static_cast<std::int16_t>(width);
    }
    // Half-width voicing marks stand at the left of their box, whose empty rest would leave a hole in the word.
    for (const char32_t voicingMark : {U'ﾞ', U'ﾟ'}) widths_[voicingMark] = EM * 3 / 10;
    for (char32_t c = 0; c < CODE_POINTS; ++c) {
        if (IsInvisible(c) || IsCombiningMark(c)) widths_[c] = 0;
    }
    widths_[' '] = widths_[0xA0] = widths_['.'];
}

GlyphShape FontFace::Draw(char32_t codePoint, int size, FontStyle style) const {
    const FT_UInt glyph = FT_Get_Char_Index(face_, codePoint);
    if (glyph == 0 && fallback_) return fallback_->Draw(codePoint, size, style);
    if (IsInvisible(codePoint) || (glyph == 0 && IsCombiningMark(codePoint))) return {};

    const int hinting = size < HINTED_SIZES ? FT_LOAD_FORCE_AUTOHINT | FT_LOAD_TARGET_LIGHT : FT_LOAD_NO_HINTING;
    const FT_GlyphSlot slot = face_->glyph;
    if (FT_Set_Pixel_Sizes(face_, 0, static_cast<FT_UInt>(size)) != 0 || FT_Load_Glyph(face_, glyph, hinting) != 0) return {};
    if (style == FontStyle::Bold || style == FontStyle::BoldItalic) Embolden(slot->outline, size);
    if (style == FontStyle::Italic || style == FontStyle::BoldItalic) Slant(slot->outline, size);
    if (IsCombiningMark(codePoint)) MoveBack(slot->outline);
    if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) != 0) return {};

    const FT_Bitmap& bitmap = slot->bitmap;
    return {.left = slot->bitmap_left,
            .top = (size * BASELINE + EM / 2) / EM - slot->bitmap_top,
            .width = static_cast<int>(bitmap.width),
            .height = static_cast<int>(bitmap.rows),
            .stride = bitmap.pitch,
            .coverage = bitmap.buffer};
}

} // namespace lumistra::engine
