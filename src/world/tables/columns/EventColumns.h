#pragma once
// What the table says about an event: when it happens and what then.

#include "world/tables/columns/BaseData.h"
#include "world/tables/columns/TableRow.h"

#include <string>

namespace lumistra {

struct EventColumns : BaseData {
    static constexpr const char* TABLE = "events";
    enum { TYPE_SYSTEM, TYPE_ROUNDPLAY_ONE }; // the second kind runs once a game at most

    std::string name_;
    int type_ = 0;
    Script termsScript_, execsScript_; // conditions, commands

    COLUMNS(id_, name_, type_, termsScript_, execsScript_);
};

} // namespace lumistra
