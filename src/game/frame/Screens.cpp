#include "game/frame/Screens.h"

#include "core/Lasting.h"
#include "game/frame/FormManager.h"
#include "game/frame/SubForm.h"
#include "game/frame/Windows.h"
#include "game/map/GameForm.h"
#include "game/map/TownForm.h"
#include "game/start/BootForm.h"
#include "game/start/TitleForm.h"
#include "graphics/image/ImageAtlasManager.h"
#include "graphics/screen/Canvas.h"
#include "services/Log.h"
#include "services/RecordStore.h"
#include "world/GameConstants.h"

namespace lumistra {

Screens::Screens() = default;
Screens::~Screens() = default;

// Never destroyed: whatever still runs at the end of the program may ask for it.
Screens& Screens::GetInstance() {
    static Screens& instance = Lasting(new Screens);
    return instance;
}

void Screens::Init() {
    RecordStore::SetPreferenceMode(true);
    try {
        RecordStore::Setup();
    } catch (const std::exception&) {
        Log::Error("The saves cannot be opened", std::current_exception());
    }
    RecordStore::SetResourceFiles({GameConstants::RESOURCE_RECORD_NAMES.begin(), GameConstants::RESOURCE_RECORD_NAMES.end()});
    Storage::Setup(Storage::ACCESS_PLATFORM, Storage::SHARE_APPLICATION, "omvara/lumistra");
    frmBoot_ = New<BootForm>();
    frmTitle_ = New<TitleForm>();
    frmGame_ = New<GameForm>();
    frmTown_ = New<TownForm>();
    ShowStageInWindows();
}

void Screens::InitImageAtlas() {
    ImageAtlasManager::GetInstance().SetEnable(true);
}

bool Screens::IsPushSoftLabel(int softlabel, int key) {
    Canvas& canvas = Canvas::GetInstance();
    const std::string_view label = GameConstants::softLabels_.at(softlabel);
    return (canvas.GetSoftLabelL() == label && canvas.CheckKeyPulse(Canvas::KEY_SOFT1)) || canvas.CheckKeyPulse(key) ||
           (canvas.GetSoftLabelR() == label && canvas.CheckKeyPulse(Canvas::KEY_SOFT2));
}

bool Screens::Push(const Ref<FormBase>& form) {
    const Ptr<FormManager> forms = FormManager::GetInstance();
    return forms && forms->Push(forms->GetCurrentForm(), form);
}

void Screens::RemoveAllMenuForms() {
    FormManager& forms = *FormManager::GetInstance();
    for (int i = forms.GetFormsNum() - 1; i >= 0; --i) {
        const Ref<SubForm> window = As<SubForm>(forms.GetForm(i));
        if (window && window->IsMenu()) forms.Pop(window);
    }
}

} // namespace lumistra
