#pragma once
// What the player's account notes about a move to another device. Only with an account, and on workers.

#include <array>
#include <optional>
#include <string>
#include <string_view>

namespace lumistra {

class ZelunAccountConnect {
public:
    using Note = std::array<std::string, 3>; // as the account service has put it
    static bool SendZelunAccountMigData(std::string_view passward);
    static std::optional<Note> GetZelunAccountMigData();
};

} // namespace lumistra
