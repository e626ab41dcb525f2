#pragma once
// The stand-in game server: it keeps accounts and players, lets them in, and hands their packets to the features.
// It takes its clock and its connections: in play TCP and the time of day, in tests memory and a clock turned by hand.

#include "core/base/Timers.h"
#include "core/net/Packet.h"
#include "core/utils/Clock.h"
#include "platform/zr/Transport.h"
#include "protocol/LoginProtocol.h"
#include "server/Dice.h"
#include "server/Player.h"
#include "server/Words.h"

#include <deque>
#include <unordered_map>

namespace server {

class Web;
struct Deed;

using Attributes = std::map<AttrKey, std::int64_t>;

// Faults on purpose.
struct Switches {
    int refuseLogin = 0;  // results other than 0 that are answered instead
    int refuseCreate = 0;
    int refuseEnter = 0;
    bool silent = false;  // hears everything and says nothing
    double slow = 0;      // seconds that each answer takes
    double lift = 0;      // seconds for which no packet gets through, either way; then all connections are dead
};

// A connection, before and after its player is known.
struct Session {
    std::unique_ptr<zr::Transport> transport;
    AccountId account{};
    Player* player = nullptr;
    std::deque<std::pair<double, std::string>> unsent;  // with the time at which they go out
    bool over = false;                                  // ends with this pass, after what is due by then
};

// Packets that are KEPT, from one player: what his client sends again after a loss of the connection is what is missing.
struct KeptHeard {
    int count = 0;
};

class Game {
public:
    using Clock = std::function<std::int64_t()>;  // seconds since 1970

    explicit Game(const std::string& file = ":memory:", Clock clock = {});
    ~Game();

    Session& accept(std::unique_ptr<zr::Transport>);
    void pass(double seconds);

    // ---- What features add at the start, before any data table can be read

    // Each packet of src/protocol has an answer, or is ignored on purpose; each start names those that have neither.
    template <Record Packet> void on(void (*answer)(Player&, const Packet&)) {
        add<Packet>([answer](Session& session, const Packet& packet) {
            if (session.player) answer(*session.player, packet);
        });
    }
    template <Record Packet> void on(void (*answer)(Game&, Session&, const Packet&)) {  // without a player, too
        add<Packet>([this, answer](Session& session, const Packet& packet) { answer(*this, session, packet); });
    }
    void ignore(const char* packet);                                        // one that needs no answer here
    void onEnter(void (*tell)(Player&)) { hooks.enter.push_back(tell); }    // the first data of each connection
    void onNewDay(void (*tell)(Player&)) { hooks.newDay.push_back(tell); }  // for who is online at midnight
    void onLeave(void (*leave)(Player&)) { hooks.leave.push_back(leave); }
    void onPass(void (*pass)(Game&, double seconds)) { hooks.pass.push_back(pass); }
    // At once, and whenever that many seconds of the clock have begun anew: 60 is each full minute.
    void onClock(int seconds, void (*look)(Game&)) { hooks.clock.push_back({seconds, look}); }
    // Adds the feature's share to what he fights with; `refresh` (Fight.h) asks again.
    void onAttributes(void (*add)(Player&, Attributes&)) { hooks.attributes.push_back(add); }
    void onDeed(void (*hear)(Player&, const Deed&)) { hooks.deed.push_back(hear); }  // Deeds.h
    // Gives a bot, or who starts at a level, what somebody of that level has in this feature: without dice and
    // without another feature's record. When all have grown, onSettle makes their ties through `ask`.
    void onStartAtLevel(void (*give)(Player&, int level)) { hooks.grow.push_back(give); }
    void onSettle(void (*tie)(Player&)) { hooks.settle.push_back(tie); }
    // What a bot does a second after this packet was sent to him.
    template <Record Packet> void botsHear(void (*hear)(Player&, const Packet&)) {
        hooks.heard.emplace(packetType<Packet>().id,
                            [hear](Player& bot, Reader& in) { hear(bot, readPacket<Packet>(in)); });
    }
    // A command of scripts and tests; it runs for each player who is online.
    void addCommand(const char* verb, void (*run)(Player&, const Words&));
    // A play of this kind runs while one of these activities is open.
    template <class T> void schedule(std::vector<int> activities) {
        for (int activity : activities) {
            hooks.scheduled.emplace(activity,
                                    [](Game& game) -> std::shared_ptr<Play> { return std::make_shared<T>(game); });
        }
    }

    struct ClockHook {
        int seconds;
        void (*look)(Game&);
        std::int64_t seen = 0;
    };
    struct Hooks {
        std::vector<void (*)(Player&)> enter, newDay, leave, settle;
        std::vector<void (*)(Game&, double)> pass;
        std::vector<ClockHook> clock;
        std::vector<void (*)(Player&, Attributes&)> attributes;
        std::vector<void (*)(Player&, const Deed&)> deed;
        std::vector<void (*)(Player&, int)> grow;
        std::multimap<PacketId, Call<void(Player&, Reader&)>> heard;
        std::map<std::string, void (*)(Player&, const Words&)> words;
        std::multimap<int, std::shared_ptr<Play> (*)(Game&)> scheduled;
    } hooks;

