// The seven settings. Each change counts at once; leaving stores them.

#include "app/IApplication.h"
#include "core/Rgb.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/FormManager.h"
#include "game/frame/SubForm.h"
#include "game/map/GameView.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/TouchOption.h"
#include "services/Log.h"
#include "world/AppData.h"

#include <algorithm>
#include <array>

namespace lumistra {

namespace {

constexpr int AUTOMATIC = -1; // orientation
// MARK is the one colour for both the selected label and the chosen value, and ROW_HEIGHT is also
// the height of each touch area, so neighbouring rows neither overlap nor leave a gap.
constexpr int TEXT = Rgb(0x1E1E1E), MARK = Rgb(0x9FBDFF), ROW_HEIGHT = 24;

// Volumes are stored as they are, switches as 1 for the first choice and 0 for the second one. The orientation is AUTOMATIC or
// the present one.
struct Row {
    const char* label;
    // An empty first choice is what makes a row a volume, so a row with choices must have the
    // first one filled.
    std::array<const char*, 2> choices; // none: a volume
    int setting;                        // kind of a touch value
    // Two lines; the second may be null, as in the row for the speed.
    std::array<const char*, 2> explanation;

    bool IsVolume() const { return !choices[0]; }
    bool IsOrientation() const { return setting == GameView::VALUE_ORIENTATION; }
    int Count() const { // 0 to 5, or two choices
        return IsVolume() ? 6 : 2;
    }
    // The column that shows a stored value. For a switch (1 + 1) % 2 is 0, the first choice, and
    // (0 + 1) % 2 is 1, the second. An orientation other than AUTOMATIC counts as the second
    // choice, whichever way it is.
    int ChoiceOf(int value) const {
        if (IsVolume()) return value;
        if (IsOrientation()) return value == AUTOMATIC ? 0 : 1;
        return (value + 1) % 2;
    }
    // Reverses ChoiceOf. For the second choice of the orientation the value is not fixed: it is
    // the orientation the application has at the moment of the call.
    int ValueOf(int choice) const {
        if (IsVolume()) return choice;
        if (IsOrientation()) return choice == 0 ? AUTOMATIC : IApplication::GetCurrentApp()->GetOrientation();
        return (choice + 1) % 2;
    }
};
// The index in this table is also select_ and the number in the touch values. PaintRow gives index
// 0 a longer mark, so another first row would inherit that width.
constexpr Row ROWS[] = {
    {"収支報告", {"ON", "OFF"}, GameView::VALUE_REPORT, {"ONにすると1日の収支報告を", "確認します"}},
    {"画面", {"描画優先", "速度優先"}, GameView::VALUE_QUALITY, {"速度優先にすると一部の演出や", "表示が削除されます"}},
    {"壁表示", {"ON", "OFF"}, GameView::VALUE_WALL, {"ONにするとお店の壁と屋根を", "表示します"}},
    {"ｽﾋﾟｰﾄﾞ", {"高速", "普通"}, GameView::VALUE_GAMESPEED, {"ゲームの動作速度を変更します", nullptr}},
    {"BGM", {}, GameView::VALUE_BGM_VOLUME, {"ゲーム中のボリュームを", "設定します"}},
    {"効果音", {}, GameView::VALUE_SE_VOLUME, {"ゲーム中のボリュームを", "設定します"}},
    {"画面回転", {"自動", "固定"}, GameView::VALUE_ORIENTATION, {"本体の向きに合わせて", "画面を回転するか設定します"}},
};
constexpr int ROW_COUNT = static_cast<int>(std::size(ROWS));

struct Frame {
    int left, top, right, bottom;
};

// Keeps no copy of the settings: Step and both painters read them from GameView each time, so a
// value changed by a touch shows without further work.
class Settings : public SubForm {
    // The window lies higher than others, whatever its opener says, and fits into a low view.
    CameraPoint Origin(int viewWidth, int viewHeight) const override {
        constexpr int TOP = 6;
        // The smaller one wins. A view 320 high gives 37 and 73, so the window is centred at 37;
        // one 240 high gives -3 and -6, so it moves up to -6.
        return {(viewWidth - 240) / 2, std::min((viewHeight - 240) / 2 - 3, viewHeight - TOP - HeightIn(viewHeight))};
    }
    // Origin and Paint both take the height from here; if they differed, the window would no
    // longer fit where it is placed.
    static int HeightIn(int viewHeight) { return std::min(241, viewHeight); }

