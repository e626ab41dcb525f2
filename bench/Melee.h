#pragma once
// Two hundred actors on one screen, unless other numbers are given: 80 players in all their finery, half of whom have
// pets, and 80 monsters, with the limits on crowds taken off. They are moved by the packets that a server would send.

#include "bench/BenchWorld.h"
#include "protocol/MapProtocol.h"

class Melee {
public:
    explicit Melee(BenchWorld& world, int players = 80, int monsters = 80);

    // The packets of one frame. Each player and monster acts once a second: he walks, or strikes two others.
    void fight();
    void walkFor(double seconds);  // all go to and fro, and need no more packets for so long

    int actorsDrawn() const;

private:
    int someMonster() const;
    Vec2 somewhere() const;
    void walk(int who, std::vector<MapPoint> path);
    void strike(int who);
    void tradeHitsWithMainPlayer();

    BenchWorld& world_;
    const int players_, fighters_;  // the first are players, the others monsters
    int frame_ = 0;
};
