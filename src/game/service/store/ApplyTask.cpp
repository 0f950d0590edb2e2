/*
 * Describes one pending delivery, built either from a store product or from the text of a gift.
 * The gift's constructor sorts out the three forms of text: a talk, a script, or a grant with an
 * optional name. Serialize keeps just the product's id or the raw gift text, and Deserialize
 * builds the task anew from them, so names and grants follow the current products.
 */
#include "game/service/store/ApplyTask.h"

#include "base/JInteger.h"
#include "base/StringUtil.h"
#include "game/service/store/BillingManager.h"
#include "services/Log.h"
#include "services/StreamUtil.h"

namespace lumistra {

using util::StringUtil;

// The item must not be null: its name and grant are copied at once.
ApplyTask::ApplyTask(const Ref<BillingItem>& item, int type, bool notice)
    : item_(item), name_(item->GetName()), type_(type), notice_(notice), grant_(item->GetGrant()) {}

ApplyTask::ApplyTask(std::string gift) : gift_(std::move(gift)) {
    // The tab is looked for first, so a comma or underscore in the spoken text does no harm. "12",
    // a tab and "Hello, you" give character 12 and the text "Hello, you". A number that can't be
    // read makes the constructor fail.
    if (const std::size_t tab = gift_.find('\t'); tab != std::string::npos) {
        talkCharaId_ = JInteger::ParseInt(gift_.substr(0, tab));
        talkText_ = gift_.substr(tab + 1);
        return;
    }
    // A script keeps an empty grant and name; Enable then reports it as nothing to give.
    if (IsGiftScript()) return;
    const std::vector<std::string> parts = StringUtil::Split(gift_, ",");
    if (parts.empty()) return;
    // "coin_50,a name" gives the kind "coin", the value 50 and the name "a name"; "coin_50" alone
    // takes its name from a product.
    grant_ = Grant(StringUtil::Split(parts[0], "_"));
    if (parts.size() > 1) name_ = parts[1];
    if (name_.empty()) FindName();
}

// Of the products that give the same kind, the one that is most like the gift lends its name; the last of several.
void ApplyTask::FindName() {
    const Ptr<BillingManager> store = BillingManager::GetInstance();
    if (!store) return;
    // Ordered from weak to strong, because the search compares these values.
    enum Likeness { SAME_KIND, BOTH_SEVERAL, SAME_AMOUNT };
    const auto likenessTo = [this](const BillingItem& item) {
        if (item.GetGrant().text == grant_.text) return SAME_AMOUNT;
        return grant_.value > 1 && item.GetProvisionValue() > 1 ? BOTH_SEVERAL : SAME_KIND;
    };
    Likeness best = SAME_KIND;
    for (const Ref<BillingItem>& item : store->GetItemListAll()) {
        if (item->GetProvisionType() != grant_.type) continue;
        const Likeness likeness = likenessTo(*item);
        // An equal likeness goes on and replaces the name. For the gift "coin_50", the products
        // coin_1, coin_100, coin_50 and coin_200 in this order lend their names in turn up to
        // coin_50; coin_200 is then less like it and is skipped.
        if (likeness < best) continue;
        best = likeness;
        name_ = item->GetName();
    }
}

bool ApplyTask::Equals(const ApplyTask& other) const {
    // Giving a product and taking it back are different tasks, hence the type. Gifts are compared
    // by their whole text, and a product never equals a gift.
    if (item_ && other.item_) return item_ == other.item_ && type_ == other.type_;
    return !item_ && !other.item_ && gift_ == other.gift_;
}

void ApplyTask::Serialize(OutputStream& stream) const {
    // Deserialize reads these four fields in the same order, so a change here needs the same
    // change there and breaks data already stored.
    StreamUtil::WriteInt(stream, item_ ? item_->GetId() : -1);
    StreamUtil::WriteString(stream, gift_);
    StreamUtil::WriteByte(stream, type_);
    StreamUtil::WriteBoolean(stream, notice_);
}

Ref<ApplyTask> ApplyTask::Deserialize(InputStream& stream) {
    const int id = StreamUtil::ReadInt(stream);
    std::string gift = StreamUtil::ReadText(stream);
    const int type = StreamUtil::ReadByte(stream);
    const bool notice = StreamUtil::ReadBoolean(stream);
    if (const Ref<BillingItem> item = BillingManager::GetInstance()->GetItem(id)) return New<ApplyTask>(item, type, notice);
    // Neither a known product nor a gift: this was a task for a product that is no longer in the
    // list.
    if (gift.empty()) return nullptr;
    try {
        // Type and notice go unused for gifts, which take the defaults of the class.
        return New<ApplyTask>(std::move(gift));
    } catch (const FormatException&) {
        Log::Error("a stored gift", std::current_exception());
        return nullptr;
    }
}

} // namespace lumistra
