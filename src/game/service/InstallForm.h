#pragma once
// The daily bonus for players of several games. The portal gives a code for one visit, and its list of games opens in the
// browser. Another form of this kind waits meanwhile, and asks for the bonus when the player is back.

#include "game/kit/Work.h"
#include "game/service/ServiceForm.h"

#include <string>

namespace lumistra {

class InstallForm : public ServiceForm {
public:
    static constexpr int FORMID_INSTALL_BONUS = 905;
    enum Type {
        TYPE_INSTALL_BONUS, // opens the list
        TYPE_NO_INSTALL,    // shows where to get the companion program
        TYPE_BOOT_WAIT      // waits for the player, and takes the bonus
    };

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
    bool isAsked_ = false;   // the portal was
    Work<std::string> asking_;
};

} // namespace lumistra
