#pragma once
// Checks that the pictures which the tables name exist, with as many frames as the game draws of their kind.

#include "base/Size.h"
#include "tools/packer/DataTable.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra::packer {

// What a set of pictures holds, by number.
struct SetContent {
    std::map<int, Size> images;
    std::map<int, int> frames; // how many each animation has
};
using SetContents = std::map<std::string, SetContent, std::less<>>; // by name

class PictureRules {
public:
    PictureRules(const std::vector<DataTable>& tables, const SetContents& sets) : tables_(tables), sets_(sets) {}

    // All that is missing, in one SourceException.
    void Check();

private:
    void CheckShopChips(const DataTable& table);
    void CheckTownChips(const DataTable& table);
    void CheckPeople(const DataTable& table);
    void CheckItems(const DataTable& table);
    void CheckGoods(const DataTable& table);
    void CheckMaterials(const DataTable& table);

    void ExpectImage(const DataTable& table, int row, std::string_view column, std::string_view set, int image);
    void ExpectFrames(const DataTable& table, int row, std::string_view set, int animation, int frames);
    struct IconSheet {
        int picture; // of the common ones
        Size cell;
    };
    void ExpectIcon(const DataTable& table, int row, const IconSheet& sheet, int icon);
    void Add(const DataTable& table, int row, std::string_view column, const std::string& fault);

    const std::vector<DataTable>& tables_;
    const SetContents& sets_;
    RowNumbers numbers_;
    Faults faults_;
};

} // namespace lumistra::packer
