/*
 * Checks how text is measured, placed, shrunk, translated and drawn through Font, Graphics and
 * TextContents. Many tests draw one thing in two ways and compare the pixels, so they need no
 * stored pictures; expected numbers mostly start from the default height of 12. The language, the
 * font scale, the localize settings and the table of icons are static and outlast a Font or a
 * drawing. So the order of calls matters within a test, and the fixture puts the language back
 * after each one.
 */
#include "app/ResourceManager.h"
#include "base/OrderedMap.h"
#include "engine/FontFace.h"
#include "graphics/context/Graphics.h"
#include "graphics/fonts/Font.h"
#include "graphics/image/Image.h"
#include "graphics/spare/TextContents.h"
#include "graphics/sprite/Seb.h"
#include "services/Config.h"
#include "services/Log.h"
#include "tests/engine/DrawingTest.h"
#include "tests/support/AllocationCount.h"
#include "tests/support/DataFolder.h"
#include "text/language/Language.h"
#include "text/language/LanguageState.h"
#include "text/richtext/TextFormat.h"
#include "text/richtext/TextLayout.h"

#include <functional>
#include <string>

namespace lumistra {
namespace {

using engine::Renderer;
using Pixels = Array<engine::Pixel>;

constexpr int TOP = Graphics::ANCHOR_TOP, MIDDLE = Graphics::ANCHOR_MIDDLE, BOTTOM = Graphics::ANCHOR_BOTTOM,
              LEFT = Graphics::ANCHOR_LEFT, CENTER = Graphics::ANCHOR_CENTER, RIGHT = Graphics::ANCHOR_RIGHT;

class TextTest : public engine::DrawingTest {
protected:
    void SetUp() override {
        Config::PRINT = Config::HOST_EDITOR = false;
        DrawingTest::SetUp();
        Use(Language::JAPANESE);
    }
    void TearDown() override {
        Language::InitStaticFields();
        DrawingTest::TearDown();
    }
    // Changes the language together with its only translation. 店 stays itself in Japanese and
    // becomes a long phrase elsewhere, so its width tells whether it was translated; 田 has no
    // entry and stays the same.
    static void Use(int language) {
        text::ChangeLanguage([=](text::LanguageState& next) {
            next.base = language;
            next.texts = New<const text::TranslationTable>(
                text::TextRows{{"店", language == Language::JAPANESE ? "店" : "the little shop at the corner"}}, false);
        });
    }

    using Drawing = std::function<void(Graphics&)>;
    Pixels Show(const Drawing& draw, float scale = 100) {
        engine::Window::BeginPicture();
        g.Init(nullptr);
        g.ResetRender();
        g.Scale(scale);
        draw(g);
        return Renderer::Read({0, 0, 90, 160});
    }
    static bool IsEmpty(const Pixels& pixels) {
        return std::all_of(pixels.begin(), pixels.end(), [](const engine::Pixel& pixel) { return pixel.r == 0 && pixel.g == 0; });
    }

