// The line that tells the player what to do next. Each step of the work has one; what happens meanwhile takes its place for a
// while.

#include "world/shop/BuildingWork.h"

#include "base/StringUtil.h"
#include "world/tables/ShelfData.h"

namespace lumistra {

namespace {

constexpr int FORCED_HELP_TIME = 50, HELP_TIME = 20; // steps

} // namespace

void BuildingWork::ChangeTBMode(int nextMode, Ptr<const ShelfData> shelfData) {
    buildMode = nextMode;
    if (nextMode > TBMODE_B_ROAD2) tbmode_helpMsgCnt_force = 0; // other work than with the object that was explained
    SetHelpMsgInit(shelfData);
}

void BuildingWork::SetHelpMsgInit(Ptr<const ShelfData> shelfData) {
    if (tbmode_helpMsgCnt_force > 0) return;
    tbmode_helpMsg = shelfData && buildMode == TBMODE_B_TENANT
                         ? TBMODE_HELPMSG_NOTBUILD.at(TMMODE_HELPMSG_NOTBUILD_INSTORE + shelfData->setPlace_)
                         : TBMODE_HELPMSGS.at(buildMode);
    tbmode_helpMsgCnt = 0;
}

void BuildingWork::SetHelpMsgForce(std::string_view helpMsg) {
    tbmode_helpMsg = util::StringUtil::Replace(helpMsg, "<po=cm>", ""); // explanations are centred elsewhere
    tbmode_helpMsgCnt_force = FORCED_HELP_TIME;
}

void BuildingWork::SetHelpMsg(std::string_view helpMsg) {
    if (tbmode_helpMsgCnt_force > 0) return;
    tbmode_helpMsg = helpMsg;
    tbmode_helpMsgCnt = HELP_TIME;
}

void BuildingWork::UpdateHelpMsg(Ptr<const ShelfData> shelfData) {
    int& left = tbmode_helpMsgCnt_force > 0 ? tbmode_helpMsgCnt_force : tbmode_helpMsgCnt;
    if (left > 0 && --left == 0) SetHelpMsgInit(shelfData);
}

} // namespace lumistra
