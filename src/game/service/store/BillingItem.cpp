/*
 * Builds a store product from a row of settings and keeps what the player has of it. The product
 * id is taken apart once, in the constructor, into the grant, the test mark and the series. The
 * platform's store may later replace price, type and explanation through SetDetails. Serialize and
 * Deserialize carry the player's standing and the mark for new products, while the rest comes from
 * the row each time.
 */
#include "game/service/store/BillingItem.h"

#include "base/JInteger.h"
#include "base/StringUtil.h"
#include "game/service/store/BillingManager.h"
#include "services/Config.h"
#include "services/StreamUtil.h"

#include <algorithm>

namespace lumistra {

using util::StringUtil;

namespace {

// "on" gives 1 and "50" gives 50; a text that is no number gives 0 instead of failing.
int ValueOf(const std::string& text) {
    if (text == "on") return 1;
    try {
        return JInteger::ParseInt(text);
    } catch (const FormatException&) {
        return 0;
    }
}

// Such a part, and those behind it, tell nothing about the grant: "coin_100_base" and "coin_100_case2" give 100 coins. Only a
// base is for tests.
bool IsVariant(const std::string& part) {
    return part.starts_with("base") || part.starts_with("case");
}

} // namespace

Grant::Grant(const std::vector<std::string>& parts) {
    if (!parts.empty()) type = parts[0];
    // An id of one part has a kind but neither text nor value.
    if (parts.size() < 2) return;
    text = parts[1];
    value = ValueOf(parts[1]);
}

BillingItem::BillingItem(const service_settings::Product& row)
    : id_(row.id), productId_(row.productId), name_(row.name), price_(row.price), explain_(row.explanation), type_(row.type),
      flags_(ReadFlags(row)) {
    CheckIndex(id_, IDS);
    const std::vector<std::string> parts = StringUtil::Split(productId_, "_");
    // Finds the first such part, which ends the grant. "coin_100_base" leaves "coin" and "100" and
    // marks a test product; "coin_100_case2" leaves the same two without the mark.
    const auto variant = std::ranges::find_if(parts, IsVariant);
    testProduct_ = variant != parts.end() && variant->starts_with("base");
    std::vector<std::string> grantParts(parts.begin(), variant);
    // Needed when the very first part begins like a variant, since nothing would be left in front
    // of it.
    if (grantParts.empty() && !parts.empty()) grantParts.push_back(parts[0]); // the first one always names the kind
    grant_ = Grant(grantParts);
    constexpr std::size_t OF_SERIES = 4;
    if (parts.size() < OF_SERIES) return;
    // "coin_300_pack_2" becomes the series "coin_300_pack" with number 2, and its grant is still
    // 300 coins, as Grant looks at the first two parts only.
    seriesName_ = parts[0] + "_" + parts[1] + "_" + parts[2];
    // With four or more parts the fourth has to be a number; otherwise ParseInt fails, and the
    // constructor with it.
    seriesNumber_ = JInteger::ParseInt(parts[3]);
}

int BillingItem::ReadFlags(const service_settings::Product& row) {
    int flags = 0;
    // The character at position i sets bit i: "1010" sets bits 0 and 2, which are FLAG_CONSUME and
    // FLAG_NOTSALE. The order of the characters is thus tied to the values in Flags.
    for (std::size_t i = 0; i < row.flags.size(); ++i)
        if (row.flags[i] == '1') flags |= 1 << i;
    const char* platform = Config::APPLI_TYPE == Config::APPLITYPE_ANDROID ? "and" : "ios";
    const std::vector<std::string> platforms = StringUtil::Split(row.platforms, "|");
    // No listed platforms means no limit. With "ios" alone, an Android build marks the product as
    // not for sale.
    if (!platforms.empty() && std::ranges::find(platforms, platform) == platforms.end()) flags |= FLAG_NOTSALE;
    return flags;
}

void BillingItem::SetDetails(const SkuDetails& details) {
    price_ = details.GetPrice().value_or("");
    type_ = details.GetTypeA() == IabHelper::ITEM_TYPE_INAPP ? TYPE_INAPP : TYPE_SUBSCRIPTION;
    // The store's text holds line breaks as a backslash and an n, which become real ones here.
    explain_ = StringUtil::Replace(details.GetDescription().value_or(""), "\\n", "\n");
}
void BillingItem::SetDetails(const BillingItem& other) {
    price_ = other.price_;
    type_ = other.type_;
    explain_ = other.explain_;
}

// Forcing skips the question whether a game is running, but doesn't make up for a grant that isn't
// in effect.
bool BillingItem::CheckProvision(bool force) const {
    if (!standing_.isProvided) return false;
    return force || !Check(FLAG_GAMEONLY) || BillingManager::GetInstance()->CheckPlayingGame();
}

void BillingItem::Serialize(OutputStream& stream) const {
    StreamUtil::WriteByte(stream, standing_.state);
    StreamUtil::WriteByte(stream, flags_);
    StreamUtil::WriteBoolean(stream, standing_.isProvided);
    // Still written because Deserialize reads a fourth field; leaving it out would shift
    // everything stored behind it.
    StreamUtil::WriteBoolean(stream, false); // "is just being consumed": never true, since a delivery is one step
}

void BillingItem::Deserialize(InputStream& stream) {
    standing_.state = StreamUtil::ReadByte(stream);
    // Of the stored flags just this one is taken over. The others stay as ReadFlags set them from
    // the current row, so a changed row takes effect on old saves too.
    if ((StreamUtil::ReadByte(stream) & FLAG_NEW) != 0)
        On(FLAG_NEW);
    else
        Off(FLAG_NEW);
    standing_.isProvided = StreamUtil::ReadBoolean(stream);
    // Has to come after the state was read, as it overrides it.
    if (StreamUtil::ReadBoolean(stream)) standing_.state = STATE_PURCHASED; // it was being consumed: once more
}

} // namespace lumistra
