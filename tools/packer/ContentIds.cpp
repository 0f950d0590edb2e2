/*
 * Gathers names with their numbers and writes them as constants of a C++ header.
 */
#include "tools/packer/ContentIds.h"

#include "tools/packer/Source.h"

namespace lumistra::packer {

void ContentIds::Add(const std::string& name, int number, const SourceLine& source) {
    // emplace keeps an entry that is there, so repeating a name with the same number passes.
    const auto [at, isNew] = numbers_.emplace(name, number);
    if (!isNew && at->second != number) source.Fail(name + " is " + std::to_string(at->second) + " already");
}

std::string ContentIds::Header() const {
    std::string text =
        "#pragma once\n// Numbers in the packed content. The build writes this file.\n\nnamespace lumistra::content {\n\n";
    // The map is sorted, so the order of the sources does not change the header.
    for (const auto& [name, number] : numbers_) text += "inline constexpr int " + name + " = " + std::to_string(number) + ";\n";
    return text + "\n} // namespace lumistra::content\n";
}

} // namespace lumistra::packer
