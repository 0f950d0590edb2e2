/*
 * Keeps the state and the code of a move between devices in a small property record, and does the
 * old device's part of it. Begin notes that the games were sent; from then on Update, called each
 * frame, first takes finished answers, then handles the question about cancelling, then asks the
 * service for the state. Changes of the state go through SaveSystem at once, so that a restart
 * finds the move again. PackRecords and InstallRecords are the two ends of the transfer and must
 * agree on the order of the records.
 */
#include "game/service/Migration.h"

#include "app/FormManagerBase.h"
#include "app/Vuvevuvu.h"
#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "base/JSystem.h"
#include "engine/ByteStore.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/map/GameView.h"
#include "game/service/MigrationForm.h"
#include "game/service/SignButton.h"
#include "game/service/ZelunText.h"
#include "graphics/screen/Canvas.h"
#include "online/ZelunBase.h"
#include "services/Property.h"
#include "services/StreamUtil.h"
#include "text/richtext/TextLayout.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/save/SaveRecords.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int BUTTON_VALUE = 20180622; // by which its touches are known
constexpr int OLDEST = 100;            // version of a record that was never written
constexpr int CODE = 0;                // the record's only text

// The numbers stand in the order of the MIGSAVEI constants, and the one empty text is at CODE. A
// new constant needs its default at the same place here.
Ref<SecureProperty> MakeDefaults() {
    return New<SecureProperty>(Array<Ref<SecureProperty>>(), Array<std::int32_t>{OLDEST, Migration::STATE_NONE, 0},
                               Array<std::int64_t>(), Array<OptText>{""}, Array<Ref<Bytes>>());
}

} // namespace

Migration::Migration() : migSave_(MakeDefaults()) {}

Bytes Migration::Write() {
    (*migSave_->ints)[MIGSAVEI_MIGRATION_VER]->Set(GameConstants::APPLI_VERSION);
    return migSave_->ToByteArray();
}
// Reads into a fresh record, so that values held before do not mix with the loaded ones.
void Migration::Load(const Bytes& data) {
    migSave_ = MakeDefaults();
    migSave_->Load(data);
}

int Migration::GetState() const {
    return *(*migSave_->ints)[MIGSAVEI_MIGRATION_STATE];
}
std::string Migration::GetCode() const {
    return (*migSave_->strs)[CODE].value().Get();
}

void Migration::SetState(int state) {
    // The service may answer the same state again and again while Update asks; this spares a save
    // for each such answer.
    if (state == GetState()) return;
    (*migSave_->ints)[MIGSAVEI_MIGRATION_STATE]->Set(state);
    AppData::GetInstance().SaveSystem();
}
// Sets the values directly, because SetState would return without saving if the state is
// STATE_SENT already.
void Migration::Begin(const std::string& code) {
    (*migSave_->strs)[CODE] = SecureString(code);
    (*migSave_->ints)[MIGSAVEI_MIGRATION_STATE]->Set(STATE_SENT);
    AppData::GetInstance().SaveSystem(); // the code may be a new one for an earlier move
}

// --- On the old device

// Once the games were sent, asks the service now and then whether they were fetched, and offers to take the move back.
bool Migration::Update(const FormBase& form) {
    FormManagerBase& forms = *FormManagerBase::GetInstance();
    // Taken before the state is looked at, so that a move which an answer has just ended no longer
    // holds up play in this frame.
    TakeAnswers();
    if (!IsMigrationStarted()) return true;
    const bool hasClosed = dialog_ && !dialog_->CheckUsable();
    // The exchange lets go of the closed question, so its result is read once. After a yes the
    // check below returns, as the cancelling is then running.
    if (hasClosed && std::exchange(dialog_, nullptr)->result_ == GameConstants::YES)
        cancelling_.Start([code = GetCode()] { return ZelunBase::ConnectMigrationCancel(code); });
    // While another form is on top, such as the question itself, neither the key is read nor the
    // service asked.
    if (forms.GetTopForm().Get() != &form || cancelling_.IsRunning()) return false;
    Canvas::GetInstance().SetSoftLabel("", GameConstants::softLabels_[GameConstants::SOFT_MODORU], {}, {});
    if (Screens::IsPushSoftLabel(GameConstants::SOFT_MODORU)) {
        dialog_ = SubForm::MakeQuestion("データ移行を中止します");
        forms.Push(dialog_);
        return false;
    }
    AskForState();
    return false;
}

