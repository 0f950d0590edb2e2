/*
 * Drives the running program with simulated keys, from the title into a town and then through
 * whole months, and adds up what each month brought. The constructor starts the program and plays
 * through the opening windows; from then on Until and PlayMonth call Frame again and again. Frame
 * looks at the top form, then dismisses, answers or backs out of a window, or holds keys while
 * time passes through StepProgram. Audience counts windows as they finish, and PlayMonth takes the
 * difference of its totals. Held keys and breath_ outlast a frame, so LetGo comes before another
 * key is pressed.
 */
#include "tests/game/ScriptedPlayer.h"

#include "app/FormBase.h"
#include "engine/DebugLog.h"
#include "engine/Input.h"
#include "engine/Keys.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/map/GameForm.h"
#include "game/map/TownForm.h"
#include "game/start/TitleForm.h"
#include "input/keys/KInput.h"
#include "native/desktop/DesktopPlugin.h"
#include "services/Config.h"
#include "tests/game/GameRun.h"
#include "tests/support/ApplicationRun.h"
#include "text/language/Language.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownMapData.h"
#include "world/tables/TownTenantData.h"
#include "world/time/GameClock.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>
#include <cstdio>
#include <stdexcept>

namespace lumistra::test {

namespace keys = engine::keys;

// Order and widths of the columns follow the format in ToString: money, for instance, is
// right-aligned in 11 characters after one space.
std::string ScriptedPlayer::Month::Head() {
    return "month       money      lowest visitors     sales     costs  fame staff level shops size shelves guests goods "
           "windows failures\n";
}

std::string ScriptedPlayer::Month::ToString() const {
    // At the given widths a line takes 126 characters with its newline. Longer numbers push the
    // later columns to the right, and snprintf cuts off what exceeds the buffer.
    char line[180];
    std::snprintf(line, sizeof line, "%5d %11lld %11lld %8d %9d %9d %5d %5d %5d %5d %4d %7d %6d %5d %7d %8d\n", number,
                  static_cast<long long>(money), static_cast<long long>(lowest), visitors, sales, costs, fame, staff, level,
                  shops, size, shelves, guests, goods, windows, failures);
    return line;
}

namespace {

constexpr int DECIDE = '6', HURRY = '4'; // keys of developers

// The range test relies on the order of the type numbers: whatever lies between TYPE_FADEOUT and
// TYPE_CHANGE_TOWNFORM counts as a transition too.
bool IsTransition(const SubForm& window) {
    return window.type_ == SubForm::TYPE_WAIT || window.type_ == SubForm::TYPE_SAVE ||
           (window.type_ >= SubForm::TYPE_FADEOUT && window.type_ <= SubForm::TYPE_CHANGE_TOWNFORM);
}

} // namespace

// Windows are counted when they finish, so one that is still open when a month ends falls into a
// later count. A talk that finishes before it has begun is lost; other windows that never began
// are not counted at all.
bool ScriptedPlayer::Audience::DoMethod(const Ref<FormBase>& form, CallMethodType method, Ptr<Graphics> g) {
    const Ref<SubForm> window = As<SubForm>(form);
    if (method == CallMethodType::Finish && window) {
        lostTalks_ += window->type_ == SubForm::TYPE_TALK && !window->HasBegun();
        shown_ += window->HasBegun() && !IsTransition(*window);
    }
    return FormManager::DoMethod(form, method, g);
}
// The cast is unchecked and relies on the manager in use being the Audience that Undrawn passes to
// Main.
const ScriptedPlayer::Audience& ScriptedPlayer::Audience::Get() {
    return static_cast<const Audience&>(*FormManager::GetInstance());
}
int ScriptedPlayer::CountLostTalks() {
    return Audience::Get().lostTalks_;
}

void ScriptedPlayer::Undrawn::OnDraw() {
    if (isQuick_) FormManager::GetInstance()->DrawSkip();
    Main::OnDraw();
}

ScriptedPlayer::ScriptedPlayer(int seed, int town)
    : app(AppData::GetInstance()), udat(UserData::GetInstance()), own_(static_cast<unsigned>(seed)),
      host_({.width = 90, .height = 160}) {
    Language::InitStaticFields();
    native::DesktopPlugin::Install({"lumistra"});
    host_.folder.UsePackedContent();
    host_.Start<ApplicationRun>(program_);
    WaitFor("TitleForm");
    constexpr int NAMES = 1000;
    for (int i = 0; i < NAMES; ++i) host_.AnswerText({}); // for windows that ask for one
    // Seeded only once the title is up, so that chances drawn while it was loading do not shift
    // those of the game.
    RuleMath::random.SetSeed(seed);
    BeginGame(town);
    Config::DEBUG_CMD = program_.isQuick_ = true;
}

// The keys are released first, so that none is still held when the title appears. Both quick
// switches stay off until the next game has begun.
void ScriptedPlayer::LeaveForTitle() {
    LetGo();
    udat.pace = {};
    Config::DEBUG_CMD = program_.isQuick_ = false;
    FormManager::GetInstance()->ChangeCurrentForm(Screens::GetInstance().frmTitle_);
    WaitFor("TitleForm");
}

void ScriptedPlayer::BeginNextGame(int town) {
    LeaveForTitle();
    BeginGame(town);
    Config::DEBUG_CMD = program_.isQuick_ = true;
}

// What comes after the title must not depend on how long that has waited for its workers.
void ScriptedPlayer::ForgetTitle(int seed) {
    RuleMath::random.SetSeed(seed);
    udat.frame_ = 0;
    udat.pace = {};
}

void ScriptedPlayer::ComeBack() {
    constexpr int LOGO = 80;
    LeaveForTitle();
    host_.Frames(LOGO);
    host_.Press(keys::Return); // start
    host_.Press(keys::Return); // the saved game
    // Drawn once, outside the condition below: drawn inside, it would advance own_ on each check,
    // and the player's later choices would depend on how long the title took.
    const int seed = Random(1000);
    // Resets on every check, so the last reset happens on the very check that finds another form
    // on top.
    const auto hasBegun = [&] {
        ForgetTitle(seed);
        return GameRun::TopForm() != "TitleForm";
    };
    EXPECT_TRUE(host_.Until(hasBegun, 500));
    Config::DEBUG_CMD = program_.isQuick_ = true;
    Until(IsAtRest);
}

// The host ends while program_ still exists; the members go afterwards in reverse order, program_
// before host_.
ScriptedPlayer::~ScriptedPlayer() {
    host_.End();
}

// A failed ASSERT_TRUE leaves only this function. The caller goes on with its next key, so the
// first message of a series is the telling one.
void ScriptedPlayer::WaitFor(const std::string& form) {
    ASSERT_TRUE(host_.Until([&] { return GameRun::TopForm() == form; }))
        << form << " does not come; " << GameRun::TopForm() << " is on top";
    host_.Frames(2); // in which it begins
}

void ScriptedPlayer::BeginGame(int town) {
    constexpr int LOGO = 80;
    host_.Frames(LOGO);
    GameRun::AskForNewGame(host_);
    // This window is expected only if slot 0 holds data to continue from; waiting for it otherwise
    // would fail.
    if (UserData::GetContinueGameData(0)) {
        WaitFor("SubForm:164");
        host_.Press(keys::Return); // take over
    }
    WaitFor("SubForm:155");
    host_.Press(keys::Up); // to the button
    host_.Press(keys::Return);
    WaitFor("SubForm:157");
    while (town-- > 0) host_.Press(keys::Down);
    // The selection has moved down by as many rows as town says: town 2 takes two presses, town 0
    // none.
    host_.Press(keys::Return);
    WaitFor("SubForm:0");
    // The top form is checked before each press, so that no Return reaches the town itself. If 200
    // presses are not enough, the wait below reports it.
    for (int i = 0; i < 200 && GameRun::TopForm() != "TownForm"; ++i) host_.Press(keys::Return); // talks, and gifts from before
    WaitFor("TownForm");
}

bool ScriptedPlayer::IsAtRest() {
    const std::string top = GameRun::TopForm();
    return (top == "GameForm" && Screens::GetInstance().frmGame_->GetState() == GameForm::STATE_MAIN) ||
           (top == "TownForm" && Screens::GetInstance().frmTown_->GetState() == TownForm::STATE_MAIN);
}

// The engine's own part of a frame costs more than the game's, so most frames do without it.
void ScriptedPlayer::StepProgram() {
    // Calls 64, 128 and so on run a whole frame of the host; the 63 between them go through the
    // short path below.
    constexpr int WHOLE = 64;
    if (++steps_ % WHOLE == 0) {
        host_.Frames();
        return;
    }
    // The time step is fixed, so results do not depend on the speed of the machine. Input comes
    // before OnUpdate, so that a key just held or released counts in the same step.
    engine::Input::BeginFrame(1.0f / GameConstants::BASE_FRAMERATE);
    KInput::Update();
    program_.OnUpdate();
    program_.OnDraw();
}
// Takes three steps: one without the held keys, one with the key down and one with it up again.
void ScriptedPlayer::Press(int key) {
    LetGo();
    host_.Hold(key), StepProgram();
    host_.Release(key), StepProgram();
}

// Sets the row directly instead of moving to it by keys. The held keys are released first, as they
// could decide the window on the old row.
void ScriptedPlayer::Choose(SubForm& window, int row) {
    LetGo();
    window.select_ = row;
    Press(keys::Return);
}

void ScriptedPlayer::LetGo() {
    for (const int key : {DECIDE, HURRY}) host_.Release(key);
    breath_ = 0;
    StepProgram();
}

void ScriptedPlayer::Frame() {
    FormManager& forms = *FormManager::GetInstance();
    // The reference keeps the window alive through the steps below, in which it may close.
    const Ref<SubForm> window = As<SubForm>(forms.GetTopForm());
    constexpr int PATIENCE = 400;
    // True on every 400th frame under the same form name, when framesOnTop_ is 399, 799 and so on,
    // so the back key is tried again at intervals.
    const bool isStuck = !IsAtRest() && framesOnTop_ % PATIENCE == PATIENCE - 1;
    // Waiting for HasBegun keeps Audience from counting the talk as lost.
    if (window && window->HasBegun() && window->type_ == SubForm::TYPE_TALK) {
        forms.Pop(window.Get()); // heard
        LetGo();                 // so that the window below is looked at before it is decided
    } else if (isStuck || (window && window->HasBegun() && !Answer(*window))) {
        Press(keys::RightShift); // back
    } else {
        // Some changes of view wait until no key is held.
        constexpr int BREATH = 8;
        if (breath_ == 0)
            for (const int key : {DECIDE, HURRY}) host_.Hold(key);
        // Seven frames pass with the keys held. The eighth releases them, which takes a step of
        // its own, and the next frame holds them again. A window that Answer has accepted comes
        // through here too.
        if (++breath_ == BREATH) LetGo();
        StepProgram();
    }
    LookAtTop();
}

void ScriptedPlayer::LookAtTop() {
    const std::string top = GameRun::TopForm();
    // Only names are compared, so a second window of the same type directly after the first counts
    // as the same one.
    framesOnTop_ = top == top_ ? framesOnTop_ + 1 : 0;
    top_ = top;
    if (framesOnTop_ > 0 || !top.starts_with("SubForm:")) return;
    // Skips the eight characters of the prefix: "SubForm:164" gives 164.
    const int type = std::stoi(top.substr(8));
    ++windows[type], ++opened_[type];
}

std::string ScriptedPlayer::Busiest() const {
    std::string text = top_ + " is on top, states of town and shop " +
                       std::to_string(Screens::GetInstance().frmTown_->GetState()) + ", " +
                       std::to_string(Screens::GetInstance().frmGame_->GetState()) + "; often opened:";
    for (const auto& [type, times] : opened_)
        if (times > 20) text += " " + std::to_string(type);
    return text;
}

ScriptedPlayer::Month ScriptedPlayer::PlayMonth() {
    Month month;
    month.number = GameClock::GetNowMonthNum();
    month.lowest = app.save.Long(GameSave::SAVEL_MONEY);
    opened_.clear();
    // Taken before the totals below are read, so that this window is not counted for the month.
    StepProgram(); // the last window of the menu leaves
    const int windows = Audience::Get().shown_;
    const int failures = engine::Failures::Count(), row = app.save.Int(GameSave::SAVEI_MONTH);
    // Covers the shops owned at the moment of the call; what a shop lost during the month had
    // earned drops out.
    const auto sum = [&](int kind) {
        int all = 0;
        for (const Ref<Map>& map : app.world.maps_) all += map->store_->record_[Store::RECORD_THIS_YEAR][row][kind];
        return all;
    };
    // The new month clears what this one has counted.
    constexpr int LIMIT = 20000; // a month takes some hundred
    for (int frames = 0; GameClock::GetNowMonthNum() == month.number; ++frames) {
        if (frames == LIMIT) throw std::runtime_error("month " + std::to_string(month.number) + " does not end; " + Busiest());
        // The figures are running totals, so each pass starts again from zero instead of adding to
        // the last.
        month.visitors = 0;
        for (const Ref<Map>& map : app.world.maps_) month.visitors += map->store_->figures_.guests;
        month.sales = sum(Store::RECORD_INCOME);
        month.costs = sum(Store::RECORD_EXPENSE);
        month.lowest = std::min(month.lowest, app.save.Long(GameSave::SAVEL_MONEY));
        Frame();
        constexpr int FOR_NOTHING = 0; // once the last shop was lost
        if (app.world.maps_.empty() && IsAtRest()) OpenShop(app.save.newGame_.newGameStoreFormData_, *FindSite(FOR_NOTHING));
    }
    // Read after the month has turned, whereas visitors, sales and costs date from the last pass
    // before it.
    month.money = app.save.Long(GameSave::SAVEL_MONEY);
    month.fame = udat.company.figures_.fame;
    month.staff = udat.staff.clerkDataList_.Size();
    for (const Ref<GuestData>& clerk : udat.staff.clerkDataList_) month.level += clerk->lv_;
    // A whole-number average: levels 2, 3 and 3 give 8 / 3 = 2.
    month.level /= month.staff;
    month.shops = static_cast<int>(app.world.maps_.size());
    for (const Ref<Map>& map : app.world.maps_) {
        month.shelves += map->shelfList_.Size();
        month.size += StoreFormData::GetMapFileIndex(map->store_->GetMapchipTown());
    }
    // Guests count in any state but STATE_UNFINDED, while goods below count in STATE_FINDED only.
    month.guests = static_cast<int>(std::ranges::count_if(app.tables.guestData_, [](const Ref<GuestData>& guest) {
        return guest->GuestColumns::charaType_ == GuestData::CHARATYPE_GUEST && guest->state_ != GuestData::STATE_UNFINDED;
    }));
    month.goods = static_cast<int>(std::ranges::count_if(
        app.tables.goodsData_, [](const GoodsData& goods) { return goods.state_ == GoodsData::STATE_FINDED; }));
    month.windows = Audience::Get().shown_ - windows;
    month.failures = engine::Failures::Count() - failures;
    return month;
}

} // namespace lumistra::test
