#pragma once
// The first screen: while the tables, pictures and sounds of the game load on a worker, somebody walks along a street and picks
// up presents. It comes up again when everything must be read anew, after a change of language.

#include "base/JRandom.h"
#include "base/JThread.h"
#include "core/Ref.h"
#include "game/frame/MyFormBase.h"

#include <atomic>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class ResourceManager;

class BootForm : public MyFormBase {
public:
    BootForm();
    const char* ClassName() const override { return "BootForm"; }
    std::string ToString() const override { return "BootForm:" + std::to_string(state_); }
    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;

    bool IsLoadingAdvert() const { return state_ == STATE_ADVERT; } // which the player reads

    // The pictures of the loading box, which the title shows again while a new town grows.
    Ref<ResourceManager> resLoad_;
    void LoadArt();
    // Without a total there is no bar. The origin lies in the corner of 240 x 240 around the middle.
    static void DrawBar(Graphics& g, const ResourceManager& art, int x, int y, int count, int total);
    // The dark ground of both: its sign, whose lower edge is there.
    static void DrawBox(Graphics& g, const ResourceManager& art, int y);
    // The message on the dark ground above the bar, with up to three dots that come and go.
    static void DrawMessage(Graphics& g, std::string_view text, int y, int frame);

private:
    enum State { STATE_BOOT, STATE_LOAD, STATE_ADVERT, STATE_ERROR, STATE_FINISH };

    bool TellError();

    // BootForm_Load.cpp, on the worker
    void Run();
    void Load();
    void CreateResourceManager();

    // BootForm_Scene.cpp. Places count in thousandths of the street's width, from the left, and of its height.
    struct Present {
        enum { APPEAR, MOVE, HAVE };
        int state = APPEAR, count = 0; // count: steps in the state
        int x = 0, y = 0;
        int startX = 0, startY = 0, goalX = 0, goalY = 0; // of the way into a hand
        int kind = 0;                                     // 0 or 1, each for one hand
    };
    struct Walker {
        enum { WALK, APPEAR_PRESENT, GET_PRESENT, WAIT };
        int state = WALK, count = 0;
        int x = 800, stop = 0; // stop: number of the next one
    };
    void StartScene();
    void StepScene();
    void StepWalker();
    void StepPresent(Present& present);
    int Carried(int kind) const;
    void DrawScene(Graphics& g) const;
    void DrawBackground(Graphics& g, int originX, int originY) const;
    void DrawPresents(Graphics& g) const;

    std::atomic<int> state_ = STATE_BOOT, loadMax_ = 0, loadCnt_ = 0;
    std::string error_; // set before the state says so
    JThread worker_;
    int frame_ = 0; // of the texts
    std::int64_t oldUpdateTime_ = 0;
    Walker walker_;
    std::vector<Present> presents_;
    JRandom random_; // the rules keep theirs for themselves
};

} // namespace lumistra
