#pragma once
// The frame of the friends' screens: what each of them shows is not part of this game yet, so that all it offers is the way back.

#include "core/Ref.h"
#include "core/Utf8.h"
#include "game/service/FriendData.h"
#include "game/service/ServiceForm.h"

#include <optional>
#include <string>
#include <string_view>

namespace lumistra {

class FriendForm : public ServiceForm {
public:
    static constexpr int FORMID_FRIEND = 901;
    enum Type {
        TYPE_INPUT_NAME,
        TYPE_RENAME,
        TYPE_FRIEND_LIST,
        TYPE_SEARCH,
        TYPE_APPLY,
        TYPE_APPLY_CONFIRM,
        TYPE_APPROVE,
        TYPE_APPROVE2,
        TYPE_REFUSE,
        TYPE_REFUSE2,
        TYPE_ERROR_MSG,
        TYPE_ABOUT_FRIEND,
        TYPE_PLAY_BONUS1, // from here on notices of bonuses
        TYPE_PLAY_BONUS2,
        TYPE_NEW_FRIEND_BONUS1,
        TYPE_NEW_FRIEND_BONUS2,
    };
    static constexpr int FRIEND_LIST_MAX = 5; // rows before the commands

    explicit FriendForm(int type) : ServiceForm(FORMID_FRIEND), type_(type) {}
    const char* ClassName() const override { return "FriendForm"; }
    std::string ToString() const override { return "FriendForm:" + std::to_string(type_); }
    void SetTouchValue(int type, int value) override;
    int GetSelect() const { return select_; }
    int GetCommand() const { return select2_; } // while the selected row is FRIEND_LIST_MAX

    std::optional<Friend> friend_; // whom it is about

    // A message, or the error screen for one of several parts. Tabs stand between the arguments.
    static Ref<FormBase> MakeErrorDialog(std::string_view msg = {}, const OptText& args = {});

protected:
    void SetUp() override {
        if (IsNotice()) SetLabels(GameConstants::SOFT_NONE, GameConstants::SOFT_NONE);
    }
    void Step() override {
        if (IsBack() || IsDecided()) Pop();
    }
    void Paint(Graphics&) override {
        if (IsNotice()) WindowTools::TouchAnywhere();
    }

private:
    bool IsNotice() const;

    int type_, select2_ = 0;
};

} // namespace lumistra
