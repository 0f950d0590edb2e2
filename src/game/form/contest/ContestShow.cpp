// A contest on its stage: three entrants, a host who comments, and an audience that votes with balls.

#include "ContentIds.h"
#include "game/data/ContestData.h"
#include "game/data/GoodsData.h"
#include "game/data/GuestData.h"
#include "game/form/contest/BallVote.h"
#include "game/form/frame/SubForm.h"
#include "game/main/AppData.h"
#include "game/sim/person/Human.h"
#include "game/sim/player/UserData.h"
#include "game/sim/shop/Map.h"
#include "game/util/Lib_Random.h"

#include <algorithm>
#include <array>
#include <vector>

namespace lumistra {

namespace {

// Names and shops are drawn separately for each entrant, so two rivals can share either of them.
constexpr std::array PEOPLE = {"すずき", "はるか", "ごり山", "とら川", "琴はら", "石わた", "岩やま",
                               "村っち", "レミー", "ｼﾞｮﾅｻﾝ", "のり川", "ライ川", "バル山"};
constexpr std::array SHOPS = {"さわやかｼｮｯﾌﾟ", "強豪ｽﾄｱ",      "金剛ｼｮｯﾌﾟ店", "もりもりｽﾄｱ", "ﾆｯｺﾆｺ専門店",
                              "すまいるﾏｰﾄ",   "はりきりｽﾄｱ",  "ﾄﾞｷﾄﾞｷ商店",  "ﾊｰﾄﾌﾙ専門店", "山の上のｼｮｯﾌﾟ",
                              "岸壁ｼｮｯﾌﾟ",     "モウレツ商会", "ポルカ商店"};

// SetUp fills the three entrants and the vote, Step moves through the scenes, and Paint draws from
// the same fields. value1_ is the player's slot, and a slot number means the same in entrants_, in
// vote_ and on the screen. contestData_ must be set before SetUp, along with goodsData_ for a
// contest of goods or guestData_ for one of people.
class ContestShow : public SubForm {
    // The order is part of the logic: Next adds one, the painting compares scenes with < and >=,
    // and Comment uses the number as an index into its lines. A new scene needs a line at the same
    // place there.
    enum Scene {
        GREETING,
        INTRODUCTION,
        ENTRANTS,
        BEGINS,
        BEHIND_CURTAIN,
        PERFORM,
        CURTAIN_OPENS,
        JUDGES,
        AUDIENCE,
        VOTE,
        LAST_VOTE,
        COUNTED,
        WINNER,
        HEARTS,
        CURTAIN_CLOSES,
    };
    // Times are in calls of Step. THROWS is the distance between two balls, and WAITS is how many
    // times its length a scene stays when nobody presses.
    static constexpr int LINE = 10, CURTAIN = 65, CHEER = 20, WAITS = 5, THROWS = 10, HEARTS_FOR_ALL = 5;
    static constexpr int PERCENT = 100, ENTRANT_COUNT = BallVote::GOALS;
    // goods stays null in a contest of people, and the painting goes by that when it chooses
    // between an icon or goods name and a person's name.
    struct Entrant {
        int evaluation = 0;
        int face = 0, body = 0, gender = 0;
        std::string name, shop;
        Ptr<GoodsData> goods;
    };

    bool IsForGoods() const { return contestData_->joinType_ == ContestData::JOINTYPE_GOODS; }
    Entrant& Own() { return entrants_[static_cast<std::size_t>(value1_)]; }
    // The least time before a scene can go on. The two votes do not end by it but by their balls.
    static int Length(int scene) {
        return scene == CURTAIN_OPENS || scene == CURTAIN_CLOSES ? CURTAIN : scene == WINNER || scene == HEARTS ? CHEER : LINE;
    }

