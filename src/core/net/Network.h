#pragma once
// The one gateway between the client's logic and the game server: packets go out through sendMsg, and each that comes
// in reaches the handler that a feature has added for it. Before the player has entered the game only login packets
// go out; others are dropped without a word. A broken packet ends nothing but itself.

#include "core/net/Packet.h"
#include "platform/base/Print.h"
#include "platform/zr/CNetWork.h"

#include <unordered_map>

constexpr double HEART_INTERVAL = 5;  // seconds
constexpr double HEART_TIMEOUT = 30;

class Network {
public:
    Network();

    void connect(const std::string& ip, int port);  // answered by SC_CONNECT
    void disconnect();                              // a drop that nobody asked for gives SC_DISCONNECT
    void frame(double seconds) { connection.pass(seconds); }
    void enterBackground();  // no heart beat is due until enterForeground()
    void enterForeground();

    template <Record Packet> void sendMsg(const Packet& packet) {
        constexpr PacketType type = packetType<Packet>();
        if (isMsgNeedPrint(type)) print("send:", type, printed(packet));
        send(type, packetBytes(packet));
    }

    // For what a button claims, enters, sweeps, uses or joins: a second tap sends nothing until the answer has come, or
    // an error, or three seconds have passed. Steps that players take again and again on purpose use sendMsg.
    //     network().askOnce<SC_DUP_ADVANCE_INFO>(CS_DUP_SWEEP{dungeon});
    template <Record Answer, Record Packet> void askOnce(const Packet& packet) {
        if (addQuestion(packetBytes(packet), packetType<Answer>().id)) sendMsg(packet);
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

    void send(const PacketType&, std::string bytes);  // the same packet once more, as it went over the line

    void ignore(const char* packet);  // one that this client has no use for, whatever it holds

    void receive(std::string_view bytes);  // a packet from the server
    template <Record Packet> void raise(const Packet& packet) { take(packetBytes(packet), LOCAL); }

    bool isMsgNeedPrint(const PacketType& type) const { return debug && !(type.kind & FREQUENT); }
    bool isMsgFilter(const PacketType& type) const { return !isEnterGame && !(type.kind & BEFORE_ENTER); }

    bool isEnterGame = false;  // set by the login, cleared by each disconnect
    bool debug = false;        // prints packets

    // The dialog layer's waiting indicators.
    Call<void(PacketId, std::string_view name)> addMsgWaitting;
    Call<void(PacketId)> removeMsgWaitting;

    std::vector<PacketType> handled() const;  // every packet that has a handler

    zr::CNetWork connection;
    std::function<void(std::string packet)> transport;  // takes the connection's place in tests

private:
    using Run = std::function<void(Reader&, bool onlyRead)>;
    struct Handler {
        PacketType type;
        Run run;
    };
    void addHandler(const PacketType&, Run);
    void take(std::string_view bytes, PacketKind from);
    bool addQuestion(std::string packet, PacketId answer);  // false: the same one waits for its answer
    void endQuestions(const PacketType& answer);
    static void print(const char* way, const PacketType&, const std::string& fields);

    struct Question {
        std::string packet;
        PacketId answer = 0;
        std::int64_t until = 0;  // milliseconds on the client's clock
    };

    std::unordered_map<PacketId, Handler> handlers_;
    std::vector<Question> questions_;
    std::optional<double> oldNetHeartInterval_;  // while in the background
};

Network& network();
