#pragma once
// A party of people: a leader and those who walk behind in single file and use shelves together. Staff are parties of one.

#include "base/Vector3D.h"
#include "core/Ref.h"
#include "world/tables/Names.h"

#include <array>
#include <vector>

namespace lumistra {

class Group : public Object {
public:
    enum { STATE_NORMAL, STATE_FINISH }; // finished: the leader has left
    static constexpr int SAVELEADER_POS_MAX = 8;
    static constexpr float FOLLOW_DIS = 25, FOLLOW_DIS_SHORT = 8.333333f;

    int uid_ = 0;
    Weak<Human> leader_;
    std::vector<Weak<Human>> sub_;                                // in walking order, the leader first
    std::array<Vector3D, SAVELEADER_POS_MAX> saveLeaderPosAry_{}; // where the leader was in the last steps, as a ring
    int saveLeaderPosAryIndex_ = 0;                               // the oldest of them, which is written next
    int state_ = STATE_NORMAL;
    bool isLeaderMove_ = false;
    bool isLeaderOutStore_ = false;

    void Init();
    Human* GetLeader() const { return leader_.Get(); }
    bool IsLeader(const Human& human) const;
    void ChangeState(int state) { state_ = state; }
    static int GetGroupUniqueId(const Map& map);

    void Update_saveLeaderPos();
    void Update();
    // Where backHuman stands in this step, behind frontHuman.
    Vector3D GetFollowPos(const Human& frontHuman, const Human& backHuman) const;
    void SetHaveMoney(); // from what the members bring along

    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream);
    void DeserializeFinal(const Map& map);

private:
    void LookAtLeader(); // whether it walks, and where
    float GetFollowDistance(const Human& frontHuman, const Human& backHuman) const;

    struct SavedLinks {
        int leaderUid = -1;
        std::vector<int> subUids;
    };
    SavedLinks savedLinks_; // until everybody is loaded
};

} // namespace lumistra
