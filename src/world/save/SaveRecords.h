#pragma once
// The records in which everything is stored: the system save and four games, two that the player saved and two that saved
// themselves. They also travel: to the support and back, and to another device.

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

    // Of the game that is played. Throws also when the disk has been full since the last time; the record then waits for room.
    static void Store(Bytes record, bool isAuto);
    // That game as it was a moment ago, in memory. It goes when anything is stored, or another game begins.
    static void KeepMoment(Bytes record);
    static void StoreMoment(); // beside the games: the next start makes it the automatic one
    static void DropMoment();  // everywhere

    // Stores records by their number, all or none. Each is read as a save first, and fails where it is none. A system save among
    // them replaces the present settings; the program should then begin anew. Games of a newer version are neither stored nor
    // replaced.
    static void Install(const std::map<int, Bytes>& records);
};

} // namespace lumistra
