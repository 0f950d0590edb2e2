/*
 * Checks the life of a UIComponent: when it is updated and drawn, what its children take from it,
 * who holds it and when it is disposed. Part writes its updates, drawings and disposal into a
 * journal, and tests compare that text, so the order of the calls is checked along with their
 * number. The fixture pushes one screen, so a component added to it belongs to the top form until
 * a test pushes another.
 */
#include "graphics/screen/UIComponent.h"

#include "app/FormBase.h"
#include "app/FormManagerBase.h"
#include "graphics/context/Graphics.h"
#include "services/Config.h"
#include "tests/engine/DrawingTest.h"

namespace lumistra {
namespace {

class Part : public UIComponent {
public:
    using UIComponent::UIComponent;

    void OnPreUpdate() override { Say("preupdate"); }
    void OnUpdate() override { Say("update"); }
    void OnDraw(Graphics& g, float, float, float, float) override {
        // The ratio tells the alpha with which the part is drawn.
        Say("draw" + std::to_string(g.GetRenderModeSrcRatio()));
        isEnabledWhileDrawn = Enable;
        EXPECT_EQ(Current, this);
    }
    void OnDispose() override { Say("dispose"); }
    bool SetTouchValue(int, int) override { return true; }
    void OnStaticRender(Graphics&, Offscreen&) override { Say("static"); }
    void OnDynamicRender(Graphics&, Offscreen&) override { Say("dynamic"); }

    // Empties the journal as it is read, so a check sees just what happened since the one before.
    std::string Journal() { return std::exchange(journal_, ""); }
    bool isEnabledWhileDrawn = false;

private:
    void Say(const std::string& what) { journal_ += what + " "; }
    std::string journal_;
};

class Screen : public FormBase {
public:
    Screen() : FormBase(1) {}
    const char* ClassName() const override { return "Screen"; }
};

class UIComponentTest : public engine::DrawingTest {
protected:
    UIComponentTest() { forms.Push(screen); }
    void TearDown() override { Offscreen::DisposeAll(); }

