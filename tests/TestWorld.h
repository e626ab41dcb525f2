#pragma once
// A test in the world: the player stands on the village square, and only NPCs are near.
//     TestWorld game;
//     game.tapGround(game.here() + Vec2{300, 0});
//     game.untilIdle();
//     ActorId wolf = game.spawn(1001, {200, 0});       // so far from him
//     game.tap(wolf);
//     ASSERT_TRUE(game.until([&] { return !game.isThere(wolf); }));

#include "modules/sceneProxy/SceneProxyInterface.h"
#include "qkgame/model/SceneModel.h"
#include "server/Play.h"
#include "tests/TestGame.h"

class TestWorld : public TestGame {
public:
    static constexpr int village = 101;
    static constexpr Vec2 square{1515, 900};

    explicit TestWorld(int level = server::Game::plainPlayer, const std::string& file = ":memory:");

    MainPlayerVo& hero() const;
    Vec2 here() const { return hero().getPosition(); }
    // true: the actor is on the map, and alive
    static bool isThere(ActorId id) { return sceneProxy().getRoleByRoleId(id); }

    void logIn();  // logs in from the title screen, so that the client has a connection that can be lost
    void goTo(int mapId, Vec2 at);             // moves the player there, on the server
    ActorId spawn(int monsterRow, Vec2 away);  // a monster, or something to gather
    server::Monster* monster(ActorId id);      // the server's object for a spawned monster; null when it is gone

    void tapGround(Vec2 mapPoint);  // the point must be on the screen
    void tap(ActorId id);

    bool until(const std::function<bool()>& isDone, double seconds = 20);  // false: it didn't happen in that time
    bool untilIdle(double seconds = 20);
    // waits until the player is on the map, and has landed after a flight
    bool untilOn(int mapId, double seconds = 20);

private:
    server::Play* play_ = nullptr;
};
