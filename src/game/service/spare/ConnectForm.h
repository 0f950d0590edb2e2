#pragma once
// Keeps the player from going on while something runs in the background. Whoever opened it says when that is over.

#include "game/service/ServiceForm.h"

#include <atomic>

namespace lumistra {

class ConnectForm : public ServiceForm {
public:
    static constexpr int FORMID_CONNECT = 902;

    ConnectForm() : ServiceForm(FORMID_CONNECT) {}
    const char* ClassName() const override { return "ConnectForm"; }
    void Close() { isOver_ = true; } // from any thread, also before it shows

protected:
    bool IsWaiting() const override { return true; }
    void Step() override {
        if (isOver_) Pop();
    }

private:
    std::atomic<bool> isOver_{false};
};

} // namespace lumistra
