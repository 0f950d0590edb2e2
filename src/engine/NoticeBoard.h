#pragma once
// Short texts at the lower edge of the screen, one after the other.

#include <deque>
#include <mutex>
#include <string>
#include <string_view>

namespace lumistra::engine {

class NoticeBoard {
public:
    void Add(std::string_view text, float seconds); // from any thread
    bool IsEmpty() const;
    void Draw();

private:
    struct Notice {
        std::string text;
        float seconds = 0;
        long long startNanos = 0; // 0: not shown yet
    };

    mutable std::mutex lock_;
    std::deque<Notice> notices_;
};

} // namespace lumistra::engine
