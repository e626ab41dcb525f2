#pragma once
// By default 200 actors on one screen: 80 players with all kinds of equipment, half of them with pets, and 80 monsters.
// The usual limits on crowds are off. Packets move the actors, like those of a server.

#include "bench/BenchWorld.h"
#include "protocol/MapProtocol.h"

class Melee {
public:
    explicit Melee(BenchWorld& world, int players = 80, int monsters = 80);

    // Sends the packets of one frame. Each player and monster acts once per second: he walks, or attacks two others.
    void fight();
    void walkFor(double seconds);  // gives each actor one path that takes this long

    int actorsDrawn() const;

private:
    int someMonster() const;
    Vec2 somewhere() const;
    void walk(int who, std::vector<MapPoint> path);
    void attack(int who);
    void tradeHitsWithMainPlayer();

    BenchWorld& world_;
    const int players_, fighters_;  // numbers of players, and of players and monsters together
    int frame_ = 0;
};
