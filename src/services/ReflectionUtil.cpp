#include "services/ReflectionUtil.h"

#include "core/Errors.h"

#include <algorithm>

namespace lumistra {

namespace {

struct Names {
    std::string module, type;
};

Names Split(std::string_view typeFullName) {
    const std::size_t open = typeFullName.find('['), close = typeFullName.find(']');
    if (open != typeFullName.npos && close != typeFullName.npos && close > open) {
        std::string_view type = typeFullName.substr(close + 1);
        type.remove_prefix(std::min(type.find_first_not_of(' '), type.size()));
        return {std::string(typeFullName.substr(open + 1, close - open - 1)), std::string(type)};
    }
    const std::size_t dot = typeFullName.find('.');
    if (dot == typeFullName.npos) throw ArgumentException("the name of a type begins with its module");
    return {std::string(typeFullName.substr(0, dot)), std::string(typeFullName.substr(dot + 1))};
}

template <class Member>
const Member& Find(const std::vector<Member>& members, const TypeInfo& type, std::string_view name, const char* missing) {
    const auto found = std::ranges::find(members, name, &Member::name);
    if (found == members.end()) throw Exception(missing + type.FullName() + "." + std::string(name));
    return *found;
}

} // namespace

std::string ReflectionUtil::GetAssembly(std::string_view typeFullName) {
    std::string module = Split(typeFullName).module;
    if (!TypeTable::HasModule(module)) throw Exception("DLLが見つかりません:" + module);
    return module;
}

// A type within another one may be listed with a "+" in place of the last dots.
const TypeInfo& ReflectionUtil::GetType(std::string_view typeFullName) {
    const std::string module = GetAssembly(typeFullName), wanted = Split(typeFullName).type;
    for (std::string name = wanted;;) {
        if (const Ptr<const TypeInfo> type = TypeTable::Find(module, name)) return *type;
        const std::size_t dot = name.rfind('.');
        if (dot == name.npos) throw Exception("クラスが見つかりません:" + wanted);
        name[dot] = '+';
    }
}

const Field& ReflectionUtil::GetField(const TypeInfo& type, std::string_view fieldName) {
    return Find(type.fields, type, fieldName, "フィールド名が見つかりません:");
}

const Accessor& ReflectionUtil::GetProperty(const TypeInfo& type, std::string_view propertyName) {
    return Find(type.properties, type, propertyName, "プロパティ名が見つかりません:");
}

const Method& ReflectionUtil::GetMethod(const TypeInfo& type, std::string_view methodName, const std::vector<std::any>& args) {
    methodName = methodName.substr(0, methodName.rfind('('));
    const auto isOfType = [](const std::type_info* wanted, const std::any& given) { return *wanted == given.type(); };
    const auto fits = [&](const Method& method) {
        if (method.name != methodName) return false;
        return args.empty() || std::ranges::equal(method.arguments, args, isOfType);
    };
    const auto found = std::ranges::find_if(type.methods, fits);
    if (found == type.methods.end())
        throw Exception("メソッド名が見つかりません:" + type.FullName() + "." + std::string(methodName));
    return *found;
}

std::any ReflectionUtil::Invoke(std::string_view typeFullName, std::string_view methodName, const std::vector<std::any>& args) {
    return GetMethod(GetType(typeFullName), methodName, args).call(args);
}

std::any ReflectionUtil::GetValue(const TypeInfo& type, std::string_view fieldName) {
    const bool isField = std::ranges::find(type.fields, fieldName, &Field::name) != type.fields.end();
    return isField ? GetField(type, fieldName).Get() : GetProperty(type, fieldName).get();
}

void ReflectionUtil::SetValue(std::string_view typeFullName, std::string_view fieldName, const std::any& value) {
    const TypeInfo& type = GetType(typeFullName);
    if (std::ranges::find(type.fields, fieldName, &Field::name) != type.fields.end())
        GetField(type, fieldName).Set(value);
    else
        GetProperty(type, fieldName).set(value);
}

} // namespace lumistra
