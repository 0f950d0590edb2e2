#pragma once
// One large texture into which many small images are copied, so that they are drawn without a change of texture. Drawing finds an
// image there by its AtlasRegion; ImageAtlasManager owns the atlases. An atlas packs by the height that each column has reached,
// uses the holes of removed images again and keeps a pixel between neighbours. A packing can be written down as a hint and
// repeated exactly.

#include "core/Array.h"
#include "core/Box.h"
#include "core/Ref.h"
#include "graphics/image/AtlasRegion.h"
#include "graphics/image/Image.h"

#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class ImageAtlas {
public:
    enum class Types {
        Create = 0, // packed while the program runs
        Load = 1    // came from a file with its hint; images are served from it
    };
    static constexpr int BSP_WIDTH = 32, BSP_HEIGHT = 32, MARGIN = 1;

    // Sides are rounded up to powers of two. An atlas that is about to be loaded gets no texture of its own.
    ImageAtlas(int id, int width, int height, Image::Format format, Image::Filter filter, bool hasTexture);
    ~ImageAtlas();

    Types Type() const { return type_; }
    const Ref<Image>& GetImage() { // to be drawn from or read
        if (!reserved_.IsEmpty()) Apply();
        return imgAtlas_;
    }
    int Width() const { return width_; }
    int Height() const { return height_; }
    bool HasRegions() const { return !regions_.empty(); }

    // The region of the image, which may be invalid when it found no room.
    Ptr<AtlasRegion> ImageToAtlas(Image& image);
    Ptr<AtlasRegion> Pack(Image& image, int width = 0, int height = 0); // that is in no atlas; 0 is its own size
    void AtlasToImage(Image& image);                                    // gives it its pixels back
    void AtlasToImages();
    void RemoveAtlas(Image& image);
    void Reset();
    void Dispose();
    void Apply(); // uploads what came in while the manager was locked
    void Compaction();
    void RaiseHeightMap(); // the next images start below everything

    // Highest first, then widest; images of no atlas last.
    static void SortForAtlas(std::vector<Ref<Image>>& images);

    struct Info {
        int totalPixels = 0, usedPixels = 0, fragmentPixels = 0, totalImages = 0, atlasImages = 0;
    };
    Info GetAtlasInfo() const;
    Bytes GetPng(bool trim = false) const;
    std::string GetName() const { return "ImageAtlas" + std::to_string(id_); }
    std::vector<Ptr<const AtlasRegion>> Regions() const; // in the order in which the images came

    std::string GetHint() const;
    void SetHint(std::string_view data, const std::vector<std::string>& excludeFiles = {});
    void Load(Ref<Image> image, std::string_view hint, const std::vector<std::string>& excludeFiles);
    Ref<Image> LoadImageFromAtlas(const std::string& file, std::span<const std::uint8_t> data); // none when it is not here

private:
    struct HeightPoint {
        int X, Y;
    };
    struct Cells {
        int left, top, right, bottom;
    };

    void Pack(AtlasRegion& region);
    bool PackByHint(AtlasRegion& region);
    void PackFreely(AtlasRegion& region);
    bool PackIntoSpace(AtlasRegion& region, long long highestScore);
    bool PackByHeight(AtlasRegion& region);
    void Place(AtlasRegion& region, int x, int y);
    void GiveBack(AtlasRegion& region);
    bool Collides(int x, int y, int width, int height) const;
    bool KeepPixels();
    Bytes GetTrimmedPng() const;
    void ClearPlaces();
    Cells GetBspRect(int x, int y, int width, int height) const;
    void RegistBSP(AtlasRegion& region);
    void UnregistBSP(AtlasRegion& region);
    template <class Action>
    void ForCells(const AtlasRegion& region, Action action);
    static std::string HintKey(const std::string& name, int width, int height);
    void ReadHint(std::string_view data, const std::set<std::string, std::less<>>& excluded);

    const int id_, width_, height_;
    Types type_ = Types::Create;
    Ref<Image> imgAtlas_;
    std::vector<std::unique_ptr<AtlasRegion>> regions_; // of images, in the order in which they came
    std::vector<std::unique_ptr<AtlasRegion>> spaces_;  // holes
    std::vector<HeightPoint> heightMap_, hintHeightMap_;
    // What the hint tells, by name, width and height. X is -1 where an image found no room.
    std::map<std::string, std::unique_ptr<AtlasRegion>, std::less<>> hintRegions_;
    const int columns_, rows_;
    std::vector<std::vector<AtlasRegion*>> bspMap_; // by cells of the grid: images, holes, places kept for the hint
    bool change_ = false;                           // an image came or went since the last compaction
    Box reserved_;                                  // of the texture, written but not yet to be uploaded
};

} // namespace lumistra
