/*
 * Gives components their start values from text resources and hands these on to their properties.
 * A component may be made ready early through OnCreate, which reads the values and by default
 * passes on the fields marked for the creation; StartNew later passes on the others, and reads the
 * values first if OnCreate never ran. Components live in one map under the name that NameOf cuts
 * from their type, and two flags in each keep both steps from being repeated.
 */
#include "app/InterfaceBase.h"

#include "base/JDouble.h"
#include "base/JInteger.h"
#include "base/Rect.h"
#include "base/StringEx.h"
#include "base/StringUtil.h"
#include "core/Color.h"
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
    return Only<std::map<std::string, std::unique_ptr<SceneComponent>>>();
}

std::string SceneComponent::NameOf(std::string_view type) {
    constexpr std::string_view BEGIN = "Zelun", END = "Interface";
    const std::size_t begin = type.find(BEGIN), end = type.rfind(END);
    // "ZelunInterface" has nothing between the two parts and keeps its whole name.
    const bool isFramed = begin != type.npos && end != type.npos && end > begin + BEGIN.size();
    return std::string(isFramed ? type.substr(begin + BEGIN.size(), end - begin - BEGIN.size()) : type);
}

void SceneComponent::OnCreate() {
    // The flag is up before the work, so a failed creation is not tried again.
    if (std::exchange(initialized_, true)) return;
    if (!Config::HOST_EDITOR) LoadSerializedObjects(); // in the editor the variables have theirs
    Init();
}

void SceneComponent::StartNew() {
    // An element added to a map leaves the loop valid: a component made during a Start is reached
    // in this pass if its name sorts later, otherwise in the next call.
    for (const auto& [name, component] : Scene())
        if (!std::exchange(component->started_, true)) component->Start();
}

void SceneComponent::Start() {
    if (!initialized_) LoadSerializedObjects();
    InitField(false);
}

namespace {

// "x: 1, y: 2, width: 30, height: 40", none of them below 0
RectF RectangleOf(std::string_view text) {
    // Each search goes on in the text behind the colon before, so the four names have to come in
    // this order.
    const auto next = [&text](std::string_view name) {
        const std::size_t colon = text.find(':', text.find(name));
        if (colon == text.npos) throw FormatException("a rectangle lacks " + std::string(name));
        text = StringUtil::Trim(text.substr(colon + 1));
        return JFloat::ParseFloat(text.substr(0, text.find_first_not_of("0123456789.")));
    };
    const float x = next("x"), y = next("y"), width = next("width"), height = next("height");
    return {x, y, width, height};
}

bool TruthOf(const std::string& text) {
    const std::string word = StringEx::ToLowerCase(text);
    if (word != "true" && word != "false") throw FormatException("neither true nor false: " + text);
    return word == "true";
}

std::any ValueOf(const std::type_info& type, const std::string& text) {
    if (type == typeid(int)) return JInteger::ParseInt(text);
    if (type == typeid(std::int64_t)) return JLong::ParseLong(text);
    if (type == typeid(float)) return static_cast<float>(JDouble::ParseDouble(text));
    if (type == typeid(double)) return JDouble::ParseDouble(text);
    if (type == typeid(std::string)) return text;
    if (type == typeid(bool)) return TruthOf(text);
    if (type == typeid(RectF)) return RectangleOf(text);
    if (type == typeid(ColorF)) return ArgbToColor(JInteger::ParseInt(text));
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
            // The first '=' divides, so a value may hold more of them: "a = b=c" gives a the text
            // "b=c".
            const std::size_t equals = line.find('=');
            if (equals == line.npos) throw FormatException("a line has no value: " + line);
            const Field& field = ReflectionUtil::GetField(type, StringUtil::Trim(line.substr(0, equals)));
            field.Set(ValueOf(field.kind->type, std::string(StringUtil::Trim(line.substr(equals + 1)))));
        } catch (const std::exception&) {
            // One bad line costs only its own variable, and the loop goes on with the next.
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
        const auto target = std::ranges::find(type.properties, property, &Accessor::name);
        // A property that is missing is logged; one that is listed without a setter is passed over
        // in silence.
        if (target == type.properties.end())
            Log::Error("プロパティ「" + property + "」が見つかりません");
        else if (target->set)
            target->set(field.Get());
    }
}

} // namespace lumistra
