#pragma once
// A play in the streets of the capital. Every player there takes part from the activity's join_level on, and bots, too,
// if the server is lively.
//     struct Hunt : TownPlay {
//         using TownPlay::TownPlay;
//         void onBegin() override { TownPlay::onBegin(); every(20, [this] { sendBotTo(townSpot({900, 700})); }); }
//     };

#include "server/Play.h"

namespace server {

class TownPlay : public Play {
public:
    using Play::Play;

    Spot townSpot(Vec2 inPicture);        // converts a point of the map's picture, counted from its lower left corner
    std::vector<Player*> townVisitors();  // players with a client who see the town
    template <Record Packet> void tellTown(const Packet& packet) {
        for (Player* player : townVisitors()) player->send(packet);
    }
    bool mayTakePart(const Player&) const;  // the player's level is high enough
    bool mayTakePartOrSay(Player&) const;

    // The bot fights his enemies there until he is sent elsewhere: the next call may take him.
    void sendBotTo(Spot);
    // The bot takes this thing if nobody was faster.
    void sendBotTo(Monster& thing);

    // Overrides must call the base version.
    void onBegin() override;
    void onEnd() override;

private:
    struct Errand {
        Player* bot;
        ActorId thing;
        double takesAt = 0;  // 0: the bot is still on his way
    };
    Player* takeIdleBot();
    void followErrands();
    bool follow(Errand&);  // false: it is over

    std::vector<Player*> sentBots_;
    std::vector<Errand> errands_;
};

}
