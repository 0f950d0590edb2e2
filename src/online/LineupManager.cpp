#include "online/LineupManager.h"

#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "base/JInteger.h"
#include "base/JRandom.h"
#include "base/StringUtil.h"
#include "online/AnalyticsTracker.h"
#include "online/ZelunBase.h"
#include "services/Compressor.h"
#include "services/Log.h"
#include "services/ServiceSettings.h"
#include "services/Storage.h"
#include "services/StreamUtil.h"
#include "text/language/Language.h"

#include <algorithm>
#include <limits>
#include <numeric>

namespace lumistra {

using util::StringUtil;

namespace {

constexpr const char *ARCHIVE = "lineup.dat", *LIST = "list.bin", *STAMP = "update.txt";
constexpr int HIGHEST_GAME = std::numeric_limits<std::int16_t>::max() - 1;

// The store's page, and what its visitors came from.
std::string StoreLink(const std::string& application) {
    return std::string(service_settings::STORE_APP_PAGE) + application +
           "&referrer=utm_source%3Dappli%26utm_medium%3Dhouse_ad%26utm_content%3D" +
           zelun::analytics::AnalyticsTracker::GetApplicationName() + "_title%26utm_campaign%3Dbanner";
}

} // namespace

// --- Files

LineupFiles::LineupFiles() {
    if (OptBytes data = Storage::Read(Storage::MEDIA_RESOURCE, false, ARCHIVE)) archive_.emplace(std::move(*data));
}

OptBytes LineupFiles::Find(const std::string& name) const {
    const OptBytes packaged = archive_ ? archive_->GetData(name) : std::nullopt;
    return packaged ? packaged : LineupManager::GetPreferences(name);
}

OptBytes LineupFiles::FindNewest(const std::string& name) const {
    const OptBytes sent = LineupManager::GetPreferences(name);
    if (sent && !sent->IsEmpty()) return sent;
    return archive_ ? archive_->GetData(name) : std::nullopt;
}

bool LineupManager::ExistPreferences(std::string_view name) {
    return Storage::Exists(Storage::MEDIA_DATAFOLDER, "lineup/" + std::string(name));
}
OptBytes LineupManager::GetPreferences(std::string_view name) {
    return Storage::Read(Storage::MEDIA_DATAFOLDER, true, "lineup/" + std::string(name));
}
void LineupManager::PutPreferences(std::string_view name, const OptBytes& data) {
    Storage::Write(Storage::MEDIA_DATAFOLDER, true, "lineup/" + std::string(name), data);
}

// --- How often they were shown

void LineupManager::Load(const Bytes& data) {
    ByteArrayInputStream stream(data);
    showCount_.assign(static_cast<std::size_t>(std::max<int>(StreamUtil::ReadShort(stream), 0)), 0);
    for (int& count : showCount_) count = StreamUtil::ReadByte(stream);
}

Bytes LineupManager::Write() const {
    ByteArrayOutputStream stream;
    StreamUtil::WriteShort(stream, static_cast<int>(showCount_.size()));
    for (const int count : showCount_) StreamUtil::WriteByte(stream, count);
    return stream.ToByteArray();
}

// --- The list

namespace {

using ByLanguage = std::vector<std::optional<LineupData>>; // one game; none where it is not recommended

// A line has the number of a game and a cell for each language.
std::vector<ByLanguage> ReadList(const std::string& text) {
    std::vector<ByLanguage> games;
    for (const std::string& line : StringUtil::Split(text, "\n", true)) {
        const std::vector<std::string> cells = StringUtil::Split(line, "\t");
        const int number = JInteger::ParseInt(cells[0]);
        if (number < 0 || number > HIGHEST_GAME) continue;
        ByLanguage& game = games.emplace_back();
        for (std::size_t i = 1; i < cells.size(); ++i) {
            LineupData entry;
            entry.Load(number, cells[i]);
            if (entry.GetURL().find("://") == std::string::npos) entry.SetURL(StoreLink(entry.GetURL()));
            game.push_back(entry.GetRatio() > 0 ? std::optional(std::move(entry)) : std::nullopt);
        }
    }
    return games;
}

std::vector<LineupData> InLanguage(const std::vector<ByLanguage>& games, int language) {
    std::vector<LineupData> list;
    for (const ByLanguage& game : games)
        if (language < std::ssize(game) && game[language]) list.push_back(*game[language]);
    return list;
}

} // namespace

// Where the player's language has no game at all, the Japanese ones count.
void LineupManager::LoadLineupList(const Bytes& data) {
    Log::InfoOnFailure("the lineup", [&] {
        const std::vector<ByLanguage> games = ReadList(StringUtil::GetString(Compressor::Expand(data)));
        std::vector<LineupData> list = InLanguage(games, Language::Get());
        if (list.empty()) list = InLanguage(games, Language::JAPANESE);
        lineupList_ = std::move(list);
    });
}

const std::vector<LineupData>& LineupManager::GetLineups() {
    if (!lineupList_.empty()) return lineupList_;
    Log::InfoOnFailure("the lineup", [this] {
        const LineupFiles files;
        const OptBytes list = files ? files.FindNewest(LIST) : std::nullopt;
        if (list) LoadLineupList(*list);
    });
    return lineupList_;
}

// --- What is shown

void LineupManager::TakeNewList(const LineupFiles& files) {
    const OptBytes stamp = files.FindNewest(STAMP);
    const std::vector<Bytes> parts =
        ZelunBase::GetInstance()->ConnectLineupList(stamp ? utf8::Clean(AsText(*stamp)) : std::string());
    if (parts.size() < 2) return;
    PutPreferences(LIST, parts[0]);
    PutPreferences(STAMP, parts[1]);
}

void LineupManager::Start(int num) {
    showLineups_.clear(); // their banners are gone
    const LineupFiles files;
    if (!files) return;
    Log::InfoOnFailure("a newer lineup", [&] { TakeNewList(files); });
    OptBytes list;
    Log::InfoOnFailure("the lineup", [&] { list = files.FindNewest(LIST); });
    if (!list) return;
    LoadLineupList(*list);
    std::size_t games = showCount_.size();
    for (const LineupData& entry : lineupList_) games = std::max(games, static_cast<std::size_t>(entry.GetGameId()) + 1);
    showCount_.resize(games);
    Pick(static_cast<std::size_t>(std::max(num, 0)), files);
}

std::vector<int> LineupManager::Weights() const {
    constexpr int PRESSING = 10'000'000;
    std::vector<int> weights;
    for (const LineupData& entry : lineupList_) {
        const bool isPressing = entry.GetPriority() > 0 && showCount_[entry.GetGameId()] == 0;
        weights.push_back(entry.GetRatio() + (isPressing ? PRESSING : 0));
    }
    return weights;
}

// Each is drawn once at most, and only those with a banner count.
void LineupManager::Pick(std::size_t num, const LineupFiles& files) {
    const auto findBanner = [&](const std::string& file) -> OptBytes {
        if (OptBytes known = files.Find(file)) return known;
        const std::vector<Bytes> parts = ZelunBase::GetInstance()->ConnectLineupImage(file);
        if (parts.empty()) return std::nullopt;
        PutPreferences(file, parts[0]);
        return parts[0];
    };
    JRandom random;
    std::vector<int> weights = Weights();
    std::vector<std::size_t> picked;
    while (picked.size() < num) {
        const std::int64_t sum = std::accumulate(weights.begin(), weights.end(), std::int64_t{0});
        if (sum < 1) break;
        std::int64_t left = random.NextInt() % sum; // weights 3, 0 and 2: 0 to 2 draw the first, 3 and 4 the third
        std::size_t i = 0;
        while (left >= weights[i]) left -= weights[i++];
        weights[i] = 0;
        Log::InfoOnFailure("a banner of the lineup", [&] {
            if (lineupList_[i].LoadImage(findBanner)) picked.push_back(i);
        });
    }
    if (picked.size() < num) return UnloadImage(); // all that were wanted, or none
    for (const std::size_t i : picked) {
        showLineups_.push_back(lineupList_[i]);
        ++showCount_[lineupList_[i].GetGameId()];
    }
}

} // namespace lumistra
