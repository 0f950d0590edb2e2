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
    void InviteGuest(); // brings the invited guest into a shop and follows it

    // --- Building (GameForm_Build.cpp, GameForm_Places.cpp)
    static Ptr<ShelfData> GetSelectShelfData();                                      // none while moving or removing
    static bool ChBuild_shlef(Ptr<ShelfData> shelfData, Map& map, bool chBuildCost); // at the cursor
    static bool ChBuild(Map& map, const HalfTile& place, int buildMode, bool updateHelpMsg);
    static void Update_buildable(bool initOnly = false); // the marks of where the chosen object may go
    void Proc_returnStateBuild(int buildShelfDataId);

    // --- Using items (GameForm_Item.cpp)
    ItemData& GetItemUseData() const;
    static bool IsUseItem(const Shelf& shelf, const ItemData& item);
    bool IsPutItemUse() const; // at the cursor
    static void Update_buildable_itemUse(const ItemData& item);

private:
    static constexpr int COST_MOVE = 300;

    const StateTraits& Traits(int state) const override;
    Next StepState() override;
    void EnterView() override;
    void EnterState(int state) override;
    bool ReadAnswer(const SubForm& window) override;
    void MoveCamera() override;
    Numbers Own() const override;

    Next StepMain();
    Next SelectAtCursor();
    void OpenCard(const Ref<Human>& person);
    void OpenCard(Shelf& shelf);
    void OpenPicker(int type);
    Next StepChase();

    // GameForm_Build.cpp
    Next StepBuild();
    void ExplainBuilding(Ptr<const ShelfData> chosen) const;
    std::int64_t BuildPrice(Ptr<const ShelfData> chosen) const;
    void ProcBuild(Map& map);
    void BuildNew(Map& map);
    void BuildRoad(Map& map);
    void PickForRemoval(Map& map);
    void Remove(Map& map, const Ref<Shelf>& shelf);
    void PickForMove(Map& map);
    void TakeForMove(const Ref<Shelf>& shelf);
    void PlaceMoved(Map& map);
    Ref<Shelf> PlaceShelf(Map& map, ShelfData& shelfData, bool isMove);
    void StepBack();
    void Turn();

    // GameForm_Item.cpp
    Next StepItemUse();
    std::vector<HalfTile> GetItemUseEffAddressList(const HalfTile& place) const;
    void ReflectionItemUseEff();

    // GameForm_Draw.cpp
    void DrawWorld(Graphics& g) override;
    void DrawOverlay(Graphics& g) override;
    void DrawCursorShelf(Graphics& g);
    void DrawHeartGauge(Graphics& g, Shelf& shelf);
    void DrawBuilding(Graphics& g);
    void DrawRoadLine(Graphics& g);
    void DrawDragHints(Graphics& g);
    void DrawItemUse(Graphics& g);

    // GameForm_Touch.cpp
    void OnTouchDown(const ScreenPoint& world) override;
    void OnTap(const ScreenPoint& world) override;
    bool Covers(const HalfTile& place) const; // the chosen object at the cursor

    int touchBuildDragFrame_ = 0; // frames for which an object has been dragged
};

} // namespace lumistra
