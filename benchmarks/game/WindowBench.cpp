// Full lists over the shop against drawing their pictures and texts directly, and what it takes to open one.

#include "benchmarks/Bench.h"
#include "benchmarks/engine/BareProgram.h"
#include "benchmarks/engine/Recorder.h"
#include "benchmarks/game/MeasuredGame.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/goods/GoodsWindows.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/tables/GoodsData.h"
#include "world/tables/StoreFormData.h"

namespace lumistra::bench {
namespace {

// The game is a private base, so a measure can only open, close and draw.
class ShopWithFullLists : private MeasuredGame {
public:
    ShopWithFullLists() : MeasuredGame({.width = 480, .height = 960}) {
        BeginGame();
        AppData& game = AppData::GetInstance();
        // All places point to the same first member of staff, which fills the list to its full
        // length without hiring anyone.
        for (Weak<GuestData>& place : game.world.GetNowMap()->clerkDatas_)
            place = UserData::GetInstance().staff.clerkDataList_.ElementAt(0);
        // Goods and forms that are not yet found would leave the lists short.
        for (GoodsData& goods : game.tables.goodsData_) goods.state_ = GoodsData::STATE_FINDED;
        for (StoreFormData& form : game.tables.storeFormData_) form.state_ = StoreFormData::STATE_FINDED;
    }

    void Open(int type) {
        // The grid of goods is made for a shop form, here the first, and has a function of its
        // own. Other windows come from their type alone.
        const bool isGrid = type == SubForm::TYPE_GOODS_ALL_GOODS;
        Screens::Push(isGrid ? MakeAllGoods(AppData::GetInstance().tables.storeFormData_[0]) : SubForm::Make(type));
        DrawFrame();
    }
    void Close() {
        host.Press(test::keys::Escape);
        WaitForGpu();
    }
    // The wait makes the GPU's work part of the time, not just the handing over of the drawings.
    void DrawFrame() {
        host.Frames();
        WaitForGpu();
    }
};

double CompareWindow(int type) {
    ShopWithFullLists shop;
    shop.Open(type);
    constexpr int UNTIL_IT_RESTS = 10;
    // These frames keep the opening of the window out of the recording below.
    for (int i = 0; i < UNTIL_IT_RESTS; ++i) shop.DrawFrame();
    // One frame is recorded and then repeated directly, so both sides draw the same content.
    const DirectFrame direct(RecordDrawings([&] { shop.DrawFrame(); }));
    return TimeRatio([&] { shop.DrawFrame(); }, [&] { direct.Draw(); });
}

const Measure staffList("the list of staff", 1.5, [] { return CompareWindow(SubForm::TYPE_CLERK_MANAGE2); });
const Measure goodsGrid("the grid of goods", 1.5, [] { return CompareWindow(SubForm::TYPE_GOODS_ALL_GOODS); });
const Measure shopForms("the list of shop forms", 1.5, [] { return CompareWindow(SubForm::TYPE_GOODS_ALL_STOREFORM); });
const Measure opening("opening and closing the list of staff, in frames", 10, [] {
    ShopWithFullLists shop;
    // Each run closes what it opened, or windows would pile up from run to run. Open draws a frame
    // itself, which is part of the result.
    return TimeRatio([&] { shop.Open(SubForm::TYPE_CLERK_MANAGE2), shop.Close(); }, [&] { shop.DrawFrame(); });
});

} // namespace
} // namespace lumistra::bench
