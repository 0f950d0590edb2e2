#pragma once
// What a player has met of all that the tables hold, and when.

#include <iosfwd>
#include <map>
#include <string>

namespace lumistra::bench {

class Encounters {
public:
    std::string Look(int month);         // notes what is new, and tells it
    void Print(std::ostream& out) const; // for each kind of thing what came in which year, and what never came
    int CountMissing() const;
    // Of what opens anew in each game that which this one had met before the month, and the other one has not met at all.
    std::string MissedBy(const Encounters& other, int month) const;

private:
    static constexpr int NEVER = 9999; // later than all months
    struct Entry {
        std::string name;
        int month = NEVER;
    };
    std::map<std::string, std::map<int, Entry>> kinds_; // their rows
};

} // namespace lumistra::bench
