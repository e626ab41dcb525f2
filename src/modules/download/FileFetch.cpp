/*
 * Hands each file of an order to a zr::Downloader and compares the sum of what arrives with the
 * manifest. order_.files holds the unfinished files: a good file leaves it, a bad one is pushed
 * again until its retries are used up and then moves to failed_. When none remain, onEnd receives
 * failed_.
 */
#include "modules/download/FileFetch.h"

#include "core/Platform.h"
#include "modules/sdk/WebLogic.h"
#include "platform/engine/Http.h"
#include "platform/zr/Digest.h"
#include "platform/zr/Downloader.h"

#include <fmt/format.h>

static constexpr double manifestTimeout = 30;
static constexpr std::int64_t timeToTellSpeed = 300;  // milliseconds until the speed is shown

std::string megabytes(double bytes) { return fmt::format("{:.2f}MB", bytes / megabyte); }
std::string DownloadProgress::amounts() const { return megabytes(double(bytes)) + "/" + megabytes(double(allBytes)); }

std::string DownloadProgress::speed() const {
    std::int64_t passed = milliseconds() - began;
    // 0.60 MB in 500 ms give "1.20MB/s". The lower limit on the time also rules out a division by
    // zero.
    return bytes == 0 || passed < timeToTellSpeed ? "" : megabytes(double(bytes) * 1000 / double(passed)) + "/s";
}

static std::string asUrlPath(std::string_view path) {
    std::string url;
    for (unsigned char letter : path) {
        // Letters outside ASCII are escaped byte by byte: a space becomes %20, and 旧 becomes
        // %E6%97%A7.
        bool plain = (letter < 128 && std::isalnum(letter)) ||
                     std::string_view("/._-").find(char(letter)) != std::string_view::npos;
        url += plain ? std::string(1, char(letter)) : fmt::format("%{:02X}", letter);
    }
    return url;
}

FileFetch::FileFetch(Order order) : order_(std::move(order)) {}
FileFetch::~FileFetch() = default;

void FileFetch::start() {
    // With nothing to fetch, onEnd runs before start() returns.
    if (order_.files.empty()) return std::exchange(order_.onEnd, {})({});
    progress_ = {.allFiles = int(order_.files.size()), .began = milliseconds()};
    downloader_ = make<zr::Downloader>(http());
    downloader_->registerScriptHandler([this](const zr::DownloadRecord& record) { onRecord(record); });
    for (const auto& [path, entry] : order_.files) {
        progress_.allBytes += entry.size;
        push(path);
    }
    downloader_->start();
}

// The limit stops files that are much too long. The checksum finds all other wrong ones.
void FileFetch::push(const std::string& path) {
    downloader_->pushFile(order_.staging + path, order_.address + asUrlPath(path), order_.files.at(path).size + 1);
}

void FileFetch::onRecord(const zr::DownloadRecord& record) {
    if (record.status == 1) fileEnded(record.filename.substr(order_.staging.size()), record);
    // A file may deliver one byte more than its entry says, so the sum is capped to keep the
    // progress within its total.
    progress_.bytes = std::min(record.downloadedSize, progress_.allBytes);
    order_.onProgress(progress_);
    // onProgress may have released this fetch, and then onEnd must not follow.
    if (dead() || !order_.files.empty()) return;
    auto onEnd = order_.onEnd;
    clear();
    onEnd(failed_);
}

void FileFetch::fileEnded(const std::string& path, const zr::DownloadRecord& record) {
    bool isValid = record.ret && record.md5 == order_.files.at(path).md5;
    if (record.ret && !isValid) webLogic().uploadError("download error ====>> file:" + path + " md5:" + record.md5);
    // The entry must still be in order_.files here, as push reads its size. With 3 retries the
    // counter passes at 0, 1 and 2, which makes 4 attempts.
    if (!isValid && retried_[path]++ < order_.retries) return push(path);
    if (isValid) ++progress_.files;
    else failed_[path] = order_.files.at(path);
    order_.files.erase(path);
}

void FileFetch::onClear() {
    if (downloader_) downloader_->clear();
}

void fetchManifest(Scope& scope, const std::string& url, const std::string& md5, ManifestAnswer answer) {
    scope.add(http().send({.url = url, .timeout = manifestTimeout}, [md5, answer](const engine::HttpReply& reply) {
        // Only a body with the right sum is parsed. A wrong one is reported as reached but without
        // a manifest.
        bool isValid = reply.ok() && zr::MD5(reply.body) == md5;
        answer(reply.ok(), isValid ? update::parseManifest(reply.body) : std::nullopt);
    }));
}

void excludeStaged(update::Manifest& files, const std::string& staging) {
    std::erase_if(files, [&](const auto& file) { return zr::getFileMD5(staging + file.first) == file.second.md5; });
}
