#pragma once
// The offer wall: players earn coins by looking at offers. Its balance moves into a balance of our own as soon as the service has
// given it up, and from there into the game that is played.

#include "base/Single.h"
#include "core/Utf8.h"
#include "game/service/store/Json.h"
#include "online/ServiceRequests.h"

#include <functional>
#include <string_view>
#include <vector>

namespace lumistra {

// The service's own library. A platform that has one puts it in before the program starts; answers come on the UI thread.
class OfferWallLibrary {
public:
    using OnConnected = std::function<void(bool isConnected)>;
    using OnContent = std::function<void(bool isShown, bool isOver)>; // twice: when it shows, and when the player has left it
    using OnBalance = std::function<void(int amount)>;
    using OnSpent = std::function<void(bool isSpent)>;

    virtual ~OfferWallLibrary() = default;
    virtual void Connect(std::string_view key, OnConnected onConnected) = 0;
    virtual void ShowContent(std::string_view placement, OnContent onContent) = 0;
    virtual void GetBalance(OnBalance onBalance) = 0;
    virtual void Spend(int amount, OnSpent onSpent) = 0;
    virtual void TrackSubscription(std::string_view productId, std::string_view currency, std::string_view price) = 0;
    virtual void TrackPurchase(const OptText& details, const OptText& purchase, const OptText& signature) = 0;
};

class Tapjoy : public ITapjoy, public Single<Tapjoy> { // none without a library and a key
public:
    enum class OfferState { None, Start, Failed, Disp };
    static constexpr std::string_view OFFEREALL_NAME = "GetFreeTicket", MOVIE_NAME = "", FREE_MOVIE_NAME = ""; // empty: none

    inline static OfferWallLibrary* library = nullptr; // put in by the platform

    Tapjoy(); // connects
    ~Tapjoy() override;

    bool ShowOffers() { return Show(OFFEREALL_NAME); }
    bool ShowMovie() { return Show(MOVIE_NAME); }
    bool ShowFreeMovie() { return Show(FREE_MOVIE_NAME); }
    OfferState GetOfferState() const { return offerState_; }
    int GetBalance() const { return balance_; }
    // Coins go to somebody who is saved by the function: both are stored, or nothing, and then it throws.
    void TakeOut(int amount, const std::function<void()>& saveOwner);
    void CallBalance() override;
    void TrackPurchase(std::string_view receipt, std::string_view productId, const std::vector<StoreProduct>& products);

private:
    bool Show(std::string_view placement);
    void OnBalance(int amount);

    bool isConnected_ = false;
    OfferState offerState_ = OfferState::None;
    int balance_; // ours, as it is stored
};

} // namespace lumistra