void Migration::TakeAnswers() {
    // A failed question for the state is passed over, since AskForState repeats it later. A failed
    // cancelling is shown below, because the player is waiting for it.
    if (const auto answer = asking_.Take(); answer && answer->value) SetState(*answer->value);
    const auto answer = cancelling_.Take();
    if (!answer) return;
    if (answer->value)
        SetState(*answer->value);
    else
        FormManagerBase::GetInstance()->Push(SubForm::MakeDialog(FailureText(*answer)));
}

void Migration::AskForState() {
    constexpr std::int64_t PAUSE = 10000;
    const std::int64_t now = JSystem::CurrentTimeMillis();
    if (migrationCheckTime_ == 0) migrationCheckTime_ = now; // the first question waits, too
    // If the first call comes at 50000, the service is asked at the first call after 60000. A
    // request still running delays the next one.
    if (now - migrationCheckTime_ <= PAUSE || asking_.IsRunning()) return;
    // The pause counts from the start of one request to the start of the next, not from the
    // answer.
    migrationCheckTime_ = now;
    asking_.Start([code = GetCode()] { return ZelunBase::ConnectMigrationState(code); });
}

void Migration::Draw(Graphics& g) const {
    constexpr int FRAME = 0xFFFFFF, GROUND = 0x003C78, LINE_SPACE = 6, WIDTH = 210, HEIGHT = 80, EDGE = 5;
    constexpr int BELOW_CENTER = 40, BAR = 45;
    if (!IsMigrationStarted()) return;
    GameView& view = *GameView::GetInstance();
    // Stands 40 below the middle unless that would reach the bar: a height of 400 gives min(240,
    // 275) = 240, a height of 240 gives min(160, 115) = 115.
    const int height = view.GetGameHeight(), x = view.GetGameWidth() / 2 - WIDTH / 2,
              y = std::min(height / 2 + BELOW_CENTER, height - HEIGHT - BAR); // above the bar of wide screens
    WindowTools::DrawPanel(g, x, y, WIDTH, HEIGHT, FRAME, GROUND);
    // Here the state is one of two: sent asks the player to enter the code on the new device,
    // moved says that this app can be deleted. The code takes the place of <0>.
    const char* text = GetState() == STATE_SENT
                           ? "移行先の端末を起動して、\nﾃﾞｰﾀｺｰﾄﾞを入力してください。\n\nﾃﾞｰﾀｺｰﾄﾞ『<co=255,255,0><0></co>』"
                           : "データの移行が完了しました。\nこちらのアプリは削除して下さい。\nﾃﾞｰﾀｺｰﾄﾞ『<0>』";
    TextLayout::Draw(nullptr, g, ZelunText::LT(text, GetCode()), x + EDGE, y + EDGE, WIDTH - 2 * EDGE, HEIGHT - 2 * EDGE,
                     Graphics::WHITE, LINE_SPACE, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

void Migration::DrawButton(Graphics& g, int x, int y) {
    SignButton::Draw(g, R::Library::Vuvevuvu::BUTTON_MIGRATION, x, y, BUTTON_VALUE);
}
bool Migration::OnTouchEvent(const TouchEvent& e) {
    if (!SignButton::IsTouched(e, BUTTON_VALUE)) return true;
    // The form opens on release. Earlier events on the button also return false, so that the
    // caller does not use them for something else.
    if (e.type == TouchEvent::TYPE_UP) FormManagerBase::GetInstance()->Push(New<MigrationForm>());
    return false;
}

// --- What travels

Bytes Migration::PackRecords() {
    ByteArrayOutputStream stream;
    // No record number is written. InstallRecords counts them again from 0, so the order of
    // SaveRecords::Read is part of the format.
    for (const Bytes& record : SaveRecords::Read()) StreamUtil::Write(stream, record, true);
    return stream.ToByteArray();
}

void Migration::InstallRecords(const Bytes& data) {
    constexpr int MOST = GameConstants::RSSYS_AUTO2 + 1, LEAST = 2; // the system save and all games, or one
    std::map<int, Bytes> records;
    ByteArrayInputStream stream(data);
    // Stops at MOST even if more data follows. A record that cannot be read counts as empty.
    for (int number = 0; stream.HasMore() && number < MOST; ++number)
        records[number] = StreamUtil::Read(stream, true).value_or(Bytes());
    // Checked before anything is stored: the system save must have contents and at least one more
    // record must have come. The size is tested first, so records[0] adds no entry to an empty
    // map.
    if (records.size() < LEAST || records[0].IsEmpty()) throw FormatException("the moved games are incomplete");
    // Older devices send less.
    for (int number = static_cast<int>(records.size()); number < MOST; ++number) records[number] = Bytes();
    const engine::ByteStore::Safely safely; // the old device is about to forget them
    SaveRecords::Install(records);
}

} // namespace lumistra
