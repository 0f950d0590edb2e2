/*
 * Finds single values in flat JSON texts by searching for the quoted key, and writes short records
 * from them. There is no parser, so nesting is ignored and the first fitting key wins. Reading
 * goes through ReadValue; writing goes through Record for one member and MakeJson for the braces.
 * A receipt loses its backslashes first, and then PurchaseJson picks the known keys out of it. No
 * state is kept between calls.
 */
#include "game/service/store/Json.h"

#include "base/StringUtil.h"
#include "game/service/store/Inventory.h"
#include "services/Log.h"

#include <algorithm>

namespace lumistra {

using util::StringUtil;

namespace {

constexpr std::string_view BLANKS = " \t\r\n", DIGITS = "0123456789";

std::string_view SkipBlanks(std::string_view text) {
    // For a text of blanks alone the search gives npos, which substr would throw on; the smaller
    // size makes it an empty view.
    return text.substr(std::min(text.find_first_not_of(BLANKS), text.size()));
}

// "1,200.50" as 1200.50, "0012" as 12; none for anything else.
OptText ReadNumber(std::string_view text) {
    text = StringUtil::Trim(text);
    const bool isNegative = text.starts_with('-');
    if (isNegative || text.starts_with('+')) text.remove_prefix(1);
    const std::size_t point = text.find('.');
    std::string whole(text.substr(0, point));
    // Commas go from the whole part only. In "1.200,50" the comma lies behind the point, stays,
    // and fails the digit check below.
    std::erase(whole, ',');
    const std::string decimals(point == text.npos ? "" : text.substr(point + 1));
    // A second point ends up among the decimals, so "1.2.3" is refused here, as are an empty text
    // and a bare sign.
    const std::string digits = whole + decimals;
    if (digits.empty() || digits.find_first_not_of(DIGITS) != digits.npos) return std::nullopt;
    // JSON allows neither leading zeros nor a number that starts with its point: "000" becomes
    // empty and then "0", and ".5" becomes "0.5".
    whole.erase(0, std::min(whole.find_first_not_of('0'), whole.size()));
    std::string number = isNegative ? "-" : "";
    number += whole.empty() ? "0" : whole;
    if (!decimals.empty()) number += "." + decimals;
    return number;
}

// A million times the price, with its decimal places: "1.50" becomes "1500000.00". A missing price stays missing.
std::string Micros(std::string_view price) {
    constexpr std::size_t ZEROS = 6;
    if (price.empty()) return {};
    const std::size_t point = price.find('.');
    std::string digits(price);
    // Works on the text, so nothing is rounded. "1.50" grows to "1.50000000", loses its point, and
    // gets it back two places from the end. "0.99" gives "0990000.00", whose leading zero Record
    // drops.
    digits.append(ZEROS, '0');
    if (point == price.npos) return digits;
    const std::size_t places = price.size() - point - 1;
    digits.erase(point, 1);
    return digits.insert(digits.size() - places, ".");
}

// Members come out in this order, whatever the order in the receipt. Equal receipts thus give
// equal texts, which StoreBase::ConsumeItem compares.
constexpr const char* PURCHASE_KEYS[] = {
    Json::JsonParam::ORDER_ID,      Json::JsonParam::PACKAGE_NAME,   Json::JsonParam::PRODUCT_ID,
    Json::JsonParam::PURCHASE_TIME, Json::JsonParam::PURCHASE_STATE, Json::JsonParam::DEVELOPER_PAYLOAD,
    Json::JsonParam::TOKEN,         Json::JsonParam::PURCHASE_TOKEN, Json::JsonParam::SIGNATURE};

std::string PurchaseJson(std::string_view receipt, std::initializer_list<std::string_view> without = {}) {
    std::vector<std::string> members;
    for (const char* key : PURCHASE_KEYS) {
        if (std::ranges::find(without, key) != without.end()) continue;
        const OptText value = Json::ReadJSon(receipt, key);
        // Empty values are left out, not written as "". Purchase can therefore fall back from the
        // token to the purchase token.
        if (value && !value->empty()) members.push_back(Json::Record(key, value));
    }
    return Json::MakeJson(members);
}

// A purchase may lie in its receipt as a text of its own.
std::string WithoutBackslashes(std::string_view receipt) {
    // Nested quotes are written as \" and would hide the keys from ReadValue, which looks for a
    // key directly between plain quotes.
    std::string text(receipt);
    std::erase(text, '\\');
    return text;
}

} // namespace

OptText Json::ReadValue(std::string_view json, std::string_view key, char sign) {
    const std::string quoted = '"' + std::string(key) + '"';
    // A hit without the sign behind it is a value, not a key. In "type":"price","price":"3" the
    // first "price" is followed by a comma, and the search goes on to the second.
    for (std::size_t at = json.find(quoted); at != json.npos; at = json.find(quoted, at + 1)) {
        std::string_view rest = SkipBlanks(json.substr(at + quoted.size()));
        if (!rest.starts_with(sign)) continue;
        rest = SkipBlanks(rest.substr(1));
        // The search starts at 1 to pass the opening quote. What is neither a closed text nor
        // digits, such as true, comes back empty, which differs from none.
        if (const std::size_t end = rest.find('"', 1); rest.starts_with('"') && end != rest.npos)
            return std::string(rest.substr(1, end - 1));
        return std::string(rest.substr(0, rest.find_first_not_of("0123456789.")));
    }
    return std::nullopt;
}

OptText Json::ReadJSon(std::string_view json, std::string_view key) {
    // The colon is tried over the whole text before an equals sign is considered.
    const OptText value = ReadValue(json, key);
    return value ? value : ReadValue(json, key, '=');
}

std::string Json::Record(std::string_view key, const OptText& value, std::string_view tag) {
    const std::string name = '"' + std::string(key) + "\":";
    if (!value || value->empty()) {
        if (!tag.empty()) Log::Info("--- " + std::string(tag) + " に未設定の項目があります ---\ntype:" + std::string(key));
        return name + "\"\"";
    }
    const std::string text = StringUtil::Escape(*value);
    // "1,200.50" is written bare as 1200.50, while "Coins" keeps its quotes.
    const OptText number = ReadNumber(text);
    return name + (number ? *number : '"' + text + '"');
}

std::string Json::MakeJson(const std::vector<std::string>& members) {
    return "{" + StringUtil::Join(",", members) + "}";
}

std::string Json::GetDetailJson(const StoreProduct& product) {
    // The product id serves as the tag, so the log names the product whose details have gaps.
    return MakeJson({Record("productId", product.id), Record("type", IabHelper::TypeOf(product.type), product.id),
                     Record("price", product.priceText, product.id),
                     Record("price_amount_micros", Micros(product.price), product.id),
                     Record("price_currency_code", product.currency, product.id), Record("title", product.title, product.id),
                     Record("description", product.description, product.id)});
}

std::string Json::AdjustJson(std::string_view receipt) {
    // The signature stays in the result, from which ReadPurchase in Receipt.cpp takes it.
    return PurchaseJson(WithoutBackslashes(receipt));
}

std::vector<std::string> Json::GetSplitReceipt(std::string_view json, std::string_view key) {
    std::vector<std::string> objects;
    const std::size_t begin = json.find('[', json.find(key));
    if (begin == json.npos) return objects; // also without the key
    // Without a closing bracket the count is larger than the text, and substr takes everything up
    // to the end.
    std::string_view list = json.substr(begin, json.find(']', begin) - begin);
    for (std::size_t open; (open = list.find('{')) != list.npos;) {
        const std::size_t close = list.find('}', open);
        // Needed to end the loop: npos + 1 is 0, so remove_prefix would take nothing away and the
        // same brace would be found for ever.
        if (close == list.npos) break;
        objects.emplace_back(list.substr(open + 1, close - open - 1));
        list.remove_prefix(close + 1);
    }
    return objects;
}

// An order without a transaction id compares as none and matches nothing, not even an empty order
// id. A found order that lacks the key gives none as well.
OptText Json::GetHostJson(std::string_view json, std::string_view orderId, std::string_view key) {
    for (const std::string& order : GetSplitReceipt(json, "in_app"))
        if (ReadJSon(order, "transaction_id") == orderId) return ReadJSon(order, key);
    return std::nullopt;
}

std::vector<OptText> Json::GetSendTapJoy(std::string_view receipt, const std::vector<StoreProduct>& products) {
    const std::string text = WithoutBackslashes(receipt);
    const OptText id = ReadJSon(text, JsonParam::PRODUCT_ID);
    const auto product = std::ranges::find(products, id.value_or(""), &StoreProduct::id);
    // A missing id was searched as an empty text, so it is checked apart from the search.
    if (!id || product == products.end()) return {};
    return {GetDetailJson(*product), PurchaseJson(text, {JsonParam::TOKEN, JsonParam::SIGNATURE}),
            ReadJSon(text, JsonParam::SIGNATURE)};
}

} // namespace lumistra
