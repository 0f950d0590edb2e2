#pragma once
// The small requests to the online services: gifts, scores, notifications, language packs, and the lists that all games share.

#include "core/Array.h"
#include "core/Ref.h"
#include "online/GameAppli.h"

#include <atomic>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class ITapjoy;

class ServiceRequests {
public:
    static constexpr const char *APPLIST_FILE = "app/list.bin", *APPLIST_RESOURCE = "applist.txt";
    inline static std::atomic<bool> IsUpdateAppList{true}, IsUpdateLineup{true};

    static std::vector<std::string> ConnectGift(std::string_view pw); // lines, without empty ones
    // Scores: the parameters are called as in the service's queries.
    static OptBytes ConnectRegistScore(std::string_view m, std::string_view s, std::string_view r, std::string_view all);
    static OptBytes ConnectGetScore(std::string_view m);
    static OptBytes ConnectRanking(std::string_view m, std::string_view r, std::string_view p);

    static void ConnectNotificationRegist(std::string_view gcmId);
    static void ConnectNotificationSend(std::string_view friendId, std::string_view text, std::string_view key);

    // Language packs: texts that developers exchange with a translation service.
    static bool ConnectLangPackCheck(std::string_view file, int ver, int hash);
    static void ConnectLangPackSet(std::string_view file, int ver, int hash, std::string_view data);
    static void ConnectLangPackWeb(std::string_view file, std::string_view copyFile = {});
    static std::vector<Bytes> ConnectLangPackLib();
    static std::vector<Bytes> ConnectLangPackLib(std::string_view fromLang, std::string_view toLang);

    // --- Lists that all games share
    std::string GetCommonServer() const;                               // fails without one
    std::vector<Bytes> ConnectLineupList(std::string_view time) const; // none when there is nothing newer
    std::vector<Bytes> ConnectLineupImage(std::string_view files) const;
    OptBytes ConnectAppList(int localFileDate, bool autoLogin = true) const;

    // A list file: its date, and the applications.
    struct AppList {
        int date = -1;
        std::vector<GameAppli> applications;
    };
    static AppList LoadAppList(const Bytes& data);
    void LoadAppList(); // the newest of the packaged and the downloaded one
    // All, or those in the player's language and those in this platform's store.
    std::vector<GameAppli> GetAppList(bool languageOnly, bool releaseOnly);
    static Ptr<ITapjoy> GetTapjoy() { return tapjoy_; }
    static void SetTapjoy(Ptr<ITapjoy> tapjoy) { tapjoy_ = tapjoy; }

protected:
    void TakeAppList(AppList list); // when it is newer
    int GetAppListDate() const;

    std::string commonServer_; // chosen by the client's Init

private:
    mutable std::mutex appListLock_;
    AppList appList_{0, {}};
    inline static Ptr<ITapjoy> tapjoy_;
};

// The offer wall, as far as the client knows it.
class ITapjoy {
public:
    virtual ~ITapjoy() = default;
    virtual void CallBalance() = 0; // asks what the player has earned there
};

} // namespace lumistra
