#pragma once
// The stand-in game server: it keeps accounts and players, logs them in, and passes their packets to the features.
// Clock and connections come from outside, so tests can simulate them.

#include "core/base/Timers.h"
#include "core/net/Packet.h"
#include "core/utils/Clock.h"
#include "platform/zr/Transport.h"
#include "protocol/LoginProtocol.h"
#include "server/CommandArgs.h"
#include "server/Dice.h"
#include "server/Player.h"

#include <deque>
#include <unordered_map>

namespace server {

class Web;
struct Deed;

using Attributes = std::map<AttrKey, std::int64_t>;

// Faults that commands switch on, to test the client.
struct Switches {
    // Result codes that refuse each login, new character or entry into the game; 0: none is refused
    int refuseLogin = 0;
    int refuseCreate = 0;
    int refuseEnter = 0;
    bool silent = false;  // receives everything and sends nothing
    double slow = 0;      // delay of each sent packet in seconds
    double blackout = 0;  // seconds without any packet, either way; after that all connections are dropped
};

// A connection, before and after its player is known.
struct Session {
    std::unique_ptr<zr::Transport> transport;
    AccountId account{};
    Player* player = nullptr;
    std::deque<std::pair<double, std::string>> unsent;  // each with its time of sending
    bool over = false;                                  // closes in this pass, after sending what is due
};

// The number of KEPT packets (Packet.h) that the server has received from a player. After a reconnect, the client sends
// all later ones again.
struct KeptReceived {
    int count = 0;
};

class Game {
public:
    using Clock = std::function<std::int64_t()>;  // seconds since 1970

    explicit Game(const std::string& file = ":memory:", Clock clock = {});
    ~Game();

    Session& accept(std::unique_ptr<zr::Transport>);
    void pass(double seconds);

    // ---- Handlers that features add at the start, before any data table can be read

    // Each CS packet of src/protocol needs an answer, or `ignore`. Each start lists those that have neither.
    template <Record Packet> void on(void (*answer)(Player&, const Packet&)) {
        add<Packet>([answer](Session& session, const Packet& packet) {
            if (session.player) answer(*session.player, packet);
        });
    }
    template <Record Packet> void on(void (*answer)(Game&, Session&, const Packet&)) {  // for packets without a player
        add<Packet>([this, answer](Session& session, const Packet& packet) { answer(*this, session, packet); });
    }
    void ignore(const char* packet);
    void onEnter(void (*tell)(Player&)) { hooks.enter.push_back(tell); }    // first data on each connection
    void onNewDay(void (*tell)(Player&)) { hooks.newDay.push_back(tell); }  // for players who are online at midnight
    void onLeave(void (*leave)(Player&)) { hooks.leave.push_back(leave); }
    void onPass(void (*pass)(Game&, double seconds)) { hooks.pass.push_back(pass); }
    // Calls `look` when the server starts, and at each multiple of `seconds` on the clock.
    void onClock(int seconds, void (*look)(Game&)) { hooks.clock.push_back({seconds, look}); }
    // Adds the feature's share to a player's attributes for fighting; refreshAttributes (Fight.h) calls `add` again.
    void onAttributes(void (*add)(Player&, Attributes&)) { hooks.attributes.push_back(add); }
    void onDeed(void (*hear)(Player&, const Deed&)) { hooks.deed.push_back(hear); }
    // For bots, and characters that start at a higher level: `give` adds what players of this level usually have. It
    // must not use random numbers. Then functions of onSettle add what needs other players, such as a guild.
    void onStartAtLevel(void (*give)(Player&, int level)) { hooks.startAtLevel.push_back(give); }
    void onSettle(void (*tie)(Player&)) { hooks.settle.push_back(tie); }
    // A bot's reaction to this packet, one second after it was sent to him.
    template <Record Packet> void botsHear(void (*hear)(Player&, const Packet&)) {
        hooks.botsHear.emplace(packetType<Packet>().id,
                               [hear](Player& bot, Reader& in) { hear(bot, readPacket<Packet>(in)); });
    }
    // For scripts and tests. Runs for each player who is online.
    void addCommand(const char* verb, void (*run)(Player&, const CommandArgs&));
    // While one of these activities is open, a play of this type runs for it.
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
        std::vector<void (*)(Player&, int)> startAtLevel;
        std::multimap<PacketId, Call<void(Player&, Reader&)>> botsHear;
        std::map<std::string, void (*)(Player&, const CommandArgs&)> commands;
        std::multimap<int, std::shared_ptr<Play> (*)(Game&)> scheduled;
    } hooks;

    void answerWeb(Web& web);  // for features that have web pages of their own

    // ---- Connections

