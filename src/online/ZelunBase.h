#pragma once

#include "core/Ref.h"
#include "online/GameAppli.h"

#include <atomic>
#include <memory>
#include <vector>

namespace lumistra {

// The client of the online services. Not built yet: nobody is logged in and nothing is put off.
class ZelunBase {
public:
    struct ConnectObject {}; // while it lives, no request of its thread asks the player about another try

    ZelunBase() { instance_ = this; }
    virtual ~ZelunBase() { instance_ = nullptr; }
    static Ptr<ZelunBase> GetInstance() { return instance_; }

    void Update() {}
    void OnSaveGameBegin() {}
    void OnSaveGameEnd() {}
    void Finish() {}
    virtual void Save() = 0; // the client's own state
    virtual void SaveAll() = 0;
    // The maker's applications: all, or those in the player's language and those in this platform's store.
    virtual std::vector<GameAppli> GetAppList(bool /*languageOnly*/, bool /*releaseOnly*/) { return {}; }

    std::atomic<int> reserveSave{0}; // 1 Save, 2 SaveAll is due
    std::atomic<bool> reserveSaveEnable{true};

    bool IsPlaying() const { return isPlaying_; }
    void SetGameState(bool playing) { isPlaying_ = playing; }

    bool IsLogin() const { return false; }
    int GetAsyncConnectNum() { return 0; }
    std::unique_ptr<ConnectObject> ReadyConnection() { return nullptr; }
    static void ExecuteAsyncConnects() {}

private:
    inline static Ptr<ZelunBase> instance_;
    bool isPlaying_ = false;
};

} // namespace lumistra
