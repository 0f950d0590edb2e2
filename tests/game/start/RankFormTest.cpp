// The ranking that a server tells. No screen asks for it yet.

#include "game/start/RankForm.h"

#include "game/frame/FormManager.h"
#include "services/Config.h"
#include "tests/game/WindowTest.h"
#include "tests/support/LocalServer.h"
#include "world/AppData.h"

namespace lumistra::test {
namespace {

class RankFormTest : public WindowTest {
protected:
    // The form has to be on top of the stack before Ask is called, because Ask takes any other top
    // form as a sign of failure.
    void SetUp() override {
        Config::HTTPS = false;
        FormManager::GetInstance()->Push(form);
        host.Frames(5);
    }
    // False when a window tells that something went wrong.
    bool Ask(const std::string& reply, RankForm::State state) {
        // The answer is laid ready before the form connects. The wait ends on the wanted state or
        // on another window, so an error reply also ends it.
        server.Answer(200, "OK\n" + reply);
        form->Connect(server.Address() + "/ranking?page=1");
        const Ptr<FormManager> forms = FormManager::GetInstance();
        host.Until([&] { return form->state_ == state || forms->GetTopForm() != form; });
        return forms->GetTopForm() == form;
    }

    LocalServer server;
    const Ref<RankForm> form = New<RankForm>();
    AppData& game = AppData::GetInstance();
};

TEST_F(RankFormTest, AnOldScoreOfTheServerCounts) {
    game.system.SetHighScore(500);
    // The server's 4000 beats the local 500, so it becomes the high score and the stored name
    // changes to OLD_SCORE.
    ASSERT_TRUE(Ask("3|120,8|900\n4000", RankForm::STATE_MY_RANK));
    EXPECT_EQ(form->myRank_, (std::vector<std::string>{"3位/120位", "8位/900位"}));
    EXPECT_EQ(game.system.GetHighScore(), 4000);
    EXPECT_EQ(game.system.Text(SystemSave::SYSSAVES_HIGHSCORE_NAME), RankForm::OLD_SCORE);
}

TEST_F(RankFormTest, APageShowsNamesAndScores) {
    form->ChangeState(RankForm::STATE_RANK_MENU);
    ASSERT_TRUE(Ask("2,3\n11|1234567|5bqX", RankForm::STATE_RANK));
    EXPECT_EQ(form->rankPageNext_, 3);
    EXPECT_EQ(form->rankData_, (std::vector<std::vector<std::string>>{{"11", "1,234,567", "店"}}));
    // The score x is no number. The page's header would have set the next page to 5, but a damaged
    // reply must leave the 3 from before.
    EXPECT_FALSE(Ask("4,5\n1|x|5bqX", RankForm::STATE_TOP)) << "a damaged one is told";
    EXPECT_EQ(form->rankPageNext_, 3);
}

} // namespace
} // namespace lumistra::test
