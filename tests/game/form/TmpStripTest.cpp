#include "game/data/GuestData.h"
#include "game/main/AppData.h"
#include "game/sim/player/UserData.h"
#include "tests/game/form/WindowTest.h"
#include <cstdlib>
#include <sstream>
namespace lumistra::test {
class TmpStrip : public WindowTest {
protected:
    TmpStrip()
        : WindowTest({.width = 480, .height = 960, .language = std::getenv("STRIPLANG") ? std::getenv("STRIPLANG") : "ja-JP"}) {}
};
// STRIP="130 12 40 r r 90 r": a window, frames to wait and keys (r return, d down, l left, R right, u up); a picture after each
TEST_F(TmpStrip, Show) {
    std::istringstream all(std::getenv("STRIP"));
    std::string line;
    while (std::getline(all, line, ';')) {
        std::istringstream words(line);
        int type;
        words >> type;
        for (int i = 0; i < 100; ++i) host.AnswerText({});
        Open(type);
        int n = 0;
        for (std::string w; words >> w;) {
            if (w == "r")
                host.Press(keys::Return);
            else if (w == "d")
                host.Press(keys::Down);
            else if (w == "u")
                host.Press(keys::Up);
            else if (w == "l")
                host.Press(keys::Left);
            else if (w == "R")
                host.Press(keys::Right);
            else
                host.Frames(std::stoi(w));
            char name[64];
            std::snprintf(name, sizeof name, "s%03d-%02d", type, n++);
            ShowPicture(name);
        }
        CloseAll();
        std::printf("%d failures %d\n", type, host.TakeFailures());
    }
}
} // namespace lumistra::test
