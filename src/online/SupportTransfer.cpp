/*
 * Sends a save to the support server as an info text followed by numbered pieces, and fetches a
 * stored save back by its code. SpOut has MakeSendDataTask build the tasks and sends them in
 * order; SpIn asks for the size first, gathers the pieces in one buffer and finally requests the
 * deletion of a save that has a code. Both work request by request in the calling thread and
 * report through an optional Progress.
 */
#include "online/SupportTransfer.h"

#include "app/IApplication.h"
#include "base/Hooks.h"
#include "base/JInteger.h"
#include "base/JLocale.h"
#include "base/JSystem.h"
#include "base/StringUtil.h"
#include "base/TimeUtil.h"
#include "base/URLEncoder.h"
#include "native/ZelunPlugin.h"
#include "online/ZelunBase.h"
#include "services/Config.h"
#include "services/Log.h"
#include "services/ServiceSettings.h"

#include <algorithm>

namespace lumistra {

using util::StringUtil;

namespace {

void Tell(Ptr<Progress> progress, std::int64_t done, std::int64_t all) {
    // The 64-bit product matters: 64 MiB times 100 exceeds an int. A total of 0 gives 0 percent,
    // which both transfers use to reset the display at their start; 1 of 3 gives 33.
    if (progress) progress->Value = all == 0 ? 0 : static_cast<int>(done * 100 / all);
}

std::string DeviceName() {
    if (Config::HOST_EDITOR) return "Editor";
    return Config::APPLI_TYPE == Config::APPLITYPE_ANDROID ? ZelunPlugin::GetModel() : "iOS";
}

// The script and the code of the last request that failed, and the failure itself.
std::string Describe(const std::exception_ptr& error) {
    std::string text = "error=";
    if (const std::string url = Http::GetErrorUrl(); !url.empty()) {
        // The query is cut off first, since a slash or dot in it would mislead the searches below.
        // A path ending in "/save.php" with code 500 gives "save,500". Without a slash, npos + 1
        // wraps to 0 and the whole path is kept.
        const std::string path = url.substr(0, url.find('?'));
        const std::string file = path.substr(path.rfind('/') + 1);
        text += file.substr(0, file.rfind('.')) + "," + std::to_string(Http::GetErrorCode()) + "\n";
    }
    return text + ErrorText(error);
}

std::string UploadName(std::string_view name) {
    const std::string date = TimeUtil::GetString(JSystem::CurrentTimeMillis(), "([YYYY].[MM].[DD]_[HH].[mm].[ss])");
    std::string cleaned(name);
    std::erase_if(cleaned, [](char sign) { return sign == '\b' || sign == '\r' || sign == '\n' || sign == '\t'; });
    // This is a view into cleaned, which must stay unchanged until the name is built. A name of
    // nothing but blanks leaves the date alone.
    const std::string_view trimmed = StringUtil::Trim(cleaned);
    return trimmed.empty() ? date : date + URLEncoder::Encode(" " + std::string(trimmed));
}

std::string StoredName(std::string_view code) {
    // The code is encoded because it becomes part of a query, where a sign such as '&' would end
    // the value.
    return code.empty() ? "save.bin" : URLEncoder::Encode(code) + ".bin";
}

} // namespace

std::string SupportTransfer::URL_SP() {
    // The address already contains "?pid=", so callers append their parameters with '&'.
    return ZelunBase::BaseAddress(service_settings::SUPPORT_UPLOADS) +
           (ZelunBase::IsDevelopment() ? "save_debug.php" : "save.php") + "?pid=" + std::to_string(Config::PID);
}

std::vector<SupportTransfer::SpTask> SupportTransfer::MakeSendDataTask(const Bytes& data, std::string_view infomation,
                                                                       const std::exception_ptr& error) {
    std::string text = "dev=" + Config::GetPlatform() + "[" + OnUiThread(&DeviceName) + "]\n";
    text += "ver=" + std::to_string(Config::APPLI_VERSION) + "\n";
    if (const std::string user = ZelunBase::GetInstance()->GetUserId(); !user.empty()) text += "userid=" + user + "\n";
    text += "locale=" + JLocale::GetDefault().ToString() + "\n";
    text += infomation;
    // Closes the caller's text with a line break if it has none, so that "error=" starts on its
    // own line.
    if (!infomation.empty() && !infomation.ends_with('\n')) text += '\n';
    if (error) text += Describe(error);

    // The info task comes first even when there is no data, so the list is never empty.
    std::vector<SpTask> tasks{{Bytes(AsBytes(text)), "info", 0}};
    AddPieces(tasks, data, PIECE);
    return tasks;
}

// Numbers the pieces from 0; the last may be shorter. With PIECE, 2,500,000 bytes give two pieces
// of 1,048,576 and one of 402,848. Empty data adds nothing. pieceSize must be above 0, or the data
// would never shrink and the loop never end.
void SupportTransfer::AddPieces(std::vector<SpTask>& tasks, std::span<const std::uint8_t> data, std::size_t pieceSize) {
    for (int number = 0; !data.empty(); ++number) {
        const auto piece = data.first(std::min(pieceSize, data.size()));
        tasks.push_back({Bytes(piece), "save", number});
        data = data.subspan(piece.size());
    }
}

void SupportTransfer::SpOut(Ptr<Progress> progress, const Bytes& data, std::string_view name, std::string_view infomation,
                            const std::exception_ptr& error) {
    Tell(progress, 0, 0);
    const std::string package = IApplication::GetPackageName();
    const std::string base =
        URL_SP() + "&ver=" + std::to_string(Config::APPLI_VERSION) + (error ? "&err=1" : "") + "&pkg=" + package;
    // Made once before the loop: the name contains the current time, and all pieces of one upload
    // must carry the same name.
    const std::string upload = UploadName(name);
    const std::vector<SpTask> tasks =
        MakeSendDataTask(data, "pkg=" + package + (infomation.empty() ? "" : "\n" + std::string(infomation)), error);
    for (std::size_t i = 0; i < tasks.size(); ++i) {
        Http::Connect(base + "&file=" + tasks[i].File + "&index=" + std::to_string(tasks[i].Position) + "&name=" + upload,
                      tasks[i].Data, true);
        // Counts tasks, not bytes: the info and three pieces show 25, 50, 75 and 100.
        Tell(progress, static_cast<std::int64_t>(i) + 1, static_cast<std::int64_t>(tasks.size()));
    }
}

Bytes SupportTransfer::SpIn(Ptr<Progress> progress, std::string_view code) {
    constexpr int NOTHING_THERE = -200, LARGEST = 64 * 1024 * 1024;
    Tell(progress, 0, 0);
    const std::string base = URL_SP() + "&ver=" + std::to_string(Config::APPLI_VERSION),
                      load = base + "&load=" + StoredName(code);

    const std::string answer = utf8::Clean(AsText(Http::Connect(load + "&size=1", std::nullopt, false)));
    // "NG" followed by a line "-200" means that nothing is stored and gives an empty result; any
    // other refusal throws.
    if (answer.starts_with("NG")) {
        const std::vector<std::string> lines = StringUtil::Split(answer, "\n");
        if (lines.size() > 1 && JInteger::ParseInt(lines[1]) == NOTHING_THERE) return {};
        throw IOException("the support refuses the download");
    }
    const int size = JInteger::ParseInt(StringUtil::Trim(answer));
    // Checked before the buffer is allocated, because the number comes from the server. A size of
    // 0 passes, skips the loop and returns empty data.
    if (size < 0 || size > LARGEST) throw IOException("the stored data cannot be a save");

    Bytes data(size);
    for (int at = 0; at < size;) {
        const int length = std::min(PIECE, size - at);
        const Bytes piece =
            Http::Connect(load + "&pos=" + std::to_string(at) + "&len=" + std::to_string(length), std::nullopt, false);
        // A shorter piece would leave a gap in the buffer and a longer one could write past its
        // end.
        if (piece.Length() != length) throw IOException("the support sent another piece than asked for");
        std::ranges::copy(piece, data.begin() + at);
        at += length;
        Tell(progress, at, size);
    }
    // Deletion comes only after every piece has arrived with the right length; an exception above
    // leaves the stored save to be fetched again. A failed deletion is logged and the data still
    // returned.
    if (!code.empty() && !Config::DEBUG)
        Log::InfoOnFailure("a fetched save stays on the server",
                           [&] { Http::Connect(base + "&delete=" + StoredName(code), std::nullopt, true); });
    return data;
}

} // namespace lumistra
