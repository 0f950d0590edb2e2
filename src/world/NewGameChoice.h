#pragma once
// What the player chose for the next new game, before it exists.

#include "core/Ref.h"
#include "services/Config.h"
#include "world/tables/Names.h"

#include <array>
#include <string>

namespace lumistra {

struct NewGameChoice {
    std::string newGameName_;
    Ptr<StoreFormData> newGameStoreFormData_; // none: the first of its table
    Ptr<TownMapData> newGameTownMapData_;     // likewise
    int refrectContinueGameDataSlot_ = -1;    // whose last play goes on; -1: nobody's

    // The first manager.
    int newGame_faceImg_ = 0, newGame_gender_ = 0, newGame_growType_ = 0;
    std::array<int, 5> newGame_bonusP_{}; // points given to each ability, as in GuestData::bonusP_
    int newGame_bonusPElse_ = 0;          // not yet placed
    bool newGame_changeName_ = false;     // the name is the player's own, and stays when the face changes

    // Developers begin with any kind of shop, in any of its sizes and any town.
    static bool IsForDevelopers() { return Config::DEBUG_CMD && !Config::PTW; }
    int newGame_mapNo_ = 0; // the size
};

} // namespace lumistra
