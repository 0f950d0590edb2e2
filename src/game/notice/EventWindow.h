#pragma once
// An event as a little play: a title, a stage on which people act, and a text that unrolls below it. A scene writes its play in
// SetUp and what follows from it in End:
//
//     void SetUp() override {
//         play_ = {.title = "お知らせ",
//                  .lines = {"新しい広場が", "できました"},
//                  .places = {89, 66},
//                  .cues = {{PRESIDENT, CHEER, 10, 40}, {SECRETARY, CHEER, 10, 40, STAY, "やった!"}},
//                  .marks = {40}};
//     }

#include "ContentIds.h"
#include "core/Ref.h"
#include "game/frame/SubForm.h"

#include <concepts>
#include <cstdint>
#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace lumistra {

class EventWindow : public SubForm {
public:
    // The parts of the picture, for windows that put them together in their own way.
    static constexpr int FEET = 152, UNROLLED = 40;
    struct Line { // words, and maybe a picture in front of them. The words may have colours
        using Picture = std::function<void(Graphics&, int x, int y)>;
        Line(std::convertible_to<std::string> auto&& text) : words(std::forward<decltype(text)>(text)) {}
        Line(int space, Picture what, std::string text = {}) : words(std::move(text)), width(space), picture(std::move(what)) {}
        // Draws an icon and a number, as NumberDrawing::Draw_coinNum does.
        using Amounts = void(Graphics&, int digits, int x, int y, std::int64_t value, int gap, int anchor);
        Line(Amounts* draw, std::int64_t value, std::string text = {});

        std::string words;
        int width = 0; // of the picture
        Picture picture;
    };
    static void PaintTitle(Graphics& g, std::string_view title, int width = 0);     // 0: as wide as it is
    static void PaintGround(Graphics& g, int picture, bool isWide = false);         // from edge to edge of the view
    static void PaintLines(Graphics& g, const std::vector<Line>& lines, int frame); // frame: since they began to unroll
    static void PaintWords(Graphics& g, std::string_view words, int y);             // a line of them, some in a colour
    static void PaintShopNumber(Graphics& g, int x, int y, int number);

protected:
    static constexpr int PRESIDENT = 0, SECRETARY = 1, VISITOR = 2; // from 2 on cast_[0], cast_[1], ...
    static constexpr int STAY = -1000, FOR_GOOD = 1 << 30;
    static constexpr int AT_ONCE = -UNROLLED;                           // linesFrom of lines that do not unroll
    enum Motion { STAND, WALK, APPLAUD, CHEER, WEEP, GIVE, HAIL, HOP }; // from GIVE on the arms stay up
    struct Cue { // what someone does for a while; between the cues everyone stands still
        int who;
        Motion motion;
        int from, until, to = STAY; // frames, and where a walk ends
        const char* says = nullptr;
    };
    struct Play {
        const char* title = "";
        std::vector<Line> lines = {};
        std::vector<int> places = {}; // where everyone stands at first
        int feet = FEET;              // and how low
        std::vector<Cue> cues = {};
        std::vector<int> marks = {};                        // a press jumps to the next one; after the last it calls End
        bool canHurry = false;                              // holding decide makes time run faster instead
        int linesFrom = 0;                                  // when the lines unroll
        int ground = content::RESCOMSP_IMG_WIN_EVENTBACK04; // picture behind the stage
        bool isWide = false;                                // the stage reaches from edge to edge of the view
        bool hidesView = false;                             // and nothing else of the shop or the town
    };
    Play play_;
    std::vector<Ref<GuestData>> cast_;

    virtual void End() = 0;                     // what the last press changes and opens; then Close
    virtual void PaintStage(Graphics&) const {} // behind the people
    virtual void PaintFront(Graphics&) const {} // over all

    void Step() override;
    void Paint(Graphics& g) override;
    // Shows the sign to go on. What a press does is left to the marks.
    virtual bool IsOver() const { return play_.marks.empty() || frame_ >= play_.marks.back(); }
    virtual bool HasChoice() const { return false; } // on the page; then only its buttons hear touches
    void TakeTouches(Graphics& g) const;             // with the sign to go on; at the end of what is painted
    int PlaceOf(int who) const { return PoseOf(who).x; }

private:
    struct Pose {
        int x, facing;
        const Cue* cue;
    };
    static int Beside(bool isWide); // so far the picture goes on to the left and right of the window
    Pose PoseOf(int who) const;
    void PaintPerson(Graphics& g, int who) const;
};

} // namespace lumistra
