#pragma once
// The four large screens, and the windows above them.

#include "core/Ref.h"
#include "world/tables/Names.h"

namespace lumistra {

class BootForm;
class FormBase;
class TitleForm;

class Screens {
public:
    static Screens& GetInstance();
    void Init(); // opens the saves and makes the screens, before the first frame of a program with a window

    Ref<BootForm> frmBoot_;
    Ref<TitleForm> frmTitle_;
    Ref<GameForm> frmGame_;
    Ref<TownForm> frmTown_;

    // The soft key that shows this label was pressed, or the other key.
    static bool IsPushSoftLabel(int softlabel, int key = 0);
    // Right above the form that is at work: several windows show in the order in which they were pushed.
    static bool Push(const Ref<FormBase>& form);
    static void RemoveAllMenuForms();
    static void InitImageAtlas();

private:
    Screens();
    ~Screens();
};

} // namespace lumistra
