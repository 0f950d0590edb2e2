#pragma once
// The shop floor: the player watches people, follows them, looks at shelves, builds, moves and removes things and uses items on
// them.

#include "game/form/map/MapForm.h"

#include <string_view>
#include <vector>

namespace lumistra {

class GameForm : public MapForm {
public:
    enum States {
        STATE_MAIN,
        STATE_BUILD,
        STATE_USER,
        STATE_CHASE_CHARA, // the camera glides to a person
        STATE_EXTENSION,
        STATE_CHANGE_MAP,
        STATE_ITEMUSE,
        STATE_FADEOUT,
        STATE_BUILD_RETURNWINDOW, // back to the build window, after a moment
        STATE_BUILD_STARTWINDOW,
        STATE_CAPTURE,
        STATE_END,
    };
    int value1_ = 0; // the item that is being used, by its row

    GameForm();
    const char* ClassName() const override { return "GameForm"; }

    // --- The other views (GameForm_Maps.cpp). The shop that was shown keeps camera and cursor.
    void ChangeMap(bool isGoTownField, int oldMapIndex, int initChangeState = NO_STATE);
    void Follow(const Ref<Human>& person);

    // --- Building (GameForm_Build.cpp, GameForm_Places.cpp)
    static constexpr int NO_SIDE = -1;
    static Ptr<ShelfData> GetSelectShelfData();            // that is built; none while moving or removing
    static Ptr<ShelfData> GetObjectInHand();               // the same, or what is moved
    static bool ChBuild_shlef(Map& map, bool chBuildCost); // may the present work be done at the cursor?
    static bool ChBuild(Map& map, const HalfTile& place, int buildMode, bool updateHelpMsg);
    static std::int64_t GetBuildPrice(Map& map);      // of the present work at the cursor
    static void Update_buildable();                   // the marks of where the object in hand may go
    void Proc_returnStateBuild(int buildShelfDataId); // to the build window

    // --- Using items (GameForm_Item.cpp)
    ItemData& GetItemUseData() const;
    static bool IsUseItem(const Shelf& shelf, const ItemData& item);
    static void Update_buildable_itemUse(const ItemData& item);

private:
    static bool HasRange(const ShelfData& type); // people feel its hearts

    const StateTraits& Traits(int state) const override;
    Next StepState() override;
    void EnterView() override;
    void EnterState(int state) override;
    bool ReadAnswer(const SubForm& window) override;
    Numbers Own() const override;

    Next StepMain();
    Next SelectAtCursor();
    void OpenCard(const Ref<Human>& person);
    void OpenCard(Shelf& shelf);
    void OpenPicker(int type);
    Next StepChase();

    // GameForm_Build.cpp, GameForm_Places.cpp
    Next StepBuild();
    void ExplainBuilding() const;
    void ProcBuild(Map& map);
    void Turn();
    void StepBack(Map& map);
    void Pay(std::int64_t price);
    Ref<Shelf> PlaceShelf(Map& map, ShelfData& type);
    void BuildNew(Map& map);
    static bool Stock(Map& map, Shelf& shelf);
    void BuildRoad(Map& map);
    void PickForRemoval(Map& map);
    void Remove(Map& map, const Ref<Shelf>& shelf); // asks first where much is lost
    void RemoveNow(Map& map, const Ref<Shelf>& shelf);
    void FinishRemoval(Map& map);
    void PickForMove(Map& map);
    void TakeForMove(const Ref<Shelf>& shelf);
    void PlaceMoved(Map& map);
    void FinishMove(Map& map);
    static void TurnToWall(const Map& map);
    static void ClearMarks(Map& map);
    static void Mark(Map& map, const HalfTile& place, int firstFlag); // of the flags for the quarters of a tile

    // GameForm_Item.cpp
    Next StepItemUse();
    std::vector<HalfTile> GetItemUseEffAddressList() const; // around the cursor
    bool IsPutItemUse() const;
    void ReflectionItemUseEff();
    void UseOn(Map& map, Shelf& shelf, const ItemData& item);

    // GameForm_Draw.cpp
    void DrawWorld(Graphics& g) override;
    void DrawOverlay(Graphics& g) override;
    void DrawReach(Graphics& g, const Map& map);
    static void DrawHeartGauge(Graphics& g, Shelf& shelf);
    void DrawBuilding(Graphics& g, Map& map);
    static void DrawRoadLine(Graphics& g, const Map& map);
    void DrawDragHints(Graphics& g, const Map& map);
    void DrawItemUse(Graphics& g, const Map& map);

    // GameForm_Touch.cpp
    void OnTouchDown(const ScreenPoint& world) override;
    void OnTap(const ScreenPoint& world) override;
    int TouchLift() const override { return 10; }
    void MoveCamera() override;
    void PickPerson(const ScreenPoint& world);
    static bool Covers(const ScreenPoint& world);

    int touchBuildDragFrame_ = 0; // frames for which an object has been dragged
};

} // namespace lumistra
