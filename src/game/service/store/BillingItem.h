#pragma once
// A product of the store. Its id tells what it gives: "coin_100" is 100 coins, and "coin_300_pack_2" the second of a series.

#include "core/Ref.h"
#include "core/Utf8.h"
#include "game/service/store/Inventory.h"
#include "services/SecureNumber.h"
#include "services/ServiceSettings.h"

#include <optional>
#include <string>
#include <vector>

namespace lumistra {

class InputStream;
class OutputStream;

// What a product or a gift gives.
struct Grant {
    Grant() = default;
    explicit Grant(const std::vector<std::string>& parts); // kind and value of an id

    std::string type;
    OptText text;
    SecureInt value; // 1 for "on"
};

class BillingItem : public Object {
public:
    enum Type { TYPE_INAPP, TYPE_SUBSCRIPTION };
    enum Flags { FLAG_CONSUME = 1, FLAG_GAMEONLY = 2, FLAG_NOTSALE = 4, FLAG_NEW = 8 };
    enum State { STATE_SALE, STATE_PURCHASED };
    static constexpr int IDS = 1000;

    explicit BillingItem(const service_settings::Product& row);
    static int ReadFlags(const service_settings::Product& row); // also whether it is for sale on this platform

    int GetId() const { return id_; }
    const std::string& GetProductId() const { return productId_; }
    const std::string& GetName() const { return name_; }
    bool Check(int flag) const { return (flags_ & flag) != 0; }
    void On(int flag) { flags_ = flags_ | flag; }
    void Off(int flag) { flags_ = flags_ & ~flag; }
    const Grant& GetGrant() const { return grant_; }
    const std::string& GetProvisionType() const { return grant_.type; }
    int GetProvisionValue() const { return grant_.value; }
    const OptText& GetSeriesName() const { return seriesName_; }
    int GetSeriesNumber() const { return seriesNumber_; } // -1: of no series
    bool CheckTestProduct() const { return testProduct_; }

    // As the platform's store tells them
    int GetItemType() const { return type_; }
    const std::string& GetPrice() const { return price_; }
    const std::string& GetExplain() const { return explain_; }
    void SetDetails(const SkuDetails& details);
    void SetDetails(const BillingItem& other); // of the same series

    // --- What the player has of it
    struct Standing {
        SecureInt state = STATE_SALE;
        bool isProvided = false;          // its grant is in effect
        bool isNew = false;               // just bought
        bool isRecovered = false;         // the service told of the order, not the store
        std::optional<Purchase> purchase; // the order that owns it
    };
    Standing standing_;
    int GetState() const { return standing_.state; }
    bool IsPurchased() const { return standing_.state == STATE_PURCHASED; }
    bool CheckProvision(bool force) const; // one that belongs to games counts only in a game, unless forced

    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream);

private:
    int id_;
    std::string productId_, name_, price_, explain_;
    int type_;
    SecureInt flags_;
    Grant grant_;
    OptText seriesName_;
    int seriesNumber_ = -1;
    bool testProduct_ = false;
};

} // namespace lumistra
