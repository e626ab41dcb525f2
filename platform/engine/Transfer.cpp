/*
 * Carries out one HTTP request with libcurl. begin() sets the options, libcurl then calls back
 * with headers, data and progress, and end() turns the outcome into a reply or an error. A reply
 * is kept in memory or, if it is to be saved, written to a partial file that takes its final name
 * only when it is complete. The tag stored beside that file lets a later try ask for the rest. If
 * the server refuses the rest, end() returns false once, and the request must begin again from
 * nothing.
 */
#include "platform/engine/Transfer.h"

#include "platform/base/Errors.h"
#include "platform/engine/Files.h"

#include <filesystem>
#include <unistd.h>

namespace engine {

// A slower transfer is aborted. The next try continues a file that has a tag.
static constexpr long minBytesPerSecond = 100, maxSlowSeconds = 60;

// The headers and the form go after the handle that points to them. A partial file stays on the
// disk for the next try.
Transfer::~Transfer() {
    if (file_) std::fclose(file_);
    curl_easy_cleanup(easy_);
    curl_slist_free_all(headers_);
    curl_mime_free(form_);
}

bool Transfer::begin(const std::list<std::shared_ptr<Transfer>>& others) {
    try {
        for (auto& other : others) {
            // Two transfers to one path would write to the same partial file. Replies kept in
            // memory can't collide.
            require(request_.saveTo.empty() || other->request_.saveTo != request_.saveTo,
                    "the file is on its way already");
        }
        if (!easy_) easy_ = curl_easy_init();
        setOptions();
        return true;
    } catch (const std::exception& error) {
        failed(error.what());
        return false;
    }
}

void Transfer::setOptions() {
    // The option takes a variadic argument whose type libcurl can't check, so numbers are passed
    // as `long` or `curl_off_t`. A refused option throws, and begin() reports it.
    auto set = [&](CURLoption option, auto value) {
        require(curl_easy_setopt(easy_, option, value) == CURLE_OK, "the request can't be made");
    };
    set(CURLOPT_URL, request_.url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, request_.url.starts_with("https:") ? "https" : "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 5L);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_CONNECTTIMEOUT, 20L);
    set(CURLOPT_LOW_SPEED_LIMIT, minBytesPerSecond);
    set(CURLOPT_LOW_SPEED_TIME, maxSlowSeconds);
    set(CURLOPT_TIMEOUT_MS, long(request_.timeout * 1000));
    set(CURLOPT_USERAGENT, "Velkaro");
    if (request_.saveTo.empty()) set(CURLOPT_ACCEPT_ENCODING, "");
    for (const char* here : {"http://127.0.0.1", "http://localhost"}) {
        if (request_.url.starts_with(here)) set(CURLOPT_PROXY, "");  // no proxy, even if the system has one
    }

    curl_slist_free_all(std::exchange(headers_, nullptr));
    headers_ = curl_slist_append(nullptr, "Expect:");  // sends the body at once
    for (const std::string& header : request_.headers) {
        // A line break inside would start another header.
        require(header.find_first_of("\r\n") == header.npos, "a header is one line");
        headers_ = curl_slist_append(headers_, header.c_str());
    }
    // libcurl doesn't copy these bytes, so the body must stay unchanged until the transfer is
    // over.
    if (request_.body) {
        set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request_.body->size()));
        set(CURLOPT_POSTFIELDS, request_.body->c_str());
    }
    if (!request_.uploadField.empty()) {
        curl_mime_free(form_);
        form_ = curl_mime_init(easy_);
        curl_mimepart* field = curl_mime_addpart(form_);
        curl_mime_name(field, request_.uploadField.c_str());
        require(curl_mime_filedata(field, request_.uploadFile.c_str()) == CURLE_OK, "the file to send can't be read");
        set(CURLOPT_MIMEPOST, form_);
    }
    // Has to run before the list of headers is set, because it may append to it.
    if (!request_.saveTo.empty()) goOnFromPart();
    set(CURLOPT_HTTPHEADER, headers_);

