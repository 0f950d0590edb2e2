/*
 * Keeps pages in one map by name and fills it from two sides: Search loads a stored picture from
 * the resources, while Create enters settings whose picture has yet to be drawn and queues them
 * for GraphicsFontForm. A hash over the settings tells whether a stored picture still fits them.
 * Draw asks Search every time, so a page of another language is replaced at its next use.
 */
#include "app/GraphicsFont.h"

#include "app/FormManagerBase.h"
#include "app/GraphicsFontForm.h"
#include "app/IApplication.h"
#include "base/JInteger.h"
#include "base/StringEx.h"
#include "base/StringUtil.h"
#include "graphics/image/Image.h"
#include "services/Config.h"
#include "services/JarInflater.h"
#include "services/Log.h"
#include "services/StreamUtil.h"
#include "text/language/Language.h"

#include <utility>

namespace lumistra {

using util::StringUtil;

namespace {

// Folder names and langCode_ both come from here, so that they compare equal whatever the case of
// the code.
std::string LanguageCode() {
    return StringEx::ToLowerCase(Language::GetLanguageCode());
}

GraphicsFont::Data::Colors Unpack(const std::vector<int>& packed) {
    GraphicsFont::Data::Colors colors;
    for (const int argb : packed) colors.push_back(ArgbToColor(argb));
    return colors;
}

GraphicsFont::Data::Colors ReadColors(std::string_view list) {
    GraphicsFont::Data::Colors colors;
    for (const std::string& color : StringUtil::Split(list, "|", true)) colors.push_back(GraphicsFont::GetColor(color));
    return colors;
}

} // namespace

// --- One page

GraphicsFont::Data::Data() : langCode_(LanguageCode()) {}

// The file name ends at its first dot, "title.png" becoming "title"; without a dot it stays whole.
// The text is translated here, so the hash covers the translation and differs between languages
// where the words do.
GraphicsFont::Data::Data(std::string_view file, std::string_view text, int fontSize, int wideSize, Colors fontColors,
                         std::vector<int> fontColorEasing, const ColorF& shadowColor, Colors outlineColors)
    : File(file.substr(0, file.find('.'))), Text(Language::TranslateText(text)), FontSize(fontSize), WideSize(wideSize),
      FontColors(std::move(fontColors)), FontColorEasing(std::move(fontColorEasing)), OutlineColors(std::move(outlineColors)),
      ShadowColor(shadowColor), langCode_(LanguageCode()) {}

GraphicsFont::Data::Data(std::string_view file, std::string_view text, int fontSize, int wideSize,
                         const std::vector<int>& fontColors, std::vector<int> fontColorEasing, int shadowColor,
                         const std::vector<int>& outlineColors)
    : Data(file, text, fontSize, wideSize, Unpack(fontColors), std::move(fontColorEasing), ArgbToColor(shadowColor),
           Unpack(outlineColors)) {}

GraphicsFont::Data::Data(std::string_view file, std::string_view text, int fontSize, int wideSize, std::string_view fontColors,
                         std::string_view fontColorEasing, std::string_view shadowColor, std::string_view outlineColors)
    : Data(file, text, fontSize, wideSize, ReadColors(fontColors), GetInts(fontColorEasing), GetColor(shadowColor),
           ReadColors(outlineColors)) {}

// A page loaded by Search has no settings, only the number stored beside its picture, so that one
// goes first. A computed hash is not kept, and later changes to the fields still count. Order and
// commas are part of the result: with another order the stored hashes would no longer match. "ab"
// gives 97 * 31 + 98 = 3105.
int GraphicsFont::Data::GetHashCode() const {
    if (hashCode_ != 0) return hashCode_;
    std::string all = File + "," + Text + "," + std::to_string(FontSize) + "," + std::to_string(WideSize);
    const auto add = [&all](int number) { all += "," + std::to_string(number); };
    add(ColorToArgb(ShadowColor));
    for (const ColorF& color : FontColors) add(ColorToArgb(color));
    for (const int easing : FontColorEasing) add(easing);
    for (const ColorF& color : OutlineColors) add(ColorToArgb(color));
    std::uint32_t hash = 0;
    for (const char sign : all) hash = hash * 31 + static_cast<std::uint8_t>(sign);
    // 0 stands for "no hash" in hashCode_ and in Search.
    return hash == 0 ? 1 : static_cast<int>(hash);
}

void GraphicsFont::Data::Dispose() {
    if (image_) std::exchange(image_, nullptr)->Dispose();
}

// --- All pages

std::string GraphicsFont::GetFolder() {
    return "graphics_font/" + LanguageCode();
}

void GraphicsFont::Forget(std::string_view file) {
    const auto page = renderData_.find(file);
    if (page == renderData_.end()) return;
    page->second->Dispose();
    renderData_.erase(page);
}

Ref<GraphicsFont::Data> GraphicsFont::Search(std::string_view file, int hashCode) {
    const auto isWanted = [hashCode](const Data& page) { return hashCode == 0 || hashCode == page.GetHashCode(); };
    if (const auto known = renderData_.find(file); known != renderData_.end()) {
        // A page of another language or with another hash is dropped, and the resources are asked
        // again.
        if (known->second->langCode_ == LanguageCode() && isWanted(*known->second)) return known->second;
        Forget(file);
    }
    const std::string path = GetFolder() + "/" + std::string(file);
    const auto picture = JarInflater::GetResourceAsStream(path + ".png");
    if (!picture) return nullptr;
    const auto page = New<Data>();
    page->File = file;
    if (const auto hash = JarInflater::GetResourceAsStream(path + "_hash.txt")) {
        const Bytes digits = StreamUtil::Read(*hash);
        page->hashCode_ = JInteger::ParseInt(StringUtil::Trim(std::string(digits.begin(), digits.end())));
    }
    // Checked before the picture is decoded, and a page that does not fit never enters the map.
    if (!isWanted(*page)) return nullptr;
    page->image_ = Image::Load(*picture);
    return renderData_[page->File] = page;
}

bool GraphicsFont::Draw(Graphics& g, std::string_view file, float x, float y, int widthMax, int anchor) {
    const Ref<Data> page = Search(file);
    if (!page || !page->image_) return false;
    const auto width = static_cast<float>(page->image_->Width()), height = static_cast<float>(page->image_->Height());
    constexpr float USUAL_SCALE = 0.5f; // two pixels of a page stand for one of the game
    // A picture 600 wide takes 300; with a widthMax of 240 the scale falls to 240 / 600 = 0.4. If
    // it is 60 high, it shrinks from 30 to 24 and y moves down by 3.
    const bool isTooWide = widthMax != -1 && width * USUAL_SCALE > static_cast<float>(widthMax);
    const float scale = isTooWide ? static_cast<float>(widthMax) / width : USUAL_SCALE;
    if (!(anchor & Graphics::ANCHORS_VERTICAL))
        y += (height * USUAL_SCALE - height * scale) / 2; // stays in the middle of its line
    // In the picture's own pixels, as the scale applies to them too: a width of 600, centred,
    // gives -300.
    const auto shift = [anchor](float size, int middle, int end) {
        if (anchor & middle) return -size / 2;
        return anchor & end ? -size : 0;
    };
    g.PushMatrix(Matrix::Scale(scale, scale));
    g.BeginLocalCoordination(x, y);
    g.DrawImage(page->image_, shift(width, Graphics::ANCHOR_CENTER, Graphics::ANCHOR_RIGHT),
                shift(height, Graphics::ANCHOR_MIDDLE, Graphics::ANCHOR_BOTTOM));
    g.EndLocalCoordination();
    g.PopMatrix();
    return true;
}

void GraphicsFont::Create(const Ref<Data>& data, bool enforce) {
    // The search covers memory and resources; enforce skips it and has the page drawn anew.
    if (!Config::HOST_EDITOR || (!enforce && Search(data->File, data->GetHashCode()))) return;
    Forget(data->File);
    constexpr float TWO_PIXELS_EACH = 200;
    IApplication& app = *IApplication::GetCurrentApp();
    if (app.GetScaleRatio(false) != TWO_PIXELS_EACH) {
        Log::Info("[GraphicsFont.Create] 画面の横幅を 480 にしてください。");
        return;
    }
    // Entered before it has a picture: another Create with the same settings finds it and does not
    // queue it twice, and Draw returns false until the picture is there.
    renderData_[data->File] = data;
    taskList_.push_back(data);
    FormManagerBase& forms = *app.GetFormManager();
    if (!As<GraphicsFontForm>(forms.GetTopForm())) forms.Push(New<GraphicsFontForm>());
}

// --- Settings as texts

ColorF GraphicsFont::GetColor(std::string_view s) {
    // "255,120,0" gives 1, 0.47, 0 and full alpha. An empty text is transparent, but "0" is opaque
    // black, since missing parts are 0 and a missing alpha is 255.
    const std::vector<int> parts = GetInts(s);
    const auto part = [&parts](std::size_t index, int missing) {
        return static_cast<float>(index < parts.size() ? parts[index] : missing) / 255;
    };
    return parts.empty() ? ColorF{0, 0, 0, 0} : ColorF{part(0, 0), part(1, 0), part(2, 0), part(3, 255)};
}

std::vector<int> GraphicsFont::GetInts(std::string_view s) {
    // A blank text means no numbers and is not handed on to be parsed.
    return StringUtil::Trim(s).empty() ? std::vector<int>() : StringUtil::SplitIntegers(s, ",");
}

} // namespace lumistra
