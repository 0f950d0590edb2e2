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
using engine::NativeValue;
using engine::ToNative;

namespace {

NativeValue SavePicture(engine::NativeArguments arguments) {
    const std::string name = std::filesystem::path(Text(arguments, 0)).filename().string();
    if (name.empty() || name == "." || name == "..") return false;
    try {
        Files::Write(Files::PicturesFolder() + "/" + name, Argument<Bytes>(arguments, 1));
        return true;
    } catch (const IOException&) {
        return false;
    }
}

// Keys, the lengths of their values, and all values one after the other.
NativeValue PutTogether(engine::NativeArguments arguments) {
    const auto keys = Argument<std::vector<OptText>>(arguments, 0);
    const auto lengths = Argument<Array<std::int32_t>>(arguments, 1);
    const auto values = Argument<Bytes>(arguments, 2);
    ByteStore::Entries entries;
    std::size_t from = 0;
    for (std::size_t i = 0; i < keys.size(); ++i) {
        const auto length = static_cast<std::size_t>(lengths[static_cast<long long>(i)]);
        entries.emplace_back(keys[i].value(), Bytes(std::span(values).subspan(from, length)));
        from += length;
    }
    ByteStore::Main().Put(entries);
    return {};
}

} // namespace

void DesktopPlugin::InstallStore() {
    NativeClass::Find("zelun.android.plugin.Utility")
        ->Method("putPreference",
                 [](engine::NativeArguments arguments) -> NativeValue {
                     ByteStore::Main().Put(Text(arguments, 0), Argument<Bytes>(arguments, 1));
                     return {};
                 })
        .Method("putPreferences", &PutTogether)
        .Method("existPreference",
                [](engine::NativeArguments arguments) -> NativeValue {
                    return ByteStore::Main().Get(Text(arguments, 0)).has_value();
                })
        .Method("getPreference",
                [](engine::NativeArguments arguments) { return ToNative(ByteStore::Main().Get(Text(arguments, 0))); })
        .Method("removePreference",
                [](engine::NativeArguments arguments) -> NativeValue {
                    ByteStore::Main().Remove(Text(arguments, 0));
                    return {};
                })
        .Method("getPreferenceKeys",
                [](engine::NativeArguments) -> NativeValue {
                    const std::vector<std::string> keys = ByteStore::Main().Keys();
                    return util::StringUtil::GetString(util::StringUtil::Texts(keys.begin(), keys.end()));
                })
        .Method("fileExists",
                [](engine::NativeArguments arguments) -> NativeValue { return Files::Length(Text(arguments, 0)) >= 0; })
        .Method("readFile", [](engine::NativeArguments arguments) { return ToNative(Files::Read(Text(arguments, 0))); })
        .Method("saveToSd", &SavePicture);
}

} // namespace lumistra::native
