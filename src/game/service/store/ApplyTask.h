#pragma once
// Something that waits to be given to the player: a product that was bought, or a gift. A gift is a text: "coin_50,a name", or
// the number of somebody, a tab, and what they have to say.

#include "core/Ref.h"
#include "game/service/store/BillingItem.h"

#include <string>

namespace lumistra {

class ApplyTask : public Object {
public:
    enum Type { TYPE_PROVISION, TYPE_CANCEL }; // gives; takes back what the player no longer owns

    ApplyTask(const Ref<BillingItem>& item, int type, bool notice);
    explicit ApplyTask(std::string gift); // fails when nobody can read it

    bool IsItem() const { return item_ != nullptr; }
    bool IsGift() const { return !gift_.empty(); }
    bool IsGiftScript() const { return gift_.starts_with('@'); } // which this game does not run
    bool IsTalk() const { return !talkText_.empty(); }
    bool IsGameApply() const { return IsGift() || (item_ && item_->Check(BillingItem::FLAG_GAMEONLY)); } // only in a game
    bool Enable() const { // something that can be given
        return IsItem() || (IsGift() && !IsGiftScript());
    }
    bool Equals(const ApplyTask& other) const;

    const Ref<BillingItem>& GetItem() const { return item_; }
    int GetType() const { return type_; }
    bool IsNotice() const { return notice_; } // the player sees it arrive
    const std::string& GetName() const { return name_; }
    const Grant& GetGrant() const { return grant_; }
    int GetTalkCharaId() const { return talkCharaId_; }
    const std::string& GetTalkText() const { return talkText_; }

    bool lock_ = false; // being given now

    void Serialize(OutputStream& stream) const;
    static Ref<ApplyTask> Deserialize(InputStream& stream); // none for one that gives nothing any more

private:
    void FindName(); // among the products that give the same

    Ref<BillingItem> item_;
    std::string gift_, name_, talkText_;
    int type_ = TYPE_PROVISION, talkCharaId_ = 0;
    bool notice_ = true;
    Grant grant_;
};

} // namespace lumistra
