// Kinds of guests that come for the first time walk in and are welcomed.

#include "game/guests/GuestWindows.h"
#include "game/notice/EventWindow.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/tables/GuestData.h"

namespace lumistra {

namespace {

class NewGuestsScene : public EventWindow {
    static constexpr int JOY_FROM = 135, READ = 175;

    void SetUp() override {
        constexpr int FIRST = 137, STEP = 18, AWAY = 109, WALKS = 5, ARRIVES = 45;
        cast_ = Arrivals::FirstVisitors();
        if (cast_.empty()) return Close();
        play_ = {.title = "新しいお客さん",
                 .lines = {"街の発展により", "新しいお客さんが", "来店するようになりました!!"},
                 .places = {89, 66},
                 .cues = {{PRESIDENT, CHEER, 95, 125}, {SECRETARY, CHEER, 95, 125, STAY, "ようこそ!"}},
                 .marks = {READ},
                 .canHurry = true,
                 .linesFrom = JOY_FROM,
                 .isWide = true};
        for (int i = 0; i < static_cast<int>(cast_.size()); ++i) {
            // The place is where a visitor stops; it starts 109 pixels further right. Visitor 0
            // walks from 246 to 137, visitor 1 from 264 to 155, so they keep their distance.
            // Places are pushed in the order of the cast, as the numbers of the actors index them.
            const int who = VISITOR + i, place = FIRST + STEP * i;
            play_.places.push_back(place + AWAY);
            play_.cues.push_back({who, WALK, WALKS, ARRIVES, place});
            play_.cues.push_back({who, CHEER, 55, 85, STAY, i == 0 ? "こんにちは!" : nullptr});
        }
        // Runs last, when places holds hosts and visitors alike, so that everyone joins in the
        // final cheer.
        for (int who = 0; who < static_cast<int>(play_.places.size()); ++who)
            play_.cues.push_back({who, CHEER, JOY_FROM, FOR_GOOD});
    }
    void Step() override {
        const int before = frame_ - 1;
        EventWindow::Step(); // which may hurry
        // Asks whether JOY_FROM was crossed, not met, since a hurried step can jump past it; the
        // jingle still sounds once.
        if (before < JOY_FROM && frame_ >= JOY_FROM) apdat_->sound.PlayJingle(GameConstants::RESSOUND_SND_SE_YOROKOBI);
    }
    void End() override {
        for (const Ref<GuestData>& guest : cast_) guest->comeEventState_ = GuestData::COMEEVENT_STATE_COME;
        // The list copies cast_, so it doesn't depend on this scene staying open.
        Push(MakeNewGuestList(cast_));
        Close();
    }
};

} // namespace

MAKE_SCREEN(NewGuestsScene)

} // namespace lumistra
