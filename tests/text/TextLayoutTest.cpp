/*
 * Lays out tagged text and compares where its pieces land, how it breaks, shrinks, types itself
 * and blinks, and finally which pixels it draws. Most tests go through LayOut, which sets spacing,
 * box and anchor before the text, and through Places, which writes the blocks as one string.
 * Language, pictographs and kept layouts are static, so the fixture starts from Japanese and
 * clears them afterwards. Time moves only by the manual clock, blinking by the calls of Frame. The
 * last test reads the small format strings for size, place and anchor.
 */
#include "text/richtext/TextLayout.h"

#include "engine/Clock.h"
#include "engine/Renderer.h"
#include "engine/Window.h"
#include "services/Config.h"
#include "tests/support/DataFolder.h"
#include "text/language/Language.h"
#include "text/language/LanguageState.h"
#include "text/richtext/TextFormat.h"

#include <gtest/gtest.h>

#include <sstream>

namespace lumistra {
namespace {

constexpr float ANY = TextLayout::UNBOUNDED;
constexpr int LEFT_TOP = Graphics::ANCHOR_LEFT_TOP;

// Letters have the width of their size, Latin ones half of it, in Japanese and in the other language.
class TextLayoutTest : public testing::Test {
protected:
    // The members are made before this body runs, so data folder and clock are in place when the
    // language changes.
    TextLayoutTest() {
        Config::PRINT = Config::LOCALIZE_FONT_SCALE = false;
        Use("ja-JP");
    }
    ~TextLayoutTest() override {
        TextLayout::ClearPictographs();
        TextLayout::ClearCache();
        Language::InitStaticFields();
    }
    static void Use(const std::string& code) {
        text::ChangeLanguage([&](text::LanguageState& next) {
            // Any code but ja-JP gets English as its base, the Korean one of OTHER as well.
            next.base = code == "ja-JP" ? Language::JAPANESE : Language::ENGLISH;
            next.code = code;
        });
    }
    static constexpr const char* OTHER = "ko-KR"; // blanks stand between words

    struct Box {
        float width = ANY, height = ANY;
        int anchor = LEFT_TOP;
        bool shrinks = false;
    };
    static TextLayout& LayOut(TextLayout& layout, const Box& box, std::string_view text) {
        layout.SetLineSpace(2);
        layout.SetSize(box.width, box.height);
        layout.SetAnchor(box.anchor);
        layout.SetText(std::string(text));
        return layout;
    }
    // Its pieces and where they stand: "red 0,0|car 18,0".
    static std::string Places(const TextLayout& layout) {
        std::ostringstream places;
        // Empty blocks are left out, so a bare line break shows only in the place of what follows
        // it.
        for (const TextLayout::TextBlock& block : layout.GetTextBlocks())
            if (!block.text.empty()) places << (places.tellp() > 0 ? "|" : "") << block.text << " " << block.x << "," << block.y;
        return places.str();
    }
    static std::string Places(const Box& box, std::string_view text) {
        TextLayout layout(box.shrinks, true);
        return Places(LayOut(layout, box, text));
    }

