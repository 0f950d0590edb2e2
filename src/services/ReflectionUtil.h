#pragma once
// Finds what types have listed in the TypeTable by name, and reads, changes or calls it. A name has the module in front, as its
// first word or in square brackets: "lumistra.services.Config", "[shop.data] prices.Table".

#include "services/TypeTable.h"

#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class ReflectionUtil {
public:
    static std::string GetAssembly(std::string_view typeFullName); // the module
    static const TypeInfo& GetType(std::string_view typeFullName);
    static const Field& GetField(const TypeInfo& type, std::string_view fieldName);
    static const Accessor& GetProperty(const TypeInfo& type, std::string_view propertyName);
    // With arguments the one that takes them, else the first of that name, which may be written as "Raise()".
    static const Method& GetMethod(const TypeInfo& type, std::string_view methodName, const std::vector<std::any>& args = {});

    static std::any Invoke(std::string_view typeFullName, std::string_view methodName, const std::vector<std::any>& args = {});
    template <class T>
    static T Invoke(std::string_view typeFullName, std::string_view methodName, const std::vector<std::any>& args = {}) {
        return std::any_cast<T>(Invoke(typeFullName, methodName, args));
    }
    // A variable, or else a property.
    template <class T>
    static T GetValue(std::string_view typeFullName, std::string_view fieldName) {
        return std::any_cast<T>(GetValue(GetType(typeFullName), fieldName));
    }
    static std::any GetValue(const TypeInfo& type, std::string_view fieldName);
    static void SetValue(std::string_view typeFullName, std::string_view fieldName, const std::any& value);
};

} // namespace lumistra
