#pragma once
// Connections over TCP. If a peer sends invalid data, only that connection ends, with one logged line.

#include "platform/zr/Transport.h"

namespace zr {

std::unique_ptr<Transport> connectTcp(const std::string& host, int port);

// Listens on this machine only, on a free port.
class TcpListener {
public:
    TcpListener();
    ~TcpListener();
    TcpListener(const TcpListener&) = delete;

    int port() const { return port_; }
    int acceptSocket();  // -1: no connection is waiting; the caller owns the socket
    std::unique_ptr<Transport> accept();
    void setRefusing(bool refuses);  // connections fail as if no server were running; the port stays reserved

private:
    void open(bool listens);

    bool refusing_ = false;
    int socket_ = -1;
    int port_ = 0;
};

}