    const test::DataFolder folder_;
    engine::ManualClock clock_;
};

TEST_F(TextLayoutTest, PlacesLinesInTheirBox) {
    constexpr int CENTER_MIDDLE = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE,
                  RIGHT_BOTTOM = Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM;
    // Centred in 100 x 40, two lines take 12 + 2 + 12 = 26, so the first begins at (40 - 26) / 2 =
    // 7, and its 24 of width at (100 - 24) / 2 = 38. An unbounded box is a mere point, and the
    // text ends there: -24,-12. In the line with the large letter the small one sits in the
    // middle, (24 - 12) / 2 = 6. Tags that are not understood stay as text.
    const struct {
        Box box;
        const char *text, *places;
    } cases[] = {
        {{}, "赤い<br>花", "赤い 0,0|花 0,14"},
        {{30, ANY}, "赤い花だ", "赤い 0,0|花だ 0,14"},
        {{100, 40, CENTER_MIDDLE}, "赤い\n花", "赤い 38,7|花 44,21"},
        {{100, 40, RIGHT_BOTTOM}, "赤い", "赤い 76,28"},
        {{ANY, ANY, RIGHT_BOTTOM}, "赤い", "赤い -24,-12"},
        {{ANY, ANY, CENTER_MIDDLE}, "赤い", "赤い -12,-6"},
        {{100, 10, RIGHT_BOTTOM}, "赤い", "赤い 76,0"},     // its beginning shows
        {{100, 40}, "上<br><po=rb>右", "上 0,28|右 88,28"}, // a new place starts at the top again
        {{}, "<si=24>大</si>小<br>小", "大 0,0|小 24,6|小 0,26"},
        {{}, "<btn=3>押", "押 14,0"},
        {{}, "A</po><BR>", "A</po><BR> 0,0"},
        {{}, "a<b", "a<b 0,0"},
        {{}, "<012345678901234567890123456789012>", "012345678901234567890123456789012> 0,0"},
        {{12, ANY}, "あ い", "あ 0,0|  0,14|い 0,28"},
        {{}, "", ""},
    };
    for (const auto& example : cases) EXPECT_EQ(Places(example.box, example.text), example.places) << example.text;
}

TEST_F(TextLayoutTest, KeepsWordsTogether) {
    Use(OTHER);
    text::ChangeLanguage([](text::LanguageState& next) {
        next.texts = New<const text::TranslationTable>(text::TextRows{{"花", "aaa bbbbbbbbbb"}}, false);
    });
    // A letter is 6 wide. In 66 the first text needs 84, so the word of 60 moves down whole. A
    // word of twelve letters fits no line of 60 and is cut after ten; in the fourth row cccccc is
    // then cut too, though it would fit a line of its own. A change of colour does not end a word:
    // bbbb and bbbbbb go down together.
    const struct {
        float width;
        const char *text, *places;
    } cases[] = {
        {66, "aaa bbbbbbbbbb", "aaa  0,0|bbbbbbbbbb 0,14"},
        {60, "aaaaaaaaaa bb", "aaaaaaaaaa 0,0|bb 0,14"}, // no line begins with the blank
        {60, "aaaaaaaaaaaa bb cc", "aaaaaaaaaa 0,0|aa bb cc 0,14"},
        {60, "aaaaaaaaaaaa bb cccccc", "aaaaaaaaaa 0,0|aa bb cccc 0,14|cc 0,28"},
        {60, "a \nbbbbbbbbbbbb", "a  0,0|bbbbbbbbbb 0,14|bb 0,28"},
        {66, "aaa <co=FF0000>bbbb</co>bbbbbb", "aaa  0,0|bbbb 0,14|bbbbbb 24,14"},
        {66, "花", "aaa  0,0|bbbbbbbbbb 0,14"}, // as it is translated
    };
    for (const auto& example : cases) EXPECT_EQ(Places({example.width, ANY}, example.text), example.places) << example.text;
}

TEST_F(TextLayoutTest, BreaksJapaneseWhereAReaderPauses) {
    // The width of 172 holds 14 letters, 168 in all. A break is sought backwards from there, after
    // a sign or a particle, but not in the first half of the line. In the last row the small っ
    // would be the first of the second line, so one あ goes down with it and 13 stay.
    const struct {
        const char *text, *lines;
    } cases[] = {
        {"ようこそみどり町へ!秘書の青木です。", "ようこそみどり町へ!|秘書の青木です。"},
        {"メニューの「設置」で、棚や飾りをふやしましょう。", "メニューの「設置」で、棚や|飾りをふやしましょう。"},
        {"今月もまたお店の地価が上がりました。", "今月もまたお店の地価が|上がりました。"}, // the second が is no particle
        {"おたがいよろしくおねがいしますね。", "おたがいよろしくおねがいしま|すね。"},     // nowhere in the second half
        {"次の賞品は栄養ドリンク3本です!", "次の賞品は|栄養ドリンク3本です!"},             // rather than within です
        {"ああああああああああああああっあ", "あああああああああああああ|あっあ"},         // small kana begin no line
    };
    TextLayout layout(false, true);
    layout.SetTextFormat(true);
    for (const auto& example : cases) {
        std::string lines;
        for (const TextLayout::TextBlock& block : LayOut(layout, {172, ANY}, example.text).GetTextBlocks())
            lines += (lines.empty() ? "" : "|") + block.text;
        EXPECT_EQ(lines, example.lines);
    }
}

TEST_F(TextLayoutTest, BeginsANewPage) {
    const Box page{100, 40};
    // A page of 40 holds three lines, because the space below the last needs no room: 3 * 14 - 2 =
    // 40. The next page therefore begins at 42.
    EXPECT_EQ(Places(page, "A<FF>B"), "A 0,0|B 0,42");
    // A box that shrinks its text has no pages, so the tag leaves an empty line here as well.
    EXPECT_EQ(Places({100, 40, LEFT_TOP, true}, "A<ff>B"), "A 0,0|B 0,28");
    // The page is already full after C, so D follows at once and no empty line comes between.
    EXPECT_EQ(Places(page, "A<br>B<br>C<ff>D"), "A 0,0|B 0,14|C 0,28|D 0,42");
    EXPECT_EQ(Places({}, "A<ff>B"), "A 0,0|B 0,28"); // without pages it is an empty line
    // A box lower than a single line cannot hold a page and behaves like one without height.
    EXPECT_EQ(Places({100, 5}, "A<ff>B"), "A 0,0|B 0,28");
    TextLayout layout(false, true);
    // The tag is kept in small letters behind an added line break, and the line break that
    // followed it stays in the text.
    EXPECT_EQ(LayOut(layout, page, "A<FF>\nB").GetText(), "A<br><ff>\nB");
}

TEST_F(TextLayoutTest, GivesEachPieceItsStyle) {
    constexpr int RED = Graphics::RED, BLACK = Graphics::BLACK;
    TextLayout layout(false, true);
    // A colour is read as hexadecimal digits or as three decimal parts. Blanks around a part do
    // not matter, and a part that is no number counts as 0, so all three are the same red.
    for (const char* text : {"<co=FF0000>a</co>b", "<co=255,0,0>a</co>b", "<co= 255 , x, 0 >a</co>b"}) {
        LayOut(layout, {}, text);
        ASSERT_EQ(layout.GetTextBlocks().size(), 2u);
        EXPECT_EQ(layout.GetTextBlocks()[0].color, RED) << text;
        EXPECT_EQ(layout.GetTextBlocks()[1].color, BLACK) << text;
    }
    // Tags may close in another order than the reverse of their opening. Each ends only its own
    // style, so c is plain again. The short colour 12 is hexadecimal too and lands in the blue
    // part.
    LayOut(layout, {}, "<co=12><si=>a</co></si><st=1><bl=3><bo=FF0000>b</st></bl></bo>c");
    const auto& blocks = layout.GetTextBlocks();
    ASSERT_EQ(blocks.size(), 3u);
    EXPECT_EQ(blocks[0].color, Graphics::GetColorOfRGB(0, 0, 0x12));
    EXPECT_EQ(blocks[0].font.GetHeight(), 12);
    EXPECT_EQ(blocks[1].font.GetStyle(), Font::STYLE_BOLD);
    EXPECT_EQ(blocks[1].blink, 3);
    EXPECT_EQ(blocks[1].borderColor, RED);
    EXPECT_TRUE(blocks[1].isBold);
    EXPECT_TRUE(!blocks[2].isBold && blocks[2].blink == 0 && blocks[2].font.GetStyle() == Font::STYLE_PLAIN);
}

TEST_F(TextLayoutTest, ShrinksUntilItFits) {
    const std::string text = "一二三四五六七八九十一二三四五六七八九十一二三四五";
    TextLayout layout(true, true);
    layout.SetLineSpace(0);
    layout.SetSize(60, 36);
    layout.SetText(text); // in five lines at first
    // At 12, five letters fit a line and 25 letters need five lines, 60 high. At 9 there are six
    // to a line and still five lines, 45 high. At 8 there are seven to a line and four lines, 32
    // high, the first that fits into 36.
    EXPECT_EQ(layout.GetRenderingFontSize(), 8);
    EXPECT_EQ(layout.GetRenderingRequestFontSize(), 12);
    EXPECT_EQ(layout.GetHeight(), 32);
    layout.SetText("一");
    // Each new text starts again from the requested size rather than from the one found for the
    // text before.
    EXPECT_EQ(layout.GetRenderingFontSize(), 12);

    for (const int scale : {75, 130}) { // which no size escapes
        Font::SetScale(scale);
        TextLayout scaled(true, true);
        scaled.SetSize(60, 5);
        scaled.SetText(text);
        // The scale of the fonts must not lift the text out of its box again, while the size that
        // was asked for is still told as about 12.
        EXPECT_LE(scaled.GetHeight(), 6) << scale;
        EXPECT_NEAR(scaled.GetRenderingRequestFontSize(), 12, 1) << scale;
    }
    // The scale belongs to all fonts and would reach the tests that run later.
    Font::SetScale(0);
}

TEST_F(TextLayoutTest, TypesItselfByTheClock) {
    TextLayout layout(false, true);
    LayOut(layout, {}, "一二三四五六七八九十");
    EXPECT_EQ(layout.StringWidth(), 0);
    layout.Frame();
    // The first frame shows one letter without any time going by. The other nine take 50 each, so
    // the text is complete after 450 and not yet after 449.
    EXPECT_EQ(layout.StringWidth(), 12);
    clock_.Advance(449);
    layout.Frame();
    EXPECT_FALSE(layout.IsEnd());
    clock_.Advance(1);
    layout.Frame();
    EXPECT_TRUE(layout.IsEnd());
    EXPECT_EQ(layout.StringWidth(), 120);

    LayOut(layout, {}, "一<btn=1>二<br>三");
    EXPECT_FALSE(layout.IsEnd());
    EXPECT_EQ(layout.GetNextHeight(), 12);
    layout.Flush();
    // Before the flush only the line up to the button counts, 12; after it the height covers both
    // lines, 12 + 2 + 12 = 26.
    EXPECT_EQ(layout.GetNextHeight(), 26);
    layout.Frame();
    EXPECT_TRUE(layout.IsEnd());
    layout.Reset();
    clock_.Advance(1000);
    layout.Frame();
    // After Reset one frame brings back one letter, however far the clock has moved before it.
    EXPECT_EQ(layout.StringWidth(), 12);

    layout.SetSpeed(1000);
    EXPECT_EQ(layout.GetSpeed(), 1000);
    Use(OTHER);
    layout.SetSpeed(1000);
    // Outside Japanese a speed is raised by half, in keeping with letters that are half as wide.
    // The same call gave 1000 while the language was Japanese.
    EXPECT_EQ(layout.GetSpeed(), 1500);
    layout.Flush();
    layout.Frame();
    EXPECT_TRUE(layout.IsEnd());
}

TEST_F(TextLayoutTest, BlinksInFrames) {
    TextLayout layout(false, true);
    LayOut(layout, {}, "<bl=3>a");
    std::string shown;
    for (int i = 0; i < 9; ++i) {
        shown += layout.GetTextBlocks()[0].IsVisible() ? '+' : '-';
        layout.Frame();
    }
    // Three frames shown, three hidden. The clock stands still all the while, so the turn comes
    // from counting frames.
    EXPECT_EQ(shown, "+++---+++");
}

TEST_F(TextLayoutTest, KeepsAsManyLayoutsAsOnePictureNeeds) {
    TextLayout::SetCacheSize(20);
    const Font font;
    for (int round = 0; round < 2; ++round) {
        for (int i = 0; i < 21; ++i)
            EXPECT_EQ(TextLayout::StringWidth(font, std::string(static_cast<std::size_t>(i), 'w')), 6 * i);
        // The 21 texts are one more than the set size, yet none is dropped while the same picture
        // lasts. The second round finds them all again and adds nothing.
        EXPECT_EQ(TextLayout::GetCacheSize(), 21);
    }
    Use(OTHER);
    EXPECT_EQ(TextLayout::StringWidth(TextFormat::Create("24"), font, "<co=FF0000>あ</co>い"), 48);
}

TEST_F(TextLayoutTest, KeptLayoutsAreOfOneLanguage) {
    Use(OTHER);
    const Font font;
    Language::SetTextTable({{"<st=1>花</st>", "<st=1>flower</st>"}});
    EXPECT_EQ(TextLayout::StringWidth(font, "<st=1>花</st>"), 36);
    Language::ClearTextTable();
    // The key is the same text as before. A layout kept from the time of the table would still
    // measure flower, 6 * 6 = 36, instead of one letter of 12.
    EXPECT_EQ(TextLayout::StringWidth(font, "<st=1>花</st>"), 12);
}

TEST_F(TextLayoutTest, LeavesNothingChangedByAFailure) {
    Use(OTHER);
    // Both settings are pushed so that they differ from what the layout puts on top of them while
    // it works. If a failure left its own values there, the lines below would see them.
    Font::PushLocalizeSetting(true);
    Graphics::PushAutoTextLayout(true);
    // A pictograph without a picture makes the layout throw midway, after it has begun to change
    // shared state.
    TextLayout::AddPictograph("broken", nullptr, 0, 1, 0, 0, 0, 100, false);
    TextLayout layout(true, false);
    LayOut(layout, {}, "before");
    EXPECT_THROW(layout.SetText("after <pic=broken>"), NullReferenceException);
    // The old text and its blocks survive, since a failed SetText must not leave half of the new
    // one.
    EXPECT_EQ(Places(layout), "before 0,0");
    EXPECT_FALSE(Font::LT_DISABLE_TEXTLAYOUT);
    EXPECT_TRUE(Graphics::PeekAutoTextLayout());
    EXPECT_TRUE(Font().IsNeedLocalizeScale());
    // The static way of measuring has settings of its own to put back, so it is made to fail as
    // well.
    EXPECT_THROW(TextLayout::StringWidth(Font(), "<pic=broken>"), NullReferenceException);
    EXPECT_TRUE(Font().IsNeedLocalizeScale());
    Graphics::PopAutoTextLayout();
    Font::ClearLocalizeSettings();
}

class DrawnTextLayoutTest : public TextLayoutTest {
protected:
    DrawnTextLayoutTest() {
        // One window serves all tests that draw. It is opened by the first of them and stays open.
        if (!engine::Window::IsOpen()) engine::Window::Open("test", 90, 160);
    }
    // Draws at 10,20 into a fresh picture and reads it back, so two layouts are equal when their
    // pixels are.
    static Array<engine::Pixel> Show(TextLayout& layout, int scrollV = 0, float scale = 100) {
        Graphics g;
        engine::Window::BeginPicture();
        g.Init(nullptr);
        g.ResetRender();
        g.Scale(scale);
        layout.Draw(g, 10, 20, scrollV);
        return engine::Renderer::Read({0, 0, 90, 160});
    }
    static Array<engine::Pixel> Show(const char* text) {
        TextLayout layout(false, true);
        layout.SetColor(Graphics::WHITE);
        layout.SetText(text);
        // Without the flush only what has been typed would be drawn, which is nothing before the
        // first frame.
        layout.Flush();
        return Show(layout);
    }
};

TEST_F(DrawnTextLayoutTest, WhatIsTypedSoFarIsNoOtherText) {
    Use(OTHER);
    Language::SetTextTable({{"花", "flower"}});
    TextLayout layout(false, true);
    layout.SetColor(Graphics::WHITE);
    layout.SetText("花<co=FFFFFF>花屋");
    // One letter is typed, 花. The text as a whole is not in the table but this beginning is, and
    // looking it up while drawing would show flower.
    layout.Frame();
    const auto typed = Show(layout);
    // The reference picture is laid out from 花 alone, which the table would translate, so the
    // table has to go first.
    Language::ClearTextTable();
    EXPECT_EQ(typed, Show("花"));
}

TEST_F(DrawnTextLayoutTest, ShowsWhatItsBoxHolds) {
    TextLayout layout(false, true);
    layout.SetColor(Graphics::WHITE);
    LayOut(layout, {24, 12}, "一二三四五六");
    layout.Flush();
    EXPECT_EQ(Show(layout), Show("一二"));
    // Six letters make three lines of two. The box shows one line, and a scroll of 14, one line
    // with its space, brings up the second.
    EXPECT_EQ(Show(layout, 14), Show("三四"));
}

TEST_F(DrawnTextLayoutTest, StaysSmallInAnotherScale) {
    TextLayout layout(true, true);
    LayOut(layout, {24, 12}, "一二三四五六");
    const int size = layout.GetRenderingFontSize();
    EXPECT_LT(size, 12);
    // Drawing at twice the scale must not start the search for a size anew.
    Show(layout, 0, 200);
    EXPECT_EQ(layout.GetRenderingFontSize(), size);
}

TEST_F(TextLayoutTest, TagsAreRemoved) {
    const std::string text = "<co=FF0000>a</co><po=rb>b<br><btn=1>c<ff><co=>d</po><pic=x,1,-2>";
    // The button, the page break and a colour without a value stay. A line break is removed
    // without a blank in its place.
    EXPECT_EQ(TextLayout::RemoveTag(text), "ab<btn=1>c<ff><co=>d");
    EXPECT_EQ(TextLayout::RemovePositionTag(text), "<co=FF0000>a</co>b<br><btn=1>c<ff><co=>d<pic=x,1,-2>");
    EXPECT_EQ(TextLayout::RemoveColorTag(text), "a<po=rb>b<br><btn=1>c<ff><co=>d</po><pic=x,1,-2>");
}

TEST(TextFormatTest, ChangesSizePlaceAndAnchor) {
    // The parts are size, x, y and anchor, and an empty one changes nothing. A sign in front
    // reckons from the given place, so -20 makes 40 into 20, and a bare number replaces it. 41.25
    // comes out as 41.2, with one decimal. The anchor 17 is 16 + 1: a 2 replaces the horizontal
    // part and gives 18, a 32 the vertical one and gives 33.
    const struct {
        const char* format;
        int font;
        float x, y; // of 40, 30
        int anchor; // of 17, left and top
    } cases[] = {
        {",-20", -1, 20, 30, 17},         {"10,,+2", 10, 40, 32, 17}, {",12.5,*1.5", -1, 12.5f, 45, 17},
        {",+1.25,/2", -1, 41.2f, 15, 17}, {", ,, 2", -1, 40, 30, 18}, {",,,32", -1, 40, 30, 33},
        {",,,0", -1, 40, 30, 17},         {"", -1, 40, 30, 17},
    };
    for (const auto& example : cases) {
        const Ptr<const TextFormat> format = TextFormat::Create(example.format);
        EXPECT_EQ(format->GetFont(), example.font) << example.format;
        EXPECT_FLOAT_EQ(format->GetX(40), example.x) << example.format;
        EXPECT_FLOAT_EQ(format->GetY(30), example.y) << example.format;
        EXPECT_EQ(format->GetAnchor(17), example.anchor) << example.format;
    }
    EXPECT_EQ(TextFormat::Create("1"), TextFormat::Create("2"));
    EXPECT_THROW(TextFormat("12,left"), Exception);
}

} // namespace
} // namespace lumistra
