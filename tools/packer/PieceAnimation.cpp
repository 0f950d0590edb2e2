/*
 * Builds a SebFile line by line. An "image" line chooses the picture for the parts behind it, a
 * "frame" line opens the next frame, and any other line adds one piece to that frame, on the layer
 * above the piece before. BeginFrame and AddLayer together keep every layer at exactly one entry
 * per frame, with an empty sprite where nothing shows.
 */
#include "tools/packer/PieceAnimation.h"

#include "tools/packer/ResourceSets.h"
#include "tools/packer/Source.h"

namespace lumistra::packer {

namespace {

constexpr int FARTHEST = 2000;
constexpr unsigned OPAQUE = 0xFF000000;

// Eight hexadecimal digits: alpha, red, green, blue.
int ReadColor(SourceLine& line) {
    const std::string word = line.Text();
    // Eight digits are at most ffffffff, so the number fits 32 bits. With a high alpha it turns
    // into a negative int of the same bits.
    if (word.size() != 8 || word.find_first_not_of("0123456789abcdefABCDEF") != std::string::npos)
        line.Fail("\"" + word + "\" is no colour like 80ffffff");
    return static_cast<int>(std::stoul(word, nullptr, 16));
}

bool IsOpaque(int color) {
    return (static_cast<unsigned>(color) & OPAQUE) == OPAQUE;
}

// How a piece is drawn, behind where it stands.
void ReadLook(SourceLine& line, Sprite& sprite) {
    // -1 is ffffffff, opaque white. "alpha" sets white as well, so behind "color" it replaces that
    // colour as a whole.
    sprite.Color = -1;
    // A word that fits nothing is left to End, which has to fail on it, or the loop would go on
    // forever.
    while (line.HasMore()) {
        if (line.Accept("mirror"))
            sprite.ReverseU = true;
        else if (line.Accept("flip"))
            sprite.ReverseV = true;
        else if (line.Accept("add"))
            sprite.Blend = Sprite::BLEND_ADD;
        else if (line.Accept("sub"))
            sprite.Blend = Sprite::BLEND_SUB;
        else if (line.Accept("color"))
            sprite.Color = ReadColor(line);
        else if (line.Accept("alpha"))
            sprite.Color = static_cast<int>(static_cast<unsigned>(line.Number(0, 255)) << 24 | 0xFFFFFF);
        else
            line.End();
    }
    // Decided behind the last word, so that "add" and "sub" win over translucency wherever they
    // stand in the line.
    if (sprite.Blend == Sprite::BLEND_NONE && !IsOpaque(sprite.Color)) sprite.Blend = Sprite::BLEND_TRANSLUCENT;
}

} // namespace

void PieceAnimation::ReadLine(SourceLine& line) {
    if (line.Accept("image")) {
        ReadImage(line);
    } else if (line.Accept("frame")) {
        BeginFrame();
    } else if (line.Accept("none")) {
        // An empty sprite uses up its layer, so the next piece lands one layer higher.
        AddLayer(line, Sprite());
    } else if (line.Accept("part")) {
        AddLayer(line, ReadPart(line));
    } else {
        Sprite shape;
        if (line.Accept("fill"))
            shape.TexId = Sprite::TEXID_FRECT;
        else if (line.Accept("box"))
            shape.TexId = Sprite::TEXID_RECT;
        else
            line.Fail("\"" + line.Text() + "\" is none of image, frame, part, fill, box and none");
        shape.W = line.Number(1, FARTHEST);
        shape.H = line.Number(1, FARTHEST);
        ReadPlace(line, shape);
        AddLayer(line, shape);
    }
    line.End();
}

void PieceAnimation::ReadImage(SourceLine& line) {
    image_ = line.Number(0, ResourceSets::HIGHEST_NUMBER);
    if (!images_.contains(image_)) line.Fail("the set has no image " + std::to_string(image_) + " above this line");
}

Sprite PieceAnimation::ReadPart(SourceLine& line) const {
    if (image_ == Sprite::TEXID_NONE) line.Fail("an image line is missing above");
    const Size& size = images_.at(image_);
    Sprite part;
    part.TexId = image_;
    // The corner is read first because it limits the size: in a picture 64 wide, a part at 48 is
    // at most 16 wide.
    part.U = line.Number(0, size.Width - 1);
    part.V = line.Number(0, size.Height - 1);
    part.W = line.Number(1, size.Width - part.U);
    part.H = line.Number(1, size.Height - part.V);
    ReadPlace(line, part);
    return part;
}

void PieceAnimation::ReadPlace(SourceLine& line, Sprite& sprite) const {
    if (!line.Accept("at")) line.Fail("\"at\" and the place are missing");
    sprite.X = line.Number(-FARTHEST, FARTHEST);
    sprite.Y = line.Number(-FARTHEST, FARTHEST);
    ReadLook(line, sprite);
}

void PieceAnimation::BeginFrame() {
    // What this frame does not show ends here.
    ++file_.frameCount;
    layer_ = 0;
    // The empty entry is what AddLayer replaces if the frame has a piece for this layer.
    for (SebFile::Layer& layer : file_.layers) layer.push_back({.FrameNo = file_.frameCount - 1});
}

void PieceAnimation::AddLayer(const SourceLine& line, Sprite sprite) {
    if (file_.frameCount == 0) line.Fail("a frame line is missing above");
    sprite.FrameNo = file_.frameCount - 1;
    // A layer that first shows up in the third frame gets empty entries for frames 0, 1 and 2, and
    // the last of them is replaced by the piece.
    if (layer_ == file_.layers.size()) {
        SebFile::Layer& layer = file_.layers.emplace_back();
        for (int frame = 0; frame < file_.frameCount; ++frame) layer.push_back({.FrameNo = frame});
    }
    file_.layers[layer_++].back() = sprite;
}

} // namespace lumistra::packer
