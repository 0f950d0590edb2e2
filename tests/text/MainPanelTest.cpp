/*
 * Drives the text input panel inside a played game. The answers of player and dialogs are queued
 * on the host first, then the panel is shown, and frames run until no panel is current. The result
 * comes through a callback or, without one, as the return value of Show. Language and Config are
 * shared by the whole program, so the tests that change them set them back at their end.
 */
#include "text/widgets/MainPanel.h"

#include "app/Dialog.h"
#include "engine/OverlayStyle.h"
#include "native/ZelunPlugin.h"
#include "services/Config.h"
#include "tests/input/PlayedGame.h"
#include "text/language/Language.h"

namespace lumistra::test {
namespace {

using zfw::panel::MainPanel;

class MainPanelTest : public PlayedGameTest {
protected:
    struct Entry {
        OptText offered;
        int maxLength, mode;
    };
    // The player's inputs, one after the other until one is taken. The game keeps no hold of the panel.
    OptText Enter(const Entry& entry, const std::vector<OptText>& inputs) {
        // Everything is queued before Show. Each input but the last is expected to be refused, and
        // each refusal opens a message that needs its own OK, so three inputs need two of them.
        for (const OptText& input : inputs) host->AnswerText(input);
        for (std::size_t i = 1; i < inputs.size(); ++i) host->Answer(ui::Dialog::BUTTON_OK);
        // Tells a callback that never came from one that brought nullopt, which is what a
        // cancelled input gives.
        OptText result = "unanswered";
        New<MainPanel>("名前", entry.offered, entry.maxLength, entry.mode, std::nullopt)->Show(canvas, [&](const OptText& text) {
            result = text;
        });
        // The callback writes to a local by reference, so the panel has to be gone before this
        // returns.
        EXPECT_TRUE(host->Until([] { return !FepPanel::Current(); }, 50));
        return result;
    }
};

TEST_F(MainPanelTest, GivesWhatThePlayerTyped) {
    // In KANA a closing \b marks a text that differs from the offered one. The same text comes
    // back exactly as it was offered, with or without the mark. KANA keeps outer blanks and turns
    // a line break into a blank, whereas ALPHA trims and adds no mark.
    const struct {
        Entry entry;
        OptText input, result;
    } cases[] = {
        {{"太郎", 14, TextBox::KANA}, "一二三四五六七", "一二三四五六七\b"},
        {{"太郎\b", 14, TextBox::KANA}, "太郎", "太郎\b"}, // as it was
        {{"太郎", 14, TextBox::KANA}, "太郎", "太郎"},
        {{std::nullopt, 14, TextBox::KANA}, " a\nb ", " a b \b"},
        {{"", 14, TextBox::ALPHA}, " abc ", "abc"},
        {{"", 3, TextBox::KANA}, "一二三", "一二三\b"},
        {{"太郎", 14, TextBox::KANA}, std::nullopt, std::nullopt},
    };
    for (const auto& example : cases)
        EXPECT_EQ(Enter(example.entry, {example.input}), example.result) << example.input.value_or("none");
}

TEST_F(MainPanelTest, ExplainsWhatItRefuses) {
    constexpr Entry NAME{std::nullopt, 14, TextBox::KANA}, SHORT{std::nullopt, 3, TextBox::KANA},
        NUMBER{std::nullopt, 4, TextBox::NUMBER};
    // Forbidden signs are looked for before the length: the row with eight wide letters and ';
    // gets the message about the signs. Blanks, wide ones included, count as no name at all.
    const struct {
        Entry entry;
        const char *input, *message;
    } cases[] = {
        {NAME, "一二三四五六七八", "全角7文字以内にして下さい"},
        {NAME, "123456789012345", "全角7文字以内にして下さい"},
        {SHORT, "abcd", "3文字以内にして下さい"},
        {NUMBER, "12345", "4文字以内にして下さい"},
        {NAME, "a<b", "システムの都合上 / | < > は使えません"},
        {NAME, "一二三四五六七八';", "システムの都合上 '; は使えません"},
        {NAME, "　 \b", "名前を入力して下さい"},
    };
    for (const auto& example : cases) {
        // The second input, 12, fits all three entries and ends the exchange. Two letters are
        // compared because KANA adds its mark.
        EXPECT_EQ(Enter(example.entry, {example.input, "12"}).value_or("").substr(0, 2), "12") << example.input;
        ASSERT_FALSE(host->Dialogs().empty());
        EXPECT_EQ(host->Dialogs().back().message, example.message) << example.input;
    }
    ASSERT_TRUE(Language::SetLanguagePack(Language::ZELUN_ENGLISH));
    // In English the limit of 14 lets 18 letters through, so 19 is the shortest text that is
    // refused.
    const std::string tooLong(19, 'w');
    EXPECT_EQ(Enter(NAME, {tooLong, std::nullopt}), std::nullopt);
    EXPECT_EQ(host->Dialogs().back().message, Language::TranslateText("内容を短くして下さい"));
    // The 19 letters are offered cut to 18. Typing just these 18 counts as no change, so the whole
    // offered text comes back rather than the cut one.
    EXPECT_EQ(Enter({tooLong, 14, TextBox::KANA}, {std::string(18, 'w')}), tooLong) << "it was offered shortened";
    Language::SetLanguagePack(Language::ZELUN_JAPANESE);
}

TEST_F(MainPanelTest, WhoWaitsIsAskedAgainAfterARefusal) {
    host->AnswerText("a<b");
    host->Answer(ui::Dialog::BUTTON_OK);
    host->AnswerText("12");
    // Without a callback Show returns only when the input is over, so the refusal, its OK and the
    // second input must be queued beforehand.
    EXPECT_EQ(MainPanel("名前", std::nullopt, 14, TextBox::KANA, std::nullopt).Show(canvas), "12\b");
    EXPECT_FALSE(FepPanel::Current());
}

TEST_F(MainPanelTest, TheDeviceSpeaksTheLanguageOfTheGame) {
    EXPECT_EQ(engine::overlay::Word("はい", "Yes"), "はい");
    ASSERT_TRUE(Language::SetLanguagePack(Language::ZELUN_ENGLISH));
    EXPECT_EQ(engine::overlay::Word("はい", "Yes"), "Yes");
    Language::SetLanguagePack(Language::ZELUN_JAPANESE);
}

TEST_F(MainPanelTest, HidesTheSoftLabelsMeanwhile) {
    canvas.SetSoftLabel("a", "b", std::nullopt, std::nullopt);
    host->Frames();
    host->AnswerText("x");
    // The queued answer is taken only while frames run, so the label can be seen empty right after
    // Show.
    New<MainPanel>("名前", std::nullopt, 14, TextBox::KANA, std::nullopt)->Show(canvas, nullptr);
    EXPECT_EQ(canvas.GetSoftLabelR(), "");
    EXPECT_TRUE(host->Until([] { return !FepPanel::Current(); }, 50));
    host->Frames(2);
    EXPECT_EQ(canvas.GetSoftLabelL(), "a");
    EXPECT_EQ(canvas.GetSoftLabelR(), "b");
}

TEST_F(MainPanelTest, TheLayoutKeepsItsSizeMeanwhile) {
    Config::GUI_INPUTPANEL = true; // drawn by the program itself
    const int width = ZelunPlugin::GetWidth();
    New<MainPanel>("名前", std::nullopt, 14, TextBox::KANA, std::nullopt)->Show(canvas, nullptr);
    // The new size is held back while the panel is up and takes effect once it is gone.
    host->Resize(width + 100, 300);
    EXPECT_EQ(ZelunPlugin::GetWidth(), width);
    game.CancelGUI_Dialog();
    EXPECT_TRUE(host->Until([] { return !FepPanel::Current(); }, 50));
    EXPECT_EQ(ZelunPlugin::GetWidth(), width + 100);
    Config::GUI_INPUTPANEL = false;
}

} // namespace
} // namespace lumistra::test
