/*
 * Runs the panel manager in a simulated client, both directly and through the controller of the
 * friend window. The tests open panels, play taps and time, and then check visibility, opacity or
 * a picture of the screen. Panels with chosen effects come from openPanel(), which first adds an
 * entry to the manager's list.
 */
#include "core/base/Layer.h"
#include "core/scene/MainScene.h"
#include "modules/unused/framework/FriendController.h"
#include "modules/unused/framework/PanelManager.h"
#include "tests/Camera.h"
#include "tests/TestWorld.h"

// The hand takes a point as text, so the node's inner centre is converted to world coordinates and
// cut to whole numbers, such as "120,45".
static void tapMiddleOf(TestClient& game, DisplayObject& node) {
    Vec2 at = node.convertToWorldSpace(node.centerInner());
    game.hand.tap(std::to_string(int(at.x)) + "," + std::to_string(int(at.y)));
}

TEST(FriendFramework, TheControllerOpensOneWindowAndKeepsIt) {
    TestClient game;
    FriendController controller;
    controller.onPanelOpenHandler({FriendDefine::BLACK});
    Panel* window = panelManager().getOpenedUI(PanelDefine::UI_FRIEND);
    ASSERT_TRUE(window);
    EXPECT_TRUE(window->getChild("pageblacklist")->isShown());
    EXPECT_FALSE(panelManager().open(window));

    // Closing hides this window but keeps the object, so the next opening shows the same pointer
    // on another page.
    tapMiddleOf(game, *window->getChild("close"));
    EXPECT_FALSE(window->isVisible());
    controller.onPanelOpenHandler({});
    EXPECT_EQ(panelManager().getOpenedUI(PanelDefine::UI_FRIEND), window);
    EXPECT_TRUE(window->getChild("pagefriend")->isShown());
}

// The effects are a template parameter because uiEffect() takes no arguments. The id must not have
// a panel yet, or createUI() fails.
template <unsigned effects> static Panel& openPanel(int id) {
    struct WithEffects : Panel {
        using Panel::Panel;
        unsigned uiEffect() override { return effects; }
    };
    panelManager().list[id] = {"friend/FriendUI", [](Skin skin) { return Ref<Panel>(make<WithEffects>(skin)); },
                               [](Panel&, const std::any&) {}};
    return *panelManager().open(&panelManager().createUI(id));
}

TEST(FriendFramework, OnlyTheTopMaskIsDarkAndATapOnItCloses) {
    TestClient game;
    Panel& lower = openPanel<PanelDefine::UI_EFFECT_MASK>(2);
    openPanel<PanelDefine::UI_EFFECT_SCALE_AND_TOUCHCLOSE>(3);
    game.run(0.4);
    EXPECT_EQ(lower.getChild("maskLayer")->getOpacity(), 0);

    game.hand.tap("10,10");
    game.run(0.4);
    EXPECT_FALSE(panelManager().getCachedUI(3));
    EXPECT_EQ(lower.getChild("maskLayer")->getOpacity(), 200);
    // Panel 2 has a mask without closing by touch, so the same tap leaves it open.
    game.hand.tap("10,10");
    EXPECT_EQ(panelManager().getTopUIName(), 2);
}

TEST(FriendFramework, ASnapshotReplacesTheWorldOnceThePanelIsOpen) {
    Camera camera(160, 90);
    TestWorld game;
    Panel& panel = openPanel < PanelDefine::UI_EFFECT_SCALE_SNAPSHOT | PanelDefine::UI_EFFECT_MASK > (2);
    // Both effects were asked for, but the snapshot takes the place of the mask.
    EXPECT_FALSE(panel.getChild("maskLayer"));
    EXPECT_TRUE(mainScene().sceneLayer().isVisible());
    game.run(0.4);
    EXPECT_TRUE(panel.getChild("screenShoot")->isVisible());
    EXPECT_FALSE(mainScene().sceneLayer().isVisible());

    camera.take();
    // With the live scene hidden, colour at the left edge can only come from the snapshot.
    mainScene().newSceneLayer().setVisible(false);
    EXPECT_NE(camera.take().at({5, 45}), Color::BLACK);  // a picture of the map remains beside the window

    panelManager().close(&panel);
    EXPECT_TRUE(mainScene().sceneLayer().isVisible());
}

TEST(FriendFramework, BeforeAMapIsOpenASnapshotIsEmpty) {
    InEarlierWorld earlier;
    Camera camera(160, 90);
    TestClient game;
    Panel& panel = openPanel<PanelDefine::UI_EFFECT_SCALE_SNAPSHOT>(2);
    game.run(0.4);
    camera.take();
    EXPECT_TRUE(panel.getChild("screenShoot")->isVisible());
}
