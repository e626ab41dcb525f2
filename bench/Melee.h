#pragma once
// Two hundred actors on one screen: 80 players in all their finery, 40 pets and 80 monsters, with the limits on crowds
// taken off. They are moved by the packets that a server would send.

#include "bench/BenchWorld.h"
#include "protocol/MapProtocol.h"

class Melee {
public:
    explicit Melee(BenchWorld& world);

    // The packets of one frame. Each player and monster acts once a second: he walks, or strikes two others.
    void fight();
    void walkFor(double seconds);  // all go to and fro, and need no more packets for so long

    int actorsDrawn() const;

private:
    Vec2 somewhere() const;
    void walk(int who, std::vector<MapPoint> path);
    void strike(int who);
    void tradeBlowsWithMainPlayer();

    BenchWorld& world_;
    int frame_ = 0;
};