    const test::DataFolder folder_;
    Graphics g;
};

TEST_F(TextTest, FontsHaveThreeUsualSizesAndOthers) {
    // With presets, 0, 1 and 2 stand for the usual heights 12, 24 and 30. Other numbers, and 2
    // without presets, are heights themselves.
    const struct {
        int size;
        bool usePreset;
        int height;
    } sizes[] = {{0, true, 12}, {1, true, 24}, {2, true, 30}, {2, false, 2}, {30, true, 30}, {9, true, 9}};
    for (const auto& size : sizes) {
        Font font;
        font.SetSize(size.size, size.usePreset);
        EXPECT_EQ(font.GetHeight(), size.height) << size.size;
    }
    // 85 percent of 12 is 10.2 and gives 10. Heights set by SetHeight are not scaled. The scale is
    // shared by all fonts, so it is set back to 0 at the end.
    Font::SetScale(85);
    Font font;
    EXPECT_EQ(font.GetHeight(), 10);
    for (const int height : {3, 12, 27, 60}) {
        font.SetHeight(height);
        EXPECT_EQ(font.GetHeight(), height);
    }
    Font::SetScale(0);
}

TEST_F(TextTest, LettersAreSmallerInOtherLanguagesWhereAsked) {
    const auto localized = [](int size) {
        Font font;
        font.SetSize(size, true);
        return font.IsNeedLocalizeScale() ? font.GetLocalizeScale() : size;
    };
    Font::PushLocalizeSetting(true);
    EXPECT_EQ(localized(12), 12);
    Use(Language::ENGLISH);
    // 12 shrinks to 10 and 8 to 7, but 5 stays. The same push left 12 alone before, because the
    // language was Japanese.
    EXPECT_EQ(localized(12), 10);
    EXPECT_EQ(localized(8), 7);
    EXPECT_EQ(localized(5), 5);
    Font::LockLocalizeSetting();
    // While locked, a push of true does not make letters smaller either. After the unlocking,
    // false on top outweighs the true pushed first.
    Font::PushLocalizeSetting(true);
    EXPECT_EQ(localized(12), 12);
    Font::UnlockLocalizeSetting();
    Font::PushLocalizeSetting(false);
    EXPECT_EQ(localized(12), 12);
    Font::ClearLocalizeSettings();
}

TEST_F(TextTest, MeasuresWhatIsShown) {
    Font font;
    EXPECT_EQ(font.StringWidth("店"), 12);
    EXPECT_EQ(font.StringWidth("ｼｮｯﾌﾟ"), 27); // the mark stands close to its letter
    EXPECT_EQ(font.StringWidth(" "), font.StringWidth("."));
    Use(Language::ENGLISH);
    Font::PushLocalizeSetting(false);
    EXPECT_EQ(font.GetFont()->Name(), "Fonts/default-en");
    EXPECT_EQ(font.StringWidthF("店"), font.StringWidthF("the little shop at the corner"));
    EXPECT_EQ(font.StringWidthF(TextFormat::Create("24"), "店"), 2 * font.StringWidthF("店"));
    font.Dispose();
    EXPECT_EQ(font.StringWidth("店") + font.StringWidth2("店"), 0);
    Font::ClearLocalizeSettings();
}

TEST_F(TextTest, IsPlacedByItsAnchor) {
    // CENTER takes 24 / 2 from 40 and RIGHT takes 24; MIDDLE takes 12 / 2 from 30 and BOTTOM takes
    // 12.
    const struct {
        int anchor;
        float x, y; // of the upper left corner of a text of 24 x 12 at 40, 30
    } cases[] = {{LEFT | TOP, 40, 30},    {CENTER | TOP, 28, 30},  {RIGHT | TOP, 16, 30},
                 {LEFT | MIDDLE, 40, 24}, {LEFT | BOTTOM, 40, 18}, {RIGHT | BOTTOM, 16, 18}};
    for (const float scale : {100.0f, 300.0f}) {
        for (const auto& example : cases) {
            const auto at = [&](float x, float y, int anchor) {
                // At three times the size only a part of the window shows.
                return Show(
                    [&](Graphics& to) {
                        to.SetColor(Graphics::WHITE);
                        // At 300 percent the window of 90 x 160 shows about 30 x 53 units. Moving
                        // by 16 and 18 brings the leftmost and uppermost corners to 0, so part of
                        // the text stays in view in each case.
                        to.DrawString("田田", scale == 100 ? x : x - 16, scale == 100 ? y : y - 18, anchor);
                    },
                    scale);
            };
            const Pixels shown = at(40, 30, example.anchor);
            // Two empty pictures would be equal as well.
            EXPECT_FALSE(IsEmpty(shown));
            EXPECT_EQ(shown, at(example.x, example.y, LEFT | TOP)) << example.anchor << " at " << scale;
        }
    }
}

TEST_F(TextTest, FormatsCountInOtherLanguages) {
    const auto draw = [](const char* format) {
        return [=](Graphics& to) {
            to.SetColor(Graphics::WHITE);
            to.DrawString({"田", TextFormat::Create(format)}, 10, 20);
        };
    };
    // In Japanese the format changes nothing. In English it sets the size 24 and moves the text by
    // 5 and -4, from 10, 20 to 15, 16.
    EXPECT_EQ(Show(draw("24,+5,-4")), Show(draw("")));
    Use(Language::ENGLISH);
    EXPECT_EQ(Show(draw("24,+5,-4")), Show([](Graphics& to) {
                  to.SetColor(Graphics::WHITE);
                  to.PushFont(24);
                  Font::PushLocalizeSetting(false);
                  to.DrawString("田", 15, 16);
              }));
}

TEST_F(TextTest, ARimStandsWhereItsTextIs) {
    Use(Language::ENGLISH);
    const auto draw = [](const char* format, float x, float y) {
        return [=](Graphics& to) {
            to.SetColor(Graphics::RED);
            to.DrawStringBold2({"田", TextFormat::Create(format)}, x, y, Graphics::BLUE);
        };
    };
    // 10 + 10 and 20 + 20 against 20 and 40. If the format moved just the red text, the blue rim
    // would be left behind.
    EXPECT_EQ(Show(draw("12,+10,+20", 10, 20)), Show(draw("12,+0,+0", 20, 40)));
}

TEST_F(TextTest, StandsInAFigureAsElsewhere) {
    const auto draw = [](bool hasFigure) {
        return [=](Graphics& to) {
            to.SetClip(5, 8, 60, 100);
            // The figure covers the whole window, so it takes nothing away, and the clip set
            // before must still hold. The fill itself must not show.
            if (hasFigure) {
                to.SetFigureClipBegin(true);
                to.FillRect(0, 0, 90, 160);
                to.SetFigureClipEnd();
            }
            to.SetColor(Graphics::WHITE);
            to.DrawString("田", 10, 20);
        };
    };
    EXPECT_EQ(Show(draw(true)), Show(draw(false)));
}

TEST_F(TextTest, LiesOverThePicturesOfItsBracket) {
    const auto draw = [](bool isCollected) {
        return [=](Graphics& to) {
            if (isCollected) to.BeginGLRender(true);
            to.SetColor(Graphics::WHITE);
            // In the bracket the text comes before the rectangle and must still lie over it, as if
            // it were drawn last.
            if (isCollected) to.DrawString("田", 10, 20);
            to.FillRect(0, 0, 40, 26, Graphics::BLUE);
            if (isCollected) return to.EndGLRender(false);
            to.DrawString("田", 10, 20);
        };
    };
    EXPECT_EQ(Show(draw(true)), Show(draw(false)));
}

TEST_F(TextTest, ShrinksToItsBox) {
    Show([](Graphics& to) {
        const std::string text(40, 'W');
        EXPECT_EQ(to.TextWidth("田田", 24), 24);
        // A negative limit counts by its size, except -1, which sets none, as the bold text
        // further down shows.
        EXPECT_EQ(to.TextWidth("田田", -12), 12);
        Font smallest;
        smallest.SetSize(3, false);
        // 40 letters cannot fit into a width of 1. The shrinking ends at size 3, so the text stays
        // wider than its box.
        EXPECT_EQ(to.TextWidth(text, 1), smallest.StringWidthF(text));
        EXPECT_LE(to.DrawText("田田", 0, 20, 15, LEFT | MIDDLE), 15);
        to.DrawText(text, 0, 20, 0, LEFT | MIDDLE);
        EXPECT_EQ(to.GetFont().GetHeight(), 12);
        EXPECT_EQ(to.DrawTextBold("田田", 0, 20, -1, Graphics::BLUE, LEFT | MIDDLE), 24) << "a box without an end";
        EXPECT_LE(to.DrawTextShadow("田田", 60, 20, -15, Graphics::BLUE, LEFT | MIDDLE), 15);

        TextContents label = "田田";
        label.WidthMax = 1;
        label.Draw(to, 0, 0, LEFT | TOP);
        // The size found for the narrow box must not be written into the label, which still
        // follows the context afterwards.
        EXPECT_TRUE(label.IsSizeDefault && label.IsColorDefault && label.IsStyleDefault);
    });
}

class TextIconTest : public TextTest {
protected:
    // The image is named too, so that the log of draw calls counts it under that name. The table
    // of pictographs is static, so the destructor empties it for the tests that follow.
    TextIconTest() {
        const Ref<Image> image = Image::CreateImage(8, 8);
        image->SetName("icon");
        resource_->img = New<Array<Ref<Image>>>(Array<Ref<Image>>{image});
        SebFile file;
        file.frameCount = 1;
        file.layers = {{{.FrameNo = 0, .TexId = 0, .W = 8, .H = 8}}};
        const auto seb = New<Seb>(std::move(file));
        seb->Resource = resource_;
        TextLayout::AddPictograph("icon", seb, 0, 1, 0, 0, 0, 100, false);
    }
    ~TextIconTest() override { TextLayout::ClearPictographs(); }

private:
    const Ref<ResourceManager> resource_ = New<ResourceManager>();
};

TEST_F(TextIconTest, IconsShowOnceOverARim) {
    // An outline draws the label 9 times and a shadow 4 times, but the icon may appear in one of
    // these alone, or it would be painted over itself.
    const struct {
        const char* name;
        Drawing draw;
        int labels;
    } cases[] = {
        {"outline", [](Graphics& to) { to.DrawStringBold2("田<pic=icon>", 20, 20, Graphics::BLUE); }, 9},
        {"shadow", [](Graphics& to) { to.DrawStringShadow2("田<pic=icon>", 20, 20, Graphics::BLUE); }, 4},
        {"outline in a box", [](Graphics& to) { to.DrawTextBold("田<pic=icon>", 20, 20, 60, Graphics::BLUE, LEFT | TOP); }, 9},
        {"shadow in a box", [](Graphics& to) { to.DrawTextShadow("田<pic=icon>", 20, 20, 60, Graphics::BLUE, LEFT | TOP); }, 4},
        {"plain outline", [](Graphics& to) { to.DrawStringBold("田", 20, 20, Graphics::BLUE); }, 9},
    };
    for (const auto& example : cases) {
        Log::StartLogDrawCall();
        Show(example.draw);
        OrderedMap<int> calls = Log::EndLogDrawCall();
        EXPECT_EQ(calls["icon"], example.name == std::string("plain outline") ? 0 : 1) << example.name;
        EXPECT_EQ(calls["* DrawString"], example.labels) << example.name;
    }
}

TEST_F(TextIconTest, RestoresItsSizeAfterAFailure) {
    Use(Language::ENGLISH);
    // Replaces the icon by one without a Seb, so that drawing throws in the middle of a label.
    // English is needed because the size in the format counts only there.
    TextLayout::AddPictograph("icon", nullptr, 0, 1, 0, 0, 0, 100, false);
    Show([](Graphics& to) {
        Font::PushLocalizeSetting(true);
        to.SetColor(Graphics::RED);
        EXPECT_THROW(to.DrawStringBold2({"<pic=icon>", TextFormat::Create("20")}, 5, 5, Graphics::BLUE), NullReferenceException);
        EXPECT_THROW(to.DrawText("<pic=icon>", 5, 5, 20, LEFT | MIDDLE), NullReferenceException);
        EXPECT_EQ(to.GetFont().GetHeight(), 12);
        EXPECT_EQ(to.GetColor(), Graphics::RED);
        EXPECT_TRUE(to.GetFont().IsNeedLocalizeScale());
        // Both are static, so a failure that left them off would reach later texts as well.
        EXPECT_TRUE(TextLayout::IsPictographVisible() && TextLayout::IsButtonVisible());
    });
}

TEST_F(TextTest, TakesNoMemory) {
    std::vector<std::string> texts;
    // With 10000 different texts, a store of prepared texts that drops old ones would have to
    // reuse their memory to pass.
    for (int i = 0; i < 10000; ++i) texts.push_back("資金 " + std::to_string(i * 7919) + "円、お客 " + std::to_string(i) + "人");
    for (const int language : {Language::JAPANESE, Language::ENGLISH}) {
        Use(language);
        const auto draw = [&](Graphics& to) {
            for (int i = 0; i < 10; ++i) to.DrawString("店", 5, static_cast<float>(i), CENTER | TOP);
            for (const std::string& text : texts) to.DrawString(text, 5, 5, CENTER | TOP);
            to.BeginGLRender(true);
            for (int i = 0; i < 100; ++i) to.DrawString(texts[i], 5, static_cast<float>(i));
            to.EndGLRender(false);
        };
        // The first drawing after a change of language may allocate; the same drawing is then
        // counted the second time.
        Show(draw);
        Show([&](Graphics& to) {
            const test::AllocationCount count;
            draw(to);
            EXPECT_EQ(count.Get(), 0) << language;
        });
    }
}

} // namespace
} // namespace lumistra
