/*
 * Sends saves to the support or fetches them by a code. SetUp fills commands_, whose order is that
 * of the rows and of select_; Decide leads from a row to a question or to the code entry. Then
 * upload_ or download_ holds the transfer, Run starts it on work_, and Step hands the outcome to
 * TakeOutcome, which finishes or offers another try. Those two pointers outlive a failed attempt
 * for that reason, and a no or a success clears them.
 */
#include "game/service/SpForm.h"

#include "app/Dialog.h"
#include "app/IApplication.h"
#include "engine/ByteStore.h"
#include "game/draw/PictureSets.h"
#include "game/frame/FormManager.h"
#include "game/frame/SubForm.h"
#include "game/kit/Lib_Links.h"
#include "game/service/MainPanel.h"
#include "game/service/SupportPackage.h"
#include "services/Config.h"
#include "services/Log.h"
#include "services/RecordStore.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/save/SaveDate.h"
#include "world/save/SaveRecords.h"

namespace lumistra {

using ui::Dialog;

namespace {

// Shares the id field of a command with the packages, so it must differ from each id that
// SupportPackage uses.
constexpr int FETCH = -4; // beside the contents of a SupportPackage: the entry for a code
constexpr const char* TITLE = "セーブデータの送信";

std::string InKilobytes(int size) {
    constexpr int KILOBYTE = 1024;
    // Rounds up, so that a small record does not show as 0k: 1 and 1024 bytes give 1k, 1025 give
    // 2k.
    return std::to_string((size + KILOBYTE - 1) / KILOBYTE) + "k";
}

std::string ContentName(int command) {
    // Tested first because it stands for no slot. Otherwise slots count from 0 and names from 1,
    // so the first automatic save is auto1.
    if (command == SupportPackage::ALL) return "system";
    return (SupportPackage::IsAuto(command) ? "auto" : "save") + std::to_string(SupportPackage::SlotOf(command) + 1);
}

// The <0> is left open here; Decide fills in the number of the slot, counted from 1.
const char* QuestionFor(int command) {
    if (command == SupportPackage::ALL) return "全てのデータを送信します";
    return SupportPackage::IsAuto(command) ? "中断データ<0> を送信します" : "セーブデータ<0> を送信します";
}

// What the support wants to know first.
std::string MakeInformation(int command) {
    AppData& game = AppData::GetInstance();
    return "dev=" + Config::GetPlatform() + "\npkg=" + IApplication::GetPackageName() +
           "\nver=" + std::to_string(GameConstants::APPLI_VERSION) + "," +
           std::to_string(game.system.Int(SystemSave::SYSSAVEI_VER)) + "\nerr=" + game.system.Text(SystemSave::SYSSAVES_ERROR) +
           ContentName(command); // directly behind the log, as the support reads it
}

} // namespace

// The number of the ranking, too: the pad gives such screens a larger back button.
SpForm::SpForm(std::string tag) : ServiceForm(GameConstants::FORMID_RANK), tag_(std::move(tag)) {}

void SpForm::SetUp() {
    // Gives the rows automatic save 1, save 1, automatic save 2, save 2, followed by everything
    // and the code entry.
    for (const int slot : {0, 1}) {
        AddGame(SupportPackage::AUTO + slot, "中断ﾃﾞｰﾀ<0>");
        AddGame(slot, "ｾｰﾌﾞﾃﾞｰﾀ<0>");
    }
    int all = 0; // also where a record is damaged
    const RecordStore store = RecordStore::OpenRecordStore(GameConstants::RS_SYSTEM);
    // A negative size counts as 0, so it cannot lower the sum or make the row unusable for Decide.
    for (int number = 0; number < store.GetNumRecords(); ++number) all += std::max(store.GetRecordSize(number), 0);
    commands_.push_back({.id = SupportPackage::ALL, .label = LT("全てのﾃﾞｰﾀを送信"), .size = all});
    // Size 0 keeps the row selectable, as Decide refuses just negative ones, and Paint writes no
    // size beside it.
    commands_.push_back({.id = FETCH, .label = LT("お問合せコードを入力"), .size = 0});
}

void SpForm::AddGame(int id, const char* label) {
    const int slot = SupportPackage::SlotOf(id);
    const bool isAuto = SupportPackage::IsAuto(id);
    Command command{.id = id, .label = LT(label, slot + 1)};
    // A slot without a game still gets its row, so that the rows keep their places; its other
    // fields stay at their defaults.
    if (apdat_->system.HasGame(slot, isAuto)) {
        const SaveDate date = SaveDate::Of(apdat_->system.Int(SystemSave::SaveDateSlot(slot, isAuto)));
        command.name = apdat_->system.Text(SystemSave::SaveNameSlot(slot, isAuto));
        // Year and month are stored from 0 and shown from 1.
        command.when = LT("<0>年<1>月", std::to_string(date.year + 1) + "\t" + std::to_string(date.month + 1));
        // atoll gives 0 for a text without a number, so an empty entry does not fail.
        command.money = YEN("", std::atoll(apdat_->system.Text(SystemSave::SaveMoneySlot(slot, isAuto)).c_str()));
        command.size = RecordStore::OpenRecordStore(GameConstants::RS_SYSTEM).GetRecordSize(SupportPackage::RecordOf(id));
    }
    commands_.push_back(command);
}

// --- Frames

void SpForm::Step() {
    // Only the top screen steps, so the question has closed.
    if (const Ref<SubForm> question = std::exchange(dialog_, nullptr)) return TakeAnswer(question->result_ == GameConstants::YES);
    if (IsTravelling()) {
        // Set anew each frame, because the labels must follow the beginning and the end of a
        // transfer. The return below also keeps back and cursor from being read meanwhile.
        SetLabels(GameConstants::SOFT_NONE, GameConstants::SOFT_NONE);
        if (const auto outcome = work_.Take()) TakeOutcome(outcome->value.has_value());
        return;
    }
    SetLabels(GameConstants::SOFT_NONE, GameConstants::SOFT_MODORU);
    if (IsBack()) {
        Pop();
        return;
    }
    MoveCursor(static_cast<int>(commands_.size()));
    if (IsDecided()) Decide(commands_.at(select_));
}

int SpForm::Ask(int type, std::string_view title, const std::string& text) const {
    return Dialog(type, LT(title), text).Show();
}

// In a window of the game, unless its pictures could not be loaded.
void SpForm::AskWhether(const std::string& text) {
    // The two ways answer at different times: the window's result is read by a later Step through
    // dialog_, while the dialog returns it here at once.
    if (PictureSets::GetInstance().resCom_)
        Push(text, "はい\tいいえ");
    else
        TakeAnswer(Ask(Dialog::DIALOG_YESNO, "メッセージ", text) == Dialog::BUTTON_YES);
}

// Yes sends the selected data, or tries again what has failed; no ends the attempt.
void SpForm::TakeAnswer(bool agrees) {
    // A transfer that is still held means that the question was about a retry, and Run starts the
    // same one again. Otherwise the question was about the selected row.
    if (agrees) return IsTravelling() ? Run() : Send(commands_.at(select_).id);
    upload_ = nullptr;
    download_ = nullptr;
}

void SpForm::Decide(const Command& command) {
    // A negative size marks a row with nothing to send; Paint shows it gray.
    if (command.size < 0) return;
    // Has to come before the question, since FETCH belongs to no slot.
    if (command.id == FETCH) return AskForCode();
    AskWhether(LT(QuestionFor(command.id), SupportPackage::SlotOf(command.id) + 1));
}

// Instead of a game that cannot be read, everything else goes.
void SpForm::Send(int id) {
    std::string information = MakeInformation(id);
    Bytes package;
    try {
        package = SupportPackage::Make(id);
    } catch (const std::exception&) {
        // The reason goes along in the information, so the support can see why another package
        // came than the one chosen.
        information += "<br>failed-read[" + ErrorText(std::current_exception()) + "]";
        package = SupportPackage::Make(SupportPackage::ALL);
    }
    upload_ = std::make_shared<SaveUpload>(Bytes(AsBytes(information)), package, tag_);
    Run();
}

void SpForm::AskForCode() {
    constexpr int LONGEST = 12;
    // Offers the code entered last, so that a mistyped one can be corrected.
    const Ref<InputPanel> entry =
        New<InputPanel>(LT("サポート専用\nお問合せｺｰﾄﾞを入力して下さい"), code_, LONGEST, 0, LT("お問合せｺｰﾄﾞ"));
    entry->SetEndMark(false);
    // self keeps the form alive while the entry is open. Leaving without a code changes nothing.
    entry->Show(*canvas_, [this, self = ThisRef(this), entry](const OptText& code) {
        if (!code) return;
        code_ = *code;
        download_ = std::make_shared<SaveDownload>(code_);
        Run();
    });
}

// --- Travelling

void SpForm::Run() {
    // An upload goes first if there is one. The task holds its own reference, so the transfer
    // exists until it has run, even if the form drops it.
    const std::shared_ptr<SupportTransport> transport = upload_ ? std::shared_ptr<SupportTransport>(upload_) : download_;
    work_.Start([transport] {
        transport->Run();
        // The value says nothing but that Run has returned; Step looks only at whether there is
        // one.
        return true;
    });
}

void SpForm::TakeOutcome(bool isDone) {
    // Neither pointer is cleared on failure, as a yes needs the transfer again. On success the
    // exchange empties the one that was used.
    if (!isDone)
        AskWhether(LT("エラーが発生しました<br>リトライしますか？"));
    else if (std::exchange(upload_, nullptr))
        EndSending();
    else
        Install(std::exchange(download_, nullptr)->GetData());
}

void SpForm::EndSending() {
    // The log has gone out with the information, so it is emptied and stored that way before the
    // next errors are collected.
    apdat_->system.Text(SystemSave::SYSSAVES_ERROR).clear();
    apdat_->SaveSystem();
    Pop();
    // Without a tag a plain message ends the sending. With one the player is also asked whether to
    // open the store page.
    if (tag_.empty()) {
        Ask(Dialog::DIALOG_INFO, "完了",
            LT("送信を完了しました。<br>ご協力ありがとうございます。<br>今後もゼルンパークを宜しくお願い致します。"));
        return;
    }
    if (Ask(Dialog::DIALOG_YESNO, "完了",
            LT("送信を完了しました。<br>ご協力ありがとうございます。<br>念のためストアで最新版をご確認ください。")) ==
        Dialog::BUTTON_YES)
        Lib::OpenReviewPage();
}

// Nothing that is stored here changes before everything that came has been read as saves.
void SpForm::Install(const Bytes& data) {
    // An empty answer means that nothing lies under the code. The form stays open, so another can
    // be entered.
    if (data.IsEmpty()) {
        Ask(Dialog::DIALOG_INFO, "失敗", LT("ファイルが見つかりません。"));
        return;
    }
    try {
        // Throws before anything is written if the data are no saves, and the catch below then
        // reports them as incompatible.
        SupportPackage package = SupportPackage::Read(data);
        if (package.isAll) {
            const int answer = Ask(Dialog::DIALOG_YESNOCANCEL, "ﾒｯｾｰｼﾞ", LT("システムデータも上書きしますか？"));
            if (answer == Dialog::BUTTON_CANCEL) return;
            // Cancel has left everything as it was; no takes out just the system record, so that
            // the games are installed and the settings here stay.
            if (answer != Dialog::BUTTON_YES) package.records.erase(GameConstants::RSSYS_SYSSAVE);
        }
        {
            // The inner block ends the guard right after the installing, before the message waits
            // for the player.
            const engine::ByteStore::Safely safely;
            SaveRecords::Install(package.records);
        }
        // Follows from what was really installed: after a no above the record is gone from the
        // package, and the form just closes. With a new system save all forms are removed.
        const bool needsRestart = package.records.contains(GameConstants::RSSYS_SYSSAVE);
        Ask(Dialog::DIALOG_INFO, "完了", LT("受信完了しました。<0>", needsRestart ? LT("\nｱﾌﾟﾘを終了します") : " "));
        if (needsRestart)
            formMan_->RemoveAllForms();
        else
            Pop();
    } catch (const std::exception&) {
        Log::Error("saves from the support", std::current_exception());
        Ask(Dialog::DIALOG_ERROR, "エラー", LT("データに互換性がありません"));
    }
}

// --- The picture

void SpForm::Paint(Graphics& g) {
    constexpr int GAP = 3, INSET = 6, ONE_LINE = 18, TWO_LINES = 30, FIRST_LINE = 4, SECOND_LINE = 17;
    constexpr int LEFT = ROW_LEFT + INSET, RIGHT = ROW_LEFT + ROW_WIDTH - INSET;
    constexpr int NAME = LEFT + 76, NAME_WIDTH = 76, LABEL_WIDTH = 72, WIDE_LABEL = 146;
    if (IsTravelling()) return PaintProgress(g);
    const auto heightOf = [](const Command& command) { return command.when.empty() ? ONE_LINE : TWO_LINES; };
    // There is one gap fewer than rows. Six rows of one line give -3 + 6 * (18 + 3) = 123, and
    // PaintWindow then answers 28 + 31 = 59 as the top.
    int height = -GAP;
    for (const Command& command : commands_) height += heightOf(command) + GAP;
    int y = PaintWindow(g, TITLE, height);
    for (int row = 0; const Command& command : commands_) {
        const int color = command.size < 0 ? WindowTools::SC_WINDOW_GRAY : WindowTools::SC_WINDOW_BLACK;
        const int first = y + FIRST_LINE, second = y + SECOND_LINE;
        // The row number is registered for touches and becomes select_, so rows must be painted in
        // the order of commands_.
        PaintRow(g, row++, y, heightOf(command));
        // Without a name beside it the label may use 146 pixels instead of 72, which the longer
        // texts of the last two rows need.
        WindowTools::DrawLabel(g, command.label, LEFT, first, color, WindowTools::LEFT,
                               command.name.empty() ? WIDE_LABEL : LABEL_WIDTH);
        WindowTools::DrawLabel(g, command.name, NAME, first, color, WindowTools::LEFT, NAME_WIDTH);
        if (command.size > 0) WindowTools::DrawLabel(g, InKilobytes(command.size), RIGHT, first, color, WindowTools::RIGHT);
        WindowTools::DrawLabel(g, command.when, LEFT, second, color);
        WindowTools::DrawLabel(g, command.money, RIGHT, second, color, WindowTools::RIGHT);
        // Must use the same heights as the sum above, or the rows would not fill the window
        // exactly.
        y += heightOf(command) + GAP;
    }
    WindowTools::DrawLabel(g, "送る内容を選んでください", CENTER, y + 15, WindowTools::SC_WINDOW_WHITE, WindowTools::CENTERED,
                           200);
}

void SpForm::PaintProgress(Graphics& g) const {
    constexpr int HEIGHT = 64, TEXT = 50, PERCENT = 190, DOT_TIME = 4;
    const int top = PaintWindow(g, TITLE, HEIGHT), progress = top + 14, warning = top + 36;
    // One of the two transfers has to exist here. Paint calls this just while IsTravelling holds.
    const int percent = upload_ ? upload_->GetPercent() : download_->GetPercent();
    // Label and dots are separate from the percentage, which is aligned to the right at 190, so
    // that neither moves the other.
    WindowTools::DrawLabel(g, LT(upload_ ? "データの送信中" : "データの受信中") + Dots(DOT_TIME), TEXT, progress);
    WindowTools::DrawLabel(g, std::to_string(percent) + "%", PERCENT, progress, WindowTools::SC_WINDOW_BLACK, WindowTools::RIGHT);
    WindowTools::DrawLabel(g, "電源キーを押さないでください。", CENTER, warning, WindowTools::SC_WINDOW_BLACK,
                           WindowTools::CENTERED, 200);
}

} // namespace lumistra
