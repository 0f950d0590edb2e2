#include "app/InterfaceBase.h"

#include "base/JDouble.h"
#include "base/JInteger.h"
#include "base/JLong.h"
#include "base/StringUtil.h"
#include "core/Lasting.h"
#include "services/Config.h"
#include "services/Log.h"
#include "services/ReflectionUtil.h"
#include "services/Storage.h"

#include <algorithm>
#include <cctype>

namespace lumistra {

using util::StringUtil;

std::map<std::string, std::unique_ptr<SceneComponent>>& SceneComponent::Scene() {
    static auto& scene = Lasting(new std::map<std::string, std::unique_ptr<SceneComponent>>);
    return scene;
}

std::string SceneComponent::NameOf(std::string_view type) {
    constexpr std::string_view BEGIN = "Zelun", END = "Interface";
    const std::size_t begin = type.find(BEGIN), end = type.rfind(END);
    const bool isFramed = begin != type.npos && end != type.npos && end > begin + BEGIN.size();
    return std::string(isFramed ? type.substr(begin + BEGIN.size(), end - begin - BEGIN.size()) : type);
}

void SceneComponent::OnCreate() {
    if (std::exchange(initialized_, true)) return;
    if (!Config::HOST_EDITOR) LoadSerializedObjects();
    Init();
}

void SceneComponent::Start() {
    if (!initialized_) LoadSerializedObjects();
    InitField(false);
}

namespace {

std::any ValueOf(const std::type_info& type, const std::string& text) {
    if (type == typeid(int)) return JInteger::ParseInt(text);
    if (type == typeid(std::int64_t)) return JLong::ParseLong(text);
    if (type == typeid(float)) return static_cast<float>(JDouble::ParseDouble(text));
    if (type == typeid(double)) return JDouble::ParseDouble(text);
    if (type == typeid(std::string)) return text;
    if (type == typeid(bool)) return StringUtil::Split(text, " ").at(0).size() == 4; // "True"
    throw NotSupportedException("un suppoerted type");
}

} // namespace

void SceneComponent::LoadSerializedObjects() {
    const TypeInfo type = GetTypeInfo();
    const std::string name = type.name.substr(type.name.rfind('.') + 1);
    const OptBytes data = Storage::Read(Storage::MEDIA_RESOURCE, false, "SerializedObjects/" + name);
    if (!data) return;
    for (const std::string& line : StringUtil::Split(StringUtil::GetString(*data), "\n", true)) {
        try {
            const std::size_t equals = line.find('=');
            if (equals == line.npos) throw FormatException("a line has no value: " + line);
            const Field& field = ReflectionUtil::GetField(type, StringUtil::Trim(line.substr(0, equals)));
            field.Set(ValueOf(field.kind->type, std::string(StringUtil::Trim(line.substr(equals + 1)))));
        } catch (const std::exception&) {
            Log::Info(name, std::current_exception());
        }
    }
}

void SceneComponent::InitField(bool onCreate) {
    const TypeInfo type = GetTypeInfo();
    for (const Field& field : type.fields) {
        if (field.onCreate != onCreate) continue;
        std::string property = field.name;
        property[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(property[0])));
        if (property.ends_with('_')) property.pop_back();
        const auto target = std::ranges::find(type.properties, property, &Property::name);
        if (target != type.properties.end())
            target->set(field.Get());
        else
            Log::Error("プロパティ「" + property + "」が見つかりません");
    }
}

} // namespace lumistra