    template <Record Packet> void send(Session& session, const Packet& packet) {
        sendBytes(session, packetBytes(packet), !(packetType<Packet>().kind & FREQUENT));
    }
    // isNews: all changes are saved first; false for movement and fights
    void sendBytes(Session&, std::string packet, bool isNews = true);
    void enter(Session&, Player&);  // sends all first data
    void drop(Session&);
    void dropAll();
    void kick(Session&, int kind);  // sends the reason, then disconnects

    // ---- Players

    static constexpr int testPlayerLevel = 0;  // not a real level: creates the default player of tests (isTestPlayer)
    // nullptr: the name is taken
    Player* create(AccountId, const std::string& name, Sex, int level = testPlayerLevel);
    Player* find(PlayerId);  // also offline; nullptr: there is no such player
    Player* find(std::string_view name);
    std::vector<Player*> online() const;  // those with a client
    std::vector<Player*> bots();          // they are created at the first call
    std::vector<Player*> everybody();     // also bots and offline players

    // ---- Plays (Play.h)

    // The play ends when only bots are left in its own places.
    template <class T> T& begin(auto&&... args) {
        auto play = std::make_shared<T>(*this, std::forward<decltype(args)>(args)...);
        start(play);
        return *play;
    }
    template <class T> T* running(Call<bool(T&)> which = {}) {  // the oldest matching play that hasn't ended
        for (Play* play : plays()) {
            if (auto* one = dynamic_cast<T*>(play); one && (!which || which(*one))) return one;
        }
        return nullptr;
    }
    void start(std::shared_ptr<Play>);
    std::vector<Play*> plays();  // all that haven't ended

    // ---- Shared by all features

    template <Record T> T& world() {  // a saved record; begin(Game&) fills it the first time
        return world_.get<T>([this](T& record) {
            if constexpr (requires { record.begin(*this); }) record.begin(*this);
        });
    }
    template <class T> T& unsaved() { return unsaved_.get<T>(); }

    // Runs `change` as a transaction: changed records are saved before any packet about it is sent. False: it failed or
    // couldn't be saved, and was rolled back. Answers to packets run like this, except for walking and fighting.
    bool commit(const Call<void()>& change, std::string_view what = "a change");

    std::int64_t now() const { return clock_() + skipped(); }  // never goes back by a day or more
    void followClock();  // compares the computer's clock with the world's latest time; before any record is read
    std::int64_t dayStart(int daysAhead = 0) const;  // 00:00 of today, or of a later day
    std::int64_t secondOfDay() const;                // since 00:00 on the wall clock
    int openDay();  // number of the day since this server's opening; the first day is 1
    int today();    // the day's number for saved records: unlike openDay(), it never goes back
    std::int64_t openTime();
    void skip(std::int64_t seconds);  // turns the clock forward for good, and tells the clients
    std::int64_t skipped() const { return skipped_ + ahead_; }  // seconds ahead of the computer's clock

    void command(std::string_view line);  // such as "activity 300"

    // Each account's latest token of the web login. An account that has one can't log in by its name alone.
    std::map<std::string, Secret<std::string>> tokens;

    bool lively = false;  // bots move and chat, and activities open by the timetable; always so outside tests
    Switches switches;
    Dice dice;
    Timers timers;
    Store store;

private:
    struct Received {
        Call<void(Session&)> handle;
        bool spends = false;  // false for a packet that is free, though others of its type spend
    };
    struct Answer {
        PacketType type;
        std::function<Received(Reader&)> read;
    };
    template <Record Packet, class Run> void add(Run run) {
        addAnswer({packetType<Packet>(), [run](Reader& in) -> Received {
            auto packet = readPacket<Packet>(in);
            return {[run, packet](Session& session) { run(session, packet); }, typeOf(packet).spends()};
        }});
    }
    void addAnswer(Answer);
    const Answer* answerTo(Reader& packet) const;
    void serve(Session&);
    void answer(Session&, const std::string& packet);
    void turnDay();
    void noteTime();
    void leave(Session&);
    Player& load(PlayerId);
    std::vector<Records*> records();
    bool save();
    void reportIfNotSaved(bool isSaved);

    Clock clock_;
    Records world_;
    std::unordered_map<PacketId, Answer> answers_;
    std::vector<std::unique_ptr<Session>> sessions_;
    std::map<PlayerId, std::unique_ptr<Player>> players_;
    Unsaved unsaved_;
    double time_ = 0, savedAt_ = 0;
    bool committing_ = false;
    bool isNotSaved_ = false;  // the last attempt to save has failed
    bool hasNews_ = false;     // something other than movement and fights was sent since the last save
    std::int64_t skipped_ = 0;
    std::int64_t ahead_ = 0;  // seconds added to a clock that shows an earlier date than the world
    int day_ = 0;             // today(), updated in each pass
    friend class Player;
};

// The hooks of a feature, at the end of its server.cpp:
//     static const Feature title("title", [](Game& game) { game.on(onCSPlayerTitleData); });
// An optional second function adds answers to the web services.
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
