#pragma once
// What stands on a map is not drawn at once: each thing adds a record, and when the picture is complete the records are drawn
// from back to front.

#include "world/tables/Places.h"

#include <utility>
#include <vector>

namespace lumistra {

class DrawList {
public:
    // COM_SEB, EFFECT_SEB and MAPCHIPTOWN_SEA draw their animation with the picture `img`, all other animations have their own.
    // COM_SEB2_DARK is drawn like COM_SEB2, AUTODOOR and FUKIDASHI not at all.
    enum GobjType {
        GOBJTYPE_PLAYER,
        GOBJTYPE_PLAYER_FUKIDASHI,
        GOBJTYPE_PLAYER_USERMODE,
        GOBJTYPE_MAPCHIP_INSTORE,
        GOBJTYPE_MAPCHIP_INSTORE_NIGHT,
        GOBJTYPE_MAPCHIP_OUTSTORE,
        GOBJTYPE_MAPCHIP_OUTSTORE_NIGHT,
        GOBJTYPE_MAPCHIP_AUTODOOR,
        GOBJTYPE_MAPCHIP_SPSHELF,
        GOBJTYPE_MAPCHIP_WALL,
        GOBJTYPE_MAPCHIP_ROOF,
        GOBJTYPE_MAPCHIP_ROOF_NIGHT,
        GOBJTYPE_MAPCHIPTOWN,
        GOBJTYPE_MAPCHIPTOWN_SEA,
        GOBJTYPE_MAPCHIPTOWN_NIGHT,
        GOBJTYPE_MAPCHIPTOWN_FUKIDASHI,
        GOBJTYPE_COM_SEB,
        GOBJTYPE_COM_SEB2,
        GOBJTYPE_COM_SEB2_NIGHT,
        GOBJTYPE_COM_SEB2_DARK,
        GOBJTYPE_COM_IMG,
        GOBJTYPE_AUTODOOR,
        GOBJTYPE_EFFECT_SEB,
        GOBJTYPE_FUKIDASHI,
        GOBJTYPE_ICON,
        GOBJTYPE_HUMAN_SEB,
        GOBJTYPE_POLICY_EVENTBOARD,
        GOBJTYPE_PLAYER_CLERKROOM,
        GOBJTYPE_PLAYER_EXP,
        GOBJTYPE_END,
    };
    static constexpr int GOBJTYPEBITS_ALL = -1;
    static constexpr int FULL_BRIGHTNESS = 255;
    enum { ZLIST_TMP, ZLIST_END }; // unused: there is one list

    // `id` counts for people, icons, shelves (their uid), event boards (the policy) and marks of the town. Icons have how many
    // they stand for in place of a picture. In place of a frame people who rest in a room have the steps that they have rested,
    // and event boards whether another one covers their name.
    struct DrawObject {
        int type, id;
        int depth; // larger is further in front
        int img, seb, frame;
        int x, y;
        int alpha;   // how bright it is
        int opacity; // FULL_BRIGHTNESS, or less while it comes and goes
    };

    struct Picture {
        int img = 0, seb = 0, frame = 0;
    };

    static DrawList& GetInstance();

    void ClearZSortObjects() { drawObjects_.clear(); }
    void InsertDrawObject(int type, int id, int depth, const Picture& picture, const CameraPoint& at, int alpha = FULL_BRIGHTNESS,
                          int opacity = FULL_BRIGHTNESS) {
        drawObjects_.push_back({type, id, depth, picture.img, picture.seb, picture.frame, at.x, at.y, alpha, opacity});
    }
    void Zsort(); // equal depths keep their order
    const std::vector<DrawObject>& GetDrawObjects() const { return drawObjects_; }

private:
    std::vector<DrawObject> drawObjects_;
    // These keep their room from picture to picture.
    std::vector<std::pair<int, int>> order_; // depth and place
    std::vector<DrawObject> sorted_;
};

} // namespace lumistra
