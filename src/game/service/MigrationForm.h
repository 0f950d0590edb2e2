#pragma once
// Sends all games to the service, from where another device fetches them by a code, or fetches them here.

#include "core/Array.h"
#include "core/Utf8.h"
#include "game/kit/Work.h"
#include "game/service/ServiceForm.h"

#include <string>

namespace lumistra {

class MigrationForm : public ServiceForm {
public:
    static constexpr int FORMID_MIGRATION = 915;

    MigrationForm() : ServiceForm(FORMID_MIGRATION) {}
    const char* ClassName() const override { return "MigrationForm"; }

protected:
    bool IsWaiting() const override { return sending_.IsRunning() || receiving_.IsRunning(); }
    void Step() override;
    void Paint(Graphics& g) override;
    void PaintWaiting(Graphics& g) const override;

private:
    static constexpr int SEND = 0, RECEIVE = 1, CHOICES = 2;

    void AskForCode();
    void Install(const Bytes& data);
    void Tell(const std::string& text);

    Work<OptText> sending_;
    Work<Bytes> receiving_;
    std::string code_; // of what is received
};

} // namespace lumistra