    set(CURLOPT_HEADERDATA, this);
    set(CURLOPT_HEADERFUNCTION, +[](char* line, std::size_t, std::size_t size, void* self) {
        static_cast<Transfer*>(self)->header({line, size});
        return size;
    });
    set(CURLOPT_WRITEDATA, this);
    set(CURLOPT_WRITEFUNCTION, +[](char* bytes, std::size_t, std::size_t size, void* self) {
        // Taking fewer bytes than were offered makes libcurl abort, and end() then reports
        // `problem_`.
        return static_cast<Transfer*>(self)->take({bytes, size}) ? size : std::size_t(0);
    });
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_XFERINFODATA, this);
    set(CURLOPT_XFERINFOFUNCTION, +[](void* self, curl_off_t total, curl_off_t now, curl_off_t, curl_off_t) {
        auto& transfer = *static_cast<Transfer*>(self);
        // libcurl counts only this reply. With 600 bytes there already and 400 to come, the total
        // is 1000. It stays 0 while the length is unknown.
        transfer.total = total ? transfer.resumedAt_ + total : 0;
        transfer.done = transfer.resumedAt_ + now;
        // Anything but 0 aborts the transfer.
        return int(transfer.cancelled);
    });
}

// Without a valid tag, the transfer starts anew.
std::string Transfer::readTag() const {
    constexpr std::uintmax_t longest = 1000;
    std::error_code unknown;
    auto size = std::filesystem::file_size(tagPath(), unknown);
    if (unknown || size == 0 || size > longest) return {};
    std::string tag = readFile(tagPath(), longest);
    // The tag is sent back as a header, so it must be a single line.
    return tag.find_first_of("\r\n") == tag.npos ? tag : "";
}

// Requests only the rest, if the file is still the same.
void Transfer::goOnFromPart() {
    std::error_code unknown;
    auto size = std::filesystem::file_size(partPath(), unknown);
    std::string tag = readTag();
    if (unknown || size == 0 || tag.empty()) return;
    // With 600 bytes there, asks for `600-`. If the tag still fits, the server answers 206 with
    // the rest, otherwise 200 with the whole file. openPart() handles both.
    std::string range = std::to_string(size) + "-";
    require(curl_easy_setopt(easy_, CURLOPT_RANGE, range.c_str()) == CURLE_OK, "the request can't be made");
    headers_ = curl_slist_append(headers_, ("If-Range: " + tag).c_str());
    resumedAt_ = std::int64_t(size);
}

void Transfer::header(std::string_view line) {
    if (line.starts_with("HTTP/")) {  // a reply begins; a redirect brings several
        reply.headers.clear();
        return;
    }
    while (!line.empty() && std::uint8_t(line.back()) <= ' ') line.remove_suffix(1);
    std::size_t colon = line.find(':');
    // The blank line that ends the headers has no colon. The limit keeps an endless reply from
    // filling the memory.
    if (colon == line.npos || reply.headers.size() >= 200) return;
    std::string name(line.substr(0, colon));
    // Names may come in any case, but are looked up in small letters, such as `etag`.
    for (char& letter : name) letter = char(std::tolower(std::uint8_t(letter)));
    // With an empty value the search finds nothing, and the minimum then removes the whole line
    // instead of going past its end.
    line.remove_prefix(std::min(line.size(), line.find_first_not_of(' ', colon + 1)));
    reply.headers[name] = line;
}

bool Transfer::take(std::string_view bytes) {
    long status = 0;
    curl_easy_getinfo(easy_, CURLINFO_RESPONSE_CODE, &status);
    // The text of an error page goes to the body, not into the file.
    bool saved = !request_.saveTo.empty() && (status == 200 || status == 206);
    // Opened with the first data, when the status and headers are known. It also sets `taken_`, so
    // it must come before the count.
    if (saved && !file_ && !openPart()) return false;
    taken_ += std::int64_t(bytes.size());
    // For a resumed file, the part that was there counts too.
    if (std::uint64_t(taken_) > request_.limit) {
        problem_ = "the reply is larger than " + std::to_string(request_.limit) + " bytes";
        return false;
    }
    if (!saved) {
        reply.body += bytes;
        return true;
    }
    digest_.add(bytes);
    if (std::fwrite(bytes.data(), 1, bytes.size(), file_) == bytes.size()) return true;
    problem_ = "the file can't be written";
    return false;
}

