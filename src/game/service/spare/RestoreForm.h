#pragma once
// Looks for what the player has bought before, goes on to another screen if there is one, and tells how it went behind it.

#include "core/Ref.h"
#include "game/kit/Work.h"
#include "game/service/ServiceForm.h"

#include <string>

namespace lumistra {

class RestoreForm : public ServiceForm {
public:
    static constexpr int FORMID_RESTORE = 906;

    explicit RestoreForm(Ref<FormBase> next) : ServiceForm(FORMID_RESTORE), next_(std::move(next)) {}
    const char* ClassName() const override { return "RestoreForm"; }

protected:
    void SetUp() override;
    bool IsWaiting() const override { return true; }
    void Step() override;

private:
    Ref<FormBase> next_;
    Work<std::string> restoring_;
};

} // namespace lumistra
