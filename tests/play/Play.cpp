// Plays the game by commands and takes pictures of it, without a screen and as fast as it goes:
//
//     build/check/tests/play size 480x960 until TitleForm tap 130 720 frames 10 save title.png forms
//
//     size WxH        of the window, and
//     language CODE, and
//     data FOLDER     with saved games; all before anything else
//     frames N        pass
//     until NAME      frames until that form is on top, like TitleForm or SubForm:155
//     tap X Y         in pixels
//     drag X Y X Y
//     key NAME        return, escape, up, down, left, right, lshift and rshift for the soft keys, or a letter,
//                     once or as often as "key return*5" says
//     answer N        to the next dialog
//     text WORD       to the next text entry
//     window NUMBER   opens it over the shop floor, alone, with whatever it may ask for taken from the game
//     save FILE       the picture, as PNG
//     forms           prints the stack
//     -               goes on with the lines of the standard input
//
// A new game up to its first shop:
//
//     until TitleForm frames 80 key return key return until SubForm:155 frames 2 key up key return until SubForm:157 frames 2
//     key return until SubForm:0 frames 2 key return*8 frames 25 key return frames 60 key return
//
// From there rshift opens the menu, up and down choose a group, and return goes into it. To the list of goods:
//
//     frames 30 key rshift frames 30 key down*4 frames 5 key return frames 10 key down frames 3 key return frames 30 key return
//
// Windows of a saved game, by their numbers in game/frame/Screens.def:
//
//     data FOLDER until TitleForm frames 80 key return*2 frames 60 window 14 save build.png window 25 save staff.png

#include "app/FormBase.h"
#include "engine/Keys.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/start/Main.h"
#include "native/desktop/DesktopPlugin.h"
#include "tests/game/AnyWindow.h"
#include "tests/support/ApplicationRun.h"
#include "tests/support/TestHost.h"

#include <cstdio>
#include <cstdlib>
#include <deque>
#include <iostream>
#include <iterator>
#include <map>
#include <sstream>

namespace {

using namespace lumistra;
namespace keys = engine::keys;

class Player {
public:
    explicit Player(std::deque<std::string> words) : words_(std::move(words)) {}

    int Play() {
        test::TestHost::Options options;
        while (!words_.empty() && (words_.front() == "size" || words_.front() == "language" || words_.front() == "data")) {
            const std::string option = Word(), value = Word();
            if (option == "size")
                options.width = std::atoi(value.c_str()), options.height = std::atoi(value.c_str() + value.find('x') + 1);
            else
                (option == "language" ? options.language : options.player) = value;
        }
        test::TestHost host(options);
        native::DesktopPlugin::Install({"lumistra"});
        host.folder.UsePackedContent();
        Main game;
        host.Start<test::ApplicationRun>(game);
        while (HasMore() && Obey(host, Word())) {
        }
        host.End();
        return words_.empty() ? 0 : 1;
    }

private:
    std::string Word() {
        if (words_.empty()) return {};
        std::string word = std::move(words_.front());
        words_.pop_front();
        return word;
    }
    bool HasMore() {
        while (words_.size() == 1 && words_.front() == "-") {
            std::fflush(stdout);
            std::string line;
            if (!std::getline(std::cin, line)) return words_.clear(), false;
            std::istringstream in(line);
            words_.assign(std::istream_iterator<std::string>(in), {});
            words_.push_back("-");
        }
        return !words_.empty();
    }
    int Number() { return std::atoi(Word().c_str()); }

    static FormManager& Forms() { return *FormManager::GetInstance(); }

    bool Obey(test::TestHost& host, const std::string& command) {
        if (command == "frames") return host.Frames(Number());
        if (command == "until") {
            const std::string name = Word();
            const bool came = host.Until([&] { return Forms().GetFormsNum() > 0 && IsNamed(*Forms().GetTopForm(), name); }, 5000);
            if (!came) std::printf("%s did not come\n", name.c_str()), PrintForms();
            return came;
        }
        if (command == "tap" || command == "drag") {
            const auto x = static_cast<float>(Number()), y = static_cast<float>(Number());
            if (command == "tap") return host.Tap(x, y), true;
            const auto toX = static_cast<float>(Number()), toY = static_cast<float>(Number());
            return host.Drag(x, y, toX, toY), true;
        }
        if (command == "key") return Press(host, Word());
        if (command == "answer") return host.Answer(Number()), true;
        if (command == "text") return host.AnswerText(Word()), true;
        if (command == "window") return Open(Number(), host);
        if (command == "save") return host.Save(Word()), true;
        if (command == "forms") return PrintForms(), true;
        std::printf("what is \"%s\"?\n", command.c_str());
        return false;
    }

    static bool IsNamed(const FormBase& form, const std::string& name) {
        return form.ClassName() == name || (form.ToString() + ",").starts_with(name + ",");
    }

    static bool Press(test::TestHost& host, std::string name) {
        static const std::map<std::string, int> NAMES = {
            {"return", keys::Return},    {"escape", keys::Escape},    {"up", keys::Up},
            {"down", keys::Down},        {"left", keys::Left},        {"right", keys::Right},
            {"lshift", keys::LeftShift}, {"rshift", keys::RightShift}};
        int times = 1;
        if (const std::size_t star = name.find('*'); star != std::string::npos) {
            times = std::atoi(name.c_str() + star + 1);
            name.resize(star);
        }
        const auto found = NAMES.find(name);
        for (int i = 0; i < times; ++i) host.Press(found == NAMES.end() ? name.front() : found->second);
        return true;
    }

    static bool Open(int window, test::TestHost& host) {
        constexpr int UNTIL_IT_SHOWS = 8;
        test::GoToShopFloor();
        host.Frames(UNTIL_IT_SHOWS);
        try {
            Screens::Push(test::MakeAnyWindow(window));
        } catch (const std::exception& failure) { // this game has nothing that it could show
            std::printf("window %d does not open: %s\n", window, failure.what());
        }
        return host.Frames(UNTIL_IT_SHOWS);
    }

    static void PrintForms() {
        for (int i = 0; i < Forms().GetFormsNum(); ++i) std::printf("%s ", Forms().GetForm(i)->ToString().c_str());
        std::puts("");
    }

    std::deque<std::string> words_;
};

} // namespace

int main(int count, char** arguments) {
    ::setenv("SDL_VIDEODRIVER", "offscreen", 0);
    ::setenv("ALSOFT_DRIVERS", "null", 0);
    return Player({arguments + 1, arguments + count}).Play();
}
