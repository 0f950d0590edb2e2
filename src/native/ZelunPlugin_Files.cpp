// Byte preferences, in which all saves live, and files.

#include "app/IApplication.h"
#include "base/JCalendar.h"
#include "base/StringUtil.h"
#include "base/TimeUtil.h"
#include "engine/Files.h"
#include "native/ZelunPlugin.h"
#include "native/util/StringUtil.h"
#include "services/Log.h"
#include "text/language/Language.h"

#include <filesystem>

namespace lumistra {

using engine::Files;

namespace {

// PutPreference, PutPreferences, GetPreference and RemovePreference all send their key through
// here, so with a root of "a/" the key "save" is stored as "a/save". GetPreferenceKeys hands out
// the stored form, root included.
std::string Prefixed(const std::string& key) {
    return Config::ROOT_FOLDER + key;
}

// A bare name is an ending: "png" becomes the time and ".png". Every "{date}" becomes the time.
std::string NameWithTime(const std::string& file) {
    JCalendar now(TimeUtil::TimeZone());
    const std::string stamp = now.GetString("[YYYY][MM][DD]-[HH][mm][ss]");
    // Any dot makes it a full name: "shot-{date}.png" keeps its own words, while "shot" counts as
    // an ending and gives the time and ".shot". The clock is read once, so every place in the name
    // shows the same time.
    const std::string name = file.find('.') == std::string::npos ? stamp + "." + file : file;
    return util::StringUtil::Replace(name, "{date}", stamp);
}

// Where the editor's builds keep their data.
std::string EditorFolder() {
    return IApplication::instance_ ? IApplication::instance_->GetDataPath() : Files::DataFolder();
}
std::string CaptureFolder() {
    return EditorFolder() + "/tmp/capture";
}

bool IsWithin(const std::filesystem::path& inner, const std::filesystem::path& outer) {
    // The comparison goes by whole path parts and does not look at the disk, so both paths must be
    // canonical already. "/a/b" in "/a" gives "b" and is within; "/a/bc" in "/a/b" gives "../bc"
    // and is not; equal paths give "." and count as within.
    const std::filesystem::path way = inner.lexically_relative(outer);
    return !way.empty() && *way.begin() != "..";
}

} // namespace

void ZelunPlugin::PutPreference(const std::string& key, std::span<const std::uint8_t> data) {
    native::Call("putPreference", Prefixed(key), Bytes(data));
}

void ZelunPlugin::PutPreferences(const std::vector<std::pair<std::string, Bytes>>& entries) {
    std::vector<OptText> keys;
    Array<std::int32_t> lengths(static_cast<int>(entries.size()));
    std::string values;
    for (const auto& [key, value] : entries) {
        // The size of keys is still the index of this entry, so the length must be set before the
        // key is added.
        lengths[static_cast<long long>(keys.size())] = value.Length();
        keys.push_back(Prefixed(key));
        values += AsText(value);
    }
    // The values travel as one block, and only the lengths tell where each ends: values of 3 and 5
    // bytes become lengths 3, 5 and a block of 8. Keys and lengths must therefore stay in the same
    // order.
    native::Call("putPreferences", keys, lengths, Bytes(AsBytes(values)));
}

OptBytes ZelunPlugin::GetPreference(const std::string& key) {
    return OnUiThread([name = Prefixed(key)]() -> OptBytes {
        // Asking first keeps a missing key (no value) apart from a stored empty value (empty
        // bytes), since the fallback of the next call is empty, too.
        if (!native::Ask("existPreference", false, name)) return std::nullopt;
        return native::Ask<Bytes>("getPreference", {}, name);
    });
}

void ZelunPlugin::RemovePreference(const std::string& key) {
    native::Call("removePreference", Prefixed(key));
}

std::vector<std::string> ZelunPlugin::GetPreferenceKeys() {
    const std::string& root = lumistra::Config::ROOT_FOLDER;
    std::vector<std::string> keys;
    const auto answer = native::util::StringUtil::GetStrArray(native::Ask<OptText>("getPreferenceKeys", std::nullopt));
    for (const OptText& key : answer.value_or(native::util::StringUtil::Texts())) {
        if (!key || key->empty()) continue;
        // Every key starts with an empty root, so in that case a slash marks the keys of others:
        // "save" is taken, "b/save" is not.
        const bool isOwn = root.empty() ? key->find('/') == std::string::npos : key->starts_with(root);
        if (isOwn) keys.push_back(*key);
    }
    return keys;
}

bool ZelunPlugin::FileExists(const std::string& path) {
    // Off the device a negative length stands for a missing file, so an empty file does exist.
    return OnUiThread([&] { return native::IsDevice() ? Utility->Ask<bool>("fileExists", path) : Files::Length(path) >= 0; });
}

OptBytes ZelunPlugin::ReadFile(const std::string& path) {
    return OnUiThread([&]() -> OptBytes {
        if (!FileExists(path)) return std::nullopt;
        return native::IsDevice() ? Utility->Ask<OptBytes>("readFile", path) : Files::Read(path);
    });
}

OptText ZelunPlugin::SaveToSd(const std::string& file, const Bytes& data) {
    return OnUiThread([&]() -> OptText {
        const std::string name = NameWithTime(file);
        // The caller gets the final name back, because the time in it was chosen here.
        if (native::IsDevice()) return Utility->Ask<bool>("saveToSd", name, data) ? OptText(name) : std::nullopt;
        if (lumistra::Config::HOST_EDITOR) {
            const std::string language = Language::Japanese() ? "" : "/" + Language::GetLanguageCode();
            const std::string path = EditorFolder() + "/sd" + language + "/" + name;
            Files::Write(path, data);
            Log::Info(path);
        }
        // Off the device the result is empty even after the editor has written the file; the path
        // is told only in the log.
        return std::nullopt;
    });
}

OptText ZelunPlugin::SaveToTmpCaptureDirectory(const std::string& file, const Bytes& data) {
    if (!lumistra::Config::HOST_EDITOR) return std::nullopt;
    const std::string path = CaptureFolder() + "/" + NameWithTime(file);
    Files::Write(path, data);
    Log::Info(path);
    return std::nullopt;
}

void ZelunPlugin::DeleteTmpCaptureDirectory() {
    if (lumistra::Config::HOST_EDITOR) Files::DeleteFolder(CaptureFolder());
}

bool ZelunPlugin::ExistsSaveDirectory(const std::string& dirName) {
    return Files::IsFolder(Files::DataFolder() + "/" + dirName);
}

void ZelunPlugin::CopyDirectory(const std::string& src, const std::string& dst) {
    if (!Files::IsFolder(src)) return;
    const auto from = std::filesystem::weakly_canonical(src), to = std::filesystem::weakly_canonical(dst);
    // Both directions matter. With the target inside the source the copy would run into itself;
    // with the source inside the target the next step would delete what is to be copied. So this
    // check must stay before DeleteFolder.
    if (IsWithin(from, to) || IsWithin(to, from)) throw ArgumentException("a folder cannot be copied into itself: " + src);
    // The target is replaced, not merged: files that only it had are gone afterwards. A missing
    // source returned earlier and leaves the target as it was.
    Files::DeleteFolder(dst);
    Files::MakeFolder(dst);
    std::filesystem::copy(from, to, std::filesystem::copy_options::recursive);
}

} // namespace lumistra
