#pragma once
// A running web request. Until it ends, only the web thread uses it, apart from the atomic members of Job.

#include "platform/engine/Http.h"
#include "platform/zr/Digest.h"

#include <cstdio>
#include <curl/curl.h>
#include <list>

namespace engine {

class Transfer : public Background::Job {
public:
    explicit Transfer(HttpRequest request) : request_(std::move(request)) {}
    ~Transfer() override;

    bool begin(const std::list<std::shared_ptr<Transfer>>& others);  // false: the request has failed already
    bool end(CURLcode result);                                       // false: the request must begin once more
    CURL* easy() const { return easy_; }

    HttpReply reply;

private:
    void setOptions();
    std::string readTag() const;
    void goOnFromPart();
    void header(std::string_view line);
    bool take(std::string_view bytes);
    bool openPart();
    void finishFile();
    void failed(std::string error);

    std::string partPath() const { return request_.saveTo + ".part"; }
    // The tag identifies the file's version on the server, to see whether it has changed.
    std::string tagPath() const { return partPath() + ".tag"; }

    HttpRequest request_;
    CURL* easy_ = nullptr;
    curl_slist* headers_ = nullptr;
    curl_mime* form_ = nullptr;
    std::FILE* file_ = nullptr;
    zr::Digest digest_;
    std::int64_t resumedAt_ = 0, taken_ = 0;
    std::string problem_;
    bool restarted_ = false;
};

}  // namespace engine
