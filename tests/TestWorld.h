#pragma once
// The player stands on the village square, and only NPCs are near.

#include "modules/sceneProxy/SceneProxyInterface.h"
#include "qkgame/model/SceneModel.h"
#include "server/Play.h"
#include "tests/TestGame.h"

class TestWorld : public TestGame {
public:
    static constexpr int village = 101;
    static constexpr Vec2 square{1515, 900};

    explicit TestWorld(int level = server::Game::testPlayerLevel, const std::string& file = ":memory:");

    MainPlayerVo& hero() const;
    Vec2 here() const { return hero().getPosition(); }
    // true: the client knows of the actor on this map
    static bool isThere(ActorId id) { return sceneProxy().getRoleByRoleId(id); }

    void logIn();                   // from the title screen, so that the client has a connection that can be lost
    void goTo(int mapId, Vec2 at);  // without walking
    ActorId spawn(int monsterRow, Vec2 away);  // a monster, or something to gather, at `away` from the player
    server::Monster* monster(ActorId id);      // null when it is gone

    void tapGround(Vec2 mapPoint);  // the point must be on the screen
    void tap(ActorId id);

    bool until(const std::function<bool()>& isDone, double seconds = 20);  // false: not in that time
    bool untilIdle(double seconds = 20);
    // waits until the player is on the map, and has landed after a flight
    bool untilOn(int mapId, double seconds = 20);

private:
    server::Play* play_ = nullptr;
};
