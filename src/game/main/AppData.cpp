/*
 * Gives the whole program one central game object and the services around it that need the device:
 * soft keys, the stack of windows, downloaded resources, time and edition. The hooks for saving
 * pass straight on to the functions that do the work. The calendar is built on GetSystemTimeZone,
 * so asking for a date may also write the time zone into the system save.
 */
#include "game/main/AppData.h"

#include "base/JCalendar.h"
#include "base/JLocale.h"
#include "base/JTimeZone.h"
#include "core/Lasting.h"
#include "game/form/FormManager.h"
#include "game/form/frame/SubForm.h"
#include "graphics/image/ImageAtlasManager.h"
#include "graphics/screen/Canvas.h"
#include "services/Config.h"
#include "services/RecordStore.h"
#include "text/language/Language.h"

namespace lumistra {

AppData::AppData() : SaveRecorder(false) {}
AppData::~AppData() = default;

// Never destroyed: whatever still runs at the end of the program may ask for it.
AppData& AppData::GetInstance() {
    static AppData& instance = Lasting(new AppData);
    return instance;
}

void AppData::OnSaveGame(bool isAuto) {
    _saveGame(isAuto);
}
void AppData::OnSaveSystem() {
    _SaveSystem();
}

// --- Screens

bool AppData::IsPushSoftLabel(int softlabel, int key) {
    Canvas& canvas = Canvas::GetInstance();
    const std::string_view label = GameConstants::softLabels_.at(static_cast<std::size_t>(softlabel));
    // A soft key counts only while it bears this label; the ordinary key counts whatever the
    // labels are.
    return (canvas.GetSoftLabelL() == label && canvas.CheckKeyPulse(Canvas::KEY_SOFT1)) || canvas.CheckKeyPulse(key) ||
           (canvas.GetSoftLabelR() == label && canvas.CheckKeyPulse(Canvas::KEY_SOFT2));
}

bool AppData::Push(const Ref<FormBase>& form) {
    const Ptr<FormManager> forms = FormManager::GetInstance();
    // Without a form manager nothing is opened and the answer is false.
    return forms && forms->Push(forms->GetCurrentForm(), form);
}

bool AppData::RemoveAllMenuForms() {
    FormManager& forms = *FormManager::GetInstance();
    // From the top down, because each Pop shortens the list: the places still to be visited keep
    // their numbers.
    for (int i = forms.GetFormsNum() - 1; i >= 0; --i) {
        const Ref<SubForm> window = As<SubForm>(forms.GetForm(i));
        if (window && window->IsMenu()) forms.Pop(window);
    }
    return true;
}

// --- Device and edition

void AppData::InitImageAtlas() {
    ImageAtlasManager::GetInstance().SetEnable(true);
}

void AppData::ResourceReDownload() {
    // The flag and the count are reset before the records go, so if removing them throws, they no
    // longer claim a finished download.
    Int(SYSSAVEI_FLAG) &= ~SYSSAVE_FLAG_RES_DOWNLOADED;
    Int(SYSSAVEI_DLCNT) = 0;
    RecordStore::OpenRecordStore(GameConstants::RS_RESOURCE).RemoveAllRecord();
}

JTimeZone AppData::GetSystemTimeZone() {
    const JTimeZone zone = JTimeZone::GetDefault();
    std::string& first = Text(SYSSAVES_TIME_ZONE);
    // Only the first zone ever seen is kept. The answer is the device's present one, which may
    // differ from it later.
    if (first.empty()) first = zone.GetID();
    return zone;
}
JCalendar AppData::GetCalendar(std::int64_t ms) {
    JCalendar calendar = JCalendar::GetInstance(GetSystemTimeZone());
    calendar.SetTimeInMillis(ms);
    return calendar;
}
std::string AppData::GetCountry() {
    return JLocale::GetDefault().GetCountry();
}
bool AppData::IsSC() {
    return Language::GetLanguageCode() == "zh-CN";
}
bool AppData::IsAmazon() {
    return Config::BUILD_TYPE == 1;
}

} // namespace lumistra