    // --- Entrants
    void SetUp() override {
        constexpr int CONTEST_TUNE = 8, BEST_GAINS = 120;
        value1_ = AppData::Random(ENTRANT_COUNT);
        ballsLeft_ = contestData_->ballNum_;
        // One of the rivals is as good as the contest is hard.
        const int weaker =
            contestData_->difficultEva_ * AppData::RateConvert(AppData::Random(PERCENT), 0, 99, 25, 85, true) / PERCENT;
        // The flag turns over at each rival, so one of the two is strong and the other weak, and
        // only which comes first is left to chance.
        bool isStrong = AppData::Random(2) == 0;
        for (int i = 0; i < ENTRANT_COUNT; ++i) {
            Entrant& entrant = entrants_[static_cast<std::size_t>(i)];
            if (i != value1_) {
                entrant.evaluation = isStrong ? contestData_->difficultEva_ : weaker;
                isStrong = !isStrong;
            }
            // The player's slot is dressed as well. EnterOwn then writes over it, and what that
            // leaves alone, such as the look when there is no presenter, stays as drawn here.
            DressRival(entrant);
        }
        EnterOwn();
        std::array<int, ENTRANT_COUNT> chances{};
        // The player must be entered by now, as the bonus goes to the best of all three. 150
        // becomes 180, and among equals the lowest slot gets it. The chances are copied only
        // afterwards, so the vote sees the raised value.
        const auto best = std::ranges::max_element(entrants_, {}, &Entrant::evaluation);
        best->evaluation = best->evaluation * BEST_GAINS / PERCENT;
        for (std::size_t i = 0; i < chances.size(); ++i) chances[i] = entrants_[i].evaluation;
        vote_ = BallVote(chances);
        UserData::GetInstance().Change_bgm(CONTEST_TUNE);
    }
    void DressRival(Entrant& entrant) const {
        entrant.gender = AppData::Random(2);
        const auto faces = GuestData::GetDispFaceDataList(entrant.gender, false);
        // Without a suitable face the entrant keeps face 0.
        if (!faces.empty()) entrant.face = Lib::Random(faces).image;
        entrant.body = GuestData::GetBodyImg(entrant.gender, AppData::Random(2));
        entrant.name = LT(PEOPLE[static_cast<std::size_t>(AppData::Random(static_cast<int>(PEOPLE.size())))]);
        entrant.shop = LT(SHOPS[static_cast<std::size_t>(AppData::Random(static_cast<int>(SHOPS.size())))]);
        if (IsForGoods()) entrant.goods = RivalGoods();
    }
    // Goods of the judged kind that are about as good as the player's.
    Ptr<GoodsData> RivalGoods() const {
        constexpr int BEFORE = 8, AFTER = 3;
        std::vector<Ptr<GoodsData>> judged;
        // The place of the player's goods among the judged ones. If the filters drop those goods
        // it stays 0, and the rivals then come from the head of the list.
        int own = 0;
        for (GoodsData& goods : AppData::GetInstance().goodsData_) {
            if (goods.Check(GoodsData::FLAG_NOTUSE_CONTEST)) continue;
            // A negative typeName_ in the contest admits goods of any kind.
            if (contestData_->typeName_ >= 0 && goods.typeName_ != contestData_->typeName_) continue;
            if (&goods == goodsData_.Get()) own = static_cast<int>(judged.size());
            judged.push_back(&goods);
        }
        // With an empty list, last would become -1 and there would be nothing to draw from.
        if (judged.empty()) return goodsData_;
        // The range is cut off at both ends of the list. With own = 10 of 30 it runs from 2 to 13,
        // twelve candidates; with own = 1 of 5, from 0 to 4. The player's own goods stay among the
        // candidates.
        const int first = std::max(own - BEFORE, 0), last = std::min(own + AFTER, static_cast<int>(judged.size()) - 1);
        return judged[static_cast<std::size_t>(first + AppData::Random(last - first + 1))];
    }
    void EnterOwn() {
        Entrant& own = Own();
        own.shop = AppData::GetInstance().Text(AppData::SAVES_NAME);
        Ref<GuestData> presenter = guestData_;
        if (IsForGoods()) {
            const Ref<Map> map = AppData::GetInstance().GetNowMap();
            // Goods cannot stand on the stage themselves, so the hero clerk lends the figure; in a
            // contest of people it is the guest.
            presenter = UserData::GetInstance().GetHeroClerkData();
            own.goods = goodsData_;
            own.evaluation = contestData_->GetContestEva(*goodsData_, *map);
            // Goods of another kind may enter, but count half: 90 becomes 45.
            if (contestData_->typeName_ >= 0 && contestData_->typeName_ != goodsData_->typeName_) own.evaluation /= 2;
        } else {
            own.evaluation = contestData_->GetContestEva(*guestData_);
            own.name = GuestData::GetName1(*guestData_);
        }
        if (!presenter) return;
        own.gender = presenter->gender_;
        own.face = presenter->faceImg_;
        own.body = GuestData::GetBodyImg(presenter->gender_, presenter->clerkInfo_[GuestData::CLERKINFO_UNIFORM]);
    }

