#pragma once
// Texts that were drawn ahead of time into pictures, pages, with colours that no font draws. There is a folder of pages for each
// language; GraphicsFontForm makes them on a developer's machine:
//
//     GraphicsFont::Create(
//         New<GraphicsFont::Data>("title", "さあ開店", 24, 0, "255,240,80|255,120,0", "0", "0,0,0,128", "60,20,0"));
//     GraphicsFont::Draw(g, "title", 120, 40);

#include "core/Color.h"
#include "core/Ref.h"
#include "graphics/context/Graphics.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class GraphicsFont {
public:
    class Data : public Object {
    public:
        using Colors = std::vector<ColorF>;

        Data();
        Data(std::string_view file, std::string_view text, int fontSize, int wideSize, Colors fontColors,
             std::vector<int> fontColorEasing, const ColorF& shadowColor, Colors outlineColors);
        // Packed colours.
        Data(std::string_view file, std::string_view text, int fontSize, int wideSize, const std::vector<int>& fontColors,
             std::vector<int> fontColorEasing, int shadowColor, const std::vector<int>& outlineColors);
        // As texts: colours as GetColor reads them, several separated by "|", numbers by ",".
        Data(std::string_view file, std::string_view text, int fontSize, int wideSize, std::string_view fontColors,
             std::string_view fontColorEasing, std::string_view shadowColor, std::string_view outlineColors);
        virtual int GetHashCode() const; // of all that the picture depends on; never 0
        void Dispose();

        std::string File, Text; // the page's name, and the text in the present language
        int FontSize = 12;
        int WideSize = 0;                 // the text is written so many times more, each a pixel further right: it gets bolder
        Colors FontColors{{0, 0, 0, 1}};  // one to three, from the top of the letters to the bottom
        std::vector<int> FontColorEasing; // how each changes to the next one, see Graph::Easing; 0 evenly
        Colors OutlineColors;             // up to two, the outer one first
        ColorF ShadowColor{0, 0, 0, 0};   // two pixels below
        Ref<Image> image_;
        std::string langCode_; // for which it was made
        int hashCode_ = 0;     // as it is stored with the picture
    };

    static std::string GetFolder();
    // Loaded when needed. With a hash only the page that has it.
    static Ref<Data> Search(std::string_view file, int hashCode = 0);
    // Narrower where it would be wider than widthMax. False: there is no such page.
    static bool Draw(Graphics& g, std::string_view file, float x, float y, int widthMax = -1,
                     int anchor = Graphics::ANCHOR_LEFT_TOP);
    // Only on a developer's machine, with two pixels for each of the game's own: draws the page unless it is there already.
    static void Create(const Ref<Data>& data, bool enforce = false);
    static std::vector<Ref<Data>>& Tasks() { return taskList_; } // pages to be drawn

    static ColorF GetColor(std::string_view s); // "red,green,blue" or with ",alpha", up to 255; nothing is transparent
    static std::vector<int> GetInts(std::string_view s);

private:
    static void Forget(std::string_view file);

    inline static std::map<std::string, Ref<Data>, std::less<>> renderData_;
    inline static std::vector<Ref<Data>> taskList_;
};

} // namespace lumistra
