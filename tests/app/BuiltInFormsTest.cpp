// The framework's screens that no game here opens, each played once. With PICTURES=folder they are saved there.

#include "app/AccountDeleteForm.h"
#include "app/ControllerForm.h"
#include "app/spare/ReviewForm.h"
#include "app/spare/ReviewManager.h"
#include "app/spare/SocialForm.h"
#include "app/spare/SplashForm.h"
#include "online/ZelunBase.h"
#include "services/Config.h"
#include "services/Preferences.h"
#include "services/RecordStore.h"
#include "services/SHA256.h"
#include "tests/input/PlayedGame.h"

#include <cstdlib>

namespace lumistra::test {
namespace {

// Each test plays framework forms over the running game by keys and taps. The helpers run some
// frames after every input, because a form answers only while frames go by.
class BuiltInFormsTest : public PlayedGameTest {
protected:
    BuiltInFormsTest() {
        RecordStore::Setup();
        // The surface takes over the game's own scale ratio, the one Tap calculates with; with two
        // different ratios a tap would land beside its button.
        canvas.GetSurfaceManager()->GetSurfaceList().front()->SetScaleRatio(game.GetScaleRatio(false));
    }
    // Five frames pass before the picture, so that the form is up. The reference goes back to the
    // caller, who can still read the form's page or result after the form manager has let it go.
    template <class Form>
    Ref<Form> Show(const Ref<Form>& form, const char* name) {
        game.forms.Push(form);
        host->Frames(5);
        Save(name);
        return form;
    }
    void Save(const std::string& name) {
        if (const char* folder = std::getenv("PICTURES")) host->Save(std::string(folder) + "/" + name + ".png");
    }
    void Press(int key) {
        host->Press(key);
        host->Frames(3);
    }
    void Tap(float x, float y) { // logical pixels
        // The ratio is a percentage: at 200, a tap on logical (10, 20) reaches pixel (20, 40).
        const float scale = game.GetScaleRatio(false) / 100;
        host->Tap(x * scale, y * scale);
        host->Frames(3);
    }
    bool IsOnTop(const Ref<FormBase>& form) { return game.forms.GetTopForm() == form; }
};

// An online client whose saves do nothing, so a test can have a signed-in player without storing
// one.
class Player : public ZelunBase {
public:
    Player() { Init(1, "", "", Stored(), NETLEVEL_LOW); }
    void Save() override {}
    void SaveAll() override {}

private:
    static Bytes Stored() { // user 12, friend 34
        return Bytes{1, 0, 0, 0, 2, '1', '2', 0, 0, 0, 2, '3', '4'};
    }
};

TEST_F(BuiltInFormsTest, AnAccountGoesOnlyThroughAllLocks) {
    EXPECT_EQ(SHA256::GetValue("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    // The password is empty as long as there is no client, so this check has to stand before
    // player is built.
    EXPECT_EQ(AccountDeleteForm::MakePassword(), "");
    Player player;
    EXPECT_EQ(AccountDeleteForm::MakePassword(), "f6dbbff55bf3785a");

    constexpr int SWITCH = 31;
    bool isCleaned = false;
    const auto form = Show(New<AccountDeleteForm>(0, "delete", "", AccountDeleteForm::ID_DLGCMD, SWITCH), "account");
    form->SetDeleteFunc([&] { isCleaned = true; });
    Press(keys::Left);
    const SizeF screen{static_cast<float>(game.GetWidth()) * 100 / game.GetScaleRatio(false),
                       static_cast<float>(game.GetHeight()) * 100 / game.GetScaleRatio(false)};
    // Window corner, counted back from the middle of the screen: 240 by 400 logical pixels give
    // left 14 and top 100. The taps below are offsets from it.
    const float left = screen.Width / 2 - 106, top = screen.Height / 2 - 100;
    Tap(left + 53, top + 185); // yes
    EXPECT_EQ(form->Page(), AccountDeleteForm::PAGE_1_FOURCORNERS);
    Save("account-locks");
    Tap(left + 106, top + 135);
    EXPECT_EQ(form->Page(), AccountDeleteForm::PAGE_1_FOURCORNERS) << "the locks are shut";
    // One tap on each of the four corners opens the locks. Only then does the tap that was refused
    // above turn the page.
    for (const auto& [x, y] : {std::pair{16.f, 100.f}, {197.f, 100.f}, {16.f, 180.f}, {197.f, 180.f}}) Tap(left + x, top + y);
    Save("account-open");
    Tap(left + 106, top + 135);
    EXPECT_EQ(form->Page(), AccountDeleteForm::PAGE_2_FINALANSWER);
    Tap(left + 53, top + 185);
    EXPECT_TRUE(host->Until([&] { return !IsOnTop(form); })) << "without a server the service refuses";
    Save("account-retry");
    // The delete function must not have run when the service refused; otherwise the local data
    // would be gone while the account remains.
    EXPECT_FALSE(isCleaned);
    // Offline mode lets the same request succeed at the second try. It is static, so it is
    // switched off again before other tests run.
    ZelunBase::SetOfflineMode(true);
    Press(keys::Return); // try again
    EXPECT_TRUE(host->Until([&] { return form->Page() == AccountDeleteForm::PAGE_4_EXIT; }));
    ZelunBase::SetOfflineMode(false);
    EXPECT_TRUE(isCleaned);
    Press(keys::Return);
    EXPECT_EQ(form->Result(), AccountDeleteForm::RESLUT_DELETE);
    // The failures gathered on the way are taken without a check, since their number does not
    // matter here.
    host->TakeFailures();
}

TEST_F(BuiltInFormsTest, TheReviewIsAskedForOnce) {
    ReviewManager::Start(2);
    EXPECT_FALSE(ReviewManager::Update()) << "there is no page for reviews";
    Config::URL_REVIEW = "https://example.org/review";
    // The number counts updates: after Start(2) the first Update gives false and the second opens
    // the form and gives true.
    ReviewManager::Start(2);
    EXPECT_FALSE(ReviewManager::Update());
    EXPECT_TRUE(ReviewManager::Update());
    host->Frames(25);
    Save("review");
    Press(keys::Escape);
    EXPECT_TRUE(ReviewManager::IsFinish());
    EXPECT_EQ(game.forms.GetTopForm(), game.form);
    EXPECT_EQ(Preferences::GetInt(ReviewManager::PREF_STATE), ReviewManager::STATE_FINISH);
    ReviewManager::Start(-1);
    EXPECT_FALSE(ReviewManager::Update());
    // The address is static and would bring up the review in later tests.
    Config::URL_REVIEW = "";
}

TEST_F(BuiltInFormsTest, TheOthersOpenAndClose) {
    const auto social = Show(New<SocialForm>(), "social");
    Press(keys::Return);
    EXPECT_FALSE(IsOnTop(social)) << "nobody is signed in";
    // The first Return brought a message over the form; this one closes it again.
    Press(keys::Return);
    EXPECT_TRUE(IsOnTop(social));
    // Setting the state directly reaches the list without anybody being signed in.
    social->SetState(SocialForm::STATE_ACHIEVEMENT);
    host->Frames(2);
    Save("social-list");
    Press(keys::Escape);
    Press(keys::Escape);
    EXPECT_FALSE(IsOnTop(social));

    ControllerForm::Start();
    host->Frames(3);
    EXPECT_EQ(game.forms.GetTopForm(), game.form) << "without a cursor there is nothing to explain";

    const auto splash = New<SplashForm>();
    // The state is set before the form is pushed, so that its first frame already runs in it.
    splash->SetState(SplashForm::STATE_RESTART);
    Show(splash, "splash");
    EXPECT_FALSE(IsOnTop(splash)) << "it asks about the damaged save";
    Press(keys::Return);
    host->Frames(3);
    EXPECT_EQ(game.forms.GetTopForm(), game.form);
    const auto notice = New<SplashForm>();
    notice->SetState(SplashForm::STATE_AUTOSAVE);
    Show(notice, "splash-autosave");
    // No key is pressed: the notice goes away by itself within these frames.
    host->Frames(130);
    EXPECT_EQ(game.forms.GetTopForm(), game.form);
}

} // namespace
} // namespace lumistra::test
