/*
 * Builds a purchase out of the store's raw text, and writes receipts as encrypted texts with a
 * checksum. Save keeps the raw text, and Load rebuilds the purchase from it through the
 * constructor. PasswordEncode compresses, puts the checksum in front, encrypts and writes Base64;
 * decoding goes the same way back and gives none when the checksum does not fit.
 */
#include "game/service/store/Receipt.h"

#include "game/service/store/Json.h"
#include "services/Base64.h"
#include "services/CRC64.h"
#include "services/Compressor.h"
#include "services/EncodeUtil.h"
#include "services/Encrypter.h"
#include "services/ServiceSettings.h"
#include "services/StreamUtil.h"
#include "services/ZelunException.h"

#include <algorithm>

namespace lumistra {

namespace {

Purchase ReadPurchase(int productType, std::string_view receipt) {
    std::string json = Json::AdjustJson(receipt);
    // Copied out before the text is moved into the purchase.
    const OptText signature = Json::ReadJSon(json, Json::JsonParam::SIGNATURE);
    return Purchase(IabHelper::TypeOf(productType), std::move(json), signature.value_or(""));
}

} // namespace

// purchase_ is built from receipt_, so it must stay declared after it in the class.
Receipt::Receipt(std::string productId, int productType, std::string receipt)
    : productID_(std::move(productId)), receipt_(std::move(receipt)), productType_(productType),
      purchase_(ReadPurchase(productType, receipt_)) {}

bool Receipt::IsOf(const Purchase& order) const {
    // Tokens decide only when neither side has an order number. If just one has a number, they are
    // different orders, even with equal tokens.
    if (!GetOrderId().empty() || !order.GetOrderId().empty()) return GetOrderId() == order.GetOrderId();
    return purchase_.GetToken() == order.GetToken();
}

bool Receipt::IsConsumable() const {
    return productType_ == StoreProduct::CONSUMABLE;
}

void Receipt::Copy(const Receipt& other) {
    // The assignment overwrites every member, so the flag is set aside. The state does come from
    // the other receipt.
    const bool isComplete = paymentComplete_;
    *this = other;
    paymentComplete_ = isComplete;
}

// --- Stored

void Receipt::Save(OutputStream& stream) const {
    StreamUtil::WriteString(stream, PasswordEncode(productID_));
    StreamUtil::WriteString(stream, PasswordEncode(receipt_));
    StreamUtil::WriteInt(stream, state_);
    StreamUtil::WriteInt(stream, productType_);
    StreamUtil::WriteBoolean(stream, paymentComplete_);
    StreamUtil::WriteLong(stream, purchase_.GetPurchaseTime());
}

Receipt Receipt::Load(InputStream& stream) {
    // The two reads happen in this order, the order in which Save wrote them.
    const OptText productId = PasswordDecodeToString(StreamUtil::ReadText(stream)),
                  text = PasswordDecodeToString(StreamUtil::ReadText(stream));
    const int state = StreamUtil::ReadInt(stream), type = StreamUtil::ReadInt(stream);
    const bool isComplete = StreamUtil::ReadBoolean(stream);
    StreamUtil::ReadLong(stream); // the time, which the text tells, too
    // Thrown only after every field was read, so the stream stands at the next receipt and
    // ReadReceipts in StoreBase.cpp can go on there.
    if (!productId || !text) throw IllegalFileException("a receipt was changed");
    Receipt receipt(*productId, type, *text);
    receipt.state_ = state;
    receipt.paymentComplete_ = isComplete;
    return receipt;
}

std::string Receipt::PasswordEncode(std::string_view text) {
    const Bytes body = Compressor::Compress(AsBytes(text));
    Bytes block(CRC64::SIZE + body.Length());
    // The checksum is taken over the compressed bytes, and its byte order must match the one in
    // PasswordDecodeToBytes.
    EncodeUtil::LongToByteAry(CRC64::GetValue(body), block, false);
    std::ranges::copy(body, block.begin() + CRC64::SIZE);
    Encrypter::Encode(block, service_settings::RECEIPT_KEY);
    return Base64::Encode(block);
}

OptBytes Receipt::PasswordDecodeToBytes(std::string_view text) {
    OptBytes block = Base64::Decode(text);
    // A block shorter than the checksum would make the subspan below undefined.
    if (!block || block->Length() < CRC64::SIZE) return std::nullopt;
    Encrypter::Decode(*block, service_settings::RECEIPT_KEY);
    const auto body = std::span(*block).subspan(CRC64::SIZE);
    // Compared before expanding, so that changed bytes never reach the Compressor.
    if (EncodeUtil::ByteAryToLong(*block, false) != CRC64::GetValue(body)) return std::nullopt;
    return Compressor::Expand(body);
}

OptText Receipt::PasswordDecodeToString(std::string_view text) {
    const OptBytes bytes = PasswordDecodeToBytes(text);
    return bytes ? OptText(utf8::Clean(AsText(*bytes))) : std::nullopt;
}

} // namespace lumistra
