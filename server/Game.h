#pragma once
// The stand-in game server: it keeps accounts and players, lets them in, and hands their packets to the features.
// It takes its clock and its connections: in play TCP and the time of day, in tests memory and a clock turned by hand.

#include "core/base/Timers.h"
#include "core/net/Packet.h"
#include "platform/zr/Transport.h"
#include "protocol/LoginProtocol.h"
#include "server/Player.h"

#include <deque>
#include <unordered_map>

namespace server {

class Web;

// Faults on purpose.
struct Switches {
    int refuseLogin = 0;  // results other than 0 that are answered instead
    int refuseCreate = 0;
    int refuseEnter = 0;
    bool silent = false;  // hears everything and says nothing
    double slow = 0;      // seconds that each answer takes
};

// A connection, before and after its player is known.
struct Session {
    std::unique_ptr<zr::Transport> transport;
    AccountId account{};
    Player* player = nullptr;
    std::deque<std::pair<double, std::string>> unsent;  // with the time at which they go out
    bool over = false;                                  // ends with this pass, after what is due by then
};

class Game {
public:
    using Clock = std::function<std::int64_t()>;  // seconds since 1970

    explicit Game(const std::string& file = ":memory:", Clock clock = {});
    ~Game();

    Session& accept(std::unique_ptr<zr::Transport>);
    void pass(double seconds);

    // What features add at the start. Packets that nobody answers are read and forgotten.
    template <Record Packet> void on(void (*answer)(Player&, const Packet&)) {
        add<Packet>([answer](Session& session, const Packet& packet) {
            if (session.player) answer(*session.player, packet);
        });
    }
    template <Record Packet> void on(void (*answer)(Game&, Session&, const Packet&)) {  // without a player, too
        add<Packet>([this, answer](Session& session, const Packet& packet) { answer(*this, session, packet); });
    }
    void onEnter(void (*tell)(Player&)) { enter_.push_back(tell); }    // the first data of each connection
    void onNewDay(void (*tell)(Player&)) { newDay_.push_back(tell); }  // for who is online at midnight
    void onLeave(void (*leave)(Player&)) { leave_.push_back(leave); }

    void answerWeb(Web& web);  // for whatever features have web pages of their own

    template <Record Packet> void send(Session& session, const Packet& packet) {
        sendBytes(session, packetBytes(packet));
    }
    void enter(Session&, Player&);  // makes it this player's connection and sends all first data
    void drop(Session&);
    void dropAll();
    void kick(Session&, int kind);                            // tells why, and drops
    Player* create(AccountId, const std::string& name, Sex);  // nullptr: the name is taken

    Player* find(PlayerId);  // online or not; nullptr: there is no such player
    std::vector<Player*> online() const;
    template <Record T> T& world() {  // what all players share; begin(Game&) fills it the first time
        return world_.get<T>([this](T& record) {
            if constexpr (requires { record.begin(*this); }) record.begin(*this);
        });
    }
    std::int64_t now() const { return clock_(); }
    std::int64_t dayStart() const;  // 00:00 of today
    int openDay();                  // of this server; its first day is 1

    // The web login's latest for each account. An account that has one doesn't come in by its name alone.
    std::map<std::string, Secret<std::string>> tokens;

    Switches switches;
    Timers timers;
    Store store;

private:
    using Answer = std::function<void(Session&, Reader&)>;
    template <Record Packet, class Run> void add(Run run) {
        constexpr PacketType type = packetType<Packet>();
        addAnswer(type, [run](Session& session, Reader& in) {
            auto packet = readPacket<Packet>(in);
            guarded(typeName<Packet>(), [&] { run(session, packet); });
        });
    }
    void addAnswer(const PacketType&, Answer);
    void sendBytes(Session&, std::string);
    void serve(Session&);
    void turnDay();
    void leave(Session&);
    void save();

    Clock clock_;
    Records world_;
    std::unordered_map<PacketId, Answer> answers_;
    std::vector<void (*)(Player&)> enter_, newDay_, leave_;
    std::vector<std::unique_ptr<Session>> sessions_;
    std::map<PlayerId, std::unique_ptr<Player>> players_;
    double time_ = 0, saved_ = 0;
    std::int64_t day_ = 0;  // its start, as last seen
    friend class Player;
};

// What a feature adds to the server, at the end of its server.cpp:
//     static const Feature title("title", [](Game& game) { game.on(onCSPlayerTitleData); });
// A second function behind it tells what the web services answer for the feature.
class Feature {
public:
    Feature(const char* name, void (*add)(Game&), void (*answer)(Web&, Game&) = [](Web&, Game&) {})
        : name(name), add(add), answer(answer), next(first) {
        first = this;
    }

    const char* const name;
    void (*const add)(Game&);
    void (*const answer)(Web&, Game&);
    const Feature* const next;

    inline static constinit const Feature* first = nullptr;
};

}
