#pragma once
// Several games in one program. The one that starts is the root; each other game is a module that the program has registered,
// with a folder, records and a key of its own. The root starts a module's game and gets back afterwards, and may ask it for its
// play data or its records at any time. A program with a single game only asks whether it is the root.

#include "core/Array.h"
#include "core/Utf8.h"
#include "services/SecureByteArray.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class IApplication;

enum class BootFlags { None = 0, Default = 1, AdMob = 4, OpenPointPurchasing = 16, BackToRoot = 32, OpenMonthlyPurchasing = 64 };
constexpr BootFlags operator|(BootFlags a, BootFlags b) {
    return static_cast<BootFlags>(static_cast<int>(a) | static_cast<int>(b));
}
constexpr bool HasFlag(BootFlags source, BootFlags flag) {
    return (static_cast<int>(source) & static_cast<int>(flag)) == static_cast<int>(flag);
}

// What a game tells the root.
class IContainerPlugin {
public:
    virtual ~IContainerPlugin() = default;
    virtual std::map<std::string, std::string> GetGamePlayData(const std::vector<std::string>& args) = 0;
    virtual SecureByteArray GetEncryptionKey() = 0;
};

// What the root does for its games.
class IRootPlugin {
public:
    virtual ~IRootPlugin() = default;
    virtual int GetCoin() = 0;
    virtual bool CheckCoin(int count) = 0;
    virtual bool UseCoin(int count) = 0;
};

class ApplicationManager {
public:
    struct Module {
        std::function<std::unique_ptr<IApplication>()> application{};
        std::function<std::unique_ptr<IContainerPlugin>()> containerPlugin{};
        std::function<std::unique_ptr<IRootPlugin>()> rootPlugin{};
    };
    static constexpr const char* ROOT = "lumistra"; // the root's own module
    static void Regist(const std::string& assemblyName, Module module);

    // Between this frame and the next the program becomes another game, or the root again for an empty name.
    static void Boot(const std::string& assemblyName, BootFlags bootFlags) { Boot(assemblyName, 0, bootFlags); }
    static void Boot(const std::string& assemblyName, int arg, BootFlags bootFlags);
    static std::unique_ptr<IApplication> TakeNext(const std::function<void()>& endPresent); // for the host; mostly none
    static void ResetBootFlag() { bootFlag_ = BootFlags::Default; }
    static int BootArg() { return bootArg_; }
    static BootFlags BootFlag() { return bootFlag_; }
    static bool IsRootApplication() { return currentAssemblyName_ == ROOT; }
    static const std::string& CurrentAssemblyName() { return currentAssemblyName_; }
    // The variables that the present module has listed are as they were when it first started.
    static void PrepareStaticFields();
    static void ReleaseAllResource();

    // --- The root asks a game
    static void RegisterEncryptionKey(const std::string& assemblyName);
    static void RegisterEncryptionKey(const std::string& assemblyName, const SecureByteArray& key); // the first one counts
    static OptBytes GetEncryptionKey(std::string_view assemblyName);
    static OptText SearchKeyAssembly(const Bytes& key);
    static std::map<std::string, std::string> GetGamePlayData(const std::string& assemblyName,
                                                              const std::vector<std::string>& args);
    static OptBytes ReadSystemRecord(const std::string& assemblyName); // all its system records in one block
    static void WriteSystemRecord(const std::string& assemblyName, const Bytes& data);

    // --- A game asks the root; there may be nobody to answer.
    static void InvokeRootPlugin(const std::function<void(IRootPlugin* root)>& function);

private:
    inline static std::string currentAssemblyName_ = ROOT;
    inline static int bootArg_ = 0;
    inline static BootFlags bootFlag_ = BootFlags::None;
    inline static OptText next_;
};

} // namespace lumistra
