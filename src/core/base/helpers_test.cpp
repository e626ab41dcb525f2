/*
 * Checks helpers that stretch, name, centre and count a control's children, and then two stores: a
 * cache that finds components by name and a pool that lends items out again. The cache needs a
 * MainScene on the stage before it is made.
 */
#include "core/base/ControlHelpers.h"
#include "core/scene/MainScene.h"
#include "core/utils/CollectPool.h"
#include "tests/TestClient.h"

TEST(ControlHelpers, WhatExtendsKeepsItsEdgesAndSpreadsItsChildren) {
    TestClient game;
    LayoutNode inner{.name = "inner", .x = 10, .y = 0, .width = 80, .height = 50};
    inner.children = {{.name = "right", .x = 60, .y = 0, .width = 20, .height = 20}};
    auto skin = std::make_shared<LayoutNode>();
    *skin = {.name = "outer", .width = 100, .height = 50, .children = {inner}};
    auto outer = create<Control>(Skin(skin));
    auto& control = static_cast<Control&>(*outer->getChild("inner"));
    outer->setContentSize({200, 50});
    extendH(control);
    // The margins of 10 on both sides stay, so 200 leaves a width of 180. The child's centre was
    // at 70 of 80 and moves in proportion: 70 / 80 * 180 = 157.5.
    EXPECT_EQ(control.getBoundingBox(), (Rect{10, 0, 180, 50}));
    EXPECT_EQ(control.getChild("right")->getBoundingBox().centre().x, 157.5f);

    EXPECT_EQ(getValidName(control, "right"), "right_2");
    auto added = addChildAtCenter(control, Ref<DisplayObject>(create<Control>()), 5, 0);
    // The middle of 180 by 50 is 90,25, and the 5 is added to it.
    EXPECT_EQ(added->getPosition(), (Vec2{95, 25}));
    // Indexes count from 1, as this is the second child.
    EXPECT_EQ(getChildIndex(control, *added), 2);
}

TEST(ComponentCache, KeepsTheFirstOfAName) {
    TestClient game;
    stage().replaceScene(make<MainScene>());
    ComponentCache cache(mainScene());
    Ref<DisplayObject> first = create<Control>(), second = create<Control>();
    first->setName("wings"), second->setName("wings");
    cache.addComponent(first);
    cache.addComponent(second);
    EXPECT_EQ(cache.getComponentByName("wings"), first.get());
    cache.removeComponentByName("wings");
    // Removal takes the component off its parent and out of the cache but leaves it alive for its
    // holder.
    EXPECT_TRUE(!first->dead() && !first->parentNode() && !cache.getComponentByName("wings"));
}

TEST(CollectPool, WhatCameBackLastGoesOutFirst) {
    int made = 0;
    std::string destroyed;
    CollectPool<int> pool([&] { return ++made; }, [&](int& item) { destroyed += std::to_string(item); }, [](int&) {});
    int a = pool.create(), b = pool.create();
    pool.free(a), pool.free(b);
    EXPECT_EQ(pool.create(), b);
    pool.clear();
    // Item 2 is lent out at this moment, yet clear() destroys it along with item 1, which was
    // waiting in the pool.
    EXPECT_EQ(destroyed, "12");
    EXPECT_EQ(pool.create(), 3);
}
