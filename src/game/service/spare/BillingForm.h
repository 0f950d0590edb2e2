#pragma once
// The shop for real money: its list with the entry for support codes, the purchase of one product, and what to say when there is
// no connection. What was bought arrives by the store's queue.

#include "core/Ref.h"
#include "game/kit/Work.h"
#include "game/service/ServiceForm.h"
#include "game/service/store/BillingItem.h"

#include <string>
#include <vector>

namespace lumistra {
class BillingData;

class BillingForm : public ServiceForm {
public:
    static constexpr int FORMID_BILLING = 900;
    enum Type {
        TYPE_MARKET_NOTES,
        TYPE_HTTP_CONNECT_ERR,
        TYPE_BILLING_ITEM,
        TYPE_MEDAL_SHOP = 4, // this one and those behind the shop show nothing, and close at a press
        TYPE_EX_SHOP,
        TYPE_EX_SHOP_CHECK,
        TYPE_TICKET_LIST
    };

    explicit BillingForm(Type type, Ref<BillingItem> item = nullptr)
        : ServiceForm(FORMID_BILLING), type_(type), item_(std::move(item)) {}
    const char* ClassName() const override { return "BillingForm"; }
    std::string ToString() const override { return "BillingForm:" + std::to_string(type_); }
    int GetTouchValue(int type, int index) override;
    void SetTouchValue(int type, int value) override;
    void CallPassWord(); // asks for a support code

    // One of each series: the next one to buy, or the last one.
    static std::vector<Ref<BillingItem>> UpdateSaleList(const std::vector<Ref<BillingItem>>& sales);
    // The rows of the game's own table whose products are among those, in its order. What was bought comes last.
    static std::vector<Ptr<BillingData>> UpdateExShopList(const std::vector<Ref<BillingItem>>& sales);
    static bool SearchNewMark(); // finds the products of all rows; none carries a new mark

protected:
    void SetUp() override;
    bool IsWaiting() const override { return listing_.IsRunning() || buying_.IsRunning() || asking_.IsRunning(); }
    void Step() override;
    void Paint(Graphics& g) override;

private:
    static constexpr int VISIBLE_ROWS = 4;

    void TakeOutcomes();
    void ExplainEmptyShop();
    void TakeGifts(const std::vector<std::string>& gifts);
    void StepShop();
    void PaintShop(Graphics& g);

    const Type type_;
    const Ref<BillingItem> item_;
    std::vector<Ptr<BillingData>> rows_;
    int scroll_ = 0;
    Work<bool> listing_, buying_;
    Work<std::vector<std::string>> asking_;
};

} // namespace lumistra
