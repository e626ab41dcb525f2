#pragma once
// A web server for one test, on a free local port. It sends the answer unchanged and closes the connection. So an
// incomplete answer plays a lost connection. An empty one keeps the client waiting.

#include <functional>
#include <string>
#include <thread>

class WebServer {
public:
    // `request`: head and body.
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
