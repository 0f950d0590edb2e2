#pragma once
// An animation that is put together from pieces of pictures and simple shapes. The pieces of a frame are its layers, the
// lowest first.

#include "base/Size.h"
#include "graphics/sprite/SebFile.h"

#include <map>

namespace lumistra::packer {

class SourceLine;

class PieceAnimation {
public:
    // The sizes of the set's pictures by number.
    explicit PieceAnimation(const std::map<int, Size>& images) : images_(images) {}

    void ReadLine(SourceLine& line);
    const SebFile& File() const { return file_; }

private:
    void ReadImage(SourceLine& line);
    Sprite ReadPart(SourceLine& line) const;
    void ReadPlace(SourceLine& line, Sprite& sprite) const;
    void AddLayer(const SourceLine& line, Sprite sprite);
    void BeginFrame();

    const std::map<int, Size>& images_;
    SebFile file_;
    std::size_t layer_ = 0; // of the next piece
    int image_ = Sprite::TEXID_NONE;
};

} // namespace lumistra::packer
