#pragma once
// The daily bonus for players of several games: opens the portal's list of games, asks for the bonus when the player is back, or
// shows how to get the companion program.

#include "game/kit/Work.h"
#include "game/service/ServiceForm.h"

#include <string>

namespace lumistra {

class InstallForm : public ServiceForm {
public:
    static constexpr int FORMID_INSTALL_BONUS = 905;
    enum Type { TYPE_INSTALL_BONUS, TYPE_NO_INSTALL, TYPE_BOOT_WAIT };

    explicit InstallForm(Type type, std::string code = {})
        : ServiceForm(FORMID_INSTALL_BONUS), type_(type), code_(std::move(code)) {}
    const char* ClassName() const override { return "InstallForm"; }
    std::string ToString() const override { return "InstallForm:" + std::to_string(type_); }

protected:
    void SetUp() override;
    bool IsWaiting() const override { return true; }
    void Step() override;
    void PaintWaiting(Graphics& g) const override;

private:
    void AskPortal(const std::string& address);
    void OpenList(const std::string& code);
    void TakeBonus(const std::string& reply);

    const Type type_;
    const std::string code_; // for one visit of the portal
    bool isAsked_ = false;
    Work<std::string> asking_;
};

} // namespace lumistra
