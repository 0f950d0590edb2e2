#pragma once
// All drawings of a folder by name, made when they are asked for. content/art/README.md describes how they are written.

#include "core/Array.h"
#include "tools/art/Palette.h"
#include "tools/art/Raster.h"
#include "tools/packer/Source.h"

#include <map>
#include <string>
#include <vector>

namespace lumistra::art {

// Values for the $words of a drawing.
using Arguments = std::map<std::string, std::string>;

class Drawings {
public:
    static constexpr const char* SUFFIX = ".draw";

    Drawings() = default; // none
    explicit Drawings(const std::string& folder);

    const Palette& Colors() const { return palette_; }
    bool Has(const std::string& name) const { return blocks_.count(name) != 0; }
    // A mistake in the drawing is a SourceException; a name that nothing has is one of the line that asks. The depth counts
    // the drawings that wait for this one.
    const Raster& Get(const std::string& name, const Arguments& arguments, const packer::SourceLine& line, int depth = 0) const;
    const std::vector<packer::SourceLine>& Lines(const std::string& name) const { return blocks_.at(name); }
    Bytes Png(const std::string& name, const packer::SourceLine& line) const;

private:
    void Read(packer::SourceBlock& block);
    void ReadPixels(packer::SourceBlock& block);

    Palette palette_;
    std::map<std::string, std::vector<packer::SourceLine>> blocks_;
    mutable std::map<std::string, Raster> made_;
};

} // namespace lumistra::art
