#pragma once
// Named counts of what happens in the program, which gather until the service has taken them. From any thread.

#include <cstdint>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class InputStream;
class OutputStream;

class AccessCounters {
public:
    struct AccessCount {
        std::string name_;
        std::int64_t value_ = 0;
        std::string ToString() const { return name_ + (value_ >= 0 ? "+" : "") + std::to_string(value_); }
    };

    void Count(std::string_view name, int up);
    std::vector<AccessCount> GetPending() const;
    void Remove(const std::vector<AccessCount>& sent); // what was counted meanwhile stays
    void Clear();

    void Write(OutputStream& stream) const;
    void Read(InputStream& stream);

private:
    mutable std::mutex lock_;
    std::vector<AccessCount> counts_; // in the order of their first use
};

} // namespace lumistra
