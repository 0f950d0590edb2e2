// How the program gets its window, its fonts and the player's data, and what the player is told when one is not to be had.

#include "core/Lasting.h"
#include "engine/Audio.h"
#include "engine/DebugLog.h"
#include "engine/Device.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/FontFace.h"
#include "engine/Input.h"
#include "engine/KeyValueStore.h"
#include "engine/Overlay.h"
#include "engine/ProcessorFaults.h"
#include "engine/Resources.h"
#include "engine/Window.h"
#include "engine/WindowEvents.h"

#include <cstdio>
#include <cstdlib>
#include <future>

namespace lumistra::engine {

namespace {

struct Sentence {
    const char *japanese, *english;

    std::string Text() const { return Device::Language().starts_with("ja") ? japanese : english; }
};

constexpr Sentence NO_FONT = {"文字を表示するためのフォント（VL Gothic）が見つかりません。",
                              "The font that shows all texts (VL Gothic) is missing."};
constexpr Sentence IS_RUNNING = {"Lumistra はすでに起動しています。", "Lumistra is already running."};
constexpr Sentence NO_DATA = {"データを保存できません。ディスクの空き容量とフォルダの権限を確認してください。",
                              "Nothing can be saved. Please see whether the disk is full and the folder may be written."};

Settings& TheSettings() {
    static Settings& settings = Lasting(new Settings);
    return settings;
}

[[noreturn]] void Refuse(const std::string& text) {
    DebugLog::Write(text);
    if (TheSettings().frames == 0) Overlay::ShowDialog({static_cast<int>(DialogType::Info), TheSettings().title, text, {}});
    throw StartException(text);
}

void OpenWindow(const Settings& settings) {
    try {
        WindowEvents::Start();
        Window::Open(settings.title, settings.width, settings.height);
        Input::StopText(); // keys play until a text entry asks for letters
    } catch (const NoGpuException& e) {
        Refuse(e.PlayerText(Device::Language()));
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
        Refuse(NO_FONT.Text() + "\n\n" + e.Message());
    }
}

// A full disk is better found now than by the first save.
void TryToWrite() {
    constexpr int ENOUGH_FOR_A_SAVE = 1 << 20;
    const std::string trial = Files::DataFolder() + "/trial";
    Files::Write(trial, Bytes(ENOUGH_FOR_A_SAVE));
    Files::Delete(trial);
}

void OpenDataFolder() {
    bool isOurs = false;
    try {
        isOurs = Files::LockDataFolder();
        if (isOurs) TryToWrite();
    } catch (const IOException& e) {
        Refuse(NO_DATA.Text() + "\n\n" + e.Message());
    }
    if (!isOurs) Refuse(IS_RUNNING.Text());
}

} // namespace

void Engine::Open(const Settings& settings) {
    TheSettings() = settings;
    ProcessorFaults::BecomeExceptions();
    if (!settings.language.empty()) Device::SetLanguage(settings.language);
    if (!settings.dataFolder.empty()) Files::SetDataFolder(settings.dataFolder);
    if (!settings.resourceFolder.empty()) Resources::SetFolder(settings.resourceFolder);
    const std::future<void> meanwhile = std::async(std::launch::async, OpenSoundAndFonts);
    OpenWindow(settings);
    FindFont();
    OpenDataFolder();
}

const Settings& Engine::GetSettings() {
    return TheSettings();
}

void Engine::Leave(int exitCode) {
    try {
        KeyValueStore::Save();
    } catch (const IOException&) {
        Failures::Report("settings");
        exitCode = 1;
    }
    Window::Close();
    std::fflush(nullptr);
    std::_Exit(exitCode);
}

} // namespace lumistra::engine
