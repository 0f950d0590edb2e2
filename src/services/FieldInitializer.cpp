#include "services/FieldInitializer.h"

#include "base/StringUtil.h"
#include "core/Lasting.h"
#include "services/Log.h"

#include <map>
#include <set>

namespace lumistra {

namespace {

struct Snapshots {
    std::map<std::string, std::map<std::string, std::any>> types; // values by the names of type and variable
    std::set<std::string, std::less<>> modules;
};

constexpr auto& All = Only<Snapshots>;

// The type stands there as the compiler shortens it, such as "i".
std::string Line(const Field& field, const std::any& old) {
    const std::string present = field.kind->isArray ? "" : field.kind->text(field.Get()) + " ⇒ ";
    return util::StringUtil::FormatString(field.kind->type.name(), 15, U' ', true) + " : " +
           util::StringUtil::FormatString(field.name, 20, U' ', true) + " ( " + present + field.kind->text(old) + " )";
}

} // namespace

void FieldInitializer::Execute(const TypeInfo& type) {
    if (IsBackupFields(type))
        RestoreFields(type);
    else
        BackupFields(type);
}

bool FieldInitializer::IsBackupFields(const TypeInfo& type) {
    return All().types.contains(type.FullName());
}

void FieldInitializer::BackupFields(const TypeInfo& type) {
    std::map<std::string, std::any>& values = All().types[type.FullName()];
    values.clear();
    for (const Field& field : type.fields) values[field.name] = field.Get();
}

void FieldInitializer::RestoreFields(const TypeInfo& type) {
    const auto noted = All().types.find(type.FullName());
    if (noted == All().types.end()) return;
    std::vector<std::string> lines;
    for (const Field& field : type.fields) {
        const auto value = noted->second.find(field.name);
        if (value == noted->second.end() || field.kind->isEqual(field.at, value->second)) continue;
        lines.push_back(Line(field, value->second));
        field.Set(value->second);
    }
    if (!lines.empty())
        Log::Info("[RESTORE FIELDS]  " + type.name + " (" + std::to_string(lines.size()) + ")\n" +
                  util::StringUtil::Join("\n", lines));
}

void FieldInitializer::ExecuteAll(std::string_view module) {
    if (IsBackupAllFields(module))
        RestoreAllFields(module);
    else
        BackupAllFields(module);
}

void FieldInitializer::BackupAllFields(std::string_view module) {
    for (const Ptr<const TypeInfo>& type : TypeTable::OfModule(module)) BackupFields(*type);
    All().modules.emplace(module);
}

void FieldInitializer::RestoreAllFields(std::string_view module) {
    for (const Ptr<const TypeInfo>& type : TypeTable::OfModule(module)) RestoreFields(*type);
}

bool FieldInitializer::IsBackupAllFields(std::string_view module) {
    return All().modules.contains(module);
}

} // namespace lumistra
