#pragma once
// A player as the server knows it, online or not.
//     auto& titles = player.get<Titles>();             // this feature's own record; it is saved by itself
//     if (player.pay(UPDATE_GOLD, 30)) player.send(SC_...);

#include "core/net/Packet.h"
#include "platform/base/Secret.h"
#include "protocol/PlayerProtocol.h"
#include "server/Store.h"

namespace server {

class Game;
struct Session;

class Player {
    Records records_;

public:
    Player(Game& game, PlayerId id);

    Game& game;
    const PlayerId id;
    PlayerData& data;  // change it through set and add, or the client isn't told

    // A record that has begin(Player&) is filled by it the first time. One that has newDay() and a field `day` forgets
    // by it what held for an earlier day only.
    template <Record T> T& get() {
        T& record = records_.get<T>([this](T& record) {
            if constexpr (requires { record.begin(*this); }) record.begin(*this);
        });
        if constexpr (requires { record.newDay(); }) {
            if (int day = today(); std::exchange(record.day, day) != day) record.newDay();
        }
        return record;
    }

    template <Record Packet> void send(const Packet& packet) {
        if (session) sendBytes(packetBytes(packet));
    }
    void sayError(int code, std::vector<std::string> args = {});  // a text of the text table, shown to the player

    void set(AttrKey, std::int64_t value);
    void set(AttrKey, const std::string& value);
    void add(AttrKey key, std::int64_t more) { set(key, attribute(data, key) + more); }
    bool pay(AttrKey currency, std::int64_t price);  // false: there isn't that much, and nothing is taken
    void gainExp(std::int64_t gain, int source);     // levels rise by themselves

    Session* session = nullptr;      // nullptr: offline
    Secret<std::string> reloginKey;  // what its client shows after a broken connection; not saved

private:
    friend class Game;
    int today() const;
    void sendBytes(std::string);
};

std::int64_t expOfLevel(std::int64_t level);  // what the next one takes

}
