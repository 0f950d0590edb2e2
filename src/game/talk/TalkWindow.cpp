// What is said to the player. A talk goes page by page, letter by letter; deciding shows the whole page, then the next one. It is
// an entry of "talk.txt": tabs separate its name, the kind and number of who speaks, an unused column, and the pages. A message
// has buttons.

#include "base/JInteger.h"
#include "base/StringUtil.h"
#include "core/Rgb.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/SubForm.h"
#include "game/talk/Book.h"
#include "graphics/screen/Canvas.h"
#include "services/Log.h"
#include "text/richtext/TextLayout.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/GuestData.h"
#include "world/tables/TownMapData.h"

#include <vector>

namespace lumistra {

namespace {

using util::StringUtil;

// Who are no persons of the tables, as tools/packer/TalkBook.cpp numbers them.
enum Speakers { SECRETARY = -1, SOMEBODY, RADISH = 2, COMMITTEE, MORTAN, MAYOR, POLKA };

// Whoever makes the window fills in the speaker and the pages before SetUp runs. Step then drives
// the text and Paint only shows it, so drawing twice changes nothing.
class TalkWindow : public SubForm {
public:
    TalkWindow() {
        constexpr int WIDTH = 172, HEIGHT = 60, SPEED = 3000, INK = Rgb(0x252336), LINE_SPACE = 4;
        words_.SetSize(WIDTH, HEIGHT);
        words_.SetSpeed(SPEED);
        words_.SetColor(INK);
        words_.SetLineSpace(LINE_SPACE);
        words_.SetTextFormat(true);
    }
    // One string a page. It must be filled before SetUp, which closes a window without pages.
    std::vector<std::string> pages;

private:
    void SetUp() override {
        // A talk that could not be found or has no text arrives here without pages. Closing at
        // once keeps ShowPage from reading past the end of the list.
        if (pages.empty()) return Close();
        ShowPage(0);
    }
    void Step() override {
        // Moves the letters on before the input is looked at, so a page that ends in this very
        // step can already be turned by the same press.
        words_.Frame();
        if (!IsDecided()) return;
        // The first press completes a page that is still being written, and only the next one
        // turns it. On the last page that second press closes the window.
        if (!words_.IsEnd())
            words_.Flush();
        else if (page_ + 1 < static_cast<int>(pages.size()))
            ShowPage(page_ + 1);
        else
            Close();
    }
    // The page must exist, as it is not checked here: SetUp has ruled out an empty list, and Step
    // compares with the size first.
    void ShowPage(int page) {
        page_ = page;
        words_.SetText(pages[page]);
    }

    void Paint(Graphics& g) override {
        WindowDrawing::DrawWindow2_talk(g, 238, 129, "会話");
        WindowDrawing::DrawBox_talk(g, 17, 86, 224, 162);
        g.SetColor(SC_WINDOW_BLACK);
        words_.Draw(g, 36, 94);
        if (humanCharaType_ == TALK_TYPE_SPCHARA)
            PaintSpecial(g);
        else
            PaintPerson(g);
        TouchAnywhere();
    }
    void PaintSpecial(Graphics& g) const {
        constexpr int X = 200, Y = 184;
        // A number without a case, SOMEBODY among them, leaves the window without picture and
        // name. The committee has a name only.
        switch (humanCharaIndex_) {
        case SECRETARY: Draw_winChara(g, WINCHARA01_HISHO, X, Y); return PaintName(g, "zura秘書　doziv", 60, 0);
        case RADISH: Draw_winChara(g, WINCHARA02_RADISH, X, Y); return PaintName(g, "ﾗﾃﾞｨｯｼｭ商会");
        case COMMITTEE: return PaintName(g, "全国街委員会");
        case MORTAN: Draw_winChara(g, WINCHARA03_MORTAN, X, Y); return PaintName(g, "モルタン");
        case MAYOR: {
            UserData& player = UserData::GetInstance();
            // The mayor is looked up at each painting, and frame_ is handed on for the picture.
            Draw_mayorSet(g, X, Y, player.mayor.GetNowMayorData(), frame_);
            return PaintName(g, LT("<0>市長", player.mayor.GetMayorName()));
        }
        case POLKA: Draw_winChara(g, WINCHARA04_POLKA, X, Y); return PaintName(g, "ポルカくん");
        default: break;
        }
    }
    void PaintPerson(Graphics& g) const {
        // A negative number means that nobody is shown. It has to be caught before it is used as
        // an index into the guests.
        if (humanCharaIndex_ < 0) return;
        // TALK_TYPE_CHARA counts in the table of guests. Each other kind that comes here is taken
        // as a number among the player's own staff.
        const Ref<GuestData> person = humanCharaType_ == TALK_TYPE_CHARA
                                          ? AppData::GetInstance().tables.guestData_[humanCharaIndex_]
                                          : UserData::GetInstance().staff.GetClerkData(humanCharaIndex_);
        if (!person) return;
        DrawPerson(g, 200, 184, person);
        // Clerks and other guests get their names from different functions, whichever of the two
        // lists the person came from.
        PaintName(g, person->charaType_ == GuestData::CHARATYPE_CLERK ? GuestData::GetName12(*person)
                                                                      : GuestData::GetName1(*person));
    }
    static void PaintName(Graphics& g, std::string_view name, int x = 83, int width = 80) {
        // The given width counts only outside Japanese, where 0 is passed instead.
        DrawLabel(g, name, x, 169, Graphics::BLACK, LEFT, Jp() ? 0 : width);
    }

