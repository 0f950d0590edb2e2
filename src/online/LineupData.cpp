#include "online/LineupData.h"

#include "base/JInteger.h"
#include "base/StringUtil.h"
#include "online/LineupManager.h"
#include "online/ZelunBase.h"
#include "services/Config.h"
#include "services/Log.h"

#include <algorithm>
#include <cctype>

namespace lumistra {

using util::StringUtil;

// Such as "text@link@banner@1@0,50&111,20": it weighs 50, but 20 in game 111, and -1 would be the usual 50 there, too.
void LineupData::Load(int gameId, std::string_view src) {
    enum { EXPLAIN, URL, FILE, PRIORITY, WEIGHTS };
    const std::vector<std::string> fields = StringUtil::Split(src, "@");
    gameId_ = gameId;
    explain_ = fields.at(EXPLAIN);
    url_ = fields.at(URL);
    file_ = fields.at(FILE);
    priority_ = JInteger::ParseInt(fields.at(PRIORITY));
    ratio_.clear();
    for (const std::string& pair : StringUtil::Split(fields.at(WEIGHTS), "&")) {
        const std::vector<std::int32_t> numbers = StringUtil::SplitIntegers(pair, ",");
        ratio_.push_back({numbers.at(0), numbers.at(1)});
    }
}

// The list comes from a server: its names stay within the folder of banners.
std::string LineupData::GetFileName() const {
    const auto isPlain = [](unsigned char sign) { return std::isalnum(sign) || sign == '_' || sign == '-'; };
    return std::ranges::all_of(file_, isPlain) ? "gm" + std::to_string(gameId_) + file_ + ".png" : "";
}

int LineupData::GetRatio() const {
    if (explain_.empty() || url_.empty() || gameId_ == Config::PID || ratio_.empty()) return 0;
    constexpr bool IN_THIS_LANGUAGE = true, IN_THE_STORE = true;
    const std::vector<GameAppli> known = ZelunBase::GetInstance()->GetAppList(IN_THIS_LANGUAGE, IN_THE_STORE);
    if (std::ranges::find(known, gameId_, &GameAppli::Pid) == known.end()) return 0;
    for (std::size_t i = 1; i < ratio_.size(); ++i)
        if (ratio_[i].game == Config::PID && ratio_[i].value != -1) return ratio_[i].value;
    return std::max(ratio_[0].value, 0);
}

bool LineupData::LoadImage() {
    const bool isRead = Log::InfoOnFailure("a banner of the lineup", [this] {
        const LineupFiles files;
        LoadImage([&](const std::string& file) { return files.Find(file); });
    });
    return isRead && image_;
}

bool LineupData::LoadImage(const std::function<OptBytes(const std::string& file)>& find) {
    const std::string file = GetFileName();
    if (image_ || file.empty()) return image_ != nullptr;
    if (const OptBytes data = find(file)) image_ = Image::Load(*data);
    return image_ != nullptr;
}

void LineupData::UnloadImage() {
    if (image_) image_->Dispose();
    image_ = nullptr;
}

} // namespace lumistra
