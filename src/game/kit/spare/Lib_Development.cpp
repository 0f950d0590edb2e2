/*
 * Measures memory and time between calls, shows plain messages and keeps a frame pace of its own.
 * The marks, the sections and the pace are single objects for the whole program, so two users of
 * the same one disturb each other. For times, StartCalTime opens a first section, CheckCalTime
 * closes it under a name and opens the next, and ShowCalTime closes the present one and draws the
 * list.
 */
#include "game/kit/spare/Lib_Development.h"

#include "app/Dialog.h"
#include "base/JRuntime.h"
#include "base/JSystem.h"
#include "base/JThread.h"
#include "base/StringUtil.h"
#include "core/Errors.h"
#include "game/draw/TextDrawing.h"
#include "game/frame/SubForm.h"
#include "graphics/context/Graphics.h"
#include "services/Config.h"
#include "services/Log.h"
#include "world/FramePace.h"

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace lumistra::Lib {

void Log(std::string_view str) {
    if (Config::DEBUG) lumistra::Log::DebugLog(str);
}
void Gc() {
    JSystem::Gc();
    JThread::Yield();
    try {
        JThread::Sleep(100);
    } catch (const InterruptedException&) {
        // the caller goes on at once
    }
}
void ShowDialog(std::string_view str) {
    ui::Dialog dialog(ui::Dialog::DIALOG_INFO, TextDrawing::LT("ｴﾗｰ"));
    dialog.SetText(str);
    dialog.Show();
}
Ref<SubForm> CreateTutorial(std::string_view text) {
    return SubForm::MakeDialog("※チュートリアル<br>" + std::string(text));
}

void MeasureMemory(int id, std::string_view log) {
    static std::array<std::int64_t, 10> marks{};
    std::int64_t& mark = marks.at(id);
    // Positive when free memory has shrunk since the mark: a fall of 1536 bytes prints as 1.50k,
    // as the remaining 512 bytes are 50 hundredths of 1024.
    const std::int64_t free = JRuntime::GetRuntime().FreeMemory(), used = mark - free;
    if (!log.empty())
        lumistra::Log::Info(std::string(log) + " : " + util::StringUtil::Format(used / 1024, 5) + "." +
                            util::StringUtil::Format(std::abs(used) % 1024 * 100 / 1024, 2, U'0') + "k");
    mark = free;
}

namespace {

struct Section {
    std::string tag;
    std::int64_t begin, time;
};
// The last entry is the open section, whose tag and time are still to come.
std::vector<Section> sections;

} // namespace

void StartCalTime() {
    sections = {{"", JSystem::CurrentTimeMillis(), 0}};
}
void CheckCalTime(std::string_view tag) {
    if (!Config::DEBUG) return;
    if (sections.empty()) StartCalTime();
    const std::int64_t now = JSystem::CurrentTimeMillis();
    sections.back().tag = tag;
    sections.back().time = now - sections.back().begin;
    sections.push_back({"", now, 0});
}
void ShowCalTime(Graphics& g, int x, int y) {
    if (!Config::DEBUG) return;
    constexpr int LINE = 12;
    CheckCalTime("");
    // CheckCalTime has just opened a section that has no time yet, so the last entry is left out.
    // The same call ensures that the list is not empty here.
    for (const Section& section : std::span(sections).first(sections.size() - 1)) {
        g.DrawString(section.tag + " " + std::to_string(section.time), x, y, Graphics::ANCHOR_LEFT_TOP, Graphics::RED);
        y += LINE;
    }
}

namespace {

FramePace pace;

} // namespace

void InitFpsBoost() {
    pace.InitFpsBoost();
}
bool CheckFpsBoost() {
    const bool isSlow = pace.CheckFpsBoost();
    // Very slow machines get a fixed skip: 4 at an average of 5 or less, 3 above that up to 8.
    if (isSlow && pace.aveFps_ <= 8) pace.frameSkipList_ = {pace.aveFps_ <= 5 ? 4 : 3};
    return isSlow;
}
int GetFpsSkipNum() {
    return pace.GetFpsSkipNum();
}

} // namespace lumistra::Lib
