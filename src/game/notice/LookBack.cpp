// What the player and the staff have built up in all years.

#include "ContentIds.h"
#include "game/notice/NoticeWindow.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/MapchipTownData.h"

namespace lumistra {

namespace {

// Sums up the years played: SetUp() collects the figures into lines, and PaintPicture() shows the
// first shop building in the frame.
class LookBack : public NoticeWindow {
    // Kept as a member because Tell() receives only a pointer to its characters.
    std::string title_;

    void SetUp() override {
        const UserData& player = UserData::GetInstance();
        // Shops on the map and those in storeLeaveList_ count together: 3 and 2 make 5.
        const auto shops = AppData::GetInstance().world.maps_.size() + player.staff.storeLeaveList_.size();
        title_ = LT("<0>年のあゆみ", AppData::GetInstance().save.Int(GameSave::SAVEI_YEAR));
        Tell(title_.c_str(),
             {LT("お店<0>店、仲間<1>人", std::to_string(shops) + "\t" + std::to_string(player.staff.clerkDataList_.Size())),
              LT("見つけた商品<0>種類", player.goodsNum_), LT("年間のお客さん最高<0>人", player.purse.year_.topVisitors)},
             false, JINGLE_FANFARE);
        InviteThree(ThreeOfTheStaff());
        // Has to follow Tell(), which replaces play_ as a whole.
        play_.ground = content::RESCOMSP_IMG_WIN_EVENTBACK05; // the festival ground at night
    }
    void PaintPicture(Graphics& g) const override {
        // front() on an empty list would be undefined, so without shops the frame stays empty.
        if (!MapchipTownData::storeList.empty()) DrawTownChip(g, *MapchipTownData::storeList.front(), BOX_X, BOX_FLOOR - 4);
    }
};

} // namespace

MAKE_SCREEN(LookBack)

} // namespace lumistra
