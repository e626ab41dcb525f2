#pragma once
// A battle of the timetable. Its activity is open for hours, but a battle lasts minutes. Each begins when the first
// player with a client joins. Players also get the skills that belong to this type of map, and energy for them.
//     struct Siege : Battle {
//         explicit Siege(Game& game) : Battle(game, 240) {}
//         void onEnter(Player& one) override { Battle::onEnter(one); one.send(SC_...); }
//     };
//     game.schedule<Siege>({ACTIVITY_ID::ATTACK_CITY});

#include "server/Play.h"

namespace server {

class Battle : public Play {
public:
    Battle(Game& game, int seconds) : Play(game), seconds_(seconds) {}

    // Overrides must call the base version.
    void onEnter(Player&) override;
    void onLeave(Player&) override;
    void tellTimeLeft(Player&);

protected:
    // The player's score and the awards that it has brought: a saved record with a field `until`. Only the battle's
    // planned end resets it. If the battle breaks off earlier, another one doesn't bring the same awards again.
    template <Record T> T& scoreRecordOf(Player& one) const {
        T& record = one.get<T>();
        std::int64_t until = std::exchange(record.until, endTime);
        if (until != endTime && until <= game.now()) record = {.until = endTime};
        return record;
    }
    // For awards by rank or side: true once per opening of the activity, however many battles the player joins. After
    // that, false: the player is told why.
    bool claimRankAward(Player&);
    bool hasClaimedRankAward(Player&) const;
    // For a player on his way to the battle: starts it if he is the first, and sends him its end time.
    void beginFor(Player&);
    // For battles that leave their players on the map at the end: the death screen mustn't stay below the result.
    void reviveDeadPlayers();
    // Sends a player home, and then this packet. At a battle's end, call it for all who are left.
    template <Record Packet> void sendHome(Player& one, const Packet& result) { sendHome(one, packetBytes(result)); }

    // For battles that leave their players on the map.
    template <Record Packet> void tellResult(Player& one, Packet result) {
        if (one.session) one.deliver(result);
        else sendHome(one, result);
    }

private:
    void sendHome(Player&, std::string packet);
    void begin();
    void tellEnd(Player&, std::int64_t end);

    const int seconds_;
    bool hasBegun_ = false;
    std::vector<int> lent_;  // skills that players have only during the battle
};

}
