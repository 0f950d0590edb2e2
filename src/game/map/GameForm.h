#pragma once
// The shop floor: the player watches people, follows them, looks at shelves, builds, moves and removes things and uses items on
// them.

#include "core/Ref.h"
#include "game/map/MapForm.h"

namespace lumistra {

class GameForm : public MapForm {
public:
    enum States {
        STATE_MAIN,
        STATE_BUILD,
        STATE_USER,        // this one and STATE_EXTENSION are never entered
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

    // --- The other views (GameForm_Maps.cpp)
    // To the shop nowMapIndex_, or to the town, which takes this state. The shop oldMapIndex keeps camera and cursor.
    void ChangeMap(bool isGoTownField, int oldMapIndex, int initChangeState = NO_STATE);
    void Follow(const Ref<Human>& person);

    void Proc_returnStateBuild(int buildShelfDataId); // to the build window
    ItemData& GetItemUseData() const;                 // that is being used

private:
    const StateTraits& Traits(int state) const override;
    Next StepState() override;
    void EnterView() override;
    void EnterState(int state) override;
    bool ReadAnswer(const SubForm& window) override;

    Next StepMain();
    Next SelectAtCursor();
    void OpenCard(const Ref<Human>& person);
    void OpenCard(Shelf& shelf);
    void OpenPicker(int type);
    Next StepChase();

    // GameForm_Build.cpp
    Next StepBuild();
    void ExplainBuilding() const;
    void ProcBuild(Map& map);
    void StepBack(Map& map);
    void PickForRemoval(Map& map);
    void PickForMove(Map& map);
    void TakeForMove(const Ref<Shelf>& shelf);
    void ShowBuildKeys(); // an object in hand can be turned
    Next StepItemUse();

    // GameForm_Draw.cpp
    void DrawWorld(Graphics& g) override;
    void DrawOverlay(Graphics& g) override;
    void DrawReach(Graphics& g, const Map& map);
    static void DrawHeartGauge(Graphics& g, Shelf& shelf);
    void DrawBuilding(Graphics& g, Map& map);
    static void DrawRoadLine(Graphics& g, const Map& map);
    void DrawDragArrows(Graphics& g, const Map& map);
    void DrawScrollingEdges(Graphics& g) const;
    void DrawItemUse(Graphics& g, const Map& map);

    // GameForm_Touch.cpp
    void OnTouchDown(const ScreenPoint& world) override;
    void OnTap(const ScreenPoint& world) override;
    int TouchLift() const override { return 10; }
    void MoveCamera() override;
    void BeginBuildDrag();
    void GlideCursorTo(const ScreenPoint& world);
    bool IsDraggingObject() const;
    void PickPerson(const ScreenPoint& world);
    static bool IsCovered(const ScreenPoint& world, bool withPicture); // by the object at the cursor

    int touchBuildDragFrame_ = 0; // frames for which an object has been dragged
};

} // namespace lumistra
