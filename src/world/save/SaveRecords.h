#pragma once
// Where everything is stored. The player has two slots, 0 and 1. Each holds up to two games: the one that he saved, and the one
// that saved itself.
// - A record is one whole save as bytes: the system save, or one of those four games. Records also travel: to the support and
//   back, and to another device.
// - Its number tells which one it is: GameConstants::RSSYS_..., for a game NumberOf(slot, isAuto).
// - The moment is the running game as it was a second ago, kept in memory for a player who leaves where it cannot be saved.

#include "core/Array.h"
#include "services/PropertyNames.h"

#include <map>
#include <vector>

namespace lumistra {

class SaveRecords {
public:
    static int NumberOf(int slot, bool isAuto); // of a game

    // Loads the system save and makes the records that are missing. Every game that can be read is offered afterwards.
    static void Open();
    // Over the defaults. Texts and blocks are all there afterwards, whoever wrote the record.
    static void Load(Property& save, const Bytes& record);
    static Bytes Read(int number); // empty where nothing was saved
    static std::vector<Bytes> Read();

    // Which game of a slot the player goes on with: the one that was written last.
    static bool IsAutoLatest(int slot);
    // A new game has no record yet. Its first one ends what was played in the slot before, as the player has agreed.
    static void BeginAnew(int slot);
    static bool HasBegunAnew(int slot);
    static void GoOn(int slot); // with the old one after all

    // A game that a newer version has saved stays as it is: these throw a ZelunException, whose text tells the player.
    static void RefuseNewer(const Bytes& record);
    static void RefuseToReplaceNewer(int number);

    // Of the game that is played. Also throws when the disk is full; the record is taken all the same and written when there is
    // room.
    static void Store(Bytes record, bool isAuto);
    // Of that game, too. It goes when anything is stored, or another game begins.
    static void KeepMoment(Bytes record);
    static void StoreMoment(); // beside the games: the next start makes it the automatic one
    static void DropMoment();  // everywhere

    // Stores records by their number, all or none. Each is read as a save first, and fails where it is none. A system save among
    // them replaces the present settings; the program should then begin anew. Games of a newer version are neither stored nor
    // replaced.
    static void Install(const std::map<int, Bytes>& records);
};

} // namespace lumistra
