#pragma once
// The picture of the world as a map view draws it, without the screen around it: for tests that look at pixels.
//
//     const test::TownPicture picture({480, 400}, 100); // size, zoom
//     picture.Save("/tmp/town.png");

#include "engine/PictureCodec.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"

#include <functional>
#include <string>

namespace lumistra {
struct MapViewState;
}

namespace lumistra::test {

class WorldPicture {
public:
    struct Size {
        int width, height;
    };
    engine::Pixel At(CameraPoint point) const; // in units of the world picture
    int Width() const { return picture_.width; }
    int Height() const { return picture_.height; }
    void Save(const std::string& file) const;
    friend bool operator==(const WorldPicture& a, const WorldPicture& b) { return a.picture_.pixels == b.picture_.pixels; }

protected:
    // With the camera where it is.
    WorldPicture(MapViewState& view, const Size& size, int scale, const std::function<void(Graphics&)>& draw);

private:
    engine::Picture picture_;
};

// Whatever is drawn with the packed pictures, to compare two ways to the same look.
class DrawnPicture : public WorldPicture {
public:
    using Draw = std::function<void(Graphics& g)>;
    explicit DrawnPicture(const Draw& draw);
};

// Something that can be seen, and its parts drawn one by one.
struct SameLook {
    const char* name;
    DrawnPicture::Draw drawn, same;

    void Expect() const;
};

class TownPicture : public WorldPicture {
public:
    TownPicture(const Size& size, int scale);
};

} // namespace lumistra::test
