#include "core/Hand.h"
#include "core/Platform.h"
#include "core/base/Stage.h"
#include "core/scene/MainScene.h"
#include "core/ui/CommonUI.h"
#include "core/ui/EditBox.h"
#include "core/ui/Label.h"
#include "platform/engine/Input.h"
#include "tests/TestClient.h"

TEST(EditBox, IsTappedTypedIntoAndLeft) {
    TestClient game;
    Hand hand([&] { game.run(1.0 / 60); });
    auto scene = make<MainScene>();
    stage().replaceScene(scene);
    auto panel = create<Control>();
    panel->setPosition(100, 100);
    panel->setContentSize({400, 40});
    scene->uiLayer().addChild(panel);

    int changes = 0;
    auto shown = Label::createWithText("shown", "", 20);
    auto name = commonUI().createEditBox(*panel, 4, [&] { ++changes; });
    name->onEnter = [&] { name->setText("云中客"); };

    hand.tap("150,120");
    hand.type("青云宗弟子");
    EXPECT_EQ(name->getText(), "青云宗弟");
    hand.tap("110,120");  // before the first character
    input().pressed(engine::Key::erase);
    EXPECT_EQ(name->getText(), "云宗弟");
    EXPECT_EQ(changes, 2);
    input().pressed(engine::Key::enter);
    EXPECT_EQ(name->getText(), "云中客");
    EXPECT_FALSE(name->isFocused());

    name->showIn(*shown);
    hand.tap("150,120");
    hand.type("!");
    EXPECT_EQ(shown->getString(), "云中客!");
    hand.tap("600,600");
    EXPECT_FALSE(name->isFocused());
    hand.tap("150,120");
    panel->removeFromParent();
    EXPECT_THROW(hand.type("?"), Error);
}
