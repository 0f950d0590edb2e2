/*
 * Keeps the types that can be reached by name in one list, which starts with the framework's
 * settings. Lookups walk it from front to back and hand out pointers to its entries.
 */
#include "services/TypeTable.h"

#include "core/Lasting.h"
#include "services/Config.h"

#include <list>

namespace lumistra {

namespace {

// The framework's own switches are the first type.
TypeInfo ConfigType() {
    TypeInfo type{.module = "lumistra", .name = "services.Config"};
#define SETTING(kind, name, value) type.fields.push_back(Field(#name, Config::name));
#define OWN_SETTING SETTING
#include "services/ConfigSettings.def"
#undef OWN_SETTING
#undef SETTING
    return type;
}

std::list<TypeInfo>& Types() {
    // Nodes of a std::list stay in place, so pointers from Find and OfModule survive when other
    // types are added.
    static std::list<TypeInfo>& types = Lasting(new std::list<TypeInfo>{ConfigType()});
    return types;
}

} // namespace

void TypeTable::Add(TypeInfo type) {
    std::list<TypeInfo>& types = Types();
    // Removing first keeps each full name unique; pointers to the replaced entry end here.
    types.remove_if([&](const TypeInfo& other) { return other.FullName() == type.FullName(); });
    types.push_back(std::move(type));
}

Ptr<const TypeInfo> TypeTable::Find(std::string_view module, std::string_view name) {
    for (const TypeInfo& type : Types())
        if (type.module == module && type.name == name) return &type;
    return nullptr;
}

std::vector<Ptr<const TypeInfo>> TypeTable::OfModule(std::string_view module) {
    std::vector<Ptr<const TypeInfo>> found;
    for (const TypeInfo& type : Types())
        if (type.module == module) found.emplace_back(&type);
    return found;
}

} // namespace lumistra