bool Transfer::openPart() {
    try {
        long status = 0;
        curl_easy_getinfo(easy_, CURLINFO_RESPONSE_CODE, &status);
        if (status == 206) {
            std::string from = "bytes " + std::to_string(resumedAt_) + "-";
            // The rest must begin exactly where the partial file ends, or the pieces wouldn't fit
            // together.
            require(resumedAt_ > 0 && reply.headers["content-range"].starts_with(from),
                    "the reply is another part of the file");
            // Feeds the old bytes to the digest, so that the MD5 covers the whole file.
            require(digest_.addFile(partPath()) == resumedAt_, "the part that was there can't be read");
            taken_ = resumedAt_;
        } else {
            resumedAt_ = 0;
            removeAll(tagPath());  // the partial data is thrown away, so its tag must go first
            std::string tag = reply.headers["etag"];
            // A weak tag doesn't promise equal bytes, so the date serves instead. Without either,
            // the next try starts anew.
            if (tag.empty() || tag.starts_with("W/")) tag = reply.headers["last-modified"];
            makeFolder(std::filesystem::path(partPath()).parent_path().string());
            file_ = std::fopen(partPath().c_str(), "wb");
            // Written only once the old data is gone, so a tag never stands beside data of another
            // version.
            if (file_ && !tag.empty()) writeFile(tagPath(), tag);
        }
        // For a 206, appends to what is there.
        if (!file_) file_ = std::fopen(partPath().c_str(), "ab");
        require(file_ != nullptr, "the file can't be written");
        return true;
    } catch (const std::exception& error) {
        problem_ = error.what();
        return false;
    }
}

void Transfer::finishFile() {
    if (!file_) require(openPart(), problem_);  // the reply had no content, so the file is empty
    // The data must be on the disk before the file gets its name, or a crash could leave a damaged
    // file under it.
    bool written = std::fflush(file_) == 0 && fsync(fileno(file_)) == 0;
    // `&=` closes the file even if flushing failed, and the empty `file_` keeps the destructor
    // from closing it again.
    written &= std::fclose(std::exchange(file_, nullptr)) == 0;
    require(written, "the file can't be written");
    moveFile(partPath(), request_.saveTo);
    removeAll(tagPath());
    reply.md5 = digest_.finish();
    // A resumed file is complete now, so its 206 becomes 200.
    reply.status = 200;
}

bool Transfer::end(CURLcode result) {
    // The partial file and its tag stay, so the next try can go on from there.
    if (file_ && result != CURLE_OK) std::fclose(std::exchange(file_, nullptr));
    if (result != CURLE_OK) {
        failed(problem_.empty() ? curl_easy_strerror(result) : problem_);
        return true;
    }
    long status = 0;
    curl_easy_getinfo(easy_, CURLINFO_RESPONSE_CODE, &status);
    reply.status = int(status);
    try {
        // The server says that the partial data doesn't fit the file
        if (status == 416 && resumedAt_ > 0 && !std::exchange(restarted_, true)) {
            removeAll(partPath());
            removeAll(tagPath());
            resumedAt_ = taken_ = 0;
            reply = {};
            // Takes back the range as well, which setOptions() wouldn't reset. `restarted_` allows
            // this only once.
            curl_easy_reset(easy_);
            return false;
        }
        // Another status, such as 404, isn't an error here: the caller finds it in the reply.
        if (!request_.saveTo.empty() && (status == 200 || status == 206)) finishFile();
    } catch (const std::exception& error) {
        failed(error.what());
        return true;
    }
    ended = true;
    return true;
}

void Transfer::failed(std::string error) {
    // A status of 0 tells a failed transfer from an answer of the server.
    reply.status = 0;
    reply.body.clear();
    reply.error = std::move(error);
    ended = true;
}

}  // namespace engine
