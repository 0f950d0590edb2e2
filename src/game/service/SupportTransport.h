#pragma once
// Carries saves to the support and back in small pieces, through the script in the game's own folder. After a failure, running it
// again goes on with the piece that failed. The framework's `SupportTransfer` uses the maker's common script, and begins anew.

#include "core/Array.h"
#include "online/SupportTransfer.h"

#include <atomic>
#include <string>
#include <vector>

namespace lumistra {

class SupportTransport {
public:
    static constexpr int PIECE = 51200;

    virtual ~SupportTransport() = default;
    virtual void Run() = 0; // on a worker
    int GetPercent() const { return steps_ == 0 ? 0 : done_ * 100 / steps_; }

protected:
    static std::string Address();

    std::atomic<int> steps_{0}, done_{0};
};

class SaveUpload : public SupportTransport {
public:
    // The information comes first. The tag marks what ended the game.
    SaveUpload(const Bytes& information, const Bytes& package, std::string tag);
    void Run() override;

private:
    std::vector<SupportTransfer::SpTask> plan_;
    const std::string date_, tag_;
};

class SaveDownload : public SupportTransport {
public:
    explicit SaveDownload(std::string code) : code_(std::move(code)) {} // empty: whatever lies ready
    void Run() override;
    const Bytes& GetData() const { return data_; } // empty: there was nothing

private:
    const std::string code_;
    Bytes data_;
};

} // namespace lumistra
