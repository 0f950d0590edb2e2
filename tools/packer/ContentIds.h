#pragma once
// The numbers that code calls by name, as a header for the game.

#include <map>
#include <string>

namespace lumistra::packer {

class SourceLine;

class ContentIds {
public:
    // A name that has another number already is a mistake of the source.
    void Add(const std::string& name, int number, const SourceLine& source);
    std::string Header() const;

private:
    std::map<std::string, int> numbers_;
};

} // namespace lumistra::packer
