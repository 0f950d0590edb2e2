#pragma once
// The town: the player looks around, opens shops on free plots, attracts buildings and sends staff to parks. Scenes show what
// happens there: rivals that come and go, attractions that succeed or fail.

#include "core/Ref.h"
#include "game/map/MapForm.h"

#include <string_view>
#include <vector>

namespace lumistra {

class TownForm : public MapForm {
public:
    enum States { // in ..._MOVE the camera glides to the choice of ..._SELECT
        STATE_MAIN,
        STATE_BUILD,       // placing an attracted tenant
        STATE_USER,        // never entered
        STATE_CHASE_CHARA, // only the shop floor enters this one
        STATE_VACANT_SELECT,
        STATE_VACANT_MOVE,
        STATE_CHANGE_MAP,
        STATE_WITHDRAWAL,
        STATE_ATTRACTION_SUCCESS,
        STATE_ATTRACTION_FAIL,
        STATE_RIVAL_APPEAR,
        STATE_COMPANYTRIP_SELECT,
        STATE_COMPANYTRIP_MOVE,
        STATE_COMPANYTRIP_CLEAR,
        STATE_FADEOUT,
        STATE_FIRST_BUILD_MYSTORE,
        STATE_FIRST_BUILD_MYSTORE_SELECT,
        STATE_FIRST_BUILD_MYSTORE_MOVE,
        STATE_GETCHANCE_APPEAR,
        STATE_FADEOUT_TOWN,
        STATE_CAPTURE,
        STATE_END,
    };

    bool dispBackAllBalck_ = false;         // the view is black
    Ptr<StoreFormData> mapCreateStoreForm_; // of the player's next shop
    Tile selectAddress_;                    // the chosen plot

    TownForm();
    const char* ClassName() const override { return "TownForm"; }

    // Shows a shop.
    void GoMainForm(int mapIndex, int initChangeState = NO_STATE);

    // Shows what happens at a place: comes into view and takes this state. While another scene plays, it waits for the end.
    void ShowScene(int state, const Tile& place);

    void ShowPark(const Tile& address); // goes there and offers a trip

    static constexpr int OFFER_HEIGHT = 79; // of the panel at the lower edge that tells about a plot or a park
    bool HasOffer() const;

    // The card over the tile at the cursor (TownForm_Panels.cpp).
    static void Draw_buildInfo(Graphics& g, int ox, int oy, MapchipTown& chip);

private:
    const StateTraits& Traits(int state) const override;
    Next StepState() override;
    void EnterView() override;
    void EnterState(int state) override;
    bool ReadAnswer(const SubForm& window) override;
    void MoveCamera() override;

    void LookAtFreePlot();
    Next StepTown();
    Next SelectAtCursor();
    Next StepBuild();
    Next StepSelection();
    Next StepGlideToPlot();
    Next StartTrip();
    void SelectPark(MapchipTown& chip);
    void SelectPlot(MapchipTown& chip);
    void SelectOffer(const MapchipTown& chip, int glideState);
    MapchipTown& SelectedOffer() const; // a plot or a park

    // TownForm_Plots.cpp
    Next OpenShop();
    void PushMapchipInfo(MapchipTown& chip); // the window of what stands there
    void ShowBuilt(const TownTenantData& tenant, const Tile& address);
    // Pays for a new shop and shows it. False: it could not be made, and all is as before.
    bool BuildMyStore(MapchipTown& chip, StoreFormData& storeForm, bool isFirst);

    // --- Scenes (TownForm_Sequences.cpp). A step ends after so many steps of the simulation.
    enum { SCENE_CAMERA, SCENE_SIGN, SCENE_EFFECT, SCENE_REST };
    static constexpr int SLIDE_TIME = 10, SIGN_TIME = 30, DUST_TIME = 9, REST_TIME = 30, FIREWORK_TIME = 12, FIREWORK_WAIT = 13;
    struct Scene {
        int state;
        Tile place;
    };
    std::vector<Scene> nextScenes_;
    Next StepScene();
    void StepSceneAt(MapchipTown& place);
    void StepWithdrawal(MapchipTown& place);
    void StepAttraction(MapchipTown& place, bool isSuccess);
    // Moves the camera to a point, counted from the left corner of the tile. The tile's middle is 20, -10; a higher point leaves
    // room for a sign.
    void LookAt(const MapchipTown& chip, int dx, int dy);
    void NextStep();
    bool EndStepAfter(int steps); // true: it has ended

    // TownForm_Draw.cpp
    void DrawWorld(Graphics& g) override;
    void DrawOverlay(Graphics& g) override;
    void DrawPlacing(Graphics& g);
    void DrawMarks(Graphics& g);
    static void Draw_rivalArea(Graphics& g);
    void DrawScene(Graphics& g);
    void DrawDustOverSite(Graphics& g) const;
    static void DrawBanner(Graphics& g);

    // TownForm_Panels.cpp
    void Draw_vacantSelect(Graphics& g);
    void DrawOfferButton(Graphics& g, int number, std::string_view label, int center, int y) const;
    void DrawPlotOffer(Graphics& g, const MapchipTown& chip, int center, int bottom);
    void DrawParkOffer(Graphics& g, const MapchipTown& chip, int center, int bottom);

    // TownForm_Touch.cpp
    bool OnTouchEvent(TouchEvent& e) override;
    int GetTouchValue(int type, int index) override;
    void SetTouchValue(int type, int value) override;
    static void AddSignTouches(Graphics& g);
    void OnTouchDown(const ScreenPoint& world) override;
    void OnTap(const ScreenPoint& world) override;

    int processStep_ = 0, processStepCnt_ = 0; // of a scene
    int page_ = 0;          // of a plot's two buttons the selected one, of a park's two pages the one that shows
    int vacantIndex_ = 0;   // in UserData::vacantList_
    bool isClickOk_ = true; // the finger came down on the cursor's tile
};

} // namespace lumistra
