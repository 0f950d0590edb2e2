/*
 * Stores the mouse of each frame as a record during one run and feeds such records back frame by
 * frame in a later one. Create reads the choice, Init puts a replay's saves in place and queues
 * its records, and Start sets the mode once the boot screen is gone; they need this order, since
 * each relies on what the one before left in the shared state. Push appends to the records, while
 * Pop takes from the front of the replay. Finish writes records and saves into one file, and
 * Restore brings the developer's own saves back.
 */
#include "app/ActionReplay.h"

#include "app/Dialog.h"
#include "app/FormBase.h"
#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "core/Lasting.h"
#include "engine/Files.h"
#include "engine/Input.h"
#include "engine/KeyValueStore.h"
#include "engine/UrlOpener.h"
#include "services/Config.h"
#include "services/Storage.h"
#include "services/StreamUtil.h"

#include <deque>
#include <filesystem>
#include <utility>
#include <vector>

namespace lumistra {

using engine::Files;

namespace {

using Record = ActionReplay::Record;
using Modes = ActionReplay::Modes;

// The first number of a file tells its layout: up to 10 it is a version, from 11 on a number of
// records. VERSION therefore has to stay below FIRST_OLD_COUNT, or new files would be taken for
// old ones.
constexpr int VERSION = 1, FIRST_WITH_CAPTURE = 1;
constexpr int FIRST_OLD_COUNT = 11; // a file of the old layout begins with its number of records, which is never lower

struct SaveFile {
    std::string name;
    Bytes content;
};

struct Replay {
    bool isOld = false; // one button, no wheel and no saves
    std::deque<Record> records;
    std::vector<SaveFile> saves;
};

// A replay begins with the first form after the boot screen. One of the old layout, which has no saves, waits in oldReplay until
// the title has gone, too. A recording that is made while it plays brings it into the new layout.
struct State {
    bool isRecordChosen = false, hasReplay = false; // the developer's choice at the start of the program
    std::optional<Modes> mode;                      // none before the first form after the boot screen
    std::vector<Record> records;                    // of this run
    std::deque<Record> replay, oldReplay;           // still to be played
    bool captureEnable = false, oldVersion = false;
};
constexpr auto& The = Only<State>;

constexpr const char* FOLDER = "Assets/Resources/Replay"; // of the project in the working folder
constexpr const char *RECORD_CHOICE = "DEVCMD_REPLAY_RECORD", *PLAY_CHOICE = "DEVCMD_REPLAY_PLAY",
                     *CAPTURE_CHOICE = "DEVCMD_REPLAY_CAPTURE";

bool IsOn(const char* choice) {
    return engine::KeyValueStore::GetText(choice, "off") == "on";
}

std::string PathOf(const std::string& replay) {
    return std::string(FOLDER) + "/" + replay + ".bin";
}

std::string SaveFolder() {
    return Storage::GetFolder(Storage::MEDIA_RECORDSTORE).value();
}
// The existence of this folder is the sole sign that the developer's saves are away. Restore
// deletes the present saves as soon as it finds it, so nothing but ReplaceSaves may create it.
std::string FolderAside() {
    return SaveFolder() + "-aside";
}

// --- The layout

void Write(OutputStream& stream, const Record& record) {
    // ReadRecord takes the fields in this same order. A field added here has to be read there too,
    // under a new version, or all that follows it in the file shifts.
    for (const float delta : record.scrollDelta_) StreamUtil::WriteFloat(stream, delta);
    StreamUtil::WriteVector3D(stream, record.position_);
    StreamUtil::WriteFloat(stream, record.wheel_);
    StreamUtil::WriteBoolean(stream, record.capture_);
    for (std::size_t i = 0; i < record.button_.size(); ++i) {
        StreamUtil::WriteBoolean(stream, record.button_[i]);
        StreamUtil::WriteBoolean(stream, record.buttonDown_[i]);
        StreamUtil::WriteBoolean(stream, record.buttonUp_[i]);
    }
}

// What an old record lacks keeps its default: the wheel at 0, no capture, and a right button that
// is never held or pressed.
Record ReadRecord(InputStream& stream, bool isOld, bool hasCapture) {
    Record record;
    for (float& delta : record.scrollDelta_) delta = StreamUtil::ReadFloat(stream);
    record.position_ = StreamUtil::ReadVector3D(stream);
    if (!isOld) record.wheel_ = StreamUtil::ReadFloat(stream);
    if (hasCapture) record.capture_ = StreamUtil::ReadBoolean(stream);
    for (std::size_t i = 0; i < (isOld ? 1 : record.button_.size()); ++i) {
        record.button_[i] = StreamUtil::ReadBoolean(stream);
        record.buttonDown_[i] = StreamUtil::ReadBoolean(stream);
        record.buttonUp_[i] = StreamUtil::ReadBoolean(stream);
    }
    return record;
}

// The name is joined to the save folder, so one like "../x" would land outside it. Save applies
// the same test before writing, because a single refused name makes Parse reject the whole replay.
bool IsPlainName(const std::string& name) {
    return !name.empty() && name != "." && name != ".." && name.find_first_of("/\\:") == std::string::npos;
}

Replay Parse(const Bytes& data) {
    ByteArrayInputStream stream(data);
    Replay replay;
    // A file that begins with 1 has its count in the next number. One that begins with 240 holds
    // 240 records, and the first of them follows at once.
    const int first = StreamUtil::ReadInt(stream); // the version, or the number of records
    replay.isOld = first >= FIRST_OLD_COUNT;
    const int count = replay.isOld ? first : StreamUtil::ReadInt(stream);
    const bool hasCapture = !replay.isOld && first >= FIRST_WITH_CAPTURE;
    for (int i = 0; i < count; ++i) replay.records.push_back(ReadRecord(stream, replay.isOld, hasCapture));
    const int saves = replay.isOld ? 0 : StreamUtil::ReadInt(stream);
    for (int i = 0; i < saves; ++i) {
        std::string name = StreamUtil::ReadText(stream);
        if (!IsPlainName(name)) throw IOException("a replay with a save outside its folder: " + name);
        replay.saves.push_back({std::move(name), StreamUtil::Read(stream, true).value_or(Bytes())});
    }
    return replay;
}

void ReplaceSaves(const std::vector<SaveFile>& saves) {
    // An aside folder left over would block the rename below, and it holds the developer's real
    // saves, so these go back first.
    ActionReplay::Restore();
    // Gives the rename something to move even where nothing was saved yet. The empty folder aside
    // then brings back the empty state later.
    Files::MakeFolder(SaveFolder());
    std::filesystem::rename(SaveFolder(), FolderAside());
    Files::MakeFolder(SaveFolder());
    for (const SaveFile& save : saves) Files::Write(SaveFolder() + "/" + save.name, save.content);
}

} // namespace

// --- The run

bool ActionReplay::CheckReplayFile() {
    const std::string name = engine::KeyValueStore::GetText(PLAY_CHOICE);
    return !name.empty() && Files::Length(PathOf(name)) >= 0;
}

// Starts from a fresh state, so that nothing of an earlier run is left. Mode and Init rely on the
// two choices read here.
void ActionReplay::Create() {
    The() = {};
    The().isRecordChosen = IsOn(RECORD_CHOICE);
    The().hasReplay = CheckReplayFile();
}

// Outside the editor a forgotten choice must not cost a player the saves.
ActionReplay::Modes ActionReplay::Mode() {
    if (!Config::HOST_EDITOR) return Modes::None;
    if (The().isRecordChosen) return Modes::Record;
    return The().hasReplay ? Modes::Play : Modes::None;
}
ActionReplay::Modes ActionReplay::ActiveMode() {
    return The().mode.value_or(Modes::None);
}

void ActionReplay::Init() {
    if (!Config::HOST_EDITOR) return;
    Restore(); // after a run that broke off
    State& state = The();
    if (Mode() != Modes::None) Config::SHOW_DEBUG = Config::SHOW_FPS = Config::SHOW_MEM = Config::DEBUG = false;
    // Load also sets oldVersion, which decides below whether the records stay in the replay, are
    // dropped or have to wait.
    if (state.hasReplay) Load(Files::Read(PathOf(engine::KeyValueStore::GetText(PLAY_CHOICE))).value());
    if (state.isRecordChosen && !state.oldVersion) state.replay.clear(); // the recording begins from its saves
    state.captureEnable = IsOn(CAPTURE_CHOICE);
    // With the replay empty, Pop yields nothing until Start moves the old records back, so the
    // mouse is not repeated on the title.
    if (state.oldVersion) state.oldReplay = std::exchange(state.replay, {});
}

// The name of the form's class decides. On a title the mode is already set but old records go on
// waiting; the first form that is neither boot screen nor title releases them. Later calls change
// nothing, as the mode is set once and oldReplay is empty by then.
void ActionReplay::Start(const FormBase& form) {
    State& state = The();
    const std::string_view name = form.ClassName();
    if (name.find("Boot") != name.npos) return;
    if (name.find("Title") == name.npos && !state.oldReplay.empty()) state.replay = std::exchange(state.oldReplay, {});
    if (!state.mode) state.mode = Mode();
}

// The file is written before the choice is deleted, so an exception from Save or Write leaves the
// choice for the next start. Each recording goes to the name "default" and replaces the one
// before. The choice to play is not touched here.
void ActionReplay::Finish() {
    if (ActiveMode() == Modes::Record) {
        Files::Write(PathOf("default"), Save());
        ui::Dialog dialog(ui::Dialog::DIALOG_YESNO, "ﾒｯｾｰｼﾞ", "リプレイが記録されました。\nフォルダを開きますか？");
        if (dialog.Show() == ui::Dialog::BUTTON_YES) engine::UrlOpener::OpenFolder(FOLDER);
    }
    // The choice holds for one run, but stays where its recording could not be written.
    engine::KeyValueStore::Delete(RECORD_CHOICE);
}

// Does nothing without a folder aside, so it may be called at any time and more than once.
// Otherwise the saves now in place are lost, with whatever the replayed run wrote to them.
void ActionReplay::Restore() {
    if (!Files::IsFolder(FolderAside())) return;
    Files::DeleteFolder(SaveFolder());
    std::filesystem::rename(FolderAside(), SaveFolder());
}

// --- Frames

void ActionReplay::Push(bool capture) {
    using engine::Input;
    // One notch of the wheel is reported as 0.1, so that a wheel of 0.2 is stored as a scroll of
    // 2, while wheel_ keeps the 0.2.
    constexpr float NOTCH = 0.1f;
    State& state = The();
    // Copies the old record that is about to be played and leaves it for Pop to remove. Push
    // therefore has to come before the Pop of the same frame, or the recording would run one
    // record ahead. While the old records still wait for the title to go, the real mouse is
    // recorded.
    if (state.oldVersion && !state.replay.empty()) return state.records.push_back(state.replay.front());
    Record record;
    record.scrollDelta_ = {0, Input::Wheel() / NOTCH};
    record.position_ = {Input::MouseX(), Input::MouseY(), 0};
    for (std::size_t i = 0; i < record.button_.size(); ++i) {
        const int button = static_cast<int>(i);
        record.button_[i] = Input::GetMouseButton(button);
        record.buttonDown_[i] = Input::GetMouseButtonDown(button);
        record.buttonUp_[i] = Input::GetMouseButtonUp(button);
    }
    record.wheel_ = Input::Wheel();
    record.capture_ = capture;
    state.records.push_back(record);
}

std::optional<ActionReplay::Record> ActionReplay::Pop() {
    std::deque<Record>& replay = The().replay;
    if (replay.empty()) return std::nullopt;
    const Record record = replay.front();
    replay.pop_front();
    return record;
}

// An old replay is not over while its records wait for the title, although Pop has nothing to give
// then. One of the new layout ends the program only when playing; a recording goes on.
bool ActionReplay::IsOver() {
    return The().oldVersion ? The().oldReplay.empty() : ActiveMode() == Modes::Play;
}
bool ActionReplay::IsCaptureEnabled() {
    return The().captureEnable;
}

// --- The file

Bytes ActionReplay::Save() {
    ByteArrayOutputStream stream;
    StreamUtil::WriteInt(stream, VERSION);
    StreamUtil::WriteInt(stream, static_cast<int>(The().records.size()));
    for (const Record& record : The().records) Write(stream, record);
    std::vector<std::string> names = Files::List(SaveFolder());
    std::erase_if(names, [](const std::string& name) { return !IsPlainName(name); });
    StreamUtil::WriteInt(stream, static_cast<int>(names.size()));
    for (const std::string& name : names) {
        StreamUtil::WriteString(stream, name);
        StreamUtil::Write(stream, Files::Read(SaveFolder() + "/" + name).value(), true);
    }
    return stream.ToByteArray();
}

// Parse reads the data to its end before any folder is moved, so an exception from it leaves the
// saves as they are.
void ActionReplay::Load(const Bytes& data) {
    Replay replay = Parse(data);
    if (!replay.isOld) ReplaceSaves(replay.saves);
    The().replay = std::move(replay.records);
    The().oldVersion = replay.isOld;
}

} // namespace lumistra
