#pragma once
// The entries of the main menus: when there is one, what is new about it, what it opens.

#include "world/tables/MenuNames.h"

#include <cstdint>
#include <vector>

namespace lumistra {

class MenuEntries : public MenuNames {
public:
    struct Entry {
        int id;
        std::int64_t openFlag = 0;  // of the player's event flags; 0: it is always there
        std::int64_t newFlag = 0;   // marks it as new at other times
        bool (*isNew)() = nullptr;  // something else in it is new
        int screen = -1;            // that it opens
        int firstEvent = -1;        // tells about it at the first time
        int (*count)() = nullptr;   // of what it deals with
        bool (*isBusy)() = nullptr; // it is being done already

        int Category() const;
        bool IsOpen() const;
        bool HasNews() const;
        void ForgetNews() const;
    };
    static const Entry& Get(int id);
    static std::vector<const Entry*> OfCategory(int category); // those that are open
    static bool HasNews(int category);

private:
    static const Entry ENTRIES[];
};

} // namespace lumistra
