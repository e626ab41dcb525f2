#pragma once
// Web requests beside the frames. Certificates are checked, redirects followed to web addresses only, and a reply that
// stops coming for a minute has failed. Error lines hold no address, since that may hold a token.
//     scope.add(http.send({.url = address, .body = form, .timeout = 5}, [=](const HttpReply& reply) { ... }));
// Clearing what send() gives cancels the request; without that, the answer comes exactly once, by Background::poll().

#include "platform/engine/Background.h"

#include <map>
#include <optional>
#include <string>

namespace engine {

struct HttpRequest {
    std::string url;
    std::optional<std::string> body;      // makes it a POST, of a form unless a header says otherwise
    std::vector<std::string> headers;     // "Name: value"
    double timeout = 0;                   // seconds for all of it; 0: as long as something comes
    std::uint64_t limit = 64 << 20;       // of the reply, in bytes
    std::string uploadField, uploadFile;  // posts a file as this field of a form

    // The reply's content becomes this file, complete or not at all. What came before a broken connection stays beside
    // it, and the next request for the file goes on from there if it is still the same on the server.
    std::string saveTo;
};

struct HttpReply {
    int status = 0;                              // 0: no reply, or a broken one
    std::string error;                           // tells why then
    std::string body;                            // empty when it was saved
    std::string md5;                             // of the saved file
    std::map<std::string, std::string> headers;  // names in lower case

    bool ok() const { return status == 200; }
};

class Http {
public:
    explicit Http(Background&);
    ~Http();  // ends what is still running

    Ref<Counted> send(HttpRequest, Call<void(const HttpReply&)> done, Background::Progress progress = {});

private:
    class Worker;
    Background& background_;
    std::unique_ptr<Worker> worker_;
};

}  // namespace engine
