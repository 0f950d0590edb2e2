/*
 * Carries a save over HTTP, one request for each step. Both Run methods raise done_ only after a
 * request has succeeded, so an exception leaves it at the failed piece, and the next Run on the
 * same object goes on there. A new object starts from the beginning.
 */
#include "game/service/SupportTransport.h"

#include "base/JInteger.h"
#include "base/JSystem.h"
#include "base/StringUtil.h"
#include "base/TimeUtil.h"
#include "base/URLEncoder.h"
#include "services/Config.h"
#include "services/Http.h"
#include "world/MyConfig.h"

#include <algorithm>

namespace lumistra {

namespace {

Bytes Fetch(const std::string& address) {
    Bytes reply = Http::Connect(address, std::nullopt, false);
    if (AsText(reply).starts_with("NG")) throw IOException("the support refuses");
    return reply;
}

} // namespace

std::string SupportTransport::Address() {
    // URL_SP must already hold the start of a query, since the rest is joined on with "&".
    return Config::URL_SP + "&ver=" + std::to_string(MyConfig::APPLI_VERSION);
}

// The date is taken once, here, so pieces sent by a later Run still carry the same one as the
// first.
SaveUpload::SaveUpload(const Bytes& information, const Bytes& package, std::string tag)
    : date_(TimeUtil::GetString(JSystem::CurrentTimeMillis(), "[YYYY].[MM].[DD]_[HH].[mm].[ss]")), tag_(std::move(tag)) {
    plan_.push_back({information, "info", 0});
    SupportTransfer::AddPieces(plan_, package, PIECE);
    steps_ = static_cast<int>(plan_.size());
}

void SaveUpload::Run() {
    for (; done_ < steps_; ++done_) {
        const SupportTransfer::SpTask& step = plan_[done_];
        Http::Connect(Address() + "&file=" + step.File + "&index=" + std::to_string(step.Position) + "&date=(" + date_ +
                          ")&uid=" + URLEncoder::Encode(tag_),
                      step.Data, true);
    }
}

void SaveDownload::Run() {
    constexpr int LARGEST = 64 * 1024 * 1024;
    const std::string file = Address() + "&load=" + (code_.empty() ? "save" : URLEncoder::Encode(code_)) + ".bin";
    if (steps_ == 0) {
        const int size = JInteger::ParseInt(util::StringUtil::Trim(AsText(Fetch(file + "&size=1"))));
        if (size < 0 || size > LARGEST) throw IOException("that cannot be a save");
        data_ = Bytes(size);
        // Rounds up: 100000 bytes make (100000 + 51199) / 51200 = 2 steps, the last of 48800
        // bytes. It is set after the size check and the buffer, so a failure before this makes the
        // next Run ask for the size again.
        steps_ = (size + PIECE - 1) / PIECE;
    }
    for (; done_ < steps_; ++done_) {
        const int at = done_ * PIECE, length = std::min(PIECE, data_.Length() - at);
        const Bytes piece = Fetch(file + "&pos=" + std::to_string(at) + "&len=" + std::to_string(length));
        if (piece.Length() != length) throw IOException("the support sent another piece than asked for");
        std::ranges::copy(piece, data_.begin() + at);
    }
}

} // namespace lumistra
