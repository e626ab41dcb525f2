/*
 * Carries packets over non-blocking TCP sockets, driven wholly by its owner's calls. A connecting
 * transport starts as Opening, waits for the name lookup, then tries the found addresses in turn;
 * an accepted one starts as Open. Each state() call moves this forward, sends what is left in
 * unsent_ and feeds arrived bytes to frames_, from which receive() takes whole packets. The
 * listener is bound to the loopback address and keeps its port number when its socket is replaced.
 */
#include "platform/zr/Tcp.h"

#include "platform/base/Log.h"
#include "platform/zr/PacketFrames.h"

#include <arpa/inet.h>
#include <atomic>
#include <cstring>
#include <netdb.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

namespace zr {

namespace {

constexpr std::size_t maxUnsent = 16 << 20;           // a connection whose peer reads nothing is closed
constexpr std::size_t maxUnread = 4 * maxPacketSize;  // a peer that sends faster than we read has to wait

struct Address {
    sockaddr_storage bytes{};
    socklen_t size = 0;
};

// Looks up a host name on its own thread, which may outlive a connection that was closed meanwhile.
struct Lookup {
    // Set after `found` is complete. The transport reads `found` only once this is true, so the
    // two threads never use the list at the same time.
    std::atomic<bool> done = false;
    std::vector<Address> found;

    static std::shared_ptr<Lookup> start(const std::string& host, int port) {
        auto lookup = std::make_shared<Lookup>();
        lookup->find(host, port, AI_NUMERICHOST);
        if (lookup->found.empty()) {
            // The thread holds its own shared pointer, which keeps the result alive even if the
            // transport is destroyed first.
            std::thread([lookup, host, port] {
                lookup->find(host, port, 0);
                lookup->done = true;
            }).detach();
        } else {
            lookup->done = true;
        }
        return lookup;
    }

    void find(const std::string& host, int port, int flags) {
        addrinfo hints{};
        // Without a socket type, getaddrinfo() would list the same address once for each type.
        hints.ai_socktype = SOCK_STREAM;
        hints.ai_flags = flags | AI_NUMERICSERV;
        addrinfo* list = nullptr;
        // A failed lookup leaves `found` empty, which open() later turns into Refused.
        if (getaddrinfo(host.c_str(), std::to_string(port).c_str(), &hints, &list) != 0) return;
        for (addrinfo* one = list; one; one = one->ai_next) {
            Address& address = found.emplace_back();
            std::memcpy(&address.bytes, one->ai_addr, one->ai_addrlen);
            address.size = one->ai_addrlen;
        }
        freeaddrinfo(list);
    }
};

class TcpTransport : public Transport {
public:
    TcpTransport(std::string name, std::shared_ptr<Lookup> lookup)
        : name_(std::move(name)), lookup_(std::move(lookup)) {}
    TcpTransport(std::string name, int socket) : name_(std::move(name)), socket_(socket), state_(State::Open) {
        setUp();
    }
    ~TcpTransport() override {
        // Offers waiting packets to the system one last time, so that a packet sent just before
        // closing can still go out. What isn't taken now is dropped.
        if (state_ == State::Open) flush();
        if (socket_ >= 0) close(socket_);
    }

    State state() override {
        // If this reaches Open, the block below runs in the same call and sends the packets that
        // were queued while connecting.
        if (state_ == State::Opening) open();
        if (state_ == State::Open) {
            flush();
            readSocket();
        }
        return state_;
    }

    void send(std::string_view packet) override {
        if (state_ != State::Open && state_ != State::Opening) return;
        writeFrame(unsent_, packet);
        if (state_ == State::Open) flush();
        if (unsent_.size() > maxUnsent) end(State::Broken, "the other side reads nothing");
    }

