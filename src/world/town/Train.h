#pragma once
// The train that runs along the town's railway, stops at its stations and comes again.

#include "base/Vector3D.h"
#include "core/Array.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"

#include <vector>

namespace lumistra {

class Train {
public:
    enum TrainPIndex {
        TRAINP_STATE,
        TRAINP_STATECNT,
        TRAINP_PX, // along x and y, 5000 a tile
        TRAINP_PY,
        TRAINP_ADDRESS_X,
        TRAINP_ADDRESS_Y,
        TRAINP_START_AX, // -1 without a railway
        TRAINP_START_AY,
        TRAINP_END_AX, // one tile beyond the town
        TRAINP_END_AY,
        TRAINP_GOSTATION_INDEX,
        TRAINP_MAX
    };
    enum { TRAINPSTATE_00_NOTAPPEAR, TRAINPSTATE_01_GO_STATION, TRAINPSTATE_02_STATION, TRAINPSTATE_03_GO_OUT };
    static constexpr int TRAINP_SPEED = 400; // a step at most

    Ints<TrainPIndex, TRAINP_MAX> trainParam_;
    std::vector<Tile> trainStationAddressList_; // in the order of travel
    std::vector<Vector3D> trainStationPosList_; // where the train stops, in x and z

    void SetTrainAddressData(bool setInitPos); // finds railway and stations in the town
    void SetTrainInitPos();
    void ChangeTrainState(int state);
    void Update_train();
    bool IsTrainHorizontal() const { return trainParam_[TRAINP_START_AY] == trainParam_[TRAINP_END_AY]; }

private:
    float StationOnTrack(int index) const; // where a station lies along the railway
    void GoToStation();
    void GoOut();
};

} // namespace lumistra
