#pragma once
// The client of the maker's online services: who the player is to them, the steps of its start, and the way of every request.
// Without a host it sends nothing: its requests fail at once, and everything else works. Requests block; call them on workers.

#include "core/Array.h"
#include "core/Ref.h"
#include "core/Utf8.h"
#include "online/AccessCounters.h"
#include "online/DeferredRequests.h"
#include "online/GameDataTable.h"
#include "online/PaymentLedger.h"
#include "online/RequestBatch.h"
#include "online/SaveBackup.h"
#include "online/ServiceRequests.h"
#include "online/SupportTransfer.h"
#include "services/Http.h"

#include <array>
#include <atomic>
#include <condition_variable>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class InputStream;
class OutputStream;

class ZelunBase : public ServiceRequests,
                  public GameDataTable,
                  public PaymentLedger,
                  public SaveBackup,
                  public SupportTransfer,
                  public RequestBatch {
public:
    enum { NETLEVEL_LOW, NETLEVEL_MIDDLE, NETLEVEL_HIGH }; // how much of the program needs the network
    enum { ACCESSCOUNT_COMMON, ACCESSCOUNT_USER };
    static constexpr const char* PREF_RESET = "_qv_reset";

    struct ErrorCode {
        static constexpr int ERROR_NG = 1, ERROR_MAINTENANCE = 2, ERROR_CHECK_SUM = 3, ERROR_VERSIONUP = 4,
                             ERROR_PARAM_MISSING = 5, ERROR_PARAM_NG = 6, ERROR_USER_AGENT = 7, ERROR_WRITE_FILE = 9,
                             ERROR_READ_FILE = 10, ERROR_MAKE_DIR = 11, ERROR_DB_CONNECT = 100, ERROR_DB_TRANSACTION = 101,
                             ERROR_DB_COMMIT = 102, ERROR_DB_ROLLBACK = 103, ERROR_DB_QUERY = 104, ERROR_FRIEND_FULL = 200,
                             ERROR_FRIEND_APPLY_FULL = 201, ERROR_FRIEND_ALREADY_APPLY = 202, ERROR_FRIEND_ALREADY_FRIEND = 203,
                             ERROR_FRIEND_SEARCH_NOT_FOUND = 204, ERROR_FRIEND_FAILE_APPROBE = 205, ERROR_FRIEND_CONNECTION = 206,
                             ERROR_GIFT_NOT_FOUND = 210;
    };
    // A step of the start. Its weight counts in the progress, as far as its tasks are done.
    struct StartProcess {
        std::string Name;
        int TaskCount = 1, Weight = 1, TaskIndex = 0;
    };
    using ConnectObject = Http::NoRetry; // while it lives, no request of its thread asks the player about another try

    ZelunBase(); // becomes the program's client
    virtual ~ZelunBase();
    ZelunBase(const ZelunBase&) = delete;
    static Ptr<ZelunBase> GetInstance(); // one that does nothing, as long as there is no other

    // --- Life
    void Init(int ver, std::string_view devHost, std::string_view pubHost, const Bytes& data, int networkLevel);
    void Start(); // runs the steps; where one fails the next call goes on
    virtual void Finish() { start_ = false; }
    void Reset(); // the next Init ignores the stored record
    void Restart(std::string_view userId = {});
    void Reboot() { init_ = false; } // the next Init runs in full
    virtual void Update() { UpdateBackupReserve(); }

    void AddStartProcess(std::string name, int taskCount = 1) { AddStartProcess(std::move(name), taskCount, taskCount); }
    void AddStartProcess(std::string name, int taskCount, int weight) {
        processList_.push_back({std::move(name), taskCount, weight});
    }
    void SetSystemStartProgress(int progress) { RaiseProgress(OWN_PART, progress); }
    void SetOnStartProgress(int progress) { RaiseProgress(GAMES_PART, progress); }
    int GetStartProgress() const; // percent

    bool IsInit() const { return init_; }
    bool IsStart() const { return start_; }
    bool IsLogin() const { return login_; }
    bool HasServer() const { return !GetHost().empty(); }
    static bool OfflineMode() { return offlineMode_; }
    static void SetOfflineMode(bool offline);
    static bool CheckNetwork();  // the machine has an address beyond itself
    static bool IsDevelopment(); // or the run is recorded or replayed

    // --- The game. A half of the flag word belongs to it.
    void SetGameState(bool playing);
    bool IsGamePlaying() const { return isPlaying_; }
    void NewGame(bool take);
    void LoadGame(const Bytes& data);
    Bytes WriteGame();
    bool Check(int bit) const { return (flag_ & bit) != 0; }
    void On(int bit) { flag_ |= bit; }
    void Off(int bit) { flag_ &= ~bit; }

    // --- The record that the system save keeps
    Bytes Write(); // empty before Init
    void Load(const Bytes& data);
    virtual void Save() = 0;
    virtual void SaveAll() = 0; // the game, too
    enum { RESERVE_NONE, RESERVE_SAVE, RESERVE_SAVE_ALL };
    std::atomic<int> reserveSave{RESERVE_NONE}; // which of them is due at the end of an update step
    std::atomic<bool> reserveSaveEnable{true};
    void SetReserveSave(bool all);
    void SaveReserved();
    void SaveAfterFailure(); // of an update: what is reserved is stored at once, but never the game
    void SetReserveSaveEnable(bool enable) { reserveSaveEnable = enable; }
    virtual bool MaySaveGame() const { return true; } // now; a reserved one waits

    // --- The player
    int GetAppliVersion() const { return appliVersion_; }
    int GetLatestVersion() const { return latestVersion_ != 0 ? latestVersion_.load() : appliVersion_; }
    int GetStartCount() const { return startCount_; }
    int GetPackageId() const { return pkgId_; }
    // A login tells the user id, by which the services know the player, and the friend id, by which others find them. The net
    // user id is for games that have one of their own.
    std::string GetUserId() const { return Id(userId_); }
    std::string GetFriendId() const { return Id(friendId_); }
    std::string GetNetUserId() const { return Id(netUserId_); }
    void SetNetUserId(std::string_view id);
    int GetUserIdInt() const { return IdNumber(GetUserId()); } // -1: none
    int GetFriendIdInt() const { return IdNumber(GetFriendId()); }
    int GetNetUserIdInt() const { return IdNumber(GetNetUserId()); }
    bool CheckUserId() const { return !GetUserId().empty(); }
    bool CheckFriendId() const { return !GetFriendId().empty(); }
    bool CheckNetUserId() const { return !GetNetUserId().empty(); }
    bool IsPublicAccount() const { return accountType_ == PUBLIC; }
    // What the services told the game with the login.
    int GetArgumentsNum() const { return static_cast<int>(arguments_.size()); }
    std::string GetArgument(int index) const;
    int GetArgumentInt(int index) const;

    // --- Login, counters, clock, version
    virtual bool ConnectLogin(bool enforce, bool retry); // false: it failed, and the program can do without
    std::vector<std::string> CgiLogin(std::string_view userid, std::string_view c, std::string_view pkg);
    bool ConnectUser(std::string_view operation_mode, std::string_view other); // asks for work on the account: its deletion
    void AccessCounter(int type, std::string_view name, int up = 1, bool save = true);
    virtual void ConnectAccessCounter();
    void ConnectTime();
    std::string CgiTime();
    void ConnectVersion();
    std::string CgiVersion();

    // --- Addresses and requests
    static std::string MakeQuery(std::string_view query, std::string_view param); // nothing for an empty value
    static std::string MakeQuery(std::string_view query, std::int64_t param) { return MakeQuery(query, std::to_string(param)); }
    static std::string MakeQuery(std::string_view query, int param) { return MakeQuery(query, std::to_string(param)); }
    std::string MakeUrl(std::string_view cgi, const OptBytes& send = std::nullopt);
    static std::string MakeUrl(Ptr<ZelunBase> client, int appliVersion, std::string_view userId, std::string_view host,
                               std::string_view cgi, const OptBytes& send);
    // With its scheme and a closing slash. There is none for an empty host: the connection is missing.
    static std::string BaseAddress(std::string_view host);
    void SetLogLevel(std::string_view cgi, int send, int recv, int query); // -1: as usual

    static Bytes HttpConnect(std::string_view url, const OptBytes& send, bool check);
    static std::vector<Bytes> HttpConnect(std::string_view url, const OptBytes& send, bool check, bool split);
    static OptBytes Connect(std::string_view cgi, const OptBytes& send = std::nullopt);
    static std::string ConnectText(std::string_view cgi, const OptBytes& send = std::nullopt); // without blanks at its ends
    // Logs in first where that is wanted and still due, and does the work after a request.
    static std::vector<Bytes> Connect(std::string_view cgi, const OptBytes& send, bool split, bool autoLogin);
    static OptBytes SConnect(std::string_view host, std::string_view cgi, const OptBytes& send); // another server
    static std::unique_ptr<ConnectObject> ReadyConnection() { return std::make_unique<ConnectObject>(); }

    // --- Requests for later
    static void ConnectAsync(std::string_view cgi, const OptBytes& send, int count = 2, int day = 1);
    void ExecuteConnectTask();
    static void ExecuteAsyncConnects();
    int GetAsyncConnectNum() const { return connectTaskList_.Count(); }

    // A text that a developer keeps in the code without its being readable there.
    static std::string Encode(std::string_view src); // debug builds only
    static std::string Decode(const std::vector<int>& src);

    // --- What a game adds
    virtual bool HandleActivityResult(int /*requestCode*/, int /*resultCode*/, const OptText& /*data*/) { return false; }
    virtual void OnSaveGameBegin() {}
    virtual void OnSaveGameEnd() {}

protected:
    explicit ZelunBase(std::nullptr_t); // stays unknown to the program

    virtual void OnInit() {}
    virtual void OnStart() {}
    virtual void OnStart(std::string_view /*processName*/) {}
    virtual void OnLoad(InputStream&) {}
    virtual void OnWrite(OutputStream&) {}
    virtual void OnNewGame(bool /*take*/) {}
    virtual void OnLoadGame(InputStream&) {}
    virtual void OnWriteGame(OutputStream&) {}
    virtual void Connected(std::string_view cgi, const OptBytes& send, bool split); // the work after a request
    virtual std::string Proc_changeUrl(const std::string& url, std::string_view /*cgi*/) { return url; }
    virtual void OnPreConnection(std::string& /*url*/, OptBytes& /*send*/) {} // around the login
    virtual void OnPostConnection(const std::string& /*url*/, const OptBytes& /*send*/, const Bytes& /*recv*/) {}

private:
    enum AccountType { UNKNOWN = -1, DEVELOPMENT, PUBLIC }; // on which of both servers the player is known
    enum ProgressPart : std::size_t { OWN_PART, GAMES_PART, PROGRESS_PARTS };
    struct LoginReply;

    // Init and Start
    void MakeStartProcesses();
    bool ChooseHost();   // false: the player ends the program
    bool SettleServer(); // the same
    void RunStartProcess(const std::string& name);
    void UpdateAppList();
    void RaiseProgress(std::size_t part, int progress);
    void TellLoginProgress(int tasksDone);
    bool NeedsNetwork() const; // the program cannot do without a login now

    // Login
    bool BeginLogin(); // false: another worker has just logged in
    bool AskForLogin(bool enforce, bool retry);
    void Apply(LoginReply reply);
    void SendCounters(AccessCounters& counters, const std::function<std::string(const std::string& values)>& script);

    std::string GetHost() const { return Id(host_); }
    std::string Id(const SecureString& id) const;
    static int IdNumber(const std::string& id);
    void ReadRecord(InputStream& stream);

    inline static Ptr<ZelunBase> instance_;
    inline static std::atomic<bool> offlineMode_{false};

    mutable std::mutex lock_; // guards the texts, and who is logging in
    std::condition_variable loggedIn_;
    bool isLoggingIn_ = false;
    SecureString host_, userId_, friendId_, netUserId_;
    std::string publicHost_, developHost_, gcmId_;

    int appliVersion_ = 0, networkLevel_ = NETLEVEL_LOW;
    std::atomic<int> latestVersion_{0}, pkgId_{-1}, startCount_{0}, accountType_{UNKNOWN}, flag_{0};
    std::atomic<bool> init_{false}, start_{false}, login_{false}, isPlaying_{false};
    std::int64_t reservedValue_ = 0; // kept as it is stored
    std::int64_t lastFailedSave_ = 0;
    std::vector<std::string> arguments_;
    std::vector<int> argumentsInt_;
    std::map<std::string, int, std::less<>> cgiLogLevel_;

    AccessCounters accessCounter_, userCounter_;
    DeferredRequests connectTaskList_;

    std::vector<StartProcess> processList_;
    std::atomic<std::size_t> processNow_{0};
    bool processProgressOn_ = false;                          // a game has steps of its own, so that all count by their weights
    bool isLoginSlow_ = false;                                // in this start the server has hung through the login
    std::array<std::atomic<int>, PROGRESS_PARTS> prgStart_{}; // percent; they count where the game has no steps of its own
};

} // namespace lumistra
