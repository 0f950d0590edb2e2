#pragma once
// This game sends no notices of its own, and what arriving ones carry is thrown away.

#include "online/NotifyManager.h"
#include "services/ServiceSettings.h"

namespace lumistra {

class MyNotify : public NotifyManager {
public:
    MyNotify() { SetPushEnable(!service_settings::OFFER_WALL_PUSH_KEY.empty()); }

protected:
    void OnReceiveValue() override { ClearValues(); }
};

} // namespace lumistra
