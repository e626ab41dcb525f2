#pragma once
// A play that lies over the streets of the capital: a hunt, a rain of boxes, a feast. Whoever is there takes part. Once
// the server is lively, bots come and do as the players do.
//     struct Hunt : TownPlay {
//         void onBegin() override { every(20, [this] { inviteTo(market.at); }); }
//     };

#include "server/Play.h"

namespace server {

class TownPlay : public Play {
public:
    using Play::Play;

    Spot inTown(Vec2 inPicture);          // as tables and maps' texts count, but from the lower left
    std::vector<Player*> townVisitors();  // the players with a client who see the town
    template <Record Packet> void tellTown(const Packet& packet) {
        for (Player* player : townVisitors()) player->send(packet);
    }

    // A bot comes there, fights whoever can be fought, and stays until the end.
    void inviteTo(Spot);
    // One comes to this thing, and takes it if nobody was faster.
    void inviteTo(Monster& thing);

    void onBegin() override;  // whoever overrides these two calls them
    void onEnd() override;

private:
    struct Errand {
        Player* bot;
        ActorId thing;
        double takesAt = 0;  // 0: he is still on his way
    };
    Player* idleBot();
    void followErrands();

    std::vector<Player*> invited_;
    std::vector<Errand> errands_;
};

}
