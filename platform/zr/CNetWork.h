#pragma once
// The connection to the game server, with its heartbeat. All callbacks come from pass(), in order, and only for the
// newest connection. disconnect() causes no callback.

#include "platform/base/Call.h"
#include "platform/zr/Transport.h"

#include <deque>

namespace zr {

constexpr int DISCONNECT_REASON_SERVER_CLOSE = 100;
constexpr int DISCONNECT_REASON_ERROR = 101;

class CNetWork {
public:
    CNetWork();

    // connectTcp(); tests replace it
    std::function<std::unique_ptr<Transport>(const std::string& host, int port)> open;
    // If set, it gets all outgoing packets, and there is no connection.
    std::function<void(std::string packet)> sendInstead;
    std::string heartBeat;

    Call<void(int result)> onConnect;  // 0: connected
    Call<void(int reason)> onDisconnect;
    Call<void(std::string_view packet)> onPacket;

    void connect(const std::string& host, int port);
    void disconnect();
    void send(std::string_view packet);
    void pass(double seconds);

    // In seconds. The timeout is for connecting, and for the next packet after a heartbeat.
    void setHeartInterval(double seconds) { heartInterval_ = seconds; }
    double getHeartInterval() const { return heartInterval_; }
    void setHeartTimeout(double seconds) { heartTimeout_ = seconds; }
    // The answer shows that the server has handled everything that was sent before.
    void sendHeartbeat();
    int unansweredBeats() const { return int(beats_.size()); }
    double onHeartbeatAnswered();  // returns the seconds since the heartbeat, or -1 if no answer was expected

private:
    void end(int reason);

    std::shared_ptr<Transport> transport_;
    bool connected_ = false;
    double now_ = 0, lastBeat_ = 0;
    std::deque<double> beats_;  // the times of the heartbeats that aren't answered yet
    double waitingSince_ = -1;  // when the awaited answer was requested; -1: none is awaited
    double heartInterval_ = 5, heartTimeout_ = 30;
};

}
