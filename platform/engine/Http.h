#pragma once
// Certificates are checked, redirects lead to web addresses only, and a reply fails if it stalls for a minute.
// Error lines contain no address, since that may hold a token. Clearing the result of send() cancels the request.
// Otherwise Background::poll() calls `done` exactly once.

#include "platform/engine/Background.h"

#include <map>
#include <optional>
#include <string>

namespace engine {

struct HttpRequest {
    std::string url;
    std::optional<std::string> body;      // sent as a POST; as a form, unless a header says otherwise
    std::vector<std::string> headers;     // "Name: value"
    double timeout = 0;                   // seconds for the whole request; 0: as long as data arrives
    std::uint64_t limit = 64 << 20;       // maximum size of the reply, in bytes
    std::string uploadField, uploadFile;  // posts a file as this field of a form

    // Saves the reply in this file, completely or not at all. If the connection breaks, the next request for the file
    // continues the partial data, unless the server's file has changed.
    std::string saveTo;
};

struct HttpReply {
    int status = 0;                              // 0: no reply, or a broken one
    std::string error;                           // why there is no whole reply
    std::string body;                            // empty when it was saved
    std::string md5;                             // checksum of the saved file
    std::map<std::string, std::string> headers;  // names in lower case

    bool ok() const { return status == 200; }
};

class Http {
public:
    explicit Http(Background&);
    ~Http();

    Ref<Counted> send(HttpRequest, Call<void(const HttpReply&)> done, Background::Progress progress = {});

private:
    class Worker;
    Background& background_;
    std::unique_ptr<Worker> worker_;
};

}  // namespace engine
