/*
 * Fetches the list of news and a banner for each entry, and hands both to the UI thread in one
 * step. GetNewsData runs through it in order: the list from the service or else the stored one,
 * its parsing by ReadList, then each banner from storage or from the service. What arrives fresh
 * is stored for the next time. A run that can't complete its banners leaves the entries shown so
 * far as they are.
 */
#include "game/service/spare/News.h"

#include "base/Hooks.h"
#include "base/StringUtil.h"
#include "base/URLEncoder.h"
#include "graphics/image/Image.h"
#include "online/ZelunBase.h"
#include "services/Http.h"
#include "services/Log.h"
#include "services/ServiceSettings.h"
#include "services/Storage.h"
#include "text/language/Language.h"

namespace lumistra {

using util::StringUtil;

namespace {

constexpr const char* LIST = "news.bin";

std::string FileOf(std::string_view name) {
    return "news/" + std::string(name);
}
OptBytes ReadStored(std::string_view name) {
    return Storage::Read(Storage::MEDIA_DATAFOLDER, true, FileOf(name));
}
void Store(std::string_view name, const OptBytes& data) {
    Storage::Write(Storage::MEDIA_DATAFOLDER, true, FileOf(name), data);
}

// The service names the file: nothing but a plain name in our own folder.
bool IsPlainName(std::string_view name) {
    constexpr std::string_view PLAIN = "0123456789abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ_-.";
    // The list lies in the same folder as the banners, so a banner of that name would overwrite
    // it. A leading dot is refused because the allowed characters alone would let ".." through.
    if (name.empty() || name == LIST || name.starts_with('.')) return false;
    // No slash or backslash is among the allowed characters, so a name can't lead into another
    // folder.
    return name.find_first_not_of(PLAIN) == name.npos;
}

OptBytes AskForList() {
    try {
        const OptBytes reply = ZelunBase::Connect(ZelunBase::BaseAddress(service_settings::NEWS_HOST) +
                                                  "com/cgi/getNews.php?lang=" + News::GetLangCodeByNews());
        // An empty reply counts as no answer, so GetNewsData falls back on the stored list instead
        // of storing nothing over it.
        return reply && !reply->IsEmpty() ? reply : std::nullopt;
    } catch (const std::exception&) {
        Log::Info("サーバ取得に失敗したため、端末からお知らせ情報を復帰します。");
        return std::nullopt;
    }
}

OptBytes AskForBanner(const std::string& name) {
    try {
        Bytes reply = Http::Connect(ZelunBase::BaseAddress(service_settings::NEWS_HOST) +
                                        "com/do900/news/res/getImgData.php?img=" + URLEncoder::Encode(name),
                                    std::nullopt, false);
        return reply.IsEmpty() ? std::nullopt : OptBytes(std::move(reply));
    } catch (const std::exception&) {
        Log::Info("バナー画像の取得に失敗しました。");
        return std::nullopt;
    }
}

} // namespace

std::string News::GetLangCodeByNews() {
    std::string code = Language::GetLanguageCode();
    // Turns "ja-JP" into "jaJP", the form that goes into the query of AskForList.
    std::erase(code, '-');
    return code;
}

std::vector<News::Entry> News::ReadList(std::string_view list) {
    // FIELDS comes last and so equals the number of fields, 4; the other names are their positions
    // in a line.
    enum { IMG_NAME, INTRO, BNR_INTRO, URL, FIELDS };
    std::vector<Entry> entries;
    for (const std::string& line : StringUtil::Split(list, "|", true)) {
        const std::vector<std::string> fields = StringUtil::Split(line, "#");
        // "a.png#Hello#Big news" has three fields and is dropped; fields beyond the fourth are
        // ignored. The name is checked here, before GetNewsData uses it for a file or a request.
        if (fields.size() >= FIELDS && IsPlainName(fields[IMG_NAME]))
            entries.push_back({fields[IMG_NAME], fields[INTRO], fields[BNR_INTRO], fields[URL], nullptr});
    }
    return entries;
}

// Banners are kept under their names and never fetched twice.
void News::GetNewsData() {
    // Kept apart from the list in use, because only an answer of the service is written back at
    // the end.
    const OptBytes fresh = AskForList();
    const OptBytes list = fresh ? fresh : ReadStored(LIST);
    if (!list) {
        Log::Info("表示できるお知らせ情報がありません。");
        return;
    }
    std::vector<Entry> entries = ReadList(utf8::Clean(AsText(*list)));
    for (Entry& entry : entries) {
        const OptBytes stored = ReadStored(entry.imageName);
        const OptBytes picture = stored ? stored : AskForBanner(entry.imageName);
        // One missing banner gives up the whole update, since entries are shown with all their
        // banners or not at all.
        if (!picture) return;
        entry.banner = Image::Load(*picture); // fails for an error's page, which must not be kept
        if (!stored) Store(entry.imageName, picture);
    }
    // Comes after the loop, so a list whose banners could not all be loaded doesn't replace the
    // stored one.
    if (fresh) Store(LIST, fresh);
    // The entries are captured by reference, so this relies on OnUiThread having run the function
    // before GetNewsData returns.
    OnUiThread([&] {
        entries_ = std::move(entries);
        active_ = true;
    });
}

} // namespace lumistra
