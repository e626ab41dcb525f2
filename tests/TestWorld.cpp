/*
 * Moves a player through the game world on simulated time. Each helper changes the server's state
 * or injects touches, then runs the clock so that the client can follow. Waits for a state go
 * through until(), whose limits are seconds of the test's clock, not real ones. spawn() must come
 * before monster(), because it sets the pointer that both use.
 */
#include "tests/TestWorld.h"

#include "core/base/Scene.h"
#include "core/ui/EditBox.h"
#include "platform/engine/Input.h"

TestWorld::TestWorld(int level, const std::string& file) : TestGame(file, level) { goTo(village, square); }

MainPlayerVo& TestWorld::hero() const {
    require(sceneProxy().getPlayer(), "the player isn't in the world");
    return *sceneProxy().getPlayer();
}

void TestWorld::logIn() {
    if (!uiManager().isUIOpened("LoginUI")) returnToTitle();
    hand.tap("LoginUI/topLeft/switch");
    static_cast<EditBox&>(hand.find("AccountLoginUI/panel/account/editBox")).setText("test");
    hand.tap("AccountLoginUI/panel/login");
    hand.tap("LoginUI/startbtn");
    auto isIn = [] {
        textures().finish();
        return sceneProxy().getPlayerFigure();
    };
    require(until(isIn), "he doesn't get into the world");
}

void TestWorld::goTo(int mapId, Vec2 at) {
    server::travel(player, server::commonSpot(server, mapId, at));
    untilOn(mapId, 10);
    run(0.3);
}

ActorId TestWorld::spawn(int monsterRow, Vec2 away) {
    if (!play_) play_ = &server.begin<server::Play>();
    ActorId id = play_->spawn(monsterRow, play_->spot(sceneModel().getCurSceneId(), here() + away)).actorId();
    require(until([&] { return isThere(id); }, 5), "the monster doesn't show");
    run(1.0 / 30);
    return id;
}

server::Monster* TestWorld::monster(ActorId id) {
    return findIf(play_->livingMonsters(), [&](server::Monster* one) { return one->actorId() == id; });
}

void TestWorld::tapGround(Vec2 mapPoint) {
    // TOUCH_CD is in milliseconds, wait() takes seconds. The extra 10 ms puts the tap past the
    // interval instead of on its edge.
    hand.wait(Scene::TOUCH_CD / 1000.0 + 0.01);
    // Converted after the wait, because the view may have moved in the meantime.
    Vec2 at = sceneProxy().toWindow(mapPoint);
    input().began(0, at);
    input().ended(0, at);
    run(1.0 / 30);
}

void TestWorld::tap(ActorId id) {
    constexpr Vec2 middleOfBody{0, 25};
    require(isThere(id), "it isn't there");
    tapGround(sceneProxy().getRoleByRoleId(id)->getPosition() + middleOfBody);
}

bool TestWorld::until(const std::function<bool()>& isDone, double seconds) {
    // The condition is checked before the first frame, so one that already holds costs no time. It
    // is also checked before the deadline, so success in the last frame still counts.
    for (double end = timers().now() + seconds; !isDone(); run(1.0 / 30)) {
        if (timers().now() >= end) return false;
    }
    return true;
}

bool TestWorld::untilIdle(double seconds) {
    return until([] { return sceneProxy().getPlayerIsWait() && !sceneProxy().getRideIsChanging(); }, seconds);
}

bool TestWorld::untilOn(int mapId, double seconds) {
    return until([mapId] { return sceneModel().getCurSceneId() == mapId && !sceneProxy().playerIsChangeMapIng(); },
                 seconds);
}
