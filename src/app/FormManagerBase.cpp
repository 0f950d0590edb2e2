// The stack of forms, and what forms are asked and told. The frames are in the files beside this one.

#include "app/FormManagerBase.h"

#include "app/ActionReplay.h"
#include "app/AppEvent.h"
#include "app/FormBase.h"
#include "app/IApplication.h"
#include "base/Hooks.h"
#include "graphics/screen/Canvas.h"
#include "online/ZelunBase.h"
#include "services/Config.h"
#include "services/Profiler.h"
#include "text/widgets/WebBox.h"

#include <algorithm>
#include <utility>

namespace lumistra {

namespace {

void ShowLabelsOf(const FormBase& form) {
    Canvas::GetInstance().SetSoftLabel(form.GetLeftSoftLabel(), form.GetRightSoftLabel(), form.GetSoftLabel3(),
                                       form.GetSoftLabel4());
}

// A sample of the form's method, whose name costs nothing while nobody measures.
Profiler::Controller MeasureForm(const FormBase& form, const char* method) {
    if (!Profiler::IsEnabled()) return Profiler::Controller(false);
    return Profiler::BeginSample(std::string(form.ClassName()) + method);
}

} // namespace

FormManagerBase::FormManagerBase() {
    instance_ = this;
}
FormManagerBase::~FormManagerBase() {
    // A newer manager may have registered itself before this one goes, and its pointer must then
    // stay.
    if (instance_ == this) instance_ = nullptr;
}

// --- The stack

int FormManagerBase::GetFormIndex(Ptr<const FormBase> form) const {
    const std::vector<Ref<FormBase>>& forms = formStack_.List();
    const auto found = std::ranges::find(forms, form.Get(), &Ref<FormBase>::Get);
    return found == forms.end() ? -1 : static_cast<int>(found - forms.begin());
}

bool FormManagerBase::CheckUsable(const FormBase& form) {
    return form.GetProcessMode() != MODE_FINISH;
}

// The lambda refers to the caller's arguments, which works because the caller waits until the
// change has run. True also comes back when the player is quitting and nothing was placed.
bool FormManagerBase::Push(Ptr<FormBase> position, const Ref<FormBase>& form, bool before) {
    OnUiThread([&] {
        if (!termination_) Place(position, form, before);
    });
    return true;
}

void FormManagerBase::Place(Ptr<FormBase> position, const Ref<FormBase>& form, bool before) {
    const int present = GetFormIndex(form.Get());
    if (present >= 0)
        formStack_.RemoveElementAt(present);
    else
        form->formProcMode_ = MODE_INIT;
    // The position is looked up after the form was taken out, since the removal shifts the
    // indexes. With A B C and A to go above C, the stack is B C by now, C is at 1 and A goes in at
    // 2. The earlier index of C would point past the end.
    const int index = position && position->IsAlive() ? GetFormIndex(position) : -1;
    if (before)
        formStack_.InsertElementAt(form, std::max(index, 0));
    else
        formStack_.InsertElementAt(form, index < 0 ? formStack_.Size() : index + 1);
    drawall_ = true;
    form->formManager_ = this;
    ShowLabelsOf(*GetTopForm());
}

// Pop only marks the form. It keeps its place on the stack until its Finish has been served, so
// indexes do not shift here.
bool FormManagerBase::Pop(Ptr<FormBase> form) {
    OnUiThread([&] {
        if (formStack_.IsEmpty()) return;
        (form ? *form : *GetTopForm()).formProcMode_ = MODE_FINISH;
        drawall_ = true;
        // The popped form is marked by now, so the search below passes over it. With a single form
        // there is nobody to wake.
        if (formStack_.Size() >= 2) WakeNextForm();
    });
    return true;
}

// The first form from the top that stays gets its labels back, and its next update.
void FormManagerBase::WakeNextForm() {
    for (int i = formStack_.Size() - 1; i >= 0; --i) {
        const Ref<FormBase> form = GetForm(i);
        if (!CheckUsable(*form)) continue;
        ShowLabelsOf(*form);
        return form->MoveOn(MODE_DRAW, MODE_PREUPDATE);
    }
}

// The order matters: the form is taken out before the others are marked, which spares it from
// MODE_FINISH. It then comes back either through Place, which finds it absent and sets MODE_INIT,
// or by a plain AddElement, which leaves its mode alone.
bool FormManagerBase::ChangeCurrentForm(const Ref<FormBase>& form, bool async) {
    OnUiThread([&] {
        if (termination_) return;
        ActionReplay::Start(*form);
        asyncChange_ = async;

        const int present = GetFormIndex(form.Get());
        if (present >= 0) formStack_.RemoveElementAt(present);
        // The form is off the stack by now, so it equals the running one only while one of its own
        // methods runs. Otherwise the answer is another form.
        const Ref<FormBase> running = GetCurrentForm();
        for (const Ref<FormBase>& other : formStack_) other->formProcMode_ = MODE_FINISH;
        if (present < 0 || form == running) {
            Place(nullptr, form, false); // from its Init on, also when a form changes to itself
        } else {                         // it lay below, and goes on as it was
            formStack_.AddElement(form);
            ShowLabelsOf(*form);
        }
        RestoreGameState(*form);
    });
    return true;
}

// The online client is told whether the player is in a game. A form that comes back finds this as it was at its first time.
void FormManagerBase::RestoreGameState(const FormBase& form) {
    ZelunBase& client = *ZelunBase::GetInstance();
    // try_emplace writes only for an unknown serial. A form that first came up outside a game
    // stores false; when it returns while the client says true, the stored false is set again.
    const auto [entry, isNew] = formIsGame_.try_emplace(form.Serial(), client.IsGamePlaying());
    if (!isNew) client.SetGameState(entry->second);
}

bool FormManagerBase::RemoveAllForms() {
    OnUiThread([this] {
        for (const Ref<FormBase>& form : formStack_) {
            if (form->GetId() != FormBase::FORMID_DIALOG) form->formProcMode_ = MODE_FINISH;
        }
    });
    return true;
}

void FormManagerBase::RemoveAllDialogs() {
    // Walks down to the first main window and never pops the bottom form. Since Pop only marks,
    // the indexes hold during the walk. With a main window at 0 and dialogs at 1 and 2, it pops 2,
    // then 1.
    for (int i = formStack_.Size() - 1; i > 0 && !GetForm(i)->CheckMainWindow(); --i) Pop(GetForm(i));
}

void FormManagerBase::MoveTo(const Ref<FormBase>& form, bool isTop) {
    const Ref<FormBase> moved = form; // a copy, as the caller's may be the stack's own entry
    formStack_.RemoveElement(moved);
    // The size is read after the removal, so it is the place just past the last form. The form's
    // mode is left as it is.
    formStack_.InsertElementAt(moved, isTop ? formStack_.Size() : 0);
    ShowLabelsOf(*GetTopForm());
    drawall_ = true;
    softlabel_ = false;
}

// --- Calls

bool FormManagerBase::DoMethod(const Ref<FormBase>& form, CallMethodType method, Ptr<Graphics> g) {
    switch (method) {
    case CallMethodType::Init: return form->Init();
    case CallMethodType::Resume: return form->Resume();
    case CallMethodType::Finish: return form->Finish();
    case CallMethodType::Suspend: form->Suspend(); break;
    case CallMethodType::Draw: {
        const Profiler::Controller sample = MeasureForm(*form, ".Draw");
        // Draw is the one method that needs g, so a caller that asks for it must pass one.
        form->Draw(*g);
        break;
    }
    case CallMethodType::Update: {
        const Profiler::Controller sample = MeasureForm(*form, ".Update");
        return form->Update();
    }
    }
    // Draw and Suspend have no answer of their own and count as true.
    return true;
}

// --- Events and keys

void FormManagerBase::ProcessEvent(AppEventType type, std::vector<std::string> args) {
    const Ptr<IApplication> app = IApplication::instance_;
    // An event that comes before there is an application or a manager is dropped.
    if (const Ptr<FormManagerBase> forms = app ? app->GetFormManager() : nullptr) forms->ProcessEvent({type, std::move(args)});
}

void FormManagerBase::ProcessEvent(const AppEvent& event) {
    // The exchange runs only for Exit, so other events leave the flag alone. A second Exit ends
    // here, before the game's manager hears of it.
    if (event.Type == AppEventType::Exit && std::exchange(notifiedExitEvent_, true)) return;
    OnProcessEvent(event);
    AskLiveForms([&](FormBase& form) { return form.ProcessEvent(event); });
}

void FormManagerBase::ProcessBackKey(bool terminate) {
    if (WebBox::BackFullscreen()) return;
    // The forms are asked first, whatever terminate says; it only decides whether an unanswered
    // key leads to the question about quitting.
    if (!AskLiveForms([](FormBase& form) { return form.ProcessBackKey(); }) && terminate) ShowTerminationDialog();
}

// From the top down, until one answers true.
bool FormManagerBase::AskLiveForms(const std::function<bool(FormBase&)>& question) {
    for (int i = formStack_.Size() - 1; i >= 0; --i) {
        if (i >= formStack_.Size()) continue; // the question has removed forms
        // An own reference, as the question may take this form off the stack while it runs.
        const Ref<FormBase> form = GetForm(i);
        if (form->IsAlive() && question(*form)) return true;
    }
    return false;
}

void FormManagerBase::ShowTerminationDialog() {
    showTerminationDialog_ = true;
    Deactivate();
}

// --- Pauses and waits

void FormManagerBase::SetPause(bool pause) {
    pause_ = pause;
    // The time spent paused must not be caught up as late updates.
    if (pause) Deactivate();
}
void FormManagerBase::SetSlow(bool slow) {
    slow_ = slow && Config::DEBUG;
    slowCount_ = 0;
}

void FormManagerBase::SetWait(int frame) {
    wait_ = frame;
    const Ref<FormBase> form = GetCurrentForm();
    // The serial is kept instead of a reference, so the wait does not hold on to a form that
    // leaves.
    waitForm_ = form ? form->Serial() : 0;
}
Ref<FormBase> FormManagerBase::GetWaitForm() const {
    // IsWait is part of the condition because waitForm_ keeps its value after the wait is over.
    for (int i = 0; IsWait() && i < formStack_.Size(); ++i) {
        if (GetForm(i)->Serial() == waitForm_) return GetForm(i);
    }
    return nullptr;
}
void FormManagerBase::ProcWait() {
    // After SetWait(2) the first call counts down to 1 and returns, and the second reaches 0 and
    // goes on. Later calls stop at the first test, so OnWaitFinished comes once for a wait.
    if (wait_ < 1 || --wait_ > 0) return;
    OnWaitFinished();
    ExecuteInitAndFinish();
}

} // namespace lumistra
