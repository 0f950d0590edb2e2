#include "services/Config.h"

#include "base/StringUtil.h"
#include "engine/Device.h"

namespace lumistra {

namespace {

struct Setting {
    std::string_view name;
    std::variant<bool*, int*, std::string*> value;
    bool isOwn; // not for a game inside a container
};

#define SETTING(type, name, value) {#name, &Config::name, false},
#define OWN_SETTING(type, name, value) {#name, &Config::name, true},
constexpr Setting SETTINGS[] = {
#include "services/ConfigSettings.def"
};
#undef OWN_SETTING
#undef SETTING

const Setting* Find(std::string_view name) {
    for (const Setting& setting : SETTINGS) {
        if (setting.name == name) return &setting;
    }
    return nullptr;
}

void Apply(const Setting& setting, const Config::Value& row) {
    if (bool* const* flag = std::get_if<bool*>(&setting.value))
        **flag = std::get<bool>(row.value);
    else if (int* const* number = std::get_if<int*>(&setting.value))
        **number = std::get<int>(row.value);
    else
        *std::get<std::string*>(setting.value) = std::get<std::string_view>(row.value);
}

} // namespace

void Config::Create(std::span<const Value> game, bool isRootApplication) {
    const Value* applicationType = nullptr;
    for (const Value& row : game) {
        const Setting* setting = Find(row.name);
        if (!setting || (setting->isOwn && !isRootApplication)) continue;
        if (row.name == "APPLI_TYPE")
            applicationType = &row;
        else
            Apply(*setting, row);
    }
    if (HOST_EDITOR) EmulateBuild();
    // The type of a device build is the framework's; only an editor may pretend another one.
    if (HOST_EDITOR && applicationType) APPLI_TYPE = std::get<int>(applicationType->value);
    if (!DEBUG) return;
    for (const Setting& setting : SETTINGS) {
        if (setting.name.starts_with("LANG_") && setting.name.ends_with("_ENABLE")) *std::get<bool*>(setting.value) = true;
    }
}

Platforms Config::Platform() {
    return HOST_EDITOR && editorPlatform_ >= 0 ? static_cast<Platforms>(editorPlatform_) : Platforms::Android;
}

std::string Config::GetPlatform() {
    return std::string(engine::Device::Model());
}

std::string Config::ConvertExtension(std::string_view file) {
    if (!IsFromStore()) return std::string(file);
    return util::StringUtil::Replace(util::StringUtil::Replace(file, ".gif", ".png"), ".mld", ".ogg");
}

} // namespace lumistra
