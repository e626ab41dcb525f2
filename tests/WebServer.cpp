/*
 * Serves HTTP on the loopback interface, one connection after the other, from a thread of its own.
 * The constructor listens before it starts that thread, so url() works as soon as the object
 * exists. The callback runs on the server's thread, so data that it shares with the test needs
 * synchronization.
 */
#include "tests/WebServer.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <vector>

WebServer::WebServer(std::function<std::string(const std::string&)> answer) : answer_(std::move(answer)) {
    socket_ = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    // The port is still 0 here, which lets the system choose a free one; getsockname() then reads
    // it back for url().
    if (::bind(socket_, reinterpret_cast<sockaddr*>(&address), size) != 0 || ::listen(socket_, 20) != 0) std::abort();
    ::getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size);
    port_ = ntohs(address.sin_port);
    thread_ = std::thread([this] { serve(); });
}

WebServer::~WebServer() {
    ::shutdown(socket_, SHUT_RDWR);
    // The shutdown has ended the blocking accept4(), so the thread can finish. Closing comes after
    // the join, as the thread uses the descriptor until then.
    thread_.join();
    ::close(socket_);
}

std::string WebServer::url(const std::string& path) const { return "http://127.0.0.1:" + std::to_string(port_) + path; }

std::string WebServer::reply(const std::string& body, const std::string& headers, const std::string& status) {
    return "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(body.size()) + "\r\nConnection: close\r\n" +
           headers + "\r\n" + body;
}

void WebServer::serve() {
    std::vector<int> kept;  // clients that wait without getting an answer
    for (int client; (client = ::accept4(socket_, nullptr, nullptr, SOCK_CLOEXEC)) >= 0;) {
        std::string request;
        char part[4096];
        for (;;) {
            std::size_t head = request.find("\r\n\r\n"), length = request.find("Content-Length: ");
            // Without a length in the head, the body counts as empty. With the head's end at 80
            // and a length of 20, reading stops at 80 + 4 + 20 = 104 bytes.
            std::size_t body = length < head ? std::stoul(request.substr(length + 16)) : 0;
            if (head != request.npos && request.size() >= head + 4 + body) break;
            ssize_t count = ::recv(client, part, sizeof part, 0);
            if (count <= 0) break;
            request.append(part, std::size_t(count));
        }
        std::string answer = answer_(request);
        if (answer.empty()) {
            kept.push_back(client);
            continue;
        }
        for (std::size_t sent = 0; sent < answer.size();) {
            // MSG_NOSIGNAL: if the client has hung up, send() fails instead of killing the test
            // process with SIGPIPE.
            ssize_t count = ::send(client, answer.data() + sent, answer.size() - sent, MSG_NOSIGNAL);
            if (count <= 0) break;
            sent += std::size_t(count);
        }
        ::close(client);
    }
    for (int client : kept) ::close(client);
}
