#pragma once
// A player as the server knows him, online or not.
//     auto& titles = player.get<Titles>();             // this feature's own record, saved automatically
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
    bool isBot() const;
    // The default player of tests: every function is open to him, he wears the first set, and he has no main quest and
    // no guides. All other players begin as newcomers.
    bool isTestPlayer();

    // A record with begin(Player&) is filled by that function the first time. newDay(), which needs a field `day`,
    // resets daily values.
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
    template <class T> T& unsaved() { return unsaved_.get<T>(); }

    // Packets with news are sent again after a lost connection, until the client has confirmed them. Their type says for
    // how many seconds the news is true:  static constexpr int newsLasts = 60;
    template <Record Packet> void send(const Packet& packet) {
        if (session && newsLasts<Packet>() > 0) deliver(packet);
        else sendOnce(packet);
    }
    template <Record Packet> void sendOnce(const Packet& packet) {  // even if it has news, it isn't sent again
        if (hears(packetType<Packet>())) sendBytes(packetType<Packet>(), packetBytes(packet));
    }
    // For what others do to the player: the packet reaches him exactly once, if necessary when he is online again.
    template <Record Packet> void deliver(const Packet& packet) {
        if (isBot()) sendOnce(packet);
        else deliver(packetBytes(packet), newsLasts<Packet>());
    }
    void deliver(std::string packet, int seconds = 0);  // not later than that; 0: however late
    void deliverAgain();  // sends what the player's client hasn't confirmed; called when he arrives on a map
    // Show the player a text of the text table. sayError: the reason why his request was refused. tell: news.
    void sayError(int code, std::vector<std::string> args = {});
    void tell(int code, std::vector<std::string> args = {});

    // Handles the packet at once, as if the player's client had sent it.
    template <Record Packet> void ask(const Packet& packet) { askBytes(packetBytes(packet)); }

    bool pay(AttrKey currency, std::int64_t price);  // false: the player has too little
    bool payBoundGoldFirst(std::int64_t price);      // false: both together are too little
    void gainExp(std::int64_t gain, int source);     // may raise the player's level
    void setLevel(int level);                        // the player's experience in that level starts at 0

    Play* currentPlay() const;  // the play that owns the player's place, even if it has ended
    template <class T> T* in() const { return dynamic_cast<T*>(currentPlay()); }

private:
    friend class Game;
    template <class Packet> static constexpr int newsLasts() {
        if constexpr (requires { Packet::newsLasts; }) return Packet::newsLasts;
        else return 0;
    }
    int today() const;
    bool hears(const PacketType&) const;
    void sendBytes(const PacketType&, std::string);
    void askBytes(const std::string&);

    Unsaved unsaved_;
};

constexpr int topLevel = 100;
std::int64_t expOfLevel(std::int64_t level);  // needed for the next level

}
