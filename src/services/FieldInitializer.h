#pragma once
// Notes the values of listed variables and puts changed ones back later, so that something can start as it did at first.

#include "services/TypeTable.h"

#include <string_view>

namespace lumistra {

class FieldInitializer {
public:
    static constexpr std::string_view GAME_MODULE = "lumistra";

    static void Execute(const TypeInfo& type); // restores, or notes where nothing is noted yet
    static bool IsBackupFields(const TypeInfo& type);
    static void BackupFields(const TypeInfo& type);
    static void RestoreFields(const TypeInfo& type); // tells in the log what had changed

    static void ExecuteAll(std::string_view module = GAME_MODULE);
    static void BackupAllFields(std::string_view module = GAME_MODULE);
    static void RestoreAllFields(std::string_view module = GAME_MODULE);
    static bool IsBackupAllFields(std::string_view module = GAME_MODULE);
};

} // namespace lumistra
