/*
 * Answers HTTP requests with handlers registered under the start of a path. pass() drives it all:
 * it moves the clock on, accepts sockets and lets serve() read, parse and answer for each
 * connection. takeRequest() cuts complete requests off the front of `in`, answer() picks the
 * handler, and the reply stays in `out` until its time has come. While `out` holds something, no
 * further request of that connection is taken, so replies keep the order of the requests.
 */
#include "server/Web.h"

#include "core/utils/Url.h"
#include "platform/base/Errors.h"
#include "platform/base/Json.h"
#include "platform/base/Log.h"
#include "platform/base/Number.h"
#include "platform/engine/Files.h"
#include "platform/zr/Digest.h"

#include <cstring>
#include <sys/socket.h>
#include <unistd.h>

namespace server {

constexpr std::size_t longestHead = 64 << 10, longestBody = 64 << 20;

// Owns the socket. pass() holds connections by unique_ptr, so erasing one closes its socket once.
struct Web::Connection {
    explicit Connection(int socket) : socket(socket) {}
    ~Connection() { close(socket); }

    int socket;
    std::string in, out;
    double answerAt = 0;  // when `out` is sent
    bool sentContinue = false;
    // Only a mark, since pass() is looping over the connections when it is set; pass() erases them
    // afterwards.
    bool over = false;
};

Web::Web(Secret<std::string> key) : key_(std::move(key)) {}
Web::~Web() = default;

std::string Web::address() const { return "http://127.0.0.1:" + std::to_string(listener_.port()); }

void Web::on(const std::string& pathStart, Answer answer) { answers_[pathStart] = std::move(answer); }

// The signature covers the encoded fields, the time and the key.
void Web::onSigned(const std::string& pathStart, SignedAnswer answer) {
    on(pathStart, [this, answer](const WebRequest& request) {
        auto form = Url::parseURL(request.body);
        // A wrong signature is refused in the JSON body, while the HTTP status stays at the
        // default 200.
        if (form["sign"] != zr::MD5(form["data"] + form["time"] + key_.reveal())) {
            return WebReply{.body = toJson(webError(1001, "SIGN"))};
        }
        return WebReply{.body = toJson(answer(Url::parseURL(form["data"])))};
    });
}

void Web::serveFiles(const std::string& pathStart, std::function<std::string(const std::string&)> read) {
    // With "/res/" registered, a request for "/res/a.bin" reads "a.bin". Catching Error here gives
    // 404 instead of the 500 that answer() starts from.
    on(pathStart, [pathStart, read](const WebRequest& request) {
        try {
            return fileReply(read(request.path.substr(pathStart.size())));
        } catch (const Error&) {
            return WebReply{.status = 404};
        }
    });
}

void Web::pass(double seconds) {
    time_ += seconds;
    for (int peer; (peer = listener_.acceptSocket()) >= 0;) connections_.push_back(std::make_unique<Connection>(peer));
    for (auto& connection : connections_) serve(*connection);
    std::erase_if(connections_, [](auto& connection) { return connection->over; });
}

// Returns false and leaves `in` as it is while a request is incomplete; the next try parses the
// head again. A malformed request throws, and serve() ends the connection.
static bool takeRequest(std::string& in, WebRequest& request, bool& wantsContinue) {
    std::size_t end = in.find("\r\n\r\n");
    if (end == std::string::npos) {
        require(in.size() <= longestHead, "head without an end");
        return false;
    }
    // These views point into `in`, so it may be cut only at the end.
    std::string_view head = std::string_view(in).substr(0, end);
    std::string_view first = head.substr(0, head.find("\r\n"));
    // "GET /a?b=1 HTTP/1.1" gives 3 and 10, so the target has 10 - 3 - 1 = 6 characters. With one
    // space or none both are equal, which is refused.
    std::size_t space = first.find(' '), last = first.rfind(' ');
    require(space != last && first.substr(last + 1).starts_with("HTTP/1."), "no HTTP");
    request.method = first.substr(0, space);
    std::string_view target = first.substr(space + 1, last - space - 1);
    request.path = Url::urlDecode(target.substr(0, target.find('?')));
    if (target.find('?') != target.npos) request.query = Url::parseURL(target);

    // Each round starts at the line break before a header. The last header has none behind it,
    // which ends the loop.
    for (head.remove_prefix(first.size()); !head.empty();) {
        head.remove_prefix(2);
        std::string_view line = head.substr(0, head.find("\r\n"));
        head.remove_prefix(line.size());
        std::size_t colon = std::min(line.find(':'), line.size());
        std::string name(line.substr(0, colon));
        for (char& letter : name) letter = char(std::tolower(std::uint8_t(letter)));
        line.remove_prefix(std::min(line.size(), line.find_first_not_of(" ", colon + 1)));
        request.headers[name] = line;
    }
    std::size_t length = 0;
    if (const std::string& text = request.headers["content-length"]; !text.empty()) {
        // An unreadable length becomes one above the limit, so the next line refuses it too.
        length = numberIn<std::size_t>(text).value_or(longestBody + 1);
        require(length <= longestBody, "body too large");
    }
    require(!request.headers.contains("transfer-encoding"), "body without a length");
    if (in.size() < end + 4 + length) {
        // Such a client may hold its body back until it gets the interim reply from serve().
        wantsContinue = request.headers.contains("expect");
        return false;
    }
    request.body = in.substr(end + 4, length);
    in.erase(0, end + 4 + length);
    return true;
}

void Web::serve(Connection& connection) {
    char buffer[65536];
    for (ssize_t count; !connection.over && (count = recv(connection.socket, buffer, sizeof buffer, 0)) != -1;) {
        if (count == 0) connection.over = true;
        else connection.in.append(buffer, std::size_t(count));
        if (connection.in.size() > longestHead + longestBody) connection.over = true;
    }
    if (errno != EAGAIN && errno != EINTR) connection.over = true;
    try {
        bool wantsContinue = false;
        while (connection.out.empty()) {
            WebRequest request;
            if (!takeRequest(connection.in, request, wantsContinue)) break;
            connection.sentContinue = false;
            if (asked.size() < 10000) asked.push_back(request.path);
            // The request is used up and noted in `asked`, but gets no reply.
            if (switches.silent) continue;
            WebReply reply = switches.failNext > 0 ? WebReply{.status = 500} : answer(request);
            switches.failNext = std::max(0, switches.failNext - 1);
            connection.answerAt = time_ + switches.slow;
            connection.out = "HTTP/1.1 " + std::to_string(reply.status) + " -\r\nContent-Type: " + reply.type +
                             "\r\nContent-Length: " + std::to_string(reply.body.size()) + "\r\n" + reply.headers +
                             "\r\n";
            if (request.method != "HEAD") connection.out += reply.body;
        }
        // `out` is empty here, because takeRequest() is only called then, so no reply is
        // overwritten.
        if (wantsContinue && !std::exchange(connection.sentContinue, true))
            connection.out = "HTTP/1.1 100 Continue\r\n\r\n";
    } catch (const Error& error) {
        Log::problem(std::string("a web request ends: ") + error.what());
        connection.over = true;
    }
    if (connection.out.empty() || connection.answerAt > time_) return;
    // May send just a part; the rest goes out in later passes. MSG_NOSIGNAL keeps a closed peer
    // from raising SIGPIPE.
    ssize_t sent = send(connection.socket, connection.out.data(), connection.out.size(), MSG_NOSIGNAL);
    if (sent > 0) connection.out.erase(0, std::size_t(sent));
}

WebReply Web::answer(const WebRequest& request) {
    // A start sorts before longer ones that continue it, so going backwards meets the longest
    // match first. For "/a/c" with "/a" and "/a/b" registered, "/a/b" is tried, fails, and "/a"
    // answers.
    for (auto place = answers_.upper_bound(request.path); place != answers_.begin();) {
        --place;
        if (!request.path.starts_with(place->first)) continue;
        WebReply reply{.status = 500};
        guarded(place->first, [&] { reply = place->second(request); });
        return reply;
    }
    return {.status = 404};
}

WebReply fileReply(std::string content) { return {.body = std::move(content), .type = "application/octet-stream"}; }

Value successJson(Value data) {
    Value reply;
    reply.set("status", 1);
    reply.set("errorcode", "");
    reply.set("data", std::move(data));
    return reply;
}

Value webError(int status, const std::string& errorcode) {
    Value reply;
    reply.set("status", status);
    reply.set("errorcode", errorcode);
    return reply;
}

}