    bool receive(std::string& packet) override {
        try {
            // Whole packets come first, whatever the state. Only when none is left do leftover
            // bytes of a closed connection count as a packet cut short.
            if (frames_.next(packet)) return true;
            require(state_ != State::Closed || frames_.unreadBytes() == 0, "it ends inside a packet");
        } catch (const Error& error) {
            end(State::Broken, error.what());
            // With an empty reader the next call finds nothing and returns false, instead of
            // failing on the same bytes and logging again.
            frames_ = {};
        }
        return false;
    }

private:
    void setUp() {
        int yes = 1;
        // Small packets leave at once instead of being held back to be joined with later ones.
        setsockopt(socket_, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
    }

    void end(State state, const char* why) {
        if (state == State::Broken) Log::problem("connection " + name_ + ": " + why);
        state_ = state;
    }

    // Tries one address after the other, until one answers.
    void open() {
        if (!lookup_->done) return;
        if (socket_ >= 0) {
            pollfd ready{socket_, POLLOUT, 0};
            // With a timeout of 0 this only looks: no event means that the connection attempt is
            // still under way.
            if (poll(&ready, 1, 0) == 0) return;
            int error = 0;
            socklen_t size = sizeof error;
            // A failed attempt makes the socket writable too, so only the stored error tells
            // success from failure.
            getsockopt(socket_, SOL_SOCKET, SO_ERROR, &error, &size);
            if (error == 0) {
                setUp();
                state_ = State::Open;
                return;
            }
            close(std::exchange(socket_, -1));
        }
        // The index moves on even when an attempt has begun. With two addresses, the first attempt
        // leaves it at 1; if that fails later, the loop goes on with found[1], and after that the
        // state is Refused.
        for (; socket_ < 0 && nextAddress_ < lookup_->found.size(); ++nextAddress_) {
            const Address& address = lookup_->found[nextAddress_];
            socket_ = socket(address.bytes.ss_family, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
            auto* where = reinterpret_cast<const sockaddr*>(&address.bytes);
            // A non-blocking connect normally reports EINPROGRESS; the result is then fetched by a
            // later call.
            if (socket_ >= 0 && connect(socket_, where, address.size) != 0 && errno != EINPROGRESS) {
                close(std::exchange(socket_, -1));
            }
        }
        if (socket_ < 0) state_ = State::Refused;
    }

    void flush() {
        std::size_t sent = 0;
        while (sent < unsent_.size()) {
            // The system may take only a part; the rest stays in unsent_ for the next call.
            // MSG_NOSIGNAL matters because writing to a closed connection would otherwise raise
            // SIGPIPE, which ends the process by default.
            ssize_t count = ::send(socket_, unsent_.data() + sent, unsent_.size() - sent, MSG_NOSIGNAL);
            if (count <= 0) {
                // A closed connection is noticed when reading, after the peer's last data.
                if (errno != EAGAIN && errno != EINTR && errno != EPIPE && errno != ECONNRESET) {
                    end(State::Broken, std::strerror(errno));
                }
                break;
            }
            sent += std::size_t(count);
        }
        unsent_.erase(0, sent);
    }

    void readSocket() {
        char buffer[65536];
        // The limit is checked before each read, so the unread bytes can pass it by less than one
        // buffer.
        while (state_ == State::Open && frames_.unreadBytes() < maxUnread) {
            ssize_t count = recv(socket_, buffer, sizeof buffer, 0);
            if (count > 0) frames_.add({buffer, std::size_t(count)});
            else if (count == 0 || errno == ECONNRESET) end(State::Closed, "");
            else if (errno == EAGAIN) return;
            else if (errno != EINTR) end(State::Broken, std::strerror(errno));
        }
    }

    std::string name_;
    std::shared_ptr<Lookup> lookup_;
    std::size_t nextAddress_ = 0;
    int socket_ = -1;
    State state_ = State::Opening;
    std::string unsent_;
    FrameReader frames_;
};

}

std::unique_ptr<Transport> connectTcp(const std::string& host, int port) {
    return std::make_unique<TcpTransport>("to " + host + ":" + std::to_string(port), Lookup::start(host, port));
}

TcpListener::TcpListener() { open(true); }

void TcpListener::setRefusing(bool refuses) {
    // Reopening closes the old socket and drops the connections waiting on it, so it must not
    // happen without a change.
    if (refusing_ == refuses) return;
    refusing_ = refuses;
    open(!refuses);
}

// A socket that doesn't listen refuses connections, and keeps the port reserved.
void TcpListener::open(bool listens) {
    if (socket_ >= 0) close(socket_);
    socket_ = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    // Port 0 lets the system choose a free one the first time. The number is stored below, so
    // later calls bind the same port again.
    address.sin_port = htons(std::uint16_t(port_));
    socklen_t size = sizeof address;
    auto* where = reinterpret_cast<sockaddr*>(&address);
    int yes = 1;
    // SO_REUSEADDR lets the port be bound again while earlier connections on it are still winding
    // down.
    bool works = socket_ >= 0 && setsockopt(socket_, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes) == 0 &&
                 bind(socket_, where, size) == 0 && (!listens || listen(socket_, 64) == 0) &&
                 getsockname(socket_, where, &size) == 0;
    if (!works) {
        // Taken before close(), which may change errno.
        std::string why = std::strerror(errno);
        if (socket_ >= 0) close(std::exchange(socket_, -1));
        fail("can't listen on this machine: " + why);
    }
    port_ = ntohs(address.sin_port);
}

TcpListener::~TcpListener() { close(socket_); }

// On Linux an accepted socket doesn't inherit the listener's non-blocking mode, so the flag is
// given again; without it recv() would stall the owner.
int TcpListener::acceptSocket() { return accept4(socket_, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC); }

std::unique_ptr<Transport> TcpListener::accept() {
    int peer = acceptSocket();
    return peer < 0 ? nullptr : std::make_unique<TcpTransport>("from a player", peer);
}

}
