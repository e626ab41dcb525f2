#pragma once
// Connections over TCP. Whatever a peer sends wrong (a packet too large, a stream that makes no sense) ends that
// connection alone, with one line.

#include "platform/zr/Transport.h"

namespace zr {

std::unique_ptr<Transport> connectTcp(const std::string& host, int port);

// On this machine only, on a free port.
class TcpListener {
public:
    TcpListener();
    ~TcpListener();
    TcpListener(const TcpListener&) = delete;

    int port() const { return port_; }
    int acceptSocket();  // -1: nobody is there; the caller owns it
    std::unique_ptr<Transport> accept();
    void setRefusing(bool refuses);  // as if nobody were there; the port stays the same

private:
    void open(bool listens);

    bool refusing_ = false;
    int socket_ = -1;
    int port_ = 0;
};

}
