// The byte preferences that hold all saves, files and pictures.

#include "engine/ByteStore.h"
#include "engine/Files.h"
#include "native/desktop/DesktopPlugin.h"
#include "native/desktop/NativeArguments.h"
#include "native/util/StringUtil.h"

#include <filesystem>

namespace lumistra::native {

using engine::ByteStore;
using engine::Files;
using engine::NativeClass;

namespace {

// Only the last part of the path counts: "shots/a.png" is written as "a.png" into the pictures
// folder, whatever folder the caller named. A failed write comes back as false, not as an
// exception.
bool SavePicture(const std::string& file, const Bytes& picture) {
    const std::string name = std::filesystem::path(file).filename().string();
    // "shots/" ends in an empty file name, and the two dotted names stand for folders, so none of
    // them can become a picture.
    if (name.empty() || name == "." || name == "..") return false;
    try {
        Files::Write(Files::PicturesFolder() + "/" + name, picture);
        return true;
    } catch (const IOException&) {
        return false;
    }
}

// Keys, the lengths of their values, and all values one after the other.
void PutTogether(const std::vector<OptText>& keys, const Array<std::int32_t>& lengths, const Bytes& values) {
    // With keys a and b, lengths 2 and 3 and five bytes of values, a gets bytes 0 and 1 and b gets
    // bytes 2 to 4.
    ByteStore::Entries entries;
    std::size_t from = 0;
    for (std::size_t i = 0; i < keys.size(); ++i) {
        const auto length = static_cast<std::size_t>(lengths[static_cast<long long>(i)]);
        // A missing key throws here. Nothing has been stored by then, because the entries go to
        // the store only after the loop.
        entries.emplace_back(keys[i].value(), Bytes(std::span(values).subspan(from, length)));
        from += length;
    }
    ByteStore::Main().Put(entries);
}

} // namespace

// Presence is what counts in the two questions: existPreference asks whether there is a value, not
// what is in it, and a file of length 0 exists, since only a negative length means none.
void DesktopPlugin::InstallStore() {
    NativeClass::Find("zelun.android.plugin.Utility")
        ->Method("putPreference", Typed([](const std::string& key, const Bytes& value) { ByteStore::Main().Put(key, value); }))
        .Method("putPreferences", Typed(&PutTogether))
        .Method("existPreference", Typed([](const std::string& key) { return ByteStore::Main().Get(key).has_value(); }))
        .Method("getPreference", Typed([](const std::string& key) { return ByteStore::Main().Get(key); }))
        .Method("removePreference", Typed([](const std::string& key) { ByteStore::Main().Remove(key); }))
        .Method("getPreferenceKeys", Typed([] {
                    // The keys leave as one text in the quoted form of util::StringUtil, so a
                    // comma within a key does not split it.
                    const std::vector<std::string> keys = ByteStore::Main().Keys();
                    return util::StringUtil::GetString(util::StringUtil::Texts(keys.begin(), keys.end()));
                }))
        .Method("fileExists", Typed([](const std::string& path) { return Files::Length(path) >= 0; }))
        .Method("readFile", Typed([](const std::string& path) { return Files::Read(path); }))
        .Method("saveToSd", Typed(&SavePicture));
}

} // namespace lumistra::native
