#pragma once
// The client's connection to the game server. Each received packet goes to the handler that a feature has added. After
// a broken packet, the next ones are still handled.

#include "core/base/UserAction.h"
#include "core/net/Packet.h"
#include "platform/base/Print.h"
#include "platform/zr/CNetWork.h"

#include <unordered_map>

constexpr double HEART_INTERVAL = 5;  // seconds
constexpr double HEART_TIMEOUT = 30;

namespace Event {
// The player has asked for something, but the packet wasn't sent, as the connection is lost.
struct Unsent {};
// Sent once after each login, when the server has sent the first data and all that open windows have requested. If the
// player never reaches a map, it isn't sent.
struct LoginDataComplete {};
}

class Network {
public:
    Network();

    void connect(const std::string& ip, int port);  // SC_CONNECT follows
    void disconnect();                              // without SC_DISCONNECT, which is only for lost connections
    void frame(double seconds) { connection.pass(seconds); }
    void enterBackground();  // no regular heartbeats until enterForeground()
    void enterForeground();

    // While a packet that is ONCE (Packet.h) is pending, the same one isn't sent again. It is pending until the server
    // has handled it, and if it leads to another map, until the player is there.
    // `done` runs when the server has handled the packet and refused nothing; `refused` runs as soon as it refuses.
    // Returns false if the packet can't be sent: the automatic run that sends it was interrupted, or the connection is
    // lost. If the player has tapped for the packet, he is told of the lost connection.
    template <Record Packet> bool sendMsg(const Packet& packet, Call<void()> done = {}, Call<void()> refused = {}) {
        const PacketType type = typeOf(packet);
        if (isMsgNeedPrint(type)) print("send:", type, printed(packet));
        return send(type, packetBytes(packet), {std::move(done), std::move(refused)});
    }

    // Sends a packet that is ONCE even while the same one is pending. Use it for packets that the client sends by
    // itself, one for each event. They aren't sent again after a reconnect, even if they are KEPT: the sender checks
    // what is left to do.
    template <Record Packet> void sendEach(const Packet& packet) {
        PacketType type = packetType<Packet>();
        type.kind &= ~SPENDS;
        send(type, packetBytes(packet), {.isSentAgain = false});
    }

    template <Record Packet> void handle(void (*handler)(const Packet&)) {
        addHandler(packetType<Packet>(), [this, handler](Reader& in, Use use) {
            auto packet = readPacket<Packet>(in);
            if (use == Use::read) return;
            constexpr PacketType type = packetType<Packet>();
            if (isMsgNeedPrint(type)) print("recv:", type, printed(packet));
            handler(packet);
        });
    }

    struct Outcome {
        Call<void()> done, refused;
        bool isSentAgain = true;  // sent again after a reconnect, if the packet is KEPT
    };
    bool send(const PacketType&, std::string bytes, Outcome outcome);

    // At login the server tells how many KEPT packets it has received from the player. The later ones were lost. They
    // are sent again if the login is a reconnect (`isReconnecting`).
    void resendLost(int keptReceived, bool isReconnecting);

    // Runs when the server has handled all packets sent so far; never if the connection is lost before that.
    void whenHandled(Call<void()> run);

    // True once after each loss of the connection that left a ONCE packet unanswered.
    bool takeLostAnswer() { return std::exchange(hasLostAnswer_, false); }

    void ignore(const char* packet);  // drops these packets unread

    void receive(std::string_view bytes);
    template <Record Packet> void raise(const Packet& packet) { take(packetBytes(packet), LOCAL); }

    bool isMsgNeedPrint(const PacketType& type) const { return debug && !(type.kind & FREQUENT); }
    // The packet can't be sent yet.
    bool isMsgFilter(const PacketType& type) const { return !isEnterGame && !(type.kind & BEFORE_ENTER); }

    bool isEnterGame = false;  // set by the login, cleared by each disconnect
    bool debug = false;        // logs received packets, and those of sendMsg()

    bool isLoginDataComplete() const { return isEnterGame && isLoginDataComplete_; }

    // The dialog layer's waiting indicators.
    Call<void(const PacketType&)> addMsgWaitting;
    Call<void(PacketId)> removeMsgWaitting;

    std::vector<PacketType> handled() const;

    zr::CNetWork connection;

private:
    enum class Use { read, handle };  // read: only to find out whether the fields are valid
    using Run = std::function<void(Reader&, Use)>;
    struct Handler {
        PacketType type;
        Run run;
    };
    void addHandler(const PacketType&, Run);
    static std::string whyUnreadable(const Run& run, Reader fields);
    void take(std::string_view bytes, PacketKind from);
    static void print(const char* way, const PacketType&, const std::string& fields);

    struct Request {  // sent, and perhaps not handled yet
        PacketType type;
        std::string packet;
        Outcome outcome;
        int beats = 0;  // heartbeat answers still to come until the server has surely handled the request
        double sentAt = 0;
        UserAction action = {};           // the player's action that has sent it
        std::int64_t mayTravelUntil = 0;  // milliseconds: it is pending until then, as it may lead to another map
        Call<void()> next;                // repeats the request for an automatic run, once it is answered
        int keptNumber = 0;               // its number among the KEPT packets

        bool isOver() const;
    };
    struct Waiting {
        int beats;
        Call<void()> run;
    };

    bool checkOrSay(const PacketType&) const;
    void remember(const PacketType&, std::string packet, Outcome outcome);
    Request* pending(const std::string& packet);
    bool assignAnswer(PacketId answer);  // to the oldest request for it; false: a newer one is pending
    void noteAnswer(const PacketType&);
    void beatAnswered();
    void forgetRequests();
    void onMapEnter();

    std::unordered_map<PacketId, Handler> handlers_;
    std::vector<Request> requests_;
    std::vector<Waiting> waiting_;
    std::vector<Request> unanswered_;  // KEPT packets that had no answer when the connection was lost
    int keptSent_ = 0;
    // A heartbeat was sent after the latest packet: its answer will tell that the server has handled the packet.
    bool isConfirmable_ = true;
    bool isHearing_ = false;  // a packet is being handled
    bool hasLostAnswer_ = false;
    bool isLoginDataComplete_ = true;
    std::optional<double> oldNetHeartInterval_;  // the usual interval, stored while in the background
};

Network& network();
