#pragma once
// News of the maker about this game: a banner, two texts and a link each. The last ones are kept for when the service is away.

#include "core/Lasting.h"
#include "core/Ref.h"

#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class Image;

class News {
public:
    struct Entry {
        std::string imageName, intro, bannerIntro, url;
        Ref<Image> banner;
    };

    static News& GetInstance() { return Only<News>(); }
    void GetNewsData(); // on a worker
    bool IsActive() const { return active_; }
    const std::vector<Entry>& GetEntries() const { return entries_; } // all of them with their banners, or none

    static std::vector<Entry> ReadList(std::string_view list); // entries without all fields are left out
    static std::string GetLangCodeByNews();                    // like jaJP

private:
    std::vector<Entry> entries_;
    bool active_ = false;
};

} // namespace lumistra