    // --- Course
    void Enter(int scene) {
        // The count restarts with each scene, so the first Step in it sees 1.
        scene_ = scene;
        count_ = 0;
    }
    void Step() override {
        ++count_;
        // The count passes 1 once per scene, so the jingle plays a single time.
        if (scene_ == WINNER && count_ == 1)
            AppData::GetInstance().PlayJingle(HasWon() ? AppData::RESSOUND_SND_SE_YOROKOBI : AppData::RESSOUND_SND_SE_KANASHIMI);
        // The votes leave before the press is looked at, so nobody can skip them.
        if (scene_ == VOTE || scene_ == LAST_VOTE) return Vote();
        const int length = Length(scene_);
        const bool isTold = count_ >= length;
        // A press before the end only completes the scene, for instance the line still being
        // uncovered; the next press goes on.
        if (IsDecided()) {
            if (!isTold)
                count_ = length;
            else if (scene_ == CURTAIN_CLOSES)
                End();
            else
                Next();
        } else if (isTold && scene_ != CURTAIN_CLOSES && (scene_ == CURTAIN_OPENS || count_ >= WAITS * length)) {
            // Without a press, a line of 10 steps goes on after 50 and the winner's scene after
            // 100, while the opening curtain goes on as soon as it is open. The closing curtain is
            // left out and waits for a press, since End closes the window.
            Next();
        }
    }
    // Steps over LAST_VOTE, which is entered only from Vote, after a tie.
    void Next() { Enter(scene_ == VOTE ? COUNTED : scene_ + 1); }
    void Vote() {
        // One ball on every tenth step: with 20 balls, the last is thrown at step 200.
        if (ballsLeft_ > 0 && count_ % THROWS == 0) {
            // The flag is true for the last ball of the main vote alone, not for the ball of a
            // deciding vote.
            vote_.Throw(scene_ == VOTE && ballsLeft_ == 1);
            --ballsLeft_;
        }
        vote_.Step();
        // Having thrown all balls is not enough; those still in vote_ have to be gone before the
        // scores are compared.
        if (ballsLeft_ > 0 || !vote_.Balls().empty()) return;
        if (!vote_.IsTied()) return Enter(COUNTED);
        // A tie gives one more ball. Entering the scene again resets the count, so that ball comes
        // ten steps later, and this repeats until the tie is broken.
        ballsLeft_ = 1;
        Enter(LAST_VOTE);
    }
    bool HasWon() const { return vote_.Winner() == value1_; }

