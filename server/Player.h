#pragma once
// A player as the server knows it, online or not.
//     auto& titles = player.get<Titles>();             // this feature's own record; it is saved by itself
//     if (player.pay(UPDATE_GOLD, 30)) player.send(SC_...);

#include "core/net/Packet.h"
#include "platform/base/Secret.h"
#include "server/Actor.h"
#include "server/Store.h"

namespace server {

class Play;
struct Session;

class Player : Records, public Actor {
public:
    Player(Game& game, PlayerId id);

    const PlayerId id;
    Session* session = nullptr;  // nullptr: offline, or a bot

    Player* player() override { return this; }
    bool isBot() const;  // one of those who live on this server without a client
    // The player of tests that don't ask for a level: every function is open to him, he wears the first set, and he has
    // no main quest and no guides. All others begin as newcomers, with nothing.
    bool isPlain();

    // A record that has begin(Player&) is filled by it the first time. One that has newDay() and a field `day` forgets
    // by it what held for an earlier day only.
    template <Record T> T& get() {
        T& record = Records::get<T>([this](T& record) {
            if constexpr (requires { record.begin(*this); }) record.begin(*this);
        });
        if constexpr (requires { record.newDay(); }) {
            static_assert(requires { record.day; }, "a record with newDay() needs `int day = 0;` in its RECORD");
            if (int day = today(); std::exchange(record.day, day) != day) record.newDay();
        }
        return record;
    }
    template <class T> T& unsaved() { return unsaved_.get<T>(); }  // what may be forgotten when the server ends

    template <Record Packet> void send(const Packet& packet) {
        if (hears(packetType<Packet>())) sendBytes(packetType<Packet>(), packetBytes(packet));
    }
    // He gets it in any case, once: when he is back, if he is away or his line is dead. For what others do to him.
    template <Record Packet> void deliver(const Packet& packet) {
        if (isBot()) send(packet);
        else deliver(packetBytes(packet));
    }
    void deliver(std::string packet);
    void deliverAgain();  // what his client hasn't said to have: as he arrives on a map
    // Texts of the text table, shown to him: why what he has asked for isn't done; and news.
    void sayError(int code, std::vector<std::string> args = {});
    void tell(int code, std::vector<std::string> args = {});

    // The server answers at once, as if his client had sent it.
    template <Record Packet> void ask(const Packet& packet) { askBytes(packetBytes(packet)); }

    bool pay(AttrKey currency, std::int64_t price);  // false: there isn't that much, and nothing is taken
    void gainExp(std::int64_t gain, int source);     // levels rise by themselves
    void setLevel(int level);                        // at its beginning

    Play* play() const;  // the one in whose own place he is, also after it has ended
    template <class T> T* in() const { return dynamic_cast<T*>(play()); }

private:
    friend class Game;
    int today() const;
    bool hears(const PacketType&) const;
    void sendBytes(const PacketType&, std::string);
    void askBytes(const std::string&);

    Unsaved unsaved_;
};

constexpr int topLevel = 100;
std::int64_t expOfLevel(std::int64_t level);  // what the next one takes

}
