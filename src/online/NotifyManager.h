#pragma once

#include "core/Ref.h"

namespace lumistra {

// Notices outside the program. Not built yet.
class NotifyManager {
public:
    static Ptr<NotifyManager> GetInstance() { return nullptr; }
    void DoNotify() {}
    void DoCancel() {}
    void UpdateValues() {}
};

} // namespace lumistra