    void End() {
        constexpr int OWN_TUNE = 0;
        UserData& player = UserData::GetInstance();
        if (HasWon())
            Win();
        else
            Refuse(IsForGoods() ? AppData::EVENT_CONTEST_LOSE_GOODS : AppData::EVENT_CONTEST_LOSE_CLERK);
        // The hearts are given whether the player has won or lost.
        player.AddResearchPoint(UserData::RP_HEART, HEARTS_FOR_ALL);
        player.Change_bgm(OWN_TUNE);
        Close(0);
    }
    void Win() {
        ContestData& contest = *contestData_;
        const Ref<SubForm> prize = Make(TYPE_EVENT_GET_CONTESTPRIZE);
        prize->contestData_ = contestData_;
        prize->value3_ = contest.prizeNum_;
        // The state is read before ChangeState below, otherwise a first win would look like a
        // repeated one. The first win pays the regular prize and then sets up the next one; later
        // wins pay that next prize.
        if (contest.state_ == ContestData::STATE_ACHIEVE) {
            prize->value1_ = contest.nextPrizeType_;
            prize->value2_ = contest.nextPrizeValue_;
        } else {
            prize->value1_ = contest.prizeType_;
            prize->value2_ = contest.prizeValue_;
            contest.SetNextPrize();
        }
        contest.ChangeState(ContestData::STATE_ACHIEVE);
        ++UserData::GetInstance().shopManageP_[UserData::SHOPMANAGEP_CONTEST_WINNUM];
        ContestData::ChAllAppear();
        AppData::GetInstance().ExecEvent(AppData::EVENT_CONTEST_WIN, LT(contest.name_));
        Push(prize);
        // In a contest of goods there may be no guest, and then nobody is credited with the win.
        if (!guestData_) return;
        guestData_->achieveFlag_ |= GuestData::ACHIEVEFLAG_CONTESTWIN;
        guestData_->AddClerkInfo(GuestData::CLERKINFO_CONTESTWIN, 1);
        guestData_->AddSatisfaction(GuestData::SATISFY_CONTEST, GuestData::SATISFY_DATA[GuestData::SATISFY_CONTEST]);
    }

    // --- Picture
    static int SlotX(int slot) { return 76 + 47 * slot; }

