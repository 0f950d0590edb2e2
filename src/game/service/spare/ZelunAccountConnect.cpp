/*
 * Writes and reads a note about a move to another device, kept with the player's account. Both
 * requests go through Ask, which turns a missing login, a missing reply and an exception alike
 * into an empty text. Callers therefore can't tell these cases apart.
 */
#include "game/service/spare/ZelunAccountConnect.h"

#include "base/StringUtil.h"
#include "online/ZelunAccount.h"
#include "online/ZelunBase.h"
#include "services/Config.h"
#include "services/Log.h"

#include <algorithm>

namespace lumistra {

namespace {

// Empty where there is no account, or no answer.
std::string Ask(const std::string& query) {
    if (!ZelunAccount::IsLogined()) return {};
    try {
        const Bytes account(AsBytes(ZelunAccount::UserObjectId()));
        // The query tells what to do, while the account's id travels separately from the address,
        // as the second argument.
        const OptBytes reply =
            ZelunBase::Connect(Config::ZELUN_ACOUNT_SERVER + "external_zelungame/zelungame_migration.php" + query, account);
        return reply ? utf8::Clean(AsText(*reply)) : "";
    } catch (const std::exception&) {
        Log::Info("the account's note about a move", std::current_exception());
        return {};
    }
}

} // namespace

bool ZelunAccountConnect::SendZelunAccountMigData(std::string_view passward) {
    // Any text at all in the answer counts as success; its content isn't looked at.
    return !Ask(ZelunBase::MakeQuery("mode", "start") + ZelunBase::MakeQuery("pw", passward)).empty();
}

std::optional<ZelunAccountConnect::Note> ZelunAccountConnect::GetZelunAccountMigData() {
    const std::vector<std::string> fields = util::StringUtil::Split(Ask(ZelunBase::MakeQuery("mode", "read")), ",");
    Note note;
    // "a,b,c" is accepted, "a,b" is not, and neither is the empty text of a failed request. The
    // check also keeps the copy below within the array's three places.
    if (fields.size() != note.size()) return std::nullopt;
    std::ranges::copy(fields, note.begin());
    return note;
}

} // namespace lumistra
