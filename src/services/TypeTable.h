#pragma once
// Variables and operations that may be reached by name. A type lists them itself; nothing else can be found.
//
//     TypeTable::Add({.module = "lumistra", .name = "shop.Prices", .fields = {Field("tax", Prices::tax)}});

#include "core/Ref.h"

#include <any>
#include <functional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace lumistra {

// What can be done with a variable without its type being known.
struct FieldKind {
    const std::type_info& type;
    std::any (*copy)(const void* variable);
    bool (*isEqual)(const void* variable, const std::any& value);
    void (*set)(void* variable, const std::any& value);
    std::string (*text)(const std::any& value);
    bool isArray;
};

class Field {
public:
    template <class T>
    Field(std::string name, T& variable);

    std::string name;
    void* at;
    Ptr<const FieldKind> kind;
    bool onCreate = false; // a component hands it to its property when it is created, not when it starts

    std::any Get() const { return kind->copy(at); }
    void Set(const std::any& value) const { kind->set(at, value); }
};

struct Accessor { // a variable behind operations
    std::string name;
    std::function<std::any()> get;
    std::function<void(const std::any&)> set;
};

struct Method {
    std::string name;
    std::vector<const std::type_info*> arguments; // exactly the types that a caller must give
    std::function<std::any(const std::vector<std::any>&)> call;
};

struct TypeInfo {
    std::string module, name; // the name with the namespaces below the module
    std::vector<Field> fields{};
    std::vector<Accessor> properties{};
    std::vector<Method> methods{};

    std::string FullName() const { return module + "." + name; }
};

class TypeTable {
public:
    static void Add(TypeInfo type);                                                  // in place of one of that name
    static Ptr<const TypeInfo> Find(std::string_view module, std::string_view name); // until it is added again
    static std::vector<Ptr<const TypeInfo>> OfModule(std::string_view module);
    static bool HasModule(std::string_view module) { return !OfModule(module).empty(); }
};

// --- How variables are copied, compared and printed

namespace type_table {

template <class T>
concept List = requires(const T& value) {
    value.Length();
};

template <class T>
std::string TextOf(const T& value) {
    if constexpr (std::is_same_v<T, bool>)
        return value ? "true" : "false";
    else if constexpr (std::is_arithmetic_v<T>)
        return std::to_string(value);
    else if constexpr (std::is_convertible_v<T, std::string>)
        return value;
    else if constexpr (List<T>)
        return "[" + std::to_string(value.Length()) + "]";
    else
        return "?";
}

template <class T>
inline const FieldKind KIND = {
    typeid(T),
    [](const void* variable) { return std::any(*static_cast<const T*>(variable)); },
    [](const void* variable, const std::any& value) {
        return *static_cast<const T*>(variable) == std::any_cast<const T&>(value);
    },
    [](void* variable, const std::any& value) { *static_cast<T*>(variable) = std::any_cast<const T&>(value); },
    [](const std::any& value) { return TextOf(std::any_cast<const T&>(value)); },
    List<T>};

} // namespace type_table

template <class T>
Field::Field(std::string name, T& variable) : name(std::move(name)), at(&variable), kind(&type_table::KIND<T>) {}

} // namespace lumistra
