#pragma once
// One of the maker's other games as it is recommended in one language: a text, a link, a banner, and how often it is picked.

#include "core/Array.h"
#include "core/Ref.h"
#include "graphics/image/Image.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class LineupData {
public:
    void Load(int gameId, std::string_view src); // a cell of the list

    int GetGameId() const { return gameId_; }
    const std::string& GetExplain() const { return explain_; }
    const std::string& GetURL() const { return url_; }
    void SetURL(std::string url) { url_ = std::move(url); }
    int GetPriority() const { return priority_; } // above 0: drawn first until it was shown once
    const Ref<Image>& GetImage() const { return image_; }
    std::string GetFileName() const; // of the banner; empty: it has none
    int GetRatio() const;            // its weight in this game; 0: it is never shown

    bool LoadImage(); // from what is on the device
    bool LoadImage(const std::function<OptBytes(const std::string& file)>& find);
    void UnloadImage();

private:
    struct Weight {
        int game, value;
    };

    int gameId_ = 0, priority_ = 0;
    std::string explain_, url_, file_;
    std::vector<Weight> ratio_; // the first one is the usual weight
    Ref<Image> image_;
};

} // namespace lumistra
