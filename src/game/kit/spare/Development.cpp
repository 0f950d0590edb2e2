/*
 * Changes three test values by key presses, prints them, and lists which rows of the shelf table
 * are locked behind a key. A row counts as such by its own flag or because a script of some event
 * unlocks it.
 */
#include "game/kit/spare/Development.h"

#include "graphics/screen/Canvas.h"
#include "services/Config.h"
#include "services/Log.h"
#include "world/AppData.h"
#include "world/tables/EventData.h"
#include "world/tables/ShelfData.h"

#include <algorithm>

namespace lumistra {

namespace {

void StepByKeys(int& value, int downKey, int upKey) {
    if (!Config::DEBUG_CMD) return;
    Canvas& canvas = Canvas::GetInstance();
    // Both keys at once cancel each other out.
    value += canvas.CheckKeyRepeat(upKey) - canvas.CheckKeyRepeat(downKey);
}

bool IsUnlockedByEvent(int shelf) {
    const auto unlocks = [shelf](const ScriptLine& step) {
        // The length is tested first, because a step may have no second number to compare with the
        // shelf.
        return step.Length() > 1 && step[0] == EventData::SCR_DISCOVER_SHELFKEY && step[1] == shelf;
    };
    return std::ranges::any_of(AppData::GetInstance().tables.eventData_, [&](const Ref<EventData>& event) {
        // The table may have empty places, which are passed over.
        return event && std::ranges::any_of(event->execsScript_, unlocks);
    });
}

} // namespace

void Development::Test_update_45v1() {
    StepByKeys(TEST_VALUE1, Canvas::KEY_4, Canvas::KEY_5);
}
void Development::Test_update_89v2() {
    StepByKeys(TEST_VALUE2, Canvas::KEY_8, Canvas::KEY_9);
}
void Development::Test_update_23v3() {
    StepByKeys(TEST_VALUE3, Canvas::KEY_2, Canvas::KEY_3);
}
void Development::Test_printOut() {
    if (Config::DEBUG_CMD)
        Log::Println("VALUE1=" + std::to_string(TEST_VALUE1) + ", VALUE2=" + std::to_string(TEST_VALUE2) +
                     ", VALUE3 = " + std::to_string(TEST_VALUE3));
}

// A line for each row of the objects' table, to be pasted beside it.
void Development::Proc_logOutKeyTenant() {
    Log::Println("■UserData.cs Proc_logOutKeyTenant() キー状態の施設をログアウトします ------");
    // Rows without a key print an empty line, which keeps the later marks beside their rows: if
    // only the third has one, two empty lines precede its mark.
    for (const ShelfData& shelf : AppData::GetInstance().tables.shelfData_)
        Log::Println(shelf.Check(ShelfData::FLAG_INIT_KEY) || IsUnlockedByEvent(shelf.id_) ? "○" : "");
}

} // namespace lumistra
