// The screens of the services, which open only where there is a service, and the way back from each. To look at them, see
// WindowTest::ShowPicture.

#include "game/form/FormManager.h"
#include "game/form/service/BillingForm.h"
#include "game/form/service/FriendForm.h"
#include "game/form/service/HttpForm.h"
#include "game/form/service/LineupForm.h"
#include "game/form/service/LoginForm.h"
#include "game/form/service/MatchForm.h"
#include "game/form/service/MigrationForm.h"
#include "game/form/service/RestoreForm.h"
#include "game/form/service/SpForm.h"
#include "game/system/Migration.h"
#include "game/system/store/BillingManager.h"
#include "tests/game/form/WindowTest.h"
#include "tests/online/GameServer.h"
#include "tests/support/TestStore.h"

namespace lumistra::test {
namespace {

// One run of the suite: the language and window size that the fixture hands to WindowTest.
struct Player {
    const char* language;
    int width, height;
};

// The two ids return in the fixture's TestStore, so what the shop lists and what the store knows
// agree.
constexpr service_settings::Product PRODUCTS[] = {{.id = 0,
                                                   .flags = "11",
                                                   .productId = "coin_100",
                                                   .name = "ｺｲﾝ100枚",
                                                   .price = "¥120",
                                                   .explanation = "コインが100枚届きます"},
                                                  {.id = 1,
                                                   .flags = "01",
                                                   .productId = "town_on",
                                                   .name = "新しい町",
                                                   .price = "¥480",
                                                   .explanation = "もう一つの町で遊べます"}};

class ServiceFormsTest : public WindowTest, public testing::WithParamInterface<Player> {
protected:
    ServiceFormsTest() : WindowTest({.width = GetParam().width, .height = GetParam().height, .language = GetParam().language}) {}

    // Shows one form and proves that it can be left. The form is pushed, given time to appear,
    // pictured, and then sent Escape until it is no longer usable. CloseAll() at the end clears
    // whatever is still open, so a form that fails does not stand in the way of the next.
    void See(const std::string& name, const Ref<FormBase>& form) {
        constexpr int UNTIL_IT_SHOWS = 45, MOST = 300;
        SCOPED_TRACE(name);
        FormManager::GetInstance()->Push(form);
        // The count lives in the lambda, hence mutable. Starting from 45 it answers false 45 times
        // and true at the 46th call.
        host.Until([frames = UNTIL_IT_SHOWS]() mutable { return frames-- == 0; });
        EXPECT_TRUE(form->CheckUsable());
        // The first two letters of the language end the name, so "shop" becomes "shop-ja" in one
        // run and "shop-en" in the other, and neither overwrites the other's picture.
        ShowPicture(name + "-" + std::string(GetParam().language, 2));
        // Several presses are allowed because a form may need more than one step to close. The
        // limit of 300 keeps a form that ignores Escape from hanging the test.
        for (int i = 0; i < MOST && form->CheckUsable(); ++i) host.Press(keys::Escape);
        EXPECT_FALSE(form->CheckUsable()) << "there is no way back";
        CloseAll();
    }

    GameServer server;
    TestStore store{{"coin_100", "town_on"}};
};

// The signs for account, ranking and a move to another device have no screen of their own.
class Signs : public ServiceForm {
public:
    Signs() : ServiceForm(0) {}
    const char* ClassName() const override { return "Signs"; }

private:
    void Step() override {
        // Without this Pop() the form would stay usable through all presses of See() and be
        // reported as having no way back.
        if (IsBack()) Pop();
    }
    void Paint(Graphics& g) override {
        LoginForm::DrawButton(g, 60, 120);
        RankingForm::DrawButton(g, 120, 120, 0, "1", RankingForm::PROC_TYPE_OPEN);
        Migration::DrawButton(g, 180, 120);
    }
};

TEST_P(ServiceFormsTest, OpenAndClose) {
    // The products and the server's answer to the login are in place before the first form is
    // made. The array is a constant with static storage, so it outlives the forms that show it.
    service_settings::STORE_PRODUCTS = PRODUCTS;
    BillingManager::GetInstance()->Init(PRODUCTS, "coin");
    server.On("login.php", Lines(LOGIN));
    See("shop", New<BillingForm>(BillingForm::TYPE_EX_SHOP));
    See("no-connection", New<BillingForm>(BillingForm::TYPE_HTTP_CONNECT_ERR));
    See("support", New<SpForm>());
    See("move", New<MigrationForm>());
    See("match", New<MatchForm>());
    See("friends", New<FriendForm>(FriendForm::TYPE_FRIEND_LIST));
    See("signs", New<Signs>());
}

// GoogleTest accepts only letters, digits and underscores in such names, so "ja-JP" is cut to
// "ja". The two letters must also differ between the players, since names have to be unique.
INSTANTIATE_TEST_SUITE_P(Players, ServiceFormsTest, testing::Values(Player{"ja-JP", 480, 960}, Player{"en-US", 1280, 720}),
                         [](const auto& info) { return std::string(info.param.language, 2); });

} // namespace
} // namespace lumistra::test