    void answerWeb(Web& web);  // for whatever features have web pages of their own

    // ---- Connections

    template <Record Packet> void send(Session& session, const Packet& packet) {
        sendBytes(session, packetBytes(packet), !(packetType<Packet>().kind & FREQUENT));
    }
    void sendBytes(Session&, std::string packet, bool isNews = true);  // news is saved before it goes out
    void enter(Session&, Player&);  // makes it this player's connection and sends all first data
    void drop(Session&);
    void dropAll();
    void kick(Session&, int kind);  // tells why, and drops

    // ---- Players

    static constexpr int plainPlayer = 0;  // in place of a level: Player::isPlain
    // A newcomer, grown to that level. nullptr: the name is taken.
    Player* create(AccountId, const std::string& name, Sex, int level = plainPlayer);
    Player* find(PlayerId);  // online or not; nullptr: there is no such player
    Player* find(std::string_view name);
    std::vector<Player*> online() const;  // those with a client
    std::vector<Player*> bots();          // they are grown when the first is needed
    std::vector<Player*> everybody();     // with bots and who is offline

    // ---- Plays (Play.h)

    // It also ends when no player with a client is left in its own places.
    template <class T> T& begin(auto&&... args) {
        auto play = std::make_shared<T>(*this, std::forward<decltype(args)>(args)...);
        start(play);
        return *play;
    }
    template <class T> T* running(Call<bool(T&)> which = {}) {  // the oldest that hasn't ended
        for (Play* play : plays()) {
            if (auto* one = dynamic_cast<T*>(play); one && (!which || which(*one))) return one;
        }
        return nullptr;
    }
    void start(std::shared_ptr<Play>);
    std::vector<Play*> plays();  // those that haven't ended

    // ---- What all share

    template <Record T> T& world() {  // a saved record; begin(Game&) fills it the first time
        return world_.get<T>([this](T& record) {
            if constexpr (requires { record.begin(*this); }) record.begin(*this);
        });
    }
    template <class T> T& unsaved() { return unsaved_.get<T>(); }  // what may be forgotten when the server ends

    // What `change` does to records is on the disk before anybody hears of it. False: it failed half-way, or couldn't be
    // saved; it is taken back, and what it sent is not sent. Each answer to a packet that isn't FREQUENT runs like this
    // by itself.
    bool commit(const Call<void()>& change, std::string_view what = "a change");

    std::int64_t now() const { return clock_() + skipped_; }
    std::int64_t dayStart() const;    // 00:00 of today
    int openDay();                    // of this server; its first day is 1
    void skip(std::int64_t seconds);  // turns the clock forward, for good, and tells the clients
    std::int64_t skipped() const { return skipped_; }

    void command(std::string_view line);  // one that a feature has added by `word`: "activity 300"

    // The web login's latest for each account. An account that has one doesn't come in by its name alone.
    std::map<std::string, Secret<std::string>> tokens;

    bool lively = false;  // bots roam and chat, and activities open by themselves; in a test only if it asks
    Switches switches;
    Dice dice;
    Timers timers;
    Store store;

private:
    struct Answer {
        PacketType type;
        // Gives what is to be done, and of which type this very packet is. A broken one throws.
        std::function<Call<void(Session&)>(Reader&, PacketType&)> read;
    };
    template <Record Packet, class Run> void add(Run run) {
        addAnswer({packetType<Packet>(), [run](Reader& in, PacketType& type) -> Call<void(Session&)> {
            auto packet = readPacket<Packet>(in);
            type = typeOf(packet);
            return [run, packet](Session& session) { run(session, packet); };
        }});
    }
    void addAnswer(Answer);
    const Answer* answerTo(Reader& packet) const;
    void serve(Session&);
    void answer(Session&, const std::string& packet);
    void turnDay();
    void leave(Session&);
    Player& load(PlayerId);
    std::vector<Records*> records();
    bool save();
    void tellIfNotSaved(bool isSaved);

    Clock clock_;
    Records world_;
    std::unordered_map<PacketId, Answer> answers_;
    std::vector<std::unique_ptr<Session>> sessions_;
    std::map<PlayerId, std::unique_ptr<Player>> players_;
    Unsaved unsaved_;
    double time_ = 0, saved_ = 0;
    bool committing_ = false;
    bool isNotSaved_ = false;  // the last attempt has failed
    bool hasNews_ = false;     // something other than walking and fighting was sent since the last save
    std::int64_t skipped_ = 0;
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
