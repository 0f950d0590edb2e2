/*
 * Switches the program between registered games and lets the root and its games ask each other for
 * data. Boot merely notes the wish; TakeNext carries it out between frames, so no application is
 * replaced while its own code runs. Questions to a game go through WithPlugin, which sets that
 * game's folder and key and puts the present ones back afterwards. Keys are kept by module name,
 * and the reading of records falls back on the keys of the other games.
 */
#include "app/ApplicationManager.h"

#include "app/IApplication.h"
#include "app/ResourceManager.h"
#include "app/SoundPlayer.h"
#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "base/Hooks.h"
#include "base/StringUtil.h"
#include "core/Finally.h"
#include "core/Lasting.h"
#include "graphics/image/Image.h"
#include "graphics/screen/Offscreen.h"
#include "services/AssetReader.h"
#include "services/Config.h"
#include "services/Encrypter.h"
#include "services/FieldInitializer.h"
#include "services/Log.h"
#include "services/RecordStore.h"
#include "services/StreamUtil.h"
#include "services/ZelunException.h"

#include <utility>

namespace lumistra {

using util::StringUtil;

namespace {

constexpr auto& Modules = Only<std::map<std::string, ApplicationManager::Module>>;
constexpr auto& Keys = Only<std::vector<std::pair<std::string, SecureByteArray>>>; // in the order in which they came

// Puts a module's folder in place for as long as this lives. Whatever key is set meanwhile, the present one comes back.
class InFolderOf {
public:
    // The present folder is kept before the body replaces it. A module "puzzle" gives "puzzle/",
    // the root an empty text. Setup runs after each change of the folder, here and in the
    // destructor, so that the record store follows it.
    explicit InFolderOf(const std::string& module) : folder_(Config::ROOT_FOLDER) {
        Config::ROOT_FOLDER = module.empty() || module == ApplicationManager::ROOT ? "" : module + "/";
        RecordStore::Setup();
        Encrypter::BackupKey();
    }
    ~InFolderOf() {
        Config::ROOT_FOLDER = folder_;
        RecordStore::Setup();
        Encrypter::RestoreKey();
    }
    InFolderOf(const InFolderOf&) = delete;

private:
    const std::string folder_;
};

// Makes a new plug-in at each call, and the caller owns it. An unknown module is logged as an
// error, one without a plug-in merely as information; the result is null for both.
std::unique_ptr<IContainerPlugin> FindPlugin(const std::string& module) {
    const auto known = Modules().find(module);
    if (known == Modules().end()) {
        Log::Error("[ApplicationManager.GetContainerPlugin] アセンブリ " + module + " の読み込みに失敗しました。");
        return nullptr;
    }
    if (known->second.containerPlugin) return known->second.containerPlugin();
    Log::Info("[ApplicationManager.GetContainerPlugin] " + module + " に IContainerPlugin を実装したクラスが見つかりません。");
    return nullptr;
}

// Asks a game's plug-in with its folder and key in place; nothing without one.
void WithPlugin(const std::string& module, const std::function<void(IContainerPlugin& game)>& ask) {
    // Callers capture local variables by reference and use them right after this returns, so the
    // work has to be finished by then.
    OnUiThread([&] {
        const std::unique_ptr<IContainerPlugin> game = FindPlugin(module);
        if (!game) return;
        // Has to stand before the key is set: its constructor backs up the key of the running
        // game, and in the other order it would back up the key of the game that is asked.
        const InFolderOf folder(module);
        // A registered key goes before the one the plug-in names.
        const OptBytes key = ApplicationManager::GetEncryptionKey(module);
        Encrypter::SetEncryptionKey(key ? *key : game->GetEncryptionKey().Get());
        ask(*game);
    });
}

} // namespace

void ApplicationManager::Regist(const std::string& assemblyName, Module module) {
    Modules()[assemblyName] = std::move(module);
}

// --- From one game to another

void ApplicationManager::Boot(const std::string& assemblyName, int arg, BootFlags bootFlags) {
    // The last call before the end of the frame wins, as there is room for one name. An empty name
    // while the root is running changes the argument and the flags but asks for no switch.
    OnUiThread([&] {
        bootArg_ = arg;
        bootFlag_ = assemblyName.empty() ? bootFlags | BootFlags::BackToRoot : bootFlags;
        if (assemblyName.empty()) {
            if (!IsRootApplication()) next_ = ROOT;
            return;
        }
        const auto module = Modules().find(assemblyName);
        if (module == Modules().end()) throw Exception("「" + assemblyName + "」のDLLが見つかりません。");
        if (!module->second.application) throw Exception("「" + assemblyName + "」の Main クラスが見つかりません。");
        next_ = assemblyName;
    });
}

std::unique_ptr<IApplication> ApplicationManager::TakeNext(const std::function<void()>& endPresent) {
    // Taking the name out at once means that a wish is carried out, or fails, a single time and is
    // not tried again in the next frame.
    const OptText next = std::exchange(next_, std::nullopt);
    if (!next) return nullptr;
    const auto module = Modules().find(*next);
    if (module == Modules().end() || !module->second.application) // a root that is not registered; Boot checks the others
        throw Exception("「" + *next + "」の Main クラスが見つかりません。");
    // The present application quits while its resources, its folder and its name are still in
    // place. The new one is made last, when all of them have changed.
    endPresent();
    ReleaseAllResource();
    currentAssemblyName_ = *next;
    Config::ROOT_FOLDER = IsRootApplication() ? "" : *next + "/";
    AssetReader::Forget(); // it knows files by their names without the folder
    // Flags of AdMob and Default together are 5, which contains 4 and turns the setting on. A
    // return to the root leaves it as the last game had it.
    if (!IsRootApplication()) Config::ADMOB_ENABLE = HasFlag(bootFlag_, BootFlags::AdMob);
    return module->second.application();
}

void ApplicationManager::PrepareStaticFields() {
    FieldInitializer::ExecuteAll(currentAssemblyName_);
}

void ApplicationManager::ReleaseAllResource() {
    SoundPlayer::GetInstance().StopAll();
    Offscreen::DisposeAll();
    // The lists here are copies that hold references, so the loops stay valid even if disposing
    // takes an object out of its registry. Both run from back to front.
    const std::vector<Ref<ResourceManager>> sets = ResourceManager::All();
    for (auto set = sets.rbegin(); set != sets.rend(); ++set) (*set)->Dispose();
    const std::list<Ref<Image>> images = Image::All();
    for (auto image = images.rbegin(); image != images.rend(); ++image) (*image)->Dispose();
}

// --- The root asks a game

void ApplicationManager::RegisterEncryptionKey(const std::string& assemblyName) {
    // Trim serves the test for a blank name alone; the key is stored under the name as it was
    // given.
    if (StringUtil::Trim(assemblyName).empty() || GetEncryptionKey(assemblyName)) return;
    if (const std::unique_ptr<IContainerPlugin> game = FindPlugin(assemblyName)) {
        Encrypter::BackupKey();
        const Finally restore{&Encrypter::RestoreKey}; // asking may set the game's key
        RegisterEncryptionKey(assemblyName, game->GetEncryptionKey());
    }
}

void ApplicationManager::RegisterEncryptionKey(const std::string& assemblyName, const SecureByteArray& key) {
    if (!StringUtil::Trim(assemblyName).empty() && !GetEncryptionKey(assemblyName)) Keys().emplace_back(assemblyName, key);
}

OptBytes ApplicationManager::GetEncryptionKey(std::string_view assemblyName) {
    for (const auto& [name, key] : Keys())
        if (name == assemblyName) return key.Get();
    return std::nullopt;
}

// Where two games share a key, the one that was registered first is named.
OptText ApplicationManager::SearchKeyAssembly(const Bytes& key) {
    for (const auto& [name, known] : Keys())
        if (known.Get() == key) return name;
    return std::nullopt;
}

std::map<std::string, std::string> ApplicationManager::GetGamePlayData(const std::string& assemblyName,
                                                                       const std::vector<std::string>& args) {
    std::map<std::string, std::string> data;
    WithPlugin(assemblyName, [&](IContainerPlugin& game) { data = game.GetGamePlayData(args); });
    return data;
}

namespace {

// A record may have been written under the key of another game.
Bytes ReadWithAnyKey(const std::string& module, int record) {
    // A record that does not exist reads as empty bytes, so it takes its place in the block like
    // the others.
    const auto read = [&](const OptBytes& key) {
        return RecordStore::OpenRecordStore(0, module, key).ReadRecord(record).value_or(Bytes());
    };
    try {
        return read(ApplicationManager::GetEncryptionKey(module));
    } catch (const IllegalFileException&) {
        // Reached only when the game's own key does not fit; other exceptions leave at once. The
        // known keys are tried in the order of their registration, and the first that reads the
        // record wins.
        for (const auto& [name, key] : Keys()) {
            try {
                Bytes found = read(key.Get());
                Log::Info("[ApplicationManager.ReadSystemRecord] " + module + "「" + name +
                          "」の暗号化キーが適用されていました。");
                return found;
            } catch (const std::exception&) { // the next one
            }
        }
        // Every inner exception has been dealt with by now, so this passes on the first one, about
        // the game's own key.
        throw;
    }
}

} // namespace

// The block is the number of records followed by each record in turn, the form that
// WriteSystemRecord reads. A game without records gives a block with the number 0, while a module
// without a plug-in gives no block.
OptBytes ApplicationManager::ReadSystemRecord(const std::string& assemblyName) {
    OptBytes image;
    WithPlugin(assemblyName, [&](IContainerPlugin&) {
        const int count = RecordStore::OpenRecordStore(0, assemblyName, GetEncryptionKey(assemblyName)).GetNumRecords();
        ByteArrayOutputStream stream;
        StreamUtil::WriteInt(stream, count);
        for (int i = 0; i < count; ++i) StreamUtil::Write(stream, ReadWithAnyKey(assemblyName, i), true);
        image = stream.ToByteArray();
    });
    return image;
}

void ApplicationManager::WriteSystemRecord(const std::string& assemblyName, const Bytes& data) {
    WithPlugin(assemblyName, [&](IContainerPlugin&) {
        // Everything is read before the first record changes, so that damaged data changes none.
        std::vector<Bytes> records;
        ByteArrayInputStream stream(data);
        for (int count = StreamUtil::ReadInt(stream); count > 0; --count)
            records.push_back(StreamUtil::Read(stream, true).value_or(Bytes()));
        const RecordStore store = RecordStore::OpenRecordStore(0, assemblyName, GetEncryptionKey(assemblyName));
        // Records are replaced by position. With two in the block and five in the store, the last
        // three are not touched.
        for (int i = 0; i < std::ssize(records); ++i) store.WriteRecord(i, records[i]);
    });
}

// --- A game asks the root

void ApplicationManager::InvokeRootPlugin(const std::function<void(IRootPlugin* root)>& function) {
    if (!function) throw ArgumentException("func");
    OnUiThread([&] {
        const InFolderOf folder(ROOT); // but under the key of the running game
        const auto root = Modules().find(ROOT);
        const bool answers = root != Modules().end() && root->second.rootPlugin;
        // The root's plug-in is made at the first call that finds one registered and is then kept
        // for all later calls. Until then the function is called with null and has to cope with
        // it.
        static std::unique_ptr<IRootPlugin>& plugin = Lasting(new std::unique_ptr<IRootPlugin>);
        if (!plugin && answers) plugin = root->second.rootPlugin();
        function(plugin.get());
    });
}

} // namespace lumistra
