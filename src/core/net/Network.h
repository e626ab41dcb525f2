#pragma once
// The one gateway between the client's logic and the game server: packets go out through sendMsg, and each that comes
// in reaches the handler that a feature has added for it. Before the player has entered the game only login packets
// go out; others are dropped without a word. A broken packet ends nothing but itself.

#include "core/base/UserAction.h"
#include "core/net/Packet.h"
#include "platform/base/Print.h"
#include "platform/zr/CNetWork.h"

#include <unordered_map>

constexpr double HEART_INTERVAL = 5;  // seconds
constexpr double HEART_TIMEOUT = 30;

namespace Event {
// The player has asked for something that the server does, and it didn't go out, as the connection is lost.
struct Unsent {};
// Once after each login: the server has told all that the client and its open windows have asked for. On a slow line it
// takes its time, and without a map it never comes.
struct AllIsTold {};
}

class Network {
public:
    Network();

    void connect(const std::string& ip, int port);  // answered by SC_CONNECT
    void disconnect();                              // a drop that nobody asked for gives SC_DISCONNECT
    void frame(double seconds) { connection.pass(seconds); }
    void enterBackground();  // no heartbeat is due until enterForeground()
    void enterForeground();

    // A packet that is ONCE (Packet.h) isn't sent again before the server has dealt with the first, and if that leads to
    // another map, before he is there: so a second tap does nothing, however slow the line is.
    // `done` runs when the server has dealt with it and refused nothing, for what the player is told as done; `refused` as
    // soon as it refuses.
    // False: it hasn't gone out, as the connection is lost or his automatic run is over. If he has tapped, he was told.
    template <Record Packet> bool sendMsg(const Packet& packet, Call<void()> done = {}, Call<void()> refused = {}) {
        const PacketType type = typeOf(packet);
        if (isMsgNeedPrint(type)) print("send:", type, printed(packet));
        return send(type, packetBytes(packet), {std::move(done), std::move(refused)});
    }

    // For a packet that the client sends by itself, once for each of several things that happen, though it is ONCE. If the
    // connection is lost, it isn't sent again, even if it is KEPT: whoever sent it looks anew at what is left to do.
    template <Record Packet> void sendEach(const Packet& packet) {
        PacketType type = packetType<Packet>();
        type.kind &= ~SPENDS;
        send(type, packetBytes(packet), {.isSentAgain = false});
    }

    template <Record Packet> void handle(void (*handler)(const Packet&)) {
        addHandler(packetType<Packet>(), [this, handler](Reader& in, bool onlyRead) {
            auto packet = readPacket<Packet>(in);
            if (onlyRead) return;
            constexpr PacketType type = packetType<Packet>();
            if (isMsgNeedPrint(type)) print("recv:", type, printed(packet));
            handler(packet);
        });
    }

    struct Outcome {
        Call<void()> done, refused;
        bool isSentAgain = true;  // after a lost connection, if the packet is KEPT
    };
    bool send(const PacketType&, std::string bytes, Outcome outcome);  // a packet as it goes over the line

    // He has entered the game, and the server has heard so many packets from him so far that are KEPT. After a loss of the
    // connection those that it hasn't heard go out again.
    void sendUnheard(int keptHeard, bool isReturning);

    // Once the server has dealt with all that has gone out so far; never after a loss of the connection.
    void whenDealtWith(Call<void()> run);

    // The connection was lost before something that is ONCE had its answer. Whoever tells the player what he has asks for
    // that when he is back: true once for each loss.
    bool takeLostAnswer() { return std::exchange(hasLostAnswer_, false); }

    void ignore(const char* packet);  // one that this client has no use for, whatever it holds

    void receive(std::string_view bytes);  // a packet from the server
    template <Record Packet> void raise(const Packet& packet) { take(packetBytes(packet), LOCAL); }

    bool isMsgNeedPrint(const PacketType& type) const { return debug && !(type.kind & FREQUENT); }
    bool isMsgFilter(const PacketType& type) const { return !isEnterGame && !(type.kind & BEFORE_ENTER); }

    bool isEnterGame = false;  // set by the login, cleared by each disconnect
    bool debug = false;        // prints packets

    bool isAllTold() const { return isEnterGame && isAllTold_; }  // what is known about him holds

    // The dialog layer's waiting indicators.
    Call<void(const PacketType&)> addMsgWaitting;
    Call<void(PacketId)> removeMsgWaitting;

    std::vector<PacketType> handled() const;  // every packet that has a handler

    zr::CNetWork connection;

private:
    using Run = std::function<void(Reader&, bool onlyRead)>;
    struct Handler {
        PacketType type;
        Run run;
    };
    void addHandler(const PacketType&, Run);
    void take(std::string_view bytes, PacketKind from);
    static void print(const char* way, const PacketType&, const std::string& fields);

    struct Request {  // one that has gone out, and isn't known to be over
        PacketType type;
        std::string packet;
        Outcome outcome;
        int beats = 0;  // with the answer to so many heartbeats the server has dealt with it
        double sentAt = 0;
        UserAction wish = {};          // for which it went out
        std::int64_t travelsTill = 0;  // milliseconds on the client's clock; it may have led him to another map
        Call<void()> next;             // what waits for its end
        int keptNumber = 0;            // among those that are KEPT

        bool isOver() const;
    };
    struct Waiting {
        int beats;
        Call<void()> run;
    };

    bool maySend(const PacketType&) const;
    void remember(const PacketType&, std::string packet, Outcome outcome);
    Request* asked(const std::string& packet);  // the same one, before it is over
    bool isOutdated(PacketId answer);           // it is to a question in whose place another one was asked
    void noteAnswer(const PacketType&);
    void beatAnswered();
    void forgetRequests();
    void hasEnteredMap();

    std::unordered_map<PacketId, Handler> handlers_;
    std::vector<Request> requests_;
    std::vector<Waiting> waiting_;
    std::vector<Request> unheard_;  // that are KEPT, when the connection was lost
    int keptSent_ = 0;
    bool isFollowed_ = true;  // by a heartbeat, which tells when the server has dealt with it: the latest packet
    bool isHearing_ = false;  // a packet is being handled
    bool hasLostAnswer_ = false;
    bool isAllTold_ = true;
    std::optional<double> oldNetHeartInterval_;  // while in the background
};

Network& network();
