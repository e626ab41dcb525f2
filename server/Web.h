#pragma once
// The web side of the stand-in: one local HTTP server for all web services. Handlers of signed calls get the form
// fields; calls with a wrong signature are refused before. A malformed request closes its connection.

#include "platform/base/Secret.h"
#include "platform/base/Value.h"
#include "platform/zr/Tcp.h"

#include <functional>
#include <map>
#include <memory>
#include <vector>

namespace server {

struct WebRequest {
    std::string method;
    std::string path;  // without the query, decoded
    std::map<std::string, std::string> query;
    std::map<std::string, std::string> headers;  // names in lower case
    std::string body;
};

struct WebReply {
    int status = 200;
    std::string body;
    std::string type = "application/json";
    std::string headers;  // additional ones, each with its line end
};

class Web {
public:
    explicit Web(Secret<std::string> key);
    ~Web();

    const Secret<std::string>& key() const { return key_; }
    std::string address() const;  // "http://127.0.0.1:40123"
    void pass(double seconds);    // answers the requests that have arrived

    using Answer = std::function<WebReply(const WebRequest&)>;
    void on(const std::string& pathStart, Answer);  // the longest matching start wins
    using SignedAnswer = std::function<Value(const std::map<std::string, std::string>& fields)>;
    void onSigned(const std::string& pathStart, SignedAnswer);
    // `read` returns the content of a file, or throws.
    void serveFiles(const std::string& pathStart, std::function<std::string(const std::string& name)> read);

    struct Switches {
        int failNext = 0;  // that many of the next requests get status 500
        bool silent = false;
        double slow = 0;  // delay of each answer in seconds
    } switches;
    std::vector<std::string> asked;  // requested paths, in order of arrival

private:
    struct Connection;
    void serve(Connection&);
    WebReply answer(const WebRequest&);

    Secret<std::string> key_;
    zr::TcpListener listener_;
    std::vector<std::unique_ptr<Connection>> connections_;
    std::map<std::string, Answer> answers_;
    double time_ = 0;
};

WebReply fileReply(std::string content);
Value successJson(Value data);  // {"status": 1, "errorcode": "", "data": ...}
Value webError(int status, const std::string& errorcode);

}
