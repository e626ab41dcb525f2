#pragma once
// A web server of a test's own, on a free loopback port. The answer is sent as it stands and the connection closed, so
// a test can break off wherever it likes; an empty answer keeps the client waiting.

#include <functional>
#include <string>
#include <thread>

class WebServer {
public:
    // `request`: all of it, head and body.
    explicit WebServer(std::function<std::string(const std::string& request)> answer);
    ~WebServer();

    std::string url(const std::string& path) const;
    static std::string reply(const std::string& body, const std::string& headers = {},
                             const std::string& status = "200 OK");

private:
    void serve();

    std::function<std::string(const std::string&)> answer_;
    int socket_ = -1, port_ = 0;
    std::thread thread_;
};
