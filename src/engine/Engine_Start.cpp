// How the program gets its window, its fonts, its content and the player's data, and what the player is told when one is not to
// be had, or when the data cannot be written at the end.

#include "core/CheckValue.h"
#include "core/Lasting.h"
#include "engine/Audio.h"
#include "engine/ByteStore.h"
#include "engine/DebugLog.h"
#include "engine/Device.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/FontFace.h"
#include "engine/Input.h"
#include "engine/KeyValueStore.h"
#include "engine/Overlay.h"
#include "engine/OverlayStyle.h"
#include "engine/ProcessorFaults.h"
#include "engine/Resources.h"
#include "engine/Window.h"
#include "engine/WindowEvents.h"

#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <future>
#include <optional>
#include <sstream>
#include <utility>

namespace lumistra::engine {

namespace {

struct Sentence {
    const char *japanese, *english;

    std::string Text() const { return overlay::Word(japanese, english); }
    std::string With(const std::string& details) const { return details.empty() ? Text() : Text() + "\n\n" + details; }
};

constexpr Sentence NO_DISPLAY = {"画面に接続できません。デスクトップから起動してください。",
                                 "No display answers. Please start Lumistra on a desktop."};
constexpr Sentence NO_GPU = {"画面を描画できません。OpenGL ES 3.0 に対応したグラフィックドライバーが必要です。",
                             "Nothing can be drawn on this machine. A graphics driver with OpenGL ES 3.0 is needed."};
constexpr Sentence NO_FONT = {"文字を表示するためのフォント（VL Gothic）が見つかりません。",
                              "The font that shows all texts (VL Gothic) is missing."};
constexpr Sentence NO_CONTENT = {"ゲームのファイルがないか、壊れています。ゲームをもう一度インストールしてください。",
                                 "A file of the game is missing or damaged. Please install the game again."};
constexpr Sentence IS_RUNNING = {"Lumistra はすでに起動しています。", "Lumistra is already running."};
constexpr Sentence NO_DATA = {"データを保存できません。ディスクの空き容量とフォルダの権限を確認してください。",
                              "Nothing can be saved. Please see whether the disk is full and the folder may be written."};
constexpr Sentence TRY_AGAIN = {"もう一度試す", "Try again"}, QUIT = {"保存せずに終了", "Quit without saving"};

bool hasData = false; // the player's data folder is open, and what belongs there is written at the end

std::function<void()>& TheLastWork() {
    static std::function<void()>& work = Lasting(new std::function<void()>([] {}));
    return work;
}

constexpr auto& TheSettings = Only<Settings>;

[[noreturn]] void Refuse(const std::string& text) {
    DebugLog::Write(text);
    if (TheSettings().frames == 0) Overlay::ShowDialog({static_cast<int>(DialogType::Info), TheSettings().title, text, {}});
    throw StartException(text);
}

// The variables that name the display, one a line: the player may have to set them.
std::string Displays() {
    const auto line = [](const std::string& variable) {
        const char* display = std::getenv(variable.c_str());
        return variable + "=" + (display ? display : "");
    };
    return line("DISPLAY") + "\n" + line("WAYLAND_DISPLAY");
}

void OpenWindow(const Settings& settings) {
    try {
        WindowEvents::Start();
        Window::Open(settings.title, settings.width, settings.height);
        WindowEvents::WatchDisplay();
        Input::StopText();                // keys play until a text entry asks for letters
    } catch (const NoDisplayException&) { // nor would a dialog be seen
        const std::string text = NO_DISPLAY.With(Displays());
        DebugLog::Write(text);
        throw StartException(text);
    } catch (const NoGpuException& e) {
        Refuse(NO_GPU.With(e.Message()));
    }
}

// Sound and fonts need no window. Who asks for them later waits for what is still on its way, or finds what is missing.
void OpenSoundAndFonts() {
    Audio::Open();
    for (const char* font : {"Fonts/default", "Fonts/default-ja", "Fonts/default-en"}) FontFace::Find(font);
}

void FindFont() {
    try {
        FontFace::Find("Fonts/default");
    } catch (const IOException& e) {
        Refuse(NO_FONT.With(e.Message()));
    }
}

// The build lists the packed files: how many they are, then one a line, its check value and its name. Answers the first that is
// missing or damaged.
std::optional<std::string> FindDamagedContent() {
    constexpr const char* LIST = "Data/files.txt";
    const OptBytes lines = Resources::Read(LIST);
    if (!lines) return LIST;
    std::istringstream files{std::string(AsText(*lines))};
    int count = 0;
    if (!(files >> count)) return LIST;
    while (count-- > 0) {
        std::uint64_t check = 0;
        std::string name;
        if (!(files >> check >> name)) return LIST;
        const OptBytes file = Resources::Read(name);
        if (!file || CheckValue(AsText(*file)) != check) return name;
    }
    return std::nullopt;
}

// A full disk is better found now than by the first save.
void TryToWrite() {
    constexpr int ENOUGH_FOR_A_SAVE = 1 << 20;
    const std::string trial = Files::DataFolder() + "/store/trial";
    Files::Write(trial, Bytes(ENOUGH_FOR_A_SAVE));
    Files::Delete(trial);
}

void OpenDataFolder() {
    bool isOurs = false;
    try {
        isOurs = Files::LockDataFolder();
        if (isOurs) TryToWrite();
    } catch (const IOException& e) {
        Refuse(NO_DATA.With(e.Message()));
    }
    if (!isOurs) Refuse(IS_RUNNING.Text());
    hasData = true;
}

void SaveAll() {
    ByteStore::Main().Finish();
    KeyValueStore::Save();
}

bool WriteData() {
    try {
        SaveAll();
        return true;
    } catch (const IOException& e) {
        Failures::Report("saving at the end");
        if (TheSettings().frames > 0) return false;
        const int answer = Overlay::ShowDialog({static_cast<int>(DialogType::YesNo),
                                                TheSettings().title,
                                                NO_DATA.With(e.Message()),
                                                {TRY_AGAIN.Text(), QUIT.Text()}});
        return answer == DialogResult::YES && WriteData();
    }
}

} // namespace

void Engine::Open(const Settings& settings) {
    TheSettings() = settings;
    ProcessorFaults::BecomeExceptions();
    if (!settings.language.empty()) Device::SetLanguage(settings.language);
    if (!settings.dataFolder.empty()) Files::SetDataFolder(settings.dataFolder);
    if (!settings.resourceFolder.empty()) Resources::SetFolder(settings.resourceFolder);
    const auto meanwhile = std::async(std::launch::async, OpenSoundAndFonts); // its end waits; FindFont tells of failures
    std::future<std::optional<std::string>> damaged = std::async(std::launch::async, FindDamagedContent);
    OpenWindow(settings);
    FindFont();
    if (const std::optional<std::string> file = damaged.get()) Refuse(NO_CONTENT.With(Resources::Folder() + "/" + *file));
    OpenDataFolder();
}

const Settings& Engine::GetSettings() {
    return TheSettings();
}

void Engine::Leave(int exitCode) {
    if (hasData && !WriteData()) exitCode = 1;
    Window::Close();
    std::fflush(nullptr);
    std::_Exit(exitCode);
}

void Engine::SetLastWork(std::function<void()> work) {
    TheLastWork() = std::move(work);
}

void Engine::LeaveWithoutDisplay() {
    DebugLog::Write("The display has gone");
    Failures::Contain("the last work", TheLastWork());
    if (hasData) Failures::Contain("saving at the end", SaveAll);
    std::_Exit(1);
}

} // namespace lumistra::engine
