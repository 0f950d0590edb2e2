/*
 * Checks the game's real tables against made-up sets of pictures and animations. Each case copies
 * a complete collection, applies its one change and compares the message of PictureRules with the
 * expected one. The line numbers in the messages are those of the real tables, so a row added
 * there shifts them.
 */
#include "tools/packer/PictureRules.h"
#include "tools/packer/Source.h"

#include <gtest/gtest.h>

#include <functional>

namespace lumistra::packer {
namespace {

TEST(PictureRules, TellTheRowWhosePictureIsMissing) {
    const std::vector<DataTable> tables = DataTable::ReadAll(LUMISTRA_SOURCE "/content/text/tables");
    SetContents whole;
    // Numbers 0 to 399 get a picture and an animation of 16 frames in each of these seven sets, so
    // that what the tables ask of them is there.
    for (const char* set : {"mapchipShop", "mapchipTown00", "mapchipTown01", "mapchipTown02", "mapchipTown03", "human", "clerk"})
        for (int number = 0; number < 400; ++number) whole[set].images[number] = {1, 1}, whole[set].frames[number] = 16;

    constexpr Size LARGE = {210, 210};
    for (const int sheet : {519, 528, 539, 540, 542, 543, 548, 549, 550, 551, 552, 553, 554, 555, 556, 557})
        whole["common"].images[sheet] = LARGE;

    const std::pair<std::function<void(SetContents&)>, const char*> cases[] = {
        {[](SetContents&) {}, ""},
        {[](SetContents& sets) { sets["mapchipShop"].images.erase(5); },
         "mapchip_main.tsv:9: img_: mapchipShop has no picture 5"},
        {[](SetContents& sets) { sets["mapchipShop"].frames[5] = 7; },
         "mapchip_main.tsv:9: seb_: animation 5 of mapchipShop has 7 of 8 frames"},
        {[](SetContents& sets) { sets["mapchipTown02"].images.erase(1); },
         "mapchip_town.tsv:5: img_: mapchipTown02 has no picture 1"},
        {[](SetContents& sets) { sets["human"].images.erase(35); }, "guestData.tsv:48: bodyImg_: human has no picture 35"},
        {[](SetContents& sets) {
             // A strip 7 times as wide as it is high, counted as 7 cells of 15 by 15.
             sets["common"].images[528] = {15 * 7, 15};
         },
         "material.tsv:10: icon_: picture 528 has 7 cells"},
        {[](SetContents& sets) {
             sets["common"].images[550] = {16 * 9, 16};
         },
         "goods.tsv:24: icon_: picture 550 has 9 cells"},
    };
    for (const auto& [change, fault] : cases) {
        // A fresh copy, so that no change reaches the next case. The first case changes nothing
        // and shows that the whole collection brings no fault.
        SetContents sets = whole;
        change(sets);
        std::string faults;
        try {
            PictureRules(tables, sets).Check();
        } catch (const SourceException& e) {
            faults = e.Message().substr(e.Message().rfind('/') + 1);
        }
        EXPECT_EQ(faults, fault);
    }
}

} // namespace
} // namespace lumistra::packer