    TextLayout words_;
};

// A message with one to three buttons. Also the question without a menu below it.
class MessageDialog : public SubForm {
    void Step() override {
        // A step that moves the cursor ends here, so a press in the same step cannot decide for a
        // button the player has only just reached.
        if (MoveCursor(select_, static_cast<int>(selectButtons_.size()), Canvas::KEY_LEFT, Canvas::KEY_RIGHT)) return;
        if (IsDecided())
            Close(select_);
        else if (IsBack())
            Close();
    }
    void Paint(Graphics& g) override { DrawMessage(g, true); }
};

// Only lets time pass.
class WaitWindow : public SubForm {
    void Step() override { Close(); }
};

Ref<TalkWindow> MakeTalk(const ScriptSpeaker& speaker) {
    const Ref<TalkWindow> talk = Cast<TalkWindow>(SubForm::Make(SubForm::TYPE_TALK));
    talk->humanCharaType_ = speaker.charaType;
    talk->humanCharaIndex_ = speaker.charaIndex;
    return talk;
}

} // namespace

MAKE_SCREEN(TalkWindow)
MAKE_SCREEN(MessageDialog)
MAKE_SCREEN(WaitWindow)

void SubForm::DrawMessage(Graphics& g, bool hasButtons) const {
    constexpr int MIDDLE = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, LINE_SPACE = 4, BUTTON_Y = 171, ONLY_BUTTON_X = 78;
    WindowDrawing::DrawWindow2_dialog(g, 211, 144, "メッセージ");
    WindowDrawing::DrawBox3(g, 25, 84, 213, 165);
    TextLayout::Draw(nullptr, g, text_, 27, 86, 185, 78, SC_WINDOW_BLACK, LINE_SPACE, MIDDLE);
    // Without buttons the count is 0, so the loop below draws none and the touch area for a single
    // button is left out as well.
    const int buttons = hasButtons ? static_cast<int>(selectButtons_.size()) : 0;
    for (int i = 0; i < buttons; ++i)
        DrawDialogButton(g, buttons == 1 ? ONLY_BUTTON_X : 31 + 95 * i, BUTTON_Y, i, select_, selectButtons_[i]);
    if (buttons == 1) TouchAnywhere(); // there is nothing to choose
}

Ref<SubForm> SubForm::MakeTalkForm(int msgId, const OptText& arg, const ScriptSpeaker& somebody) {
    constexpr std::size_t TYPE = 1, SPEAKER = 2, FIRST_PAGE = 4;
    AppData& game = AppData::GetInstance();
    const std::vector<std::string> talks = ReadBook("talk.txt");
    // The cast turns a negative number into a huge one, so this one comparison catches both ends.
    // It also catches a book that could not be read, as that has no entries.
    if (static_cast<std::size_t>(msgId) >= talks.size()) {
        Log::Error("there is no talk " + std::to_string(msgId));
        // The caller still gets a form. It has no pages and therefore closes itself in SetUp.
        return MakeTalk({TALK_TYPE_SPCHARA, SECRETARY});
    }
    std::string entry = talks[msgId];
    // All marks are filled in before the entry is split, so they work in each column. The argument
    // comes first: a <name> or <town> inside it is replaced too.
    if (arg) entry = Replace(entry, *arg);
    entry = Replace(entry, "<name>", LT(game.save.Text(GameSave::SAVES_NAME)));
    entry = Replace(entry, "<town>", LT(UserData::GetInstance().mayor.GetTownMapData().name_));
    const std::vector<std::string> columns = StringUtil::Split(entry, "\t");
    // A column that is missing counts as -1, so a short entry does not read past the end.
    const auto number = [&](std::size_t column) { return columns.size() <= column ? -1 : JInteger::ParseInt(columns[column]); };
    const ScriptSpeaker speaker = {number(TYPE), number(SPEAKER)};
    // The book leaves the speaker open with the special kind and number 0. The caller's speaker
    // steps in only then, and only if its number is not -1; otherwise the entry's own speaker
    // stays.
    const bool isOpen = speaker.charaType == TALK_TYPE_SPCHARA && speaker.charaIndex == SOMEBODY;
    const Ref<TalkWindow> talk = MakeTalk(isOpen && somebody.charaIndex != -1 ? somebody : speaker);
    // Column 3 is skipped. An entry with four columns or fewer keeps its pages empty, and the
    // window closes at once.
    if (columns.size() > FIRST_PAGE) talk->pages = NextWording(msgId, {columns.begin() + FIRST_PAGE, columns.end()});
    return talk;
}

Ref<SubForm> SubForm::MakeTalkForm2(int change_charaIndex, std::string_view text, std::string_view arg) {
    // The text comes from the caller instead of the book, so there is one page and no choice of
    // wordings. The number is one of Speakers.
    const Ref<TalkWindow> talk = MakeTalk({TALK_TYPE_SPCHARA, change_charaIndex});
    talk->pages = {LT(text, arg)};
    return talk;
}

} // namespace lumistra
