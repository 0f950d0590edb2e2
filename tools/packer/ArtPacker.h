#pragma once
// Turns picture sheets and the text files that describe them into the game's resource sets.

#include "base/Size.h"
#include "graphics/sprite/SebFile.h"
#include "tools/art/Drawings.h"
#include "tools/packer/ContentIds.h"
#include "tools/packer/PictureRules.h"
#include "tools/packer/ResourceSets.h"

#include <functional>
#include <string>
#include <vector>

namespace lumistra::packer {

class SourceLine;
struct SourceBlock;

class ArtPacker {
public:
    ArtPacker() = default;
    explicit ArtPacker(art::Drawings drawings) : drawings_(std::move(drawings)) {}

    void Read(const std::string& file); // pictures lie beside it
    void Write(const PackedFiles& files) const { sets_.Write(files); }
    const ContentIds& Ids() const { return ids_; }
    const SetContents& Sets() const { return contents_; }

private:
    struct Target {
        SetName name;
        SetContent* content;
    };

    void ReadSets(SourceLine& head);
    void ReadSheet(SourceBlock& block);
    void ReadAnimation(SourceBlock& block);
    // The numbers of one picture or animation, each with its names.
    int ReadNumber(SourceLine& line, const char* kind);
    // Its number and names, and then its frames.
    void AddAnimation(SourceLine& line, const std::function<SebFile()>& readFrames);
    void AddImage(const Target& target, int number, const Size& size, const SourceLine& line) const;

    art::Drawings drawings_;
    ResourceSets sets_;
    ContentIds ids_;
    SetContents contents_;
    std::vector<Target> targets_; // where the following blocks go
    std::string prefix_;          // of the names there; empty: none are written
};

} // namespace lumistra::packer
