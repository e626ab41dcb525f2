/*
 * Runs one connection at a time, driven by pass(), which adds to the clock, reports the opening,
 * delivers packets and then looks for an end, a timeout or a due heartbeat. connect() and
 * disconnect() replace the transport, by which pass() notices that a callback has changed it.
 */
#include "platform/zr/CNetWork.h"

#include "platform/zr/Tcp.h"

namespace zr {

CNetWork::CNetWork() : open(connectTcp) {}

void CNetWork::connect(const std::string& host, int port) {
    disconnect();
    transport_ = open(host, port);
    waitingSince_ = now_;
}

void CNetWork::disconnect() {
    transport_ = nullptr;
    connected_ = false;
    beats_.clear();
    waitingSince_ = -1;
}

void CNetWork::send(std::string_view packet) {
    if (sendInstead) sendInstead(std::string(packet));
    else if (connected_) transport_->send(packet);
}

double CNetWork::onHeartbeatAnswered() {
    if (beats_.empty()) return -1;
    double took = now_ - beats_.front();
    beats_.pop_front();
    return took;
}

void CNetWork::end(int reason) {
    // disconnect() clears the flag, which decides whether this is a lost connection or a failed
    // attempt.
    bool wasConnected = connected_;
    disconnect();
    if (wasConnected) onDisconnect(reason);
    else onConnect(reason);
}

void CNetWork::pass(double seconds) {
    now_ += seconds;
    std::shared_ptr<Transport> mine = transport_;  // a callback may close it, or open a new connection
    if (!mine) return;
    Transport::State state = mine->state();
    // A connection that opened and closed between two passes still counts as opened, so its
    // packets are delivered before its end is reported.
    if (!connected_ && state != Transport::State::Opening && state != Transport::State::Refused) {
        connected_ = true;
        waitingSince_ = -1;
        lastBeat_ = now_;
        onConnect(0);
    }
    for (std::string packet; transport_ == mine && mine->receive(packet);) {
        waitingSince_ = -1;
        onPacket(packet);
    }
    if (transport_ != mine) return;
    if (state == Transport::State::Closed) end(DISCONNECT_REASON_SERVER_CLOSE);
    else if (state == Transport::State::Refused || state == Transport::State::Broken) end(DISCONNECT_REASON_ERROR);
    else if (waitingSince_ >= 0 && now_ - waitingSince_ > heartTimeout_) end(DISCONNECT_REASON_ERROR);
    else if (connected_ && now_ - lastBeat_ >= heartInterval_) sendHeartbeat();
}

void CNetWork::sendHeartbeat() {
    lastBeat_ = now_;
    beats_.push_back(now_);
    // Later heartbeats don't extend the wait: if the first goes unanswered at 5 s, a timeout of 30
    // ends the connection after 35 s.
    if (waitingSince_ < 0) waitingSince_ = now_;
    send(heartBeat);
}

}
