#pragma once
// The train that runs along the town's railway, stops at its stations and comes again.

#include "base/Vector3D.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"

#include <vector>

namespace lumistra {

class Train {
public:
    struct Run { // saved in this order
        int state = 0, stateCount = 0;
        int x = 0, y = 0;           // 5000 a tile
        int tileX = 0, tileY = 0;   // on which it is
        int startX = 0, startY = 0; // -1 without a railway
        int endX = 0, endY = 0;     // one tile beyond the town
        int nextStation = 0;
    };
    enum { TRAINPSTATE_00_NOTAPPEAR, TRAINPSTATE_01_GO_STATION, TRAINPSTATE_02_STATION, TRAINPSTATE_03_GO_OUT };
    static constexpr int TRAINP_SPEED = 400; // a step at most

    Run run_;
    std::vector<Tile> trainStationAddressList_; // in the order of travel
    std::vector<Vector3D> trainStationPosList_; // where the train stops, in x and z

    void SetTrainAddressData(bool setInitPos); // finds railway and stations in the town
    void SetTrainInitPos();
    void ChangeTrainState(int state) { run_.state = state, run_.stateCount = 0; }
    void Update_train();
    bool IsTrainHorizontal() const { return run_.startY == run_.endY; }

private:
    float StationOnTrack(int index) const; // where a station lies along the railway
    void GoToStation();
    void GoOut();
};

} // namespace lumistra
