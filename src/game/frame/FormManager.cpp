#include "game/frame/FormManager.h"

#include "app/AppEvent.h"
#include "base/JSystem.h"
#include "game/frame/SubForm.h"
#include "game/map/MapForm.h"
#include "game/menu/MenuEntries.h"
#include "world/AppData.h"
#include "world/save/AutoSave.h"

#include <algorithm>
#include <cstdlib>
#include <vector>

namespace lumistra {

FormManager::FormManager() {
    SetTargetFps(GameConstants::BASE_FRAMERATE);
}

Ptr<FormManager> FormManager::GetInstance() {
    return static_cast<FormManager*>(FormManagerBase::GetInstance().Get());
}

void FormManager::ChangeView(const Ref<FormBase>& view) {
    struct Unseen {
        Ref<SubForm> window;
        int mode;
    };
    std::vector<Unseen> unseen; // in their order
    for (int i = 0; i < GetFormsNum(); ++i) {
        const Ref<SubForm> window = As<SubForm>(GetForm(i));
        const bool isWaiting = window && window != GetCurrentForm() && window->CheckUsable() && !window->HasBegun();
        if (isWaiting) unseen.push_back({window, window->GetProcessMode()});
    }
    ChangeCurrentForm(view); // ends all others; the unseen ones get their old mode back, and lie over the view
    for (const auto& [window, mode] : unseen) {
        window->SetProcessMode(mode);
        Push(window);
    }
}

// When one talk follows another and somebody else speaks, the picture rests for a moment between them.
void FormManager::PreUpdate() {
    constexpr int PAUSE = 5;
    FormManagerBase::PreUpdate();
    KeepLastMoment();
    const Ref<SubForm> window = As<SubForm>(GetTopForm());
    const int type = window ? window->type_ : -1, speaker = window ? window->humanCharaIndex_ : -1;
    if (type == SubForm::TYPE_TALK && lastTopFormType_ == SubForm::TYPE_TALK && speaker != lastTopFormChara_)
        window->wait_ = PAUSE;
    lastTopFormType_ = type;
    lastTopFormChara_ = speaker;
}

// --- The end

namespace {

bool IsOpenedByPlayer(const SubForm& window) {
    constexpr int CARDS[] = {SubForm::TYPE_CLERK_INFO, SubForm::TYPE_GUEST_INFO_FROM_GAMEFORM, SubForm::TYPE_SHELF_INFO};
    if (window.IsMenu() || std::ranges::count(CARDS, window.type_) > 0) return true;
    for (int category = MenuEntries::MENU_BUILD; category <= MenuEntries::MENU_ELSE; ++category)
        for (const MenuEntries::Entry* const entry : MenuEntries::OfCategory(category))
            if (entry->screen == window.type_) return true;
    return false;
}

} // namespace

void FormManager::OnProcessEvent(const AppEvent& event) {
    if (event.Type != AppEventType::Exit || !PlayedView()) return;
    if (CanBeLeft())
        AutoSave();
    else
        SaveMoment();
}

// Keeps the game in memory each second and writes that each minute, as long as it can be left: the clock, which saves each week,
// stands while windows are open.
void FormManager::KeepLastMoment() {
    constexpr int SECOND = 1000, MINUTE = 60 * SECOND;
    const std::int64_t now = JSystem::CurrentTimeMillis();
    if (!PlayedView()) writtenTime_ = now;
    if (std::abs(now - momentTime_) < SECOND || !CanBeLeft()) return;
    momentTime_ = now;
    KeepMoment();
    if (std::abs(now - writtenTime_) < MINUTE) return;
    writtenTime_ = now;
    SaveMoment();
}

Ref<MapForm> FormManager::PlayedView() const {
    return GetFormsNum() > 0 ? As<MapForm>(GetForm(0)) : nullptr;
}

// The player has a shop, and could go back from all that is open. What the game tells by itself has to be heard to its end: it
// would not come again.
bool FormManager::CanBeLeft() const {
    const auto leadsBack = [](const FormBase& form) { return !form.GetRightSoftLabel().value_or("").empty(); };
    const Ref<MapForm> view = PlayedView();
    if (!view || !view->CheckUsable() || !leadsBack(*view) || AppData::GetInstance().world.maps_.empty()) return false;
    bool isLowest = true; // the others were opened from it
    for (int i = 1; i < GetFormsNum(); ++i) {
        const Ref<SubForm> window = As<SubForm>(GetForm(i));
        if (window && !window->CheckUsable()) continue; // it has just been closed
        if (!window || !leadsBack(*window)) return false;
        if (isLowest && !IsOpenedByPlayer(*window)) return false;
        isLowest = false;
    }
    return true;
}

} // namespace lumistra
