/*
 * Turns billing tasks into coins in the player's purse, messages and reports. ExecuteApplyTask
 * chooses by the kind of task, and its deliveries end in Provisioning, which adds the coins before
 * the base class gets the task. A purchase that does not fit is refused, and roomWanted_ remembers
 * its amount until IsDue finds room for it. At the start, Init checks the product table against
 * the size of the purse.
 */
#include "game/service/store/MyBilling.h"

#include "base/StringUtil.h"
#include "engine/ByteStore.h"
#include "game/frame/FormManager.h"
#include "game/frame/SubForm.h"
#include "game/service/ArrivalReport.h"
#include "game/service/ZelunService.h"
#include "game/service/ZelunText.h"
#include "services/RecordStore.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"

#include <algorithm>

namespace lumistra {

namespace {

// Amounts come from outside: they never take anything, and a purse can hold them.
int CoinsOf(const ApplyTask& task) {
    // Zero also means that the grant is not coins at all; Provisioning and NameOf rely on this.
    if (task.GetGrant().type != MyBilling::TICKET_PRODUCT) return 0;
    return std::clamp<int>(task.GetGrant().value, 0, Purse::RESEARCHPOINT_MAX);
}

bool HasRoomFor(int coins) {
    return UserData::GetInstance().purse.researchPoint_[Purse::RP_COIN] + coins <= Purse::RESEARCHPOINT_MAX;
}

// Empty for coins. The amount may belong between two pieces of the name.
std::string NameOf(const ApplyTask& task) {
    if (CoinsOf(task) > 0) return {};
    // With an amount of 5, "A|B" gives the translated A, then 5, then the translated B. Pieces
    // after the second are ignored.
    const std::vector<std::string> pieces = util::StringUtil::Split(task.GetName(), "|");
    if (pieces.size() < 2) return ZelunText::LT(task.GetName());
    return ZelunText::LT(pieces[0]) + std::to_string(task.GetGrant().value) + ZelunText::LT(pieces[1]);
}

} // namespace

void MyBilling::Init() {
    // Must run before the base class takes the table: CoinsOf would cut such an amount to the
    // maximum, and the buyer would get less than was paid for.
    for (const service_settings::Product& row : service_settings::STORE_PRODUCTS)
        if (const BillingItem item(row);
            item.GetProvisionType() == TICKET_PRODUCT && item.GetProvisionValue() > Purse::RESEARCHPOINT_MAX)
            throw ArgumentException("more coins than a purse holds: " + item.GetProductId());
    BillingManager::Init(service_settings::STORE_PRODUCTS, TICKET_PRODUCT);
}

// What was paid for waits until the purse has room.
bool MyBilling::IsDue() {
    if (roomWanted_ > 0 && HasRoomFor(roomWanted_)) {
        // Cleared so that SetDue is called once for this wait, and so that a later refusal shows
        // its dialog again.
        roomWanted_ = 0;
        SetDue();
    }
    return BillingManager::IsDue();
}

bool MyBilling::ExecuteApplyTask(const Ref<ApplyTask>& task) {
    if (task->IsTalk()) {
        // Delivery does not wait for the talk to be read.
        FormManager::GetInstance()->Push(SubForm::MakeTalkForm2(task->GetTalkCharaId(), task->GetTalkText()));
        Provisioning(task);
    } else if (task->GetType() == ApplyTask::TYPE_CANCEL) {
        Cancel(task);
    } else if (task->IsItem() && !HasRoomFor(CoinsOf(*task))) { // of a gift, what does not fit is gone
        // The dialog appears on the first refusal only; while an amount is remembered, further
        // attempts fail silently.
        if (roomWanted_ == 0)
            FormManager::GetInstance()->Push(SubForm::MakeDialog("コインを持ちきれません。<br>使うと、買ったぶんが届きます。"));
        roomWanted_ = CoinsOf(*task);
        // Nothing was provisioned, and false tells the caller so.
        return false;
    } else if (task->IsNotice()) {
        // The report gets the delivery as a callback with its own reference to the task. True is
        // returned below without waiting for it.
        FormManager::GetInstance()->Push(New<ArrivalReport>(NameOf(*task), CoinsOf(*task), [this, task] { Provisioning(task); }));
    } else {
        Provisioning(task);
    }
    return true;
}

void MyBilling::Provisioning(const Ref<ApplyTask>& task) {
    if (const int coins = CoinsOf(*task); coins > 0) UserData::GetInstance().purse.AddResearchPoint(Purse::RP_COIN, coins);
    BillingManager::Provisioning(task);
}

void MyBilling::Cancel_billingItem() {
    // Cancels each item directly, without going through ExecuteApplyTask.
    for (const Ref<BillingItem>& item : GetItemList(true)) Cancel(New<ApplyTask>(item, ApplyTask::TYPE_CANCEL, false));
}

bool MyBilling::CheckPlayingGame() const {
    if (BillingManager::CheckPlayingGame()) return true;
    const Ptr<FormManager> forms = FormManager::GetInstance();
    // GetDownForm is asked only when there is a form.
    if (!forms || forms->GetFormsNum() == 0) return false;
    const int id = forms->GetDownForm()->GetId();
    return id == GameConstants::FORMID_GAME || id == GameConstants::FORMID_TOWN;
}

void MyBilling::SaveReceipts() {
    // The guard lives until the method ends and so spans the whole write.
    const engine::ByteStore::Safely safely;
    RecordStore::WriteTogether([] { AppData::GetInstance().SaveSystem(); });
}
void MyBilling::SaveTogether() {
    ZelunService::GetInstance().SaveAll();
}

} // namespace lumistra
