#pragma once
// A battle of the timetable. Its activity is open for hours, but a battle lasts minutes: they begin when the
// first player with a client comes in, and the next battle begins when this one is over. The clients' panels
// show the time left by themselves. Skills that a battlefield of this map type lends are there as well, and the
// energy for them grows.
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

    // Whoever overrides these two calls them.
    void onEnter(Player&) override;
    void onLeave(Player&) override;
    void tellTimeLeft(Player&);

protected:
    // What he has done in it: a saved record of his, with a field `until`. Who leaves and comes back goes on from there,
    // though another battle has begun or the program has ended, until the time of the one that he left would be over. So
    // nobody wins the same award for his score twice.
    template <Record T> T& serviceOf(Player& one) const {
        T& service = one.get<T>();
        std::int64_t until = std::exchange(service.until, endTime);
        if (until != endTime && until <= game.now()) service = {.until = endTime};
        return service;
    }
    // For what he is given for his place, or for his side: once for each time that the activity opens, however many battles
    // he joins. Who takes it again gets nothing, and is told why. What he earns by fighting is his each time.
    bool claimRankAward(Player&);
    bool hasTakenPlace(Player&) const;
    // For who is on his way: the battle begins with the first of them, and its end is the first that he hears of it.
    void expect(Player&);
    // For an end that leaves the players where they are: nobody lies there any longer, with the screen of his death
    // below his result.
    void raiseTheFallen();
    // Sends him home with what he is to hear there, such as his result. At the end of the battle: all who are left.
    template <Record Packet> void sendHome(Player& one, const Packet& result) { sendHome(one, packetBytes(result)); }

    // Of a battle that ends where its players stand. Who is cut off, or has no client, goes home, and hears it there.
    template <Record Packet> void tellResult(Player& one, Packet result) {
        if (one.session) one.deliver(result);
        else sendHome(one, result);
    }

private:
    void sendHome(Player&, std::string packet);
    void begin();
    // A battle may end while its first player is still on his way.
    std::int64_t opening() const { return hasBegun_ ? opening_ : endTime; }
    void tellEnd(Player&, std::int64_t end);

    const int seconds_;
    std::int64_t opening_ = 0;  // of its activity, known by when that closes
    bool hasBegun_ = false;
    std::vector<int> lent_;  // skills
};

}
