/*
 * Keeps a stored balance of coins between the offer wall's library and the game. When the player
 * leaves the wall, CallBalance asks the library for its amount, OnBalance has that amount spent
 * there and adds it here, and TakeOut later moves coins on into a saved game. The state set by
 * Show tells the waiting screen how far things are. The library pointer must be set before an
 * object is made, as the constructor uses it at once.
 */
#include "game/service/Tapjoy.h"

#include "base/Hooks.h"
#include "engine/ByteStore.h"
#include "services/EncodeUtil.h"
#include "services/Log.h"
#include "services/RecordStore.h"
#include "services/ServiceSettings.h"
#include "world/GameConstants.h"

#include <algorithm>

namespace lumistra {

namespace {

// The balance is a record like the games, so that both can be stored in one commit.
constexpr int STORE = GameConstants::RS_OFFERWALL, BALANCE = 0;

// A missing, empty or unreadable record counts as 0.
int ReadBalance() {
    Bytes record;
    Log::ErrorOnFailure("the balance of the offer wall",
                        [&] { record = RecordStore::ReadRecord(STORE, BALANCE).value_or(Bytes()); });
    return record.IsEmpty() ? 0 : EncodeUtil::ByteAryToInt(record, true);
}
void WriteBalance(int balance) {
    RecordStore::WriteRecord(STORE, BALANCE, EncodeUtil::IntToByteAry(balance, true));
}

} // namespace

Tapjoy::Tapjoy() : balance_(ReadBalance()) {
    ServiceRequests::SetTapjoy(this);
    library->Connect(service_settings::OFFER_WALL_KEY, [this](bool isConnected) {
        isConnected_ = isConnected;
        Log::Info(isConnected ? "[Tapjoy] connected" : "[Tapjoy] no connection");
    });
}

Tapjoy::~Tapjoy() {
    ServiceRequests::SetTapjoy(nullptr);
}

bool Tapjoy::Show(std::string_view placement) {
    const bool isThere = isConnected_ && !placement.empty();
    // Set before the library is called, so that an answer given at once is not overwritten by
    // Start.
    offerState_ = isThere ? OfferState::Start : OfferState::Failed;
    if (!isThere) return false;
    library->ShowContent(placement, [this](bool isShown, bool isOver) {
        offerState_ = isShown ? OfferState::Disp : OfferState::Failed;
        if (!isOver) return;
        offerState_ = OfferState::None;
        CallBalance();
    });
    return true;
}

// --- The balance

void Tapjoy::CallBalance() {
    OnUiThread([this] { library->GetBalance([this](int amount) { OnBalance(amount); }); });
}

// Ours grows only when the service has given the amount up, so that it never comes twice.
void Tapjoy::OnBalance(int amount) {
    if (amount <= 0) return;
    library->Spend(amount, [this, amount](bool isSpent) {
        if (!isSpent) return;
        balance_ += amount;
        // Writes the whole sum, not the gain: if this fails, the coins stay in balance_ and are
        // part of the next write.
        Log::ErrorOnFailure("the balance of the offer wall", [this] { WriteBalance(balance_); });
    });
}

void Tapjoy::TakeOut(int amount, const std::function<void()>& saveOwner) {
    // With 30 coins and 20 taken, 10 remain; taking more than there is leaves 0.
    const int rest = std::max(balance_ - amount, 0);
    const engine::ByteStore::Safely safely;
    RecordStore::WriteTogether([&] {
        saveOwner();
        WriteBalance(rest);
    });
    // Changed only after the commit, so an exception leaves the old amount in place.
    balance_ = rest;
}

// --- Purchases, which the service follows

void Tapjoy::TrackPurchase(std::string_view receipt, std::string_view productId, const std::vector<StoreProduct>& products) {
    const auto product = std::ranges::find(products, productId, &StoreProduct::id);
    if (product == products.end()) return;
    if (product->type == StoreProduct::SUBSCRIPTION)
        return library->TrackSubscription(product->id, product->currency, product->price);
    // Details, purchase and signature.
    const std::vector<OptText> texts = Json::GetSendTapJoy(receipt, products);
    // Relies on GetSendTapJoy giving either no texts or at least three.
    if (!texts.empty()) library->TrackPurchase(texts[0], texts[1], texts[2]);
}

} // namespace lumistra
