#include "app/Boot.h"
#include "app/ErrorTrap.h"
#include "core/base/Scene.h"
#include "core/scene/MainScene.h"
#include "core/ui/Image.h"
#include "tests/TestClient.h"

// What a player sees from the first picture on, and again after a restart.
TEST(Boot, LogoThenTheMainSceneAndASecondLife) {
    TempFolder folder;
    for (bool again : {false, true, false}) {
        Client client({.content = contentFolder(), .userFolder = folder.path, .clockByHand = true});
        auto run = [&](double seconds) { for (; seconds > 0; seconds -= 0.05) client.frame(0.05); };
        EXPECT_EQ(Boot::isRestart(), again);
        bool started = false;
        Boot::main([&] { started = true; });
        run(0.3);
        textures().finish();
        client.frame(0.01);
        auto* logo = dynamic_cast<Image*>(stage().currentScene()->getChild("zevaviza"));
        ASSERT_TRUE(logo);
        EXPECT_FALSE(logo->picture().empty());
        EXPECT_FALSE(started);
        run(1);
        EXPECT_TRUE(started);
        EXPECT_TRUE(dynamic_cast<MainScene*>(stage().currentScene()));
        if (!again) Boot::restartGame();
        EXPECT_EQ(client.frame(0.05), again);
    }
}

struct SC_TEST_FAULT { RECORD() };

// In a debug build an error shows at once and can be closed; the client goes on meanwhile.
TEST(ErrorTrap, ErrorsFromEverywhereShowOnceAndEndNothing) {
    TestClient game;
    config().Debug = true;
    game.client.on<SC_TEST_FAULT>([](const SC_TEST_FAULT&) { fail("packet fault"); });
    Boot::start();
    Scope scope;
    int rings = 0;
    timers().every(scope, 1, [&] { if (++rings == 1) fail("timer fault"); });
    game.run(2.5);
    EXPECT_EQ(rings, 2);
    Scene& scene = *stage().currentScene();
    ASSERT_TRUE(scene.find("debugLayout/close"));
    game.receive(SC_TEST_FAULT{});
    EXPECT_EQ(game.takeErrors().size(), 2u);

    TouchRecord touch;
    touch.etype = TouchPhase::ended;
    scene.find("debugLayout/close")->touch(touch);
    EXPECT_FALSE(scene.getChild("debugLayout"));
    game.receive(SC_TEST_FAULT{});
    EXPECT_TRUE(scene.getChild("debugLayout"));
    game.takeErrors();
}
