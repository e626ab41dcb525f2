/*
 * Checks the order in which a pool lends its items and how a name-keyed cache treats a second
 * component of the same name.
 */
#include "core/base/ComponentCache.h"
#include "core/scene/MainScene.h"
#include "core/utils/CollectPool.h"
#include "tests/TestClient.h"

TEST(ComponentCache, KeepsTheFirstOfAName) {
    TestClient game;
    stage().replaceScene(make<MainScene>());
    ComponentCache cache(mainScene());
    Ref<DisplayObject> first = create<Control>(), second = create<Control>();
    first->setName("wings"), second->setName("wings");
    cache.addComponent(first);
    cache.addComponent(second);
    // The newcomer doesn't replace the component that already has the name.
    EXPECT_EQ(cache.getComponentByName("wings"), first.get());
    cache.removeComponentByName("wings");
    EXPECT_TRUE(!first->dead() && !first->parentNode() && !cache.getComponentByName("wings"));
}

TEST(CollectPool, WhatCameBackLastGoesOutFirst) {
    int made = 0;
    std::string destroyed;
    CollectPool<int> pool([&] { return ++made; }, [&](int& item) { destroyed += std::to_string(item); }, [](int&) {});
    int a = pool.create(), b = pool.create();
    pool.free(a), pool.free(b);
    // The item freed last is lent first, without making a new one.
    EXPECT_EQ(pool.create(), b);
    pool.clear();
    EXPECT_EQ(destroyed, "12");
    // After clear() nothing is left to lend, so the maker runs a third time.
    EXPECT_EQ(pool.create(), 3);
}
