#pragma once
// A screenful of texts that are other ones in each frame, as numbers and names in a running game are.

#include "core/Utf8.h"

#include <string>
#include <vector>

namespace lumistra::bench {

constexpr int TEXTS = 300, SIGNS = 12;

class SampleTexts {
public:
    SampleTexts() : texts_(10 * TEXTS + 7) {
        for (std::size_t i = 0; i < texts_.size(); ++i) {
            for (std::size_t sign = 0; sign < SIGNS; ++sign)
                utf8::Append(texts_[i], 0x4E00 + static_cast<char32_t>((i + 31 * sign) % 500));
        }
    }

    // Gives each text of the next frame to the work, with its number.
    template <class Work>
    void ForFrame(const Work& work) {
        for (int i = 0; i < TEXTS; ++i) work(i, texts_[next_++ % texts_.size()]);
    }

private:
    std::vector<std::string> texts_;
    std::size_t next_ = 0;
};

} // namespace lumistra::bench