    FormManagerBase forms;
    Ref<Screen> screen = New<Screen>();
    Ref<Part> part = New<Part>("part");
    Graphics g;
};

TEST_F(UIComponentTest, IsUpdatedWhenItIsEnabledAndWasDrawn) {
    screen->AddComponent(part);
    part->Update();
    EXPECT_EQ(part->Journal(), "preupdate ");
    part->Enable = true;
    part->Update();
    // Enabled but not drawn yet, it still gets no update; the first Draw makes up for it.
    EXPECT_EQ(part->Journal(), "preupdate ");
    part->Draw(g);
    EXPECT_EQ(part->Journal(), "preupdate update draw255 ");
    part->Update();
    EXPECT_EQ(part->Journal(), "preupdate update ");
}

TEST_F(UIComponentTest, ChildrenAreDrawnWithTheirParent) {
    const Ref<Part> child = part->AddComponent(New<Part>("child"));
    screen->AddComponent(part);
    part->Alpha = 128;
    part->Enable = true;
    part->Draw(g);
    EXPECT_EQ(part->Journal(), "preupdate update draw128 ");
    // The child takes alpha and enabling from its parent while it is drawn; its own Enable is
    // false again afterwards.
    EXPECT_EQ(child->Journal(), "preupdate preupdate update draw128 ");
    EXPECT_TRUE(child->isEnabledWhileDrawn);
    EXPECT_FALSE(child->Enable);
    part->Alpha = 0;
    part->Draw(g);
    EXPECT_EQ(part->Journal() + child->Journal(), "");
    forms.Push(New<Screen>());
    // With alpha 0 OnDraw would not run and the flags would keep the true from before. Below the
    // top form both are drawn as disabled, though the part's own Enable stays true.
    part->Alpha = 255;
    part->Draw(g);
    EXPECT_FALSE(part->isEnabledWhileDrawn || child->isEnabledWhileDrawn);
    EXPECT_TRUE(part->Enable);
}

TEST_F(UIComponentTest, AFloatingChildBelongsToTheForm) {
    screen->AddComponent(part);
    const Ref<Part> floating = part->AddComponent(New<Part>("floating"), DisplayModes::Float, 3);
    EXPECT_EQ(screen->GetComponent("floating"), floating);
    EXPECT_FALSE(part->GetComponent("floating"));
}

TEST_F(UIComponentTest, IsDisposedWhenItsLastContainerLetsItGo) {
    const Ref<Part> child = part->AddComponent(New<Part>("child"));
    screen->AddComponent(part);
    screen->RemoveComponent(part);
    EXPECT_TRUE(part->IsDispose() && child->IsDispose());
    EXPECT_TRUE(screen->Components().empty() && part->Components().empty());

    const Ref<Part> kept = New<Part>("kept");
    kept->AddComponent(New<Part>("child"));
    screen->AddComponent(kept);
    kept->SetKeep(true);
    // A kept component only leaves its form on Dispose and holds on to its child;
    // RemoveKeepComponents then really disposes it.
    kept->Dispose();
    EXPECT_FALSE(kept->Form || kept->IsDispose());
    EXPECT_EQ(kept->Components().size(), 1u);
    UIComponent::RemoveKeepComponents();
    EXPECT_TRUE(kept->IsDispose());
}

TEST_F(UIComponentTest, TheEditorHasANodeOfItWhileAContainerHoldsIt) {
    Config::HOST_EDITOR = true;
    part->SetPosition(3, 4, 5, 6);
    screen->AddComponent(part);
    ASSERT_EQ(HostComponent::All().size(), 1u);
    EXPECT_EQ(HostComponent::All()[0]->name, "  UI\t[part]");
    part->Draw(g);
    EXPECT_EQ(part->HostObject->position.Y, 4);
    screen->RemoveComponent(part);
    EXPECT_TRUE(HostComponent::All().empty());
    Config::HOST_EDITOR = false;
}

TEST_F(UIComponentTest, AnswersForItsTouchAreasWhileItIsEnabled) {
    // Part answers true to each touch, so the false here comes from the component not being
    // enabled.
    EXPECT_FALSE(part->DoSetTouchValue(1, 2));
    part->Enable = true;
    EXPECT_TRUE(part->DoSetTouchValue(1, 2));
}

TEST_F(UIComponentTest, HasAPictureWhileAContainerHoldsIt) {
    part->GetOffscreen().SetEnable(true);
    EXPECT_FALSE(part->GetOffscreen().Object());
    part->SetPosition(0, 0, 50, 20);
    screen->AddComponent(part);
    const Ref<Offscreen> picture = part->GetOffscreen().Object();
    ASSERT_TRUE(picture);
    // The width goes up to a power of two: 50 gives 64, and at density 2 the doubled 100 gives
    // 128.
    EXPECT_EQ(part->GetOffscreen().GetImage()->Width(), 64);
    part->GetOffscreen().SetDensity(1);
    // Setting a density that changes nothing must not make a new picture.
    EXPECT_EQ(part->GetOffscreen().Object(), picture);
    part->GetOffscreen().SetDensity(2);
    EXPECT_EQ(part->GetOffscreen().GetImage()->Width(), 128);
    screen->RemoveComponent(part);
    EXPECT_FALSE(part->GetOffscreen().Object());
}

TEST_F(UIComponentTest, BelowTheTopFormItsPictureIsDrawnOnRequest) {
    part->GetOffscreen().SetEnable(true);
    screen->AddComponent(part);
    part->Draw(g); // draws the picture too
    part->Journal();
    const auto render = [&] {
        part->GetOffscreen().Object()->Render();
        return part->Journal();
    };
    EXPECT_EQ(render(), "dynamic ");
    forms.Push(New<Screen>());
    EXPECT_EQ(render(), "");
    part->Refresh(true);
    EXPECT_EQ(render(), "dynamic ");
    part->Refresh(true);
    // true asks for the dynamic part alone and false for the static part too; the later true must
    // not cancel that.
    part->Refresh(false);
    part->Refresh(true);
    EXPECT_EQ(render(), "static dynamic ");
    // The blur ends as it began, but the change still asks for the dynamic part once more.
    part->SetBlur(true);
    part->SetBlur(false);
    EXPECT_EQ(render(), "dynamic ");
}

} // namespace
} // namespace lumistra
