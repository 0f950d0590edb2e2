/*
 * Shows a list of store ids with their state and lets the user flip them. Init reads the ids, Draw
 * lays out the rows with a touch area for each, and Update passes the row chosen by key to Select.
 * The rows share one numbering: trophies come first, then those of ExtraRows, so that with 10
 * trophies "All Unlock" is row 10 and "Thanks Reset" row 12. What Select does ends in Log, whose
 * line Draw shows for a while.
 */
#include "app/TrophyManagementForm.h"

#include "base/StringUtil.h"
#include "core/IntMath.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Canvas.h"
#include "input/keys/SteamInputManager.h"
#include "services/Preferences.h"
#include "services/Trophy.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr float MARK_X = 10, TEXT_X = 25;
enum ExtraRows { ALL_UNLOCK, ALL_RESET, THANKS_RESET }; // behind those of the trophies

} // namespace

bool TrophyManagementForm::Init() {
    constexpr int LIMIT = 100;
    LibraryFormBase::Init();
    SetSoftLabel("", "戻る");
    trophyList_.clear();
    // The first empty id ends the list, so a gap would hide the ids behind it. LIMIT bounds the
    // search at 100.
    for (int i = 0; i < LIMIT && !Trophy::GetAchievementId(i).empty(); ++i) trophyList_.push_back(Trophy::GetAchievementId(i));
    return true;
}

bool TrophyManagementForm::Update() {
    constexpr int LOG_UPDATES = 19;
    LibraryFormBase::Update();
    // With 10 trophies this is 12, so the keys have rows 0 to 11.
    const int keyRows = Count() + THANKS_RESET; // all but the last one, which answers to touches alone
    Step(select_, keyRows, Canvas::KEY_UP, Canvas::KEY_DOWN);
    if (GetCanvas().CheckKeyPulse(Canvas::KEY_SELECT))
        Select(select_);
    else if (IsPushSoftLabel("戻る", 0))
        return Pop();
    // Log sets the count back to 0, so each new line gets its full time; the count of 20 clears
    // it.
    if (++logTime_ > LOG_UPDATES) log_.clear();
    return true;
}

void TrophyManagementForm::Select(int row) {
    if (row < Count()) return Toggle(row);
    switch (row - Count()) {
    case ALL_UNLOCK:
        for (int i = 0; i < Count(); ++i) Trophy::Unlock(i, false);
        return Log("全ての実績をアンロックしました");
    case ALL_RESET: Trophy::Clear(); return Log("全ての実績をリセットしました");
    default:
        Preferences::DeleteKey(SteamInputManager::PREF_STEAM_REVIEW);
        Preferences::Save();
        SteamInputManager::steamThanksState_ = SteamInputManager::THANKS_UNREAD;
        return Log("フラグをリセットしました");
    }
}

void TrophyManagementForm::Toggle(int trophy) {
    const std::string& id = trophyList_[trophy];
    if (Trophy::IsUnlock(trophy)) {
        Trophy::Lock(trophy);
        Log(LT("[<0>] をリセットしました", id));
    } else {
        Trophy::Unlock(trophy, true);
        Log(LT("[<0>] をアンロックしました", id));
    }
}

void TrophyManagementForm::Log(std::string text) {
    log_ = std::move(text);
    logTime_ = 0;
}

void TrophyManagementForm::Draw(Graphics& g) {
    constexpr int SHADE = Graphics::BLACK & 0xc0ffffff;
    constexpr float ROW = 18, GAP = 5, NARROWEST = 80; // the gap is below a line
    constexpr float STATE_X = 65;                      // and the width of the ids, which stand behind "No.10 "
    const float width = GetScreenSize().Width, height = GetScreenSize().Height;
    LibraryFormBase::Draw(g);
    g.PushOrigin(0, 0);
    g.FillRect(0, 0, width, height, SHADE);
    // The widest id, but at least 80, sets one column for the states of all rows.
    float idWidth = NARROWEST;
    for (const std::string& id : trophyList_) idWidth = std::max(idWidth, g.StringWidthF(id));

    float y = 10;
    for (int i = 0; i < Count(); ++i, y += ROW) {
        const std::string number = util::StringUtil::Format(i, 2, U' ', true);
        DrawRow(g, i, "No." + number + " " + trophyList_[i], y);
        g.DrawString(Trophy::IsUnlock(i) ? "[UNLOCK]" : "[------]", STATE_X + idWidth, y);
    }
    const auto drawLine = [&](float top) { g.FillRect(MARK_X, top, width - 2 * MARK_X, 1, Graphics::WHITE); };
    // With 10 trophies, y is 190 here: the rows below stand at 195, 213 and 236, the second line
    // at 231.
    drawLine(y);
    DrawRow(g, Count() + ALL_UNLOCK, "All Unlock", y + GAP);
    DrawRow(g, Count() + ALL_RESET, "All Reset", y + GAP + ROW);
    drawLine(y + GAP + 2 * ROW);
    DrawRow(g, Count() + THANKS_RESET, "Thanks Reset", y + 2 * GAP + 2 * ROW);
    if (!log_.empty())
        g.DrawString(log_, width / 2, height - 10, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_BOTTOM, Graphics::YELLOW);
    g.PopOrigin();
}

void TrophyManagementForm::DrawRow(Graphics& g, int row, const std::string& text, float y) const {
    const bool isTrophy = row < Count();
    const int width = ToInt(GetScreenSize().Width);
    g.SetColor(Graphics::WHITE);
    if (row == select_) g.DrawString("○", MARK_X, y);
    g.DrawString(text, TEXT_X, y);
    // The row is packed into the value beside VALUE_SELECT, so it has to fit into bits which that
    // leaves free. Trophy areas are 16 high in rows of 18 and do not overlap: a y of 10 covers 8
    // to 24, and the next begins at 26.
    AddTouch(ID_DLGCMD, ToInt(TEXT_X), ToInt(y) - (isTrophy ? 2 : 1), width, isTrophy ? 16 : 14, VALUE_SELECT | row,
             TouchOption::Create(TouchOption::FLAG_MARKER));
}

} // namespace lumistra
