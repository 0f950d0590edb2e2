/*
 * Lets the player look for others' shops, see a ranking and visit another game. The static methods
 * make the requests; the form runs them in two works, one for lists and one for a saved game, and
 * Step takes their outcomes before any input. A search goes out from the list itself, while the
 * ranking is a second MatchForm of another type. A chosen player's record goes from FetchGame to
 * Visit, which puts it in place of the running game. UploadGame writes the columns that the other
 * requests read, so both sides must agree on their layout.
 */
#include "game/service/spare/MatchForm.h"

#include "base/Hooks.h"
#include "base/JInteger.h"
#include "base/StringUtil.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/kit/Lib_Random.h"
#include "game/map/GameForm.h"
#include "online/ZelunBase.h"
#include "services/Config.h"
#include "services/Log.h"
#include "services/RecordStore.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/save/SaveRecords.h"

namespace lumistra {

using util::StringUtil;

// --- Requests. A game's row in the service's table has these columns of its own:
// v0: the year; v1: how many have visited it; s0: the shop's name; s1: year, month, week and money, with commas between them;
// d0: a picture; d1: the saved game.

namespace {

std::string Players() {
    return "pid=" + std::to_string(Config::PID) + ", ban=0, is_alive=1";
}

// Fills what the list and the ranking share. Columns that are absent, because they were not asked
// for or are empty, get a default instead of failing the whole list.
MatchForm::UserRecord ReadUser(const GameDataRecord& row) {
    return {.friendId_ = row.GetFriendId(),
            .number_ = row.GetNumber(),
            .innName_ = row.GetString("s0").value_or(""),
            .country_ = row.GetString("country").value_or(""),
            .name_ = row.GetString("t_user.name").value_or("--")};
}

// Requests log in by themselves, but those that name the player must know before who it is.
void LogIn() {
    ZelunBase& client = *ZelunBase::GetInstance();
    if (!client.IsLogin()) client.ConnectLogin(true, false);
}

} // namespace

// Some of those who have come about as far are drawn by lot, and then asked for with all that the list shows.
std::vector<MatchForm::UserRecord> MatchForm::FindUsers(int year) {
    // A player in year 12 is matched with years 7 to 17.
    constexpr int NEAR = 5, AROUND_MIDDLE = 2;
    std::vector<GameDataRecord> found = ZelunBase::ConnectGameDataSearch("", {.get = "friendid, number, v0",
                                                                              .where = Players() + ", reg_friend=1",
                                                                              .column = "v0",
                                                                              .value = year,
                                                                              .low = year - NEAR,
                                                                              .high = year + NEAR,
                                                                              .count = "50,50",
                                                                              .logic = AROUND_MIDDLE});
    const int self = ZelunBase::GetInstance()->GetFriendIdInt();
    // The player's own row can be among those found, and must not be offered for a visit.
    std::erase_if(found, [self](const GameDataRecord& row) { return row.GetFriendId() == self; });
    std::vector<GameDataRecord> questions;
    // Each row drawn is taken out of found, so nobody is drawn twice. The loop ends at USER_MAX or
    // when found runs dry, whichever comes first.
    while (!found.empty() && questions.size() < USER_MAX) {
        const auto chosen = found.begin() + Lib::Random(static_cast<int>(found.size()));
        questions.emplace_back(chosen->GetFriendId(), chosen->GetNumber(), "v1,s0,s1,country,t_user.name", true);
        found.erase(chosen);
    }
    // With nobody to ask for, the second request is left out.
    if (questions.empty()) return {};
    std::vector<UserRecord> users;
    for (const GameDataRecord& row : ZelunBase::ConnectGameData("", questions)) {
        enum { YEAR, MONTH, WEEK, MONEY, FIELDS };
        // A text of "3,7,2,15000" gives year 3, month 7, week 2 and money 15000; the order is that
        // of UploadGame.
        const std::vector<std::string> date = StringUtil::Split(row.GetString("s1").value_or(""), ",");
        // A row with fewer than four parts is passed over before a user is added, so the list gets
        // no half-filled entry.
        if (date.size() < FIELDS) continue;
        UserRecord& user = users.emplace_back(ReadUser(row));
        user.visitor_ = static_cast<int>(row.GetValue("v1"));
        user.year_ = JInteger::ParseInt(date[YEAR]);
        user.month_ = JInteger::ParseInt(date[MONTH]);
        user.week_ = JInteger::ParseInt(date[WEEK]);
        user.money_ = JLong::ParseLong(date[MONEY]);
    }
    return users;
}

std::vector<MatchForm::UserRecord> MatchForm::FindRanking() {
    LogIn();
    const GameDataTable::RankingRows groups =
        ZelunBase::ConnectGameDataRanking("", {.friendId = ZelunBase::GetInstance()->GetFriendId(),
                                               .get = "friendid, number, v0, t_user.name, s0",
                                               .where = Players(),
                                               .column = "v0",
                                               .top = std::to_string(TOPRANK_MAX),
                                               .self = true});
    // The groups are joined into one list in the order they came; each row brings its own rank, so
    // the place in the list need not match it.
    std::vector<UserRecord> users;
    for (const auto& group : groups) {
        for (const GameDataRecord& row : group.value()) {
            UserRecord& user = users.emplace_back(ReadUser(row));
            user.rank_ = static_cast<int>(row.GetValue("_rank"));
            user.year_ = static_cast<int>(row.GetValue("v0"));
        }
    }
    return users;
}

// Throws if the answer holds no saved game, so Visit is never handed a missing one.
Bytes MatchForm::FetchGame(const UserRecord& user) {
    GameDataRecord question(user.friendId_, user.number_, "d1,v1", true);
    question.Add("v1", "v1+1"); // counted by the service
    return ZelunBase::ConnectGameData(question).GetData("d1").value();
}

void MatchForm::UploadGame(const Bytes& picture) {
    LogIn();
    // Everything from the running game is read in one go on the UI thread; the request itself is
    // sent after that, outside it.
    const GameDataRecord row = OnUiThread([&] {
        AppData& game = AppData::GetInstance();
        const int year = game.save.Int(GameSave::SAVEI_YEAR);
        GameDataRecord own(ZelunBase::GetInstance()->GetFriendIdInt(), 0, true);
        // The same year goes into v0, by which others search and rank, and into s1, which the list
        // of players reads.
        own.Add("v0", static_cast<std::int64_t>(year));
        own.Add("s0", game.save.Text(GameSave::SAVES_NAME));
        own.Add("s1", StringUtil::Join(",", year, game.save.Int(GameSave::SAVEI_MONTH), game.save.Int(GameSave::SAVEI_WEEK),
                                       game.save.Long(GameSave::SAVEL_MONEY)));
        own.Add("d0", OptBytes(picture));
        // This is the stored record of the current slot, while the columns above come from the
        // game in memory.
        own.Add("d1",
                RecordStore::ReadRecord(GameConstants::RS_SYSTEM, SaveRecords::NumberOf(GameSave::currentSaveSlot_, false)));
        own.Add("is_alive", std::int64_t{1});
        return own;
    });
    ZelunBase::ConnectGameData(row);
}

// --- The screen

void MatchForm::SetUp() {
    // The ranking asks for its rows right away. The other screen waits for the player, with the
    // cursor already on the search.
    if (type_ == TYPE_RANKING)
        searching_.Start(&MatchForm::FindRanking);
    else
        select_ = SEARCH;
}

void MatchForm::Step() {
    if (const auto outcome = searching_.Take()) {
        // The list is replaced only by a successful answer, so after a failed search the players
        // found before are still there.
        if (outcome->value)
            userList_ = *outcome->value;
        else
            Push(outcome->text);
        // A ranking without rows has nothing to offer, so it closes, while the search screen stays
        // open for another try.
        if (!outcome->value && type_ == TYPE_RANKING) Pop();
        return;
    }
    if (const auto outcome = fetching_.Take()) {
        if (outcome->value)
            Visit(*outcome->value);
        else
            Push(outcome->text);
        return;
    }
    if (type_ == TYPE_MATCHING) MoveCursor(ROWS);
    const bool isDecided = IsDecided(); // a pulse tells only once
    if (IsBack() || (isDecided && type_ == TYPE_RANKING)) {
        Pop();
        return;
    }
    if (!isDecided) return;
    // The year is read here and handed over by value, so the work does not touch the game's data.
    // The player fetched below is copied likewise, as userList_ may be replaced later.
    if (select_ == SEARCH)
        searching_.Start([year = static_cast<int>(apdat_->save.Int(GameSave::SAVEI_YEAR))] { return FindUsers(year); });
    else if (select_ == RANKING)
        FormBase::Push(New<MatchForm>(TYPE_RANKING));
    else if (select_ < static_cast<int>(userList_.size())) // the cursor also walks over places for players who were not found
        fetching_.Start([user = userList_[select_]] { return FetchGame(user); });
}

// The other game must load before it takes the place of the suspended one. If it does not, the player goes on with their own.
void MatchForm::Visit(const Bytes& record) {
    constexpr bool AUTO = true;
    // Suspends the player's own game first: a failed load may leave the data in memory half
    // changed, and this is the copy that LoadGame then brings back.
    apdat_->SaveGame(AUTO, true);
    if (Log::ErrorOnFailure("another player's game", [&] { apdat_->save.LoadRecord(record); }))
        apdat_->SaveGame(AUTO, true);
    else
        apdat_->save.LoadGame(GameSave::currentSaveSlot_, AUTO);
    // Reached on both ways, with the other game or with the player's own.
    formMan_->ChangeCurrentForm(Screens::GetInstance().frmGame_);
}

void MatchForm::Paint(Graphics& g) {
    // Rows are 18 apart in the ranking and 23 in the search screen.
    const int height = type_ == TYPE_RANKING ? 15 : 20, pitch = height + 3; // the ranking is long
    const int users = static_cast<int>(userList_.size()), rows = type_ == TYPE_MATCHING ? ROWS : users;
    int y = PaintWindow(g, type_ == TYPE_MATCHING ? "ほかのお店" : "ランキング", rows * pitch);
    // Moves y on by one row at each call, so the calls must come in the order of the rows.
    const auto paintRow = [&](int row, const std::string& text, const std::string& right) {
        constexpr int INSET = 6, LETTERS = 10;
        // Centres letters 10 high: 5 below the top of a row of 20, and 2 below that of a row of
        // 15.
        const int top = y + (height - LETTERS) / 2;
        PaintRow(g, row, y, height);
        WindowTools::DrawLabel(g, text, ROW_LEFT + INSET, top, WindowTools::SC_WINDOW_BLACK, WindowTools::LEFT, 130);
        WindowTools::DrawLabel(g, right, ROW_LEFT + ROW_WIDTH - INSET, top, WindowTools::SC_WINDOW_BLACK, WindowTools::RIGHT, 50);
        y += pitch;
    };
    for (int row = 0; row < users; ++row) {
        const UserRecord& user = userList_[row];
        const std::string place = user.rank_ > 0 ? std::to_string(user.rank_) + ". " : "";
        // Years count from 0 in the data but from 1 on the screen, so year_ 0 shows as the first.
        // A rank stands before the name only when it is above 0.
        paintRow(row, place + user.innName_, LT("<0>年目", user.year_ + 1));
    }
    if (type_ == TYPE_RANKING) return;
    for (int row = users; row < USER_MAX; ++row) paintRow(row, "--", ""); // the cursor comes there, too
    paintRow(SEARCH, LT("探す"), "");
    paintRow(RANKING, LT("ランキング"), "");
}

} // namespace lumistra
