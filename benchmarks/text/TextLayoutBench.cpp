// Rich texts and translations that have been asked for before.

#include "text/richtext/TextLayout.h"

#include "benchmarks/Bench.h"
#include "benchmarks/engine/BareProgram.h"
#include "engine/Renderer.h"
#include "engine/Window.h"
#include "services/AssetReader.h"
#include "services/Encrypter.h"
#include "services/ScramblingKey.h"
#include "text/language/Language.h"
#include "text/language/LanguageState.h"

#include <unordered_map>

namespace lumistra::bench {
namespace {

constexpr int TEXTS = 300; // of a screen, among those of the game

// The language is English as long as this lives.
class EnglishGame {
public:
    // Sets up the whole process and not only this object: key, security and language are static.
    EnglishGame() {
        constexpr int ROWS = 3000;
        Encrypter::SetEncryptionKey(ScramblingKeyBytes());
        AssetReader::SetSecurity(true);
        text::TextRows rows;
        for (int i = 0; i < ROWS; ++i) rows.push_back({"お店の商品その" + std::to_string(i), "Product no. " + std::to_string(i)});
        // Every tenth row, 0 to 2990, so the texts are spread over the whole table. Column 0 holds
        // the source, column 1 the English.
        for (int i = 0; i < TEXTS; ++i) sources.push_back(rows[i * (ROWS / TEXTS)][0]);
        // Language and table are set in a single change, so they take effect together.
        text::ChangeLanguage([&](text::LanguageState& next) {
            next.base = Language::ENGLISH;
            next.texts = New<const text::TranslationTable>(rows, false);
        });
    }
    // Puts the language back for whatever is measured next.
    ~EnglishGame() { Language::InitStaticFields(); }

    std::vector<std::string> sources;
};

const Measure translating("finding a translation again, against a plain hash map", 3, [] {
    const EnglishGame game;
    std::unordered_map<std::string, std::string> map;
    // Fills the map with the same translations, and also asks for each text once before the time
    // is taken.
    for (const std::string& source : game.sources) map[source] = Language::TranslateText(source);
    return TimeRatio(
        [&] {
            // Used unchecked, because each source comes from a row of the table.
            for (const std::string& source : game.sources) Keep(Language::FindTranslation(source)->size());
        },
        [&] {
            for (const std::string& source : game.sources) Keep(map.find(source)->second.size());
        });
});

// Texts with two colours, and the same as pieces whose places are known.
class RichTexts {
public:
    // The window has to be open before the context is made.
    RichTexts() {
        OpenWindow();
        g_ = std::make_unique<Graphics>();
    }

    // One text with its colours as tags, which has to be laid out into three pieces.
    void Draw() {
        Show([this](float y) {
            TextLayout::Draw(*g_, "<co=FF0000>赤い花</co>と<co=0000FF>青い鳥</co>", 0, y, Graphics::BLACK, 0);
        });
    }
    void DrawPieces() {
        Show([this](float y) {
            DrawPiece("赤い花", 0, y, Graphics::RED);
            // The places are worked out by hand for signs 12 wide: three signs end at 36, and one
            // more at 48. They have to change with the text.
            DrawPiece("と", 36, y, Graphics::BLACK);
            DrawPiece("青い鳥", 48, y, Graphics::BLUE);
        });
    }

private:
    // The frame for both sides: 300 lines, each one unit below the last, flushed but not shown.
    void Show(const std::function<void(float y)>& draw) {
        engine::Window::BeginPicture();
        g_->Init(nullptr);
        g_->ResetRender();
        g_->Scale(225);
        for (int i = 0; i < TEXTS; ++i) draw(static_cast<float>(i));
        engine::Renderer::Flush();
    }
    void DrawPiece(const char* text, float x, float y, int color) {
        // Set for each piece, or it would take the colour of the one before.
        g_->SetColor(color);
        g_->DrawString(text, x, y);
    }

    std::unique_ptr<Graphics> g_;
};

const Measure drawing("drawing a rich text again, against its pieces", 1.3, [] {
    RichTexts texts;
    return TimeRatio([&] { texts.Draw(); }, [&] { texts.DrawPieces(); });
});

const Measure quiet("allocations of rich texts that were drawn before", 0, [] {
    RichTexts texts;
    // Draws the same text in each line and each run, so the layout can be kept from before.
    return Allocations([&] { texts.Draw(); });
});

} // namespace
} // namespace lumistra::bench
