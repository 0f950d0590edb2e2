#pragma once
// Recommends the maker's other games. A list and its banners are packaged with the program; newer ones come from the service
// and are kept. What is shown is drawn by weight, and what is new and pressing first.

#include "base/Single.h"
#include "core/Array.h"
#include "online/LineupData.h"
#include "services/JarInflater.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

// The files of the lineup on this device: packaged ones and those that the service sent.
class LineupFiles {
public:
    LineupFiles();
    explicit operator bool() const { return archive_.has_value(); } // this program has a lineup
    OptBytes Find(const std::string& name) const;                   // the packaged one, else the one that the service sent
    OptBytes FindNewest(const std::string& name) const;             // the other way round

private:
    std::optional<JarInflater> archive_;
};

class LineupManager : public Single<LineupManager> {
public:
    virtual ~LineupManager() = default;
    virtual void Init() {}

    void Load(const Bytes& data); // how often each game was shown, from the client's record
    Bytes Write() const;

    void LoadLineupList(const Bytes& data);
    void Start(int num);                         // prepares so many to show; asks the service, so call it on a worker
    const std::vector<LineupData>& GetLineups(); // without the service
    bool CheckShowableLineup() const { return !showLineups_.empty(); }
    const std::vector<LineupData>& GetShowableLineups() const { return showLineups_; }
    void UnloadImage() {
        for (LineupData& entry : lineupList_) entry.UnloadImage();
    }

    static bool ExistPreferences(std::string_view name);
    static OptBytes GetPreferences(std::string_view name);
    static void PutPreferences(std::string_view name, const OptBytes& data);

private:
    void TakeNewList(const LineupFiles& files);
    std::vector<int> Weights() const;
    void Pick(std::size_t num, const LineupFiles& files);

    std::vector<LineupData> lineupList_, showLineups_;
    std::vector<int> showCount_; // by the game's number
};

} // namespace lumistra
