#pragma once
// The one connection to the game server, with its heartbeat. Its owner passes the time once a frame; everything it
// tells comes from there, in order, and only from the newest connection. A close that the client asks for tells
// nothing.

#include "platform/base/Call.h"
#include "platform/zr/Transport.h"

#include <deque>

namespace zr {

constexpr int DISCONNECT_REASON_SERVER_CLOSE = 100;
constexpr int DISCONNECT_REASON_ERROR = 101;

class CNetWork {
public:
    CNetWork();

    std::function<std::unique_ptr<Transport>(const std::string& host, int port)> open;  // TCP, but for tests
    std::function<void(std::string packet)> instead;  // takes what goes out in a connection's place
    std::string heartBeat;                            // the packet that beats

    Call<void(int result)> onConnect;  // 0: connected
    Call<void(int reason)> onDisconnect;
    Call<void(std::string_view packet)> onPacket;

    void connect(const std::string& host, int port);
    void disconnect();
    void send(std::string_view packet);
    void pass(double seconds);

    // Seconds. However long the interval is, only a beat that nobody answers runs into the time-out.
    void setHeartInterval(double seconds) { heartInterval_ = seconds; }
    double getHeartInterval() const { return heartInterval_; }
    void setHeartTimeout(double seconds) { heartTimeout_ = seconds; }
    // One more than those that go out by themselves. The server answers everything in order: once it has answered this
    // beat, it has dealt with all that went out before.
    void beat();
    int beatsOnTheWay() const { return int(beats_.size()); }
    double heartAnswered();  // the owner has seen the answer to the oldest: how long it took, or -1

private:
    void end(int reason);

    std::shared_ptr<Transport> transport_;
    bool connected_ = false;
    double now_ = 0, lastBeat_ = 0;
    std::deque<double> beats_;  // when those went out that wait for their answers
    double waitingSince_ = -1;  // since when nothing has come although something should
    double heartInterval_ = 5, heartTimeout_ = 30;
};

}
