#pragma once
// Visits other players who have come about as far: their game is fetched and played in place of the suspended one. Also the
// ranking of this game's players.

#include "core/Array.h"
#include "game/kit/Work.h"
#include "game/service/ServiceForm.h"

#include <cstdint>
#include <string>
#include <vector>

namespace lumistra {

class MatchForm : public ServiceForm {
public:
    static constexpr int FORMID_MATCH = 904;
    enum Type { TYPE_MATCHING, TYPE_RANKING };

    struct UserRecord {
        int rank_ = 0;                               // 0: not from the ranking
        int friendId_ = 0, number_ = 0;              // whose game, and which of theirs
        int visitor_ = 0;                            // how many have visited it
        std::string innName_{}, country_{}, name_{}; // of the shop, and of the player
        int year_ = 0, month_ = 0, week_ = 0;
        std::int64_t money_ = 0;
    };

    explicit MatchForm(Type type = TYPE_MATCHING) : ServiceForm(FORMID_MATCH), type_(type) {}
    const char* ClassName() const override { return "MatchForm"; }
    std::string ToString() const override { return "MatchForm:" + std::to_string(type_); }

    // Requests, on workers
    static std::vector<UserRecord> FindUsers(int year);
    static std::vector<UserRecord> FindRanking();
    static Bytes FetchGame(const UserRecord& user); // who sees one more visitor
    static void UploadGame(const Bytes& picture);   // so that others can visit this player

    const std::vector<UserRecord>& GetUsers() const { return userList_; } // the last ones found
    void Visit(const Bytes& record);                                      // plays their game, if it loads

protected:
    void SetUp() override;
    bool IsWaiting() const override { return searching_.IsRunning() || fetching_.IsRunning(); }
    void Step() override;
    void Paint(Graphics& g) override;

private:
    static constexpr int USER_MAX = 3, TOPRANK_MAX = 7;
    static constexpr int SEARCH = USER_MAX, RANKING = USER_MAX + 1, ROWS = USER_MAX + 2; // the commands below the players

    const Type type_;
    std::vector<UserRecord> userList_;
    Work<std::vector<UserRecord>> searching_;
    Work<Bytes> fetching_;
};

} // namespace lumistra
