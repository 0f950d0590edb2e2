// A mayor's term ends: the player lets one of the managers run for the office, or lets the term pass.

#include "EventIds.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/lists/ClerkList.h"
#include "game/map/GameView.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/ExchangeSort.h"
#include "world/UserData.h"
#include "world/company/Cost.h"
#include "world/tables/GuestData.h"
#include "world/town/Election.h"

#include <algorithm>

namespace lumistra {

namespace {

// Offers the run for mayor, lets the player pick a manager and starts the vote. Candidacy checks
// what could stop a run, first the money and then whether a fit manager exists, before it opens
// the list of CandidateChoice. There the fee is taken after a yes, the manager is registered, and
// talks, a fade and the election screen are lined up. The list then closes with answer 0, which
// makes the first window close too. Both windows take the price from here, so the sum shown, the
// check and the payment agree.
Cost CandidacyCost() {
    return {.money = Mayor::GetMayorCandidacyCost()};
}

// Both conditions must hold. Decide tests them one at a time instead, so that each refusal gets
// its own message.
bool IsFree(const GuestData& manager) {
    return !manager.map_ && Election::MayRun(manager);
}

class Candidacy : public SubForm {
    enum Choices { RUN, LET_PASS, CHOICES };

    void Step() override {
        // Answers of windows opened earlier are handled before the cursor moves. Answer 0 from the
        // list means that a candidate was registered; any other answer leaves this window open for
        // another choice.
        if (Answer(subForm_) == 0) return Close();
        if (Answer(dialog_) == 0) return LetPass();
        MoveCursor(select_, CHOICES, Canvas::KEY_UP, Canvas::KEY_DOWN);
        if (!IsDecided()) return;
        // Letting the term pass is asked first, as it needs neither money nor a manager.
        if (select_ == LET_PASS)
            Push(dialog_ = MakeQuestion("今回は見送りますか"));
        else if (!CandidacyCost().CanPay())
            Refuse(EventIds::EVENT_NONE_MONEY);
        else if (std::ranges::none_of(UserData::GetInstance().staff.clerkDataList_.Elements(), CanRun))
            Refuse(EventIds::EVENT_NOT_CANDIDACY_NONE);
        else
            Push(subForm_ = Make(TYPE_MAYOR_CANDIDACY_SELECT));
    }
    static bool CanRun(const Ref<GuestData>& clerk) {
        return clerk->clerkCategory_ == GuestData::CATEGORY_MANAGER && IsFree(*clerk);
    }
    void LetPass() {
        Election::LetPass();
        AppData::GetInstance().events.ExecEvent(EventIds::EVENT_SELECTION_CANDIDACY_CANCEL,
                                                UserData::GetInstance().mayor.GetMayorName());
        Close();
    }

    void Paint(Graphics& g) override {
        WindowDrawing::DrawWindow2_dialog(g, 211, 144, "市長選への立候補");
        WindowDrawing::DrawBox3(g, 25, 79, 213, 192);
        Draw_event02Back(g, 28, 82, 0, 20, 183, 48);
        Draw_mayorSet(g, 122, 126, UserData::GetInstance().mayor.GetNowMayorData(), frame2_);
        // The rows lie at y = 138 and 163; the labels below have fixed places 5 pixels lower, at
        // 143 and 168, and must move along if the rows do.
        for (int choice = 0, y = 138; choice < CHOICES; ++choice, y += 25) {
            Draw_winSelectBox(g, 34, y, 170, choice == select_, GameView::VALUE_SELECT, choice);
            if (choice == select_) DrawFinger(g, 205, y + 12);
        }
        const Cost cost = CandidacyCost();
        DrawLabel(g, "立候補する", 42, 143, SC_WINDOW_WHITE, LEFT, 90);
        NumberDrawing::Draw_moneyBill(g, PriceDigits(cost.CanPay()), 193, 144, cost.money, 0, RIGHT);
        DrawLabel(g, "やめておく", 119, 168, SC_WINDOW_WHITE, CENTERED, 160);
    }
};

class CandidateChoice : public ClerkList {
    void SetUp() override { // not ListManagers, which leaves out the mayor
        const UserData& player = UserData::GetInstance();
        // Managers who run a store or are busy stay in the list, painted gray; Decide tells the
        // player why they can't be chosen.
        for (const Ref<GuestData>& clerk : player.staff.clerkDataList_)
            if (clerk->clerkCategory_ == GuestData::CATEGORY_MANAGER &&
                player.staff.GetBelongId(*clerk) != Staff::BELONG_LEAVESTORE)
                clerks_.push_back(clerk);
        // Highest level first, which suits the hint. The order must be settled here, because rows
        // and select_ are indexes into clerks_.
        ExchangeSort(clerks_, [](const Ref<GuestData>& a, const Ref<GuestData>& b) { return a->lv_ > b->lv_; });
        CloseIfEmpty(EventIds::EVENT_CLERK_MANAGER0);
    }
    // Returns true only when a candidate was really entered. Payment can still fail after the yes,
    // and then nobody is registered and the list stays open.
    bool Follow() override {
        if (Answer(dialog_) != 0) return false;
        if (!CandidacyCost().Pay(Purse::RECORD_ID_ELSE)) return false;
        Register(clerks_[select_]);
        Close(0);
        return true;
    }
    // Talks, a fade, the poll and the count follow each other.
    void Register(const Ref<GuestData>& clerk) {
        // The clerk is entered before any talk or screen is lined up, so the election screen is
        // made for a known candidate.
        Election::Register(*clerk);
        AppData& game = AppData::GetInstance();
        game.events.ExecEvent(EventIds::EVENT_SELECTION_PRI1, GuestData::GetCallName(*clerk));
        Say(EventIds::EVENT_SELECTION_PRI2, clerk);
        Push(MakeFade(FADE_STRIPS));
        Push(Make(TYPE_MAYOR_ELECTION));
    }
    void Decide(int row) override {
        if (Clerk(row).map_) return Refuse(EventIds::EVENT_NOT_CANDIDACY_STOREMANAGER);
        if (!Election::MayRun(Clerk(row))) return Refuse(EventIds::EVENT_NOTDISMISSAL_RESEARCH);
        Push(dialog_ = MakeQuestion(LT("<0>さんを<br>立候補させますか", GuestData::GetName12(Clerk(row)))));
    }

    std::string Title() const override { return "立候補者を選ぶ"; }
    const char* Tab() const override { return GuestData::CLERK_CATEGORY_NAME[GuestData::CATEGORY_MANAGER]; }
    std::string Hint() const override { return "ﾚﾍﾞﾙが高いほどうかりやすい"; }
    int NameColour(const GuestData& clerk) const override { return IsFree(clerk) ? SC_WINDOW_BLACK : SC_WINDOW_GRAY; }
    void PaintHeader(Graphics& g) const override { DrawLabel(g, "市長に立候補", 157, 45, SC_WINDOW_BLACK, CENTERED, 130); }
};

} // namespace

MAKE_SCREEN(Candidacy)
MAKE_SCREEN(CandidateChoice)

} // namespace lumistra
