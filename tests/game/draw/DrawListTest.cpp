/*
 * Checks the queue of objects to be painted: Zsort puts smaller depths first and leaves equal ones
 * as they were inserted, and alpha shows only at quality 1. The first test sorts a list of its
 * own; the second goes through the shared instance, which DrawZSortObjects paints from.
 */
#include "game/draw/DrawList.h"

#include "ContentIds.h"
#include "game/draw/DrawList.h"
#include "game/draw/MapObjects.h"
#include "tests/game/WorldPicture.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

TEST(DrawListTest, SortsFromBackToFrontAndKeepsTheOrderOfEqualDepths) {
    DrawList list;
    const auto insert = [&list](int id, int depth) { list.InsertDrawObject(DrawList::GOBJTYPE_COM_IMG, id, depth, {}, {0, 0}); };
    insert(0, 5), insert(1, 3), insert(2, 5), insert(3, 1);
    list.Zsort();
    std::vector<int> ids;
    for (const DrawList::DrawObject& object : list.GetDrawObjects()) ids.push_back(object.id);
    // The depths were 5, 3, 5 and 1, so ids 3 and 1 lead, and 0 stays before 2.
    EXPECT_EQ(ids, (std::vector{3, 1, 0, 2}));

    constexpr int MANY = 1000;
    for (int id = 4; id < MANY; ++id) insert(id, 5);
    list.Zsort();
    // Ids 0 to 3 fill the first four places, so from there on index and id agree.
    for (int i = 4; i < MANY; ++i) EXPECT_EQ(list.GetDrawObjects()[i].id, i);
}

TEST(DrawListTest, ShadesOnlyWithTheFullQuality) {
    const test::TestWorld world; // with its packed pictures
    AppData& game = AppData::GetInstance();
    const auto pixel = [&game](int quality, int alpha) {
        game.system.Int(SystemSave::SYSSAVEI_QUALITY) = quality;
        const auto draw = [&](Graphics& g) {
            // Without this the object of the call before would be painted too.
            DrawList::GetInstance().ClearZSortObjects();
            DrawList::GetInstance().InsertDrawObject(DrawList::GOBJTYPE_COM_IMG, 0, 0, {content::RESCOM_IMG_WINOBJ_FESTIVAL00},
                                                     {0, 0}, alpha);
            DrawZSortObjects(g);
        };
        return test::DrawnPicture(draw).At({48, 10});
    };
    EXPECT_EQ(pixel(0, 100), pixel(0, 255));
    EXPECT_EQ(pixel(1, 255), pixel(0, 255));
    EXPECT_FALSE(pixel(1, 100) == pixel(1, 255));
}

} // namespace
} // namespace lumistra
