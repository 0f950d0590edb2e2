#pragma once
// The last screen on a games console, where a program does not end itself: it asks the player to start the game again.

#include "app/LibraryFormBase.h"

namespace lumistra {

class GameoverForm : public LibraryFormBase {
public:
    GameoverForm() : LibraryFormBase(FORMID_GAMEOVER) {}
    const char* ClassName() const override { return "GameoverForm"; }

    bool Init() override;
    void Draw(Graphics& g) override;
};

} // namespace lumistra
