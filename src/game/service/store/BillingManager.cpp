/*
 * Builds the product list from a table, answers lookups on it, and turns the store's state into
 * bytes and back. Write and Load carry the standing of all products, the tasks bound to no game,
 * the order log and the receipts; WriteGame and LoadGame carry what belongs to one game. Both
 * readers find products by id in the list that Init fills, so Init must run first. Load empties
 * the whole task queue, game tasks included, so LoadGame has to follow it. Each reader takes its
 * fields in exactly the order and width in which its writer put them.
 */
#include "game/service/store/BillingManager.h"

#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "core/Finally.h"
#include "services/Config.h"
#include "services/StreamUtil.h"

#include <algorithm>

namespace lumistra {

void BillingManager::Init(std::span<const service_settings::Product> table, std::string_view paymentProduct,
                          const std::vector<std::string>& subscriptionNames) {
    StoreBase::Init(table, paymentProduct, subscriptionNames);
    itemList_.clear();
    itemGroup_.clear();
    applyTaskList_.clear();
    purchaseLog_.clear();
    for (const service_settings::Product& row : table) {
        const Ref<BillingItem> item = New<BillingItem>(row);
        itemList_.push_back(item);
        // A product without a series name matches no group and so gets one of its own. Rows X2, Y,
        // X1, where only the X rows share a series, give {X2, X1} and {Y}.
        const auto series = std::ranges::find_if(itemGroup_, [&](const auto& group) {
            return item->GetSeriesName() && group.front()->GetSeriesName() == item->GetSeriesName();
        });
        if (series == itemGroup_.end())
            itemGroup_.push_back({item});
        else
            series->push_back(item);
    }
    // The lowest number comes to the front, and UpdateDetails asks the store only for that product
    // and copies its details to the rest. Equal numbers keep the order of the table.
    for (auto& group : itemGroup_) std::ranges::stable_sort(group, {}, &BillingItem::GetSeriesNumber);
}

// --- Products

Ref<BillingItem> BillingManager::GetItem(int id) const {
    const auto item = std::ranges::find(itemList_, id, &BillingItem::GetId);
    return item == itemList_.end() ? nullptr : *item;
}
Ref<BillingItem> BillingManager::GetItem(std::string_view productId) const {
    const auto item = std::ranges::find(itemList_, productId, &BillingItem::GetProductId);
    return item == itemList_.end() ? nullptr : *item;
}

std::vector<Ref<BillingItem>> BillingManager::GetItemList(bool game) const {
    std::vector<Ref<BillingItem>> items;
    for (const Ref<BillingItem>& item : itemList_)
        if (item->Check(BillingItem::FLAG_GAMEONLY) == game) items.push_back(item);
    return items;
}

std::vector<Ref<BillingItem>> BillingManager::GetSales() const {
    // In this class that holds only while NewGame is at work; a subclass may widen it, and with it
    // what is on sale.
    const bool isPlaying = CheckPlayingGame();
    std::vector<Ref<BillingItem>> items;
    for (const Ref<BillingItem>& item : itemList_) {
        if (item->Check(BillingItem::FLAG_NOTSALE)) continue;
        if (item->Check(BillingItem::FLAG_GAMEONLY) && !isPlaying) continue;
        if (item->CheckTestProduct() && !Config::DEBUG) continue;
        items.push_back(item);
    }
    return items;
}

// --- Stored

namespace {

void WriteTasks(OutputStream& stream, const std::vector<Ref<ApplyTask>>& tasks) {
    StreamUtil::WriteShort(stream, static_cast<int>(tasks.size()));
    for (const Ref<ApplyTask>& task : tasks) task->Serialize(stream);
}
// Appends, so callers first remove what must not stay. A task that comes back null is dropped but
// still counts as read.
void ReadTasks(InputStream& stream, std::vector<Ref<ApplyTask>>& tasks) {
    for (int count = StreamUtil::ReadShort(stream); count > 0; --count)
        if (const Ref<ApplyTask> task = ApplyTask::Deserialize(stream)) tasks.push_back(task);
}

} // namespace

Bytes BillingManager::Write() const {
    ByteArrayOutputStream stream;
    StreamUtil::WriteShort(stream, static_cast<int>(itemList_.size()));
    for (const Ref<BillingItem>& item : itemList_) {
        // The id goes ahead of the fields so that Load finds the product even when the table's
        // order has changed.
        StreamUtil::WriteShort(stream, item->GetId());
        item->Serialize(stream);
    }
    WriteTasks(stream, GetApplyTaskList(false));
    StreamUtil::WriteShort(stream, static_cast<int>(purchaseLog_.size()));
    for (const PurchaseRecord& record : purchaseLog_) record.Serialize(stream);
    SaveReceiptSection(stream);
    return stream.ToByteArray();
}

void BillingManager::Load(const Bytes& data) {
    ByteArrayInputStream stream(data);
    for (int count = StreamUtil::ReadShort(stream); count > 0; --count) {
        const int id = StreamUtil::ReadShort(stream);
        CheckIndex(id, BillingItem::IDS); // or the record is damaged
        Ref<BillingItem> item = GetItem(id);
        if (!item) item = New<BillingItem>(service_settings::Product()); // not sold any more: takes the fields, and goes
        // Runs for a discontinued product too, since its fields must be consumed before the next
        // id can be read.
        item->Deserialize(stream);
    }
    applyTaskList_.clear();
    ReadTasks(stream, applyTaskList_);
    purchaseLog_.clear();
    for (int count = StreamUtil::ReadShort(stream); count > 0; --count) purchaseLog_.emplace_back().Deserialize(stream);
    LoadReceiptSection(stream);
    // Needs both products and receipts in place: an open receipt replaces the purchase just read,
    // and that purchase is what Deliver later tries to consume.
    for (const Ref<BillingItem>& item : itemList_)
        if (const Ptr<const Receipt> receipt = FindOpenReceipt(item->GetProductId()))
            item->standing_.purchase = receipt->GetPurchase();
}

Bytes BillingManager::WriteGame() const {
    ByteArrayOutputStream stream;
    StreamUtil::WriteBoolean(stream, confirm_);
    const std::vector<Ref<BillingItem>> items = GetItemList(true);
    StreamUtil::WriteInt(stream, static_cast<std::int32_t>(items.size()));
    for (const Ref<BillingItem>& item : items) {
        StreamUtil::WriteInt(stream, item->GetId());
        StreamUtil::WriteBoolean(stream, item->standing_.isProvided);
    }
    WriteTasks(stream, GetApplyTaskList(true));
    return stream.ToByteArray();
}

void BillingManager::LoadGame(const Bytes& data) {
    // Products that the data does not name would otherwise keep the previous game's mark, and its
    // tasks would stay in the queue beside the new ones.
    ForgetGame();
    // Set before the early return, because a game without data may also have owned products to
    // receive.
    isDue_ = true;
    if (data.IsEmpty()) return;
    ByteArrayInputStream stream(data);
    confirm_ = StreamUtil::ReadBoolean(stream);
    for (int count = StreamUtil::ReadInt(stream); count > 0; --count) {
        const Ref<BillingItem> item = GetItem(static_cast<int>(StreamUtil::ReadInt(stream)));
        // Read before the product is tested, so that an unknown id does not shift the entries
        // after it.
        const bool isProvided = StreamUtil::ReadBoolean(stream);
        if (item) item->standing_.isProvided = isProvided;
    }
    ReadTasks(stream, applyTaskList_);
}

void BillingManager::ForgetGame() {
    confirm_ = false;
    // Only the mark of delivery goes; the purchase itself stays, so an owned product can be given
    // again.
    for (const Ref<BillingItem>& item : GetItemList(true)) item->standing_.isProvided = false;
    std::erase_if(applyTaskList_, [](const Ref<ApplyTask>& task) { return task->IsGameApply(); });
}

void BillingManager::NewGame(bool take) {
    // Lets CheckPlayingGame hold during the update below, without which game-only products would
    // be passed over. The guard resets it even when something throws.
    prepareGame_ = true;
    const Finally end{[this] { prepareGame_ = false; }};
    ForgetGame();
    // With take, owned products count as given and need no task; without it, the update below
    // queues those that are not used up.
    for (const Ref<BillingItem>& item : GetItemList(true)) TakePurchaseItem(*item, take);
    UpdateApplyTask(false);
    // The update ran without notice and so left used-up products alone; this asks for another
    // look.
    isDue_ = true;
}

void BillingManager::TakePurchaseItem(BillingItem& item, bool take) {
    if (take && item.IsPurchased()) item.standing_.isProvided = true;
}

// --- The log

// Changes the record of this order, or the latest one of the product when nobody knows which order it is.
void BillingManager::AddPurchaseLog(const std::string& productId, int state, Ptr<const lumistra::Purchase> purchase) {
    const std::string orderId = purchase ? purchase->GetOrderId() : "";
    // Searches from the newest record. With orders A and B logged for a product, no order id
    // selects B, while A's id selects A. If nothing matches, a record is added only when there is
    // an order id.
    const auto record = std::find_if(purchaseLog_.rbegin(), purchaseLog_.rend(), [&](const PurchaseRecord& other) {
        return other.GetProductId() == productId && (orderId.empty() || other.GetOrderId() == orderId);
    });
    if (record != purchaseLog_.rend())
        record->ChangeState(state, purchase);
    else if (!orderId.empty())
        purchaseLog_.emplace_back(productId, orderId).ChangeState(state, purchase);
}

} // namespace lumistra