    void Step() override {
        // The cursor moves first, so that left and right act on the row that is selected now.
        MoveCursor(select_, ROW_COUNT, Canvas::KEY_UP, Canvas::KEY_DOWN);
        const Row& row = ROWS[select_];
        const int choice = row.ChoiceOf(GameView::Get(row.setting)), count = row.Count();
        const int step = Pressed(Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        // Adding count keeps the sum from going below zero, and the remainder wraps it round: a
        // volume of 0 with a step of -1 gives (0 - 1 + 6) % 6 = 5. With two choices either key
        // flips the switch.
        if (step != 0) GameView::Set(row.setting, row.ValueOf((choice + step + count) % count), nullptr);
        if (!IsBack()) return;
        Log::InfoOnFailure("Settings", [] { AppData::GetInstance().SaveSystem(); });
        FormManager::GetInstance()->DrawAllForms();
        Close();
    }

    void Paint(Graphics& g) override {
        const auto window = DrawWindow_notBtmBar(g, 226, HeightIn(view_->GetGameHeight()), "設定", {8, 28, 45}, WNDFLAG_BOX);
        const Frame box = {window[WNDRET_BOX_LEFT], window[WNDRET_BOX_TOP], window[WNDRET_BOX_RIGHT], window[WNDRET_BOX_BOTTOM]};
        for (int i = 0; i < ROW_COUNT; ++i) PaintRow(g, i, box, box.top + 10 + ROW_HEIGHT * i);
        int y = GetBoxFooterY(box.bottom);
        for (const char* line : ROWS[select_].explanation) {
            // A missing line draws nothing, but y still moves on.
            if (line) DrawLabel(g, line, box.left + 15, y, TEXT, LEFT, 190);
            y += 18;
        }
    }

    void PaintRow(Graphics& g, int i, const Frame& box, int y) const {
        const Row& row = ROWS[i];
        constexpr int WIDE = 56, LONG = 50, SHORT = 38; // marks behind the labels
        // Outside Japanese each label gets the wide mark, as do the volumes. Only Japanese
        // switches distinguish LONG and SHORT.
        const bool isWide = !Jp() || row.IsVolume(), isLong = i == 0 || row.IsOrientation();
        if (i == select_) Mark(g, box.left + 9, y - 1, isWide ? WIDE : isLong ? LONG : SHORT);
        // Starts left of the window and ends at box.left + 40, exactly where the touch areas of
        // the values begin, so a touch on the label cannot change a value.
        GameView::AddTouch(g, GameView::ID_KEYDOWN, -120, y - 6, box.left + 160, ROW_HEIGHT, GameView::VALUE_SELECT | i);
        DrawLabel(g, row.label, box.left + 10, y, TEXT, LEFT, Jp() ? 0 : 55);
        if (row.IsVolume())
            PaintVolume(g, i, box, y);
        else
            PaintChoices(g, i, box, y);
    }
    static void Mark(Graphics& g, int x, int y, int width) { g.FillRect(x, y, width, 14, MARK); }

    // What can be touched reaches to the edges of the view.
    static void PaintVolume(Graphics& g, int i, const Frame& box, int y) {
        const Row& row = ROWS[i];
        // The track runs from box.left + 100 to box.right - 40, which leaves 5 between it and the
        // areas for minus and plus.
        const int value = GameView::Get(row.setting), track = box.right - box.left - 140;
        // Minus and plus carry a key beside the row number, because Step changes nothing but the
        // selected row.
        const auto key = [](int keyId) { return TouchOption::Create()->ExtendValues(GameView::VALUE_KEY | keyId); };
        DrawLabel(g, std::to_string(value), box.left + 63, y, TEXT, RIGHT);
        GameView::AddTouch(g, GameView::ID_MINUS, box.left + 40, y - 6, 55, ROW_HEIGHT, GameView::VALUE_SELECT | i,
                           key(Canvas::KEYID_LEFT));
        GameView::AddTouch(g, GameView::ID_PLUS, box.right - 35, y - 6, 240, ROW_HEIGHT, GameView::VALUE_SELECT | i,
                           key(Canvas::KEYID_RIGHT));
        const int x = box.left + 100;
        // The bar's touch has the setting itself as its value. Drag gets x with the origin of the
        // graphics added, unlike AddTouch, and divides the track by the row's six values.
        GameView::AddTouch(g, GameView::ID_TRACKBAR, x, y - 6, track, ROW_HEIGHT, row.setting,
                           TouchOption::Drag(x + g.GetOriginX(), 0, track, 0, row.Count(), 0, TouchOption::FLAG_MAX_PRIORITY)
                               ->ExtendValues(GameView::VALUE_SELECT | i));
    }

    static void PaintChoices(Graphics& g, int i, const Frame& box, int y) {
        constexpr int MARK_WIDTH = 54;
        const Row& row = ROWS[i];
        const int chosen = row.ChoiceOf(GameView::Get(row.setting));
        for (int choice = 0; choice < 2; ++choice) {
            const auto half = WindowDrawing::GetEvenlyDivisionArea(box.left + 75, box.right - 15, 2, choice, 2);
            const int middle = (half.left + half.right) / 2;
            if (choice == chosen) Mark(g, middle - MARK_WIDTH / 2, y - 1, MARK_WIDTH);
            DrawLabel(g, row.choices[choice], middle, y, TEXT, CENTERED, MARK_WIDTH - 2);
            // The first area ends 2 beyond its half and the second begins 2 before its own;
            // outwards they extend to the label's area and past the window.
            const int x = choice == 0 ? box.left + 40 : half.left - 2, width = choice == 0 ? half.right - box.left - 38 : 240;
            // Carries the finished value, not a key. For a fixed orientation that is the one in
            // force at this painting.
            GameView::AddTouch(g, GameView::ID_KEYDOWN, x, y - 6, width, ROW_HEIGHT, Tv(row.setting, row.ValueOf(choice)),
                               TouchOption::Create()->ExtendValues(GameView::VALUE_SELECT | i));
        }
    }
};

} // namespace

MAKE_SCREEN(Settings)

} // namespace lumistra