    void Paint(Graphics& g) override {
        Draw_fadeOutBack(g);
        const int number = UserData::GetInstance().shopManageP_[UserData::SHOPMANAGEP_CONTESTNUM];
        DrawTitleBar(g, 1, 2, 238);
        DrawLabel(g, LT("第<0>回  ", number) + LT(contestData_->name_) + LT("  ﾗﾝｸ<0>", contestData_->rank_), 120, 6,
                  SC_WINDOW_WHITE, CENTERED, 228);
        FillBox(g, 0, 22, 240, 105, 0x4C2B00);
        for (int x = 0; x < 240; x += 60) Draw_winEventBack(g, 442, x, 30, 0, 0, 60, 66);
        // From back to front: the curtain covers the slots and balls, while the president is drawn
        // after it and stays visible even when it is closed.
        for (int slot = 0; slot < ENTRANT_COUNT; ++slot) PaintSlot(g, slot);
        PaintBalls(g);
        PaintCurtain(g);
        Draw_winChara(g, WINCHARA00_PRESIDENT, 219, 126, WINCHARA_SEB_WALK, 2, 0);
        if (scene_ >= ENTRANTS)
            for (int slot = 0; slot < ENTRANT_COUNT; ++slot) PaintEntry(g, slot);
        PaintComment(g);
        TouchAnywhere();
    }
    void PaintSlot(Graphics& g, int slot) const {
        constexpr int GOLD = 0xFFCB2F, WOOD = 0x984600;
        const Entrant& entrant = entrants_[static_cast<std::size_t>(slot)];
        const int x = SlotX(slot);
        // Asked only from WINNER on, as the leader can change while balls are still being thrown.
        // The cheering pose switches between steps 0 and 1 every 6 counts of frame2_.
        const bool cheers = scene_ >= WINNER && slot == vote_.Winner();
        FillBox(g, x - 20, 86, 40, 12, WOOD);
        PaintFigure(g, entrant, x, 90, cheers ? Human::SEB_H_CHEER_GLAD : Human::SEB_H_WALK, cheers ? frame2_ % 12 / 6 : 0);
        if (entrant.goods) {
            const auto icon = entrant.goods->GetIconDrawInfo(false);
            UserData::Draw_icon(g, x - 8, 44, icon[GoodsData::ICONINFOIDX_ICONID], icon[GoodsData::ICONINFOIDX_INDEX]);
        }
        DrawPanel(g, x - 18, 28, 36, 14, GOLD, 0x4B4B4B);
        AppData::DrawNumImage(g, content::RESCOM_SEB_NUMBER05, vote_.Score(slot), x, 32, 0, CENTERED);
        // Points out the player's slot before the vote, bobbing between 36 and 33.
        if (scene_ == AUDIENCE && slot == value1_) DrawFinger(g, x + 20, 36 - 3 * (count_ % 12 / 6));
        // What follows belongs to judging and voting only; anything to be seen in all scenes has
        // to go above this line.
        if (scene_ < JUDGES || scene_ > COUNTED) return;
        const int light = vote_.Shines(slot) ? 0xFFFFA0 : 0xE3CB59; // two bars with the opening between them
        FillBox(g, x - 18, 110, 16, 16, light);
        FillBox(g, x + 1, 110, 16, 16, light);
        AppData::DrawNumImage(g, content::RESCOM_SEB_NUMBER08, slot + 1, x - 10, 114, 0, CENTERED);
    }
    static void PaintFigure(Graphics& g, const Entrant& entrant, int x, int y, int pose, int step) {
        // All entrants are drawn through this one shared figure, so the look is made anew for each
        // and stays in scope until the drawing is done. SetDispPlayerData must come first, as
        // DrawDispPlayer is told only the place.
        const Ref<GuestData>& figure = GuestData::data_winInfoCharaData_;
        if (!figure) return;
        const RivalLook look(*figure, entrant.face, entrant.body, entrant.gender);
        UserData::SetDispPlayerData(pose, figure, step, 1, 0);
        UserData::DrawDispPlayer(g, x, y);
    }
    void PaintBalls(Graphics& g) const {
        static constexpr std::array COLORS = {0x2754FF, 0x64C93D, 0xFF3030};
        g.ClipRect(0, 0, 240, 126, true);
        // Balls are kept in hundredths of a pixel, with y counted upwards from LEVEL_TOP. A ball
        // at x = 12300, y = 5000 is drawn from 122, 53 pixels above that level.
        for (const BallVote::Ball& ball : vote_.Balls())
            FillBox(g, ball.x / PERCENT - 1, BallVote::LEVEL_TOP - ball.y / PERCENT - 3, 4, 4,
                    COLORS[static_cast<std::size_t>(ball.color)]);
        g.PopClip();
        if (scene_ >= JUDGES && scene_ <= LAST_VOTE) DrawLabel(g, LT("残 <0>票", ballsLeft_), 3, 114, SC_WINDOW_WHITE, LEFT, 52);
    }
    void PaintCurtain(Graphics& g) const {
        constexpr int HALF = 120, FOLD = 15, DARK = 0xB02020, LIGHT = 0xD03838;
        // How far each half has moved outwards: after 13 of the 65 steps it is 24 pixels, and at
        // 120 both halves are off the stage.
        const int open = scene_ < CURTAIN_OPENS     ? 0
                         : scene_ == CURTAIN_OPENS  ? AppData::RateConvert(count_, 0, CURTAIN, 0, HALF, true)
                         : scene_ == CURTAIN_CLOSES ? AppData::RateConvert(count_, 0, CURTAIN, HALF, 0, true)
                                                    : HALF;
        if (open == HALF) return;
        g.ClipRect(0, 24, 240, 102, true);
        // Eight folds for each half, the right one mirroring the left. Closed, the first pair lies
        // at 0 and 225; opened by 24 it lies at -24 and 249, and the clip cuts off what leaves the
        // stage.
        for (int fold = 0; fold < HALF; fold += FOLD) {
            const int color = fold / FOLD % 2 == 0 ? DARK : LIGHT;
            FillBox(g, fold - open, 24, FOLD, 102, color);
            FillBox(g, 240 - FOLD - fold + open, 24, FOLD, 102, color);
        }
        g.PopClip();
    }
    void PaintEntry(Graphics& g, int slot) const {
        constexpr int SLIDES = 14, DELAY = 17, AWAY = -240;
        // The rows start at steps 0, 17 and 34, so the last one is in place at 48, just before the
        // scene goes on by itself at 50. In later scenes all rows stand at their final place, also
        // when a press cut the sliding short.
        const int since = scene_ == ENTRANTS ? count_ - DELAY * slot : SLIDES;
        if (since < 0) return;
        const Entrant& entrant = entrants_[static_cast<std::size_t>(slot)];
        const int x = AppData::Easing(AWAY, 0, SLIDES, std::min(since, SLIDES), 30), y = 130 + 24 * slot;
        const int color = slot == value1_ ? SC_WINDOW_RED : SC_WINDOW_BLACK;
        DrawPanel(g, x + 3, y, 233, 21, 0xFFCB2F, 0xFFAC41);
        FillBox(g, x + 5, y + 2, 24, 18, 0xFF5821);
        AppData::DrawNumImage(g, content::RESCOM_SEB_NUMBER08, slot + 1, x + 16, y + 7, 0, CENTERED);
        DrawLabel(g, entrant.shop, x + 36, y + 4, color, LEFT, 100);
        DrawLabel(g, entrant.goods ? LT(entrant.goods->name_) : LT("<0>さん", entrant.name), x + 144, y + 4, color, LEFT, 86);
    }

