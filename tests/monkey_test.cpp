// A hand that taps and drags anything, while the server causes faults. VELKARO_MONKEY_SEED=7 ./test 'Monkey*' uses
// another seed, and ten times as many taps.

#include "core/Platform.h"
#include "core/managers/UIManager.h"
#include "core/ui/PopUps.h"
#include "modules/battleScene/TestHud.h"
#include "modules/onHook/OnHook.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "platform/engine/Input.h"
#include "qkgame/model/vo/ActorVo.h"
#include "qkgame/view/scene/util/SceneUtil.h"

#include <random>

namespace {

// Screens of the login, and those that a battlefield or a death opens.
constexpr std::string_view excludedScreens[] = {"UpdateUI",     "TitlePageUI",    "LoginUI",   "AccountLoginUI",
                                                "ServerUI",     "CreatePlayerUI", "LoadingUI", "reloginUI",
                                                "BattleDeadUI", "WarSkillUI"};

void gatherTargets(DisplayObject& node, std::vector<Vec2>& targets) {
    if (!node.isVisible()) return;
    if (node.touchEnabled && isInWindow(node)) targets.push_back(node.convertToWorldSpace(node.centerInner()));
    if (auto* parent = dynamic_cast<Control*>(&node)) {
        parent->eachChild([&](DisplayObject& child) { gatherTargets(child, targets); });
    }
}

struct Monkey : testing::Test {
    bool oneIn(unsigned many) { return random() % many == 0; }
    static bool isInTheWorld() { return sceneProxy().getPlayerFigure() && uiManager().isUIOpened(Screen::BattleUI); }

    void tapAnything() {
        Panel* front = uiManager().getFrontUI();
        std::vector<Vec2> targets;
        if (front) gatherTargets(*front, targets);
        if (targets.empty() || oneIn(12)) return game.hand.run("key back");
        Vec2 at = targets[random() % targets.size()];
        visited.insert(front->getName());
        if (oneIn(3)) return drag(at);
        game.hand.tap(std::to_string(int(at.x)) + "," + std::to_string(int(at.y)));
    }

    Vec2 anywhere() {
        auto x = float(random() % 1280), y = float(random() % 720);
        return {x, y};
    }

    // A second finger, a phone call or a closing screen may interrupt the drag.
    void drag(Vec2 from) {
        Vec2 to = oneIn(2) ? anywhere() : from + (anywhere() - Vec2{640, 360}) * 0.5f;
        game.hand.wait(0.2);
        input().began(1, from);
        for (int step = 1; step <= 10; ++step) {
            game.run(0.033);
            if (oneIn(40)) input().began(2, anywhere());
            if (oneIn(40)) game.hand.run("key back");
            if (oneIn(40)) input().cancelAll();
            if (oneIn(40)) openAnyScreen();
            input().moved(1, from + (to - from) * (float(step) / 10));
            input().moved(2, anywhere());
        }
        input().ended(2, anywhere());
        input().ended(1, to);
    }

    // Taps alone seldom reach screens that open only from others.
    void openAnyScreen() {
        std::vector<std::string> names = uiManager().names();
        std::erase_if(names, [](const std::string& name) {
            return name.starts_with("Gallery") || contains(excludedScreens, name);
        });
        uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
        uiManager().openUI(names[random() % names.size()], {});
    }

    void causeAFault() {
        game.server.switches.slow = oneIn(3) ? 0.5 : 0;
        if (oneIn(3)) game.server.command("die");
        if (oneIn(3)) game.server.dropAll();
    }

    // Returns to the game, because some buttons lead out of it.
    void comeBack() {
        if (!game.until(isInTheWorld, 5)) game.logIn();
    }

    void calmDown() {
        game.server.switches.slow = 0;
        game.run(5);
        comeBack();
        if (game.player.isDead()) network().sendMsg(CS_PLAYER_RELIVE{});
        game.run(1);
        game.goTo(TestWorld::village, TestWorld::square);
        game.run(2);
        popUps().clear();  // otherwise a waiting pop-up would open when the others are closed
        for (const std::string& name : uiManager().names()) {
            if (name != Screen::BattleUI.name) uiManager().closeUI(name);
        }
        onHook().stopOnHook();
        game.run(1);
    }

    static bool isSomebodyAt(Vec2 place) {
        constexpr float widest = 90;
        return std::ranges::any_of(SceneProxyInterface::getOthers(),
                                   [=](ActorVo* other) { return (other->getPosition() - place).length() < widest; });
    }

    static Vec2 openGroundBeside(Vec2 start) {
        constexpr float far = 120, step = 10;
        for (Vec2 way : {Vec2{1, 0}, {-1, 0}, {0, 1}, {0, -1}, {.7f, .7f}, {-.7f, .7f}, {.7f, -.7f}, {-.7f, -.7f}}) {
            float free = step;
            while (free < far && SceneUtil::isPixelAttainable(start + way * free)) free += step;
            if (free >= far && !isSomebodyAt(start + way * far)) return start + way * far;
        }
        return start;
    }

    const char* otherSeed = std::getenv("VELKARO_MONKEY_SEED");
    std::mt19937 random{otherSeed ? unsigned(std::atoi(otherSeed)) : 1};
    std::set<std::string> visited;
    TestWorld game{90};
};

}

TEST_F(Monkey, TapsAnythingAndThePlayerCanStillWalk) {
    game.logIn();
    for (int taps = otherSeed ? 10000 : 1000; taps > 0; --taps) {
        std::string front = uiManager().getTopUIName();
        if (oneIn(60)) causeAFault();
        if (oneIn(15)) openAnyScreen();
        tapAnything();
        game.run(oneIn(4) ? 0.4 : 0.05);
        comeBack();
        for (const std::string& error : game.takeErrors()) ADD_FAILURE() << "in " << front << ": " << error;
    }
    EXPECT_GT(visited.size(), 10u);

    calmDown();
    Vec2 start = game.here(), goal = openGroundBeside(start);  // the player may be at a wall or among monsters by now
    game.tapGround(goal);
    game.tapGround(goal);  // an automatic walk from an earlier tap may have resumed, and needs a second tap
    EXPECT_TRUE(game.until([&] { return (game.here() - start).length() > 40; }, 5)) << uiManager().getTopUIName();
}