    std::string Comment() const {
        static constexpr std::array LINES = {"ついに始まりましたね！",
                                             "出場選手の紹介です。",
                                             "あなどれない相手ですね。",
                                             "審査が開始された模様です。",
                                             "カーテンの向こうで",
                                             "今まさに…戦っています。",
                                             "すばらしい実技でしたね！",
                                             "さっそく審査に移ります！",
                                             "客席から審査結果が投げられます。",
                                             "客席から審査結果が投げられます。",
                                             "決戦投票です！",
                                             "結果がでました。",
                                             "<0>選手の勝利です!!",
                                             "全員に参加賞",
                                             "本日もありがとうございました。"};
        // Read in each scene, but it means something only once the vote is over; the text uses it
        // in WINNER alone.
        const Entrant& winner = entrants_[static_cast<std::size_t>(vote_.Winner())];
        if (scene_ == CURTAIN_OPENS && IsForGoods()) return LT("すばらしい商品でしたね！");
        // Each entrant of a contest of goods has goods, given by DressRival or EnterOwn, so there
        // is no test for null.
        if (scene_ == WINNER && IsForGoods()) return LT("<0>の勝利です!!", LT(winner.goods->name_));
        if (scene_ == WINNER) return LT("<0>選手の勝利です!!", winner.name);
        // WINNER has already returned above; its entry in the table keeps the later lines at their
        // scene's number.
        return LT(LINES[static_cast<std::size_t>(scene_)]);
    }
    void PaintComment(Graphics& g) const {
        constexpr int TOP = 206, WIDTH = 214;
        AppData::DrawBox(g, 8, TOP, 232, TOP + 24);
        // Uncovers the line from left to right within 10 steps, however long the scene is. The
        // votes show it whole at once, so a repeated tie, which resets the count, does not uncover
        // it again.
        const int shown = scene_ == VOTE || scene_ == LAST_VOTE ? WIDTH : AppData::RateConvert(count_, 0, LINE, 1, WIDTH, true);
        g.ClipRect(12, TOP, static_cast<float>(shown), 24, true);
        DrawLabel(g, Comment(), scene_ == HEARTS ? 100 : 120, TOP + 6, SC_WINDOW_BLACK, CENTERED, scene_ == HEARTS ? 130 : 206);
        if (scene_ == HEARTS) AppData::Draw_heartNum(g, content::RESCOM_SEB_NUMBER05, 172, TOP + 8, HEARTS_FOR_ALL, 0, LEFT);
        g.PopClip();
        // The cursor appears once a press would lead on, its own count starting at 0. The votes
        // take no press and show none.
        if (scene_ != VOTE && scene_ != LAST_VOTE && count_ >= Length(scene_))
            Draw_btmCursor(g, 222, TOP + 16, count_ - Length(scene_));
    }

    std::array<Entrant, ENTRANT_COUNT> entrants_;
    BallVote vote_;
    int scene_ = GREETING, count_ = 0, ballsLeft_ = 0;
};

} // namespace

MAKE_SCREEN(ContestShow)

} // namespace lumistra
