/*
 * Keeps a queue of files and runs up to four requests at once; each ended request reports to the
 * handler and lets next() fill its place. DownloaderZip adds a background job that unpacks an
 * archive and reports its steps through a second handler.
 */
#include "platform/zr/Downloader.h"

#include "platform/engine/Archive.h"
#include "platform/engine/Files.h"

#include <filesystem>

namespace zr {

static constexpr std::size_t maxActive = 4;

// An archive that exceeds these limits was made to fill the disk: pictures and sounds are compressed already.
static constexpr std::uint64_t maxGrowth = 20, allowance = 16 << 20;

void Downloader::pushFile(const std::string& localPath, const std::string& url, std::int64_t limit) {
    waiting_.push_back({localPath, url, limit});
    if (started_) next();
}

void Downloader::start() {
    started_ = true;
    next();
}

void Downloader::next() {
    // The handler may have cleared this object just before onEnded() calls this, so dead() is
    // asked first.
    while (!dead() && !waiting_.empty() && active_.size() < maxActive) {
        File file = std::move(waiting_.front());
        waiting_.pop_front();
        engine::HttpRequest request{
            .url = file.url, .timeout = timeout_, .limit = std::uint64_t(file.limit), .saveTo = file.path};
        // The callbacks find their file by path, as entries of active_ move when others are added
        // or erased.
        file.request = http_.send(std::move(request), [this, path = file.path](const engine::HttpReply& reply) {
            onEnded(path, reply);
        }, [this, path = file.path](std::int64_t done, std::int64_t) {
            for (File& one : active_) {
                if (one.path == path) one.size = done;
            }
            if (handler_) handler_({.downloadedSize = downloadedBytes(), .filename = path});
        });
        active_.push_back(std::move(file));
    }
}

void Downloader::onEnded(const std::string& path, const engine::HttpReply& reply) {
    auto file = std::find_if(active_.begin(), active_.end(), [&](const File& one) { return one.path == path; });
    DownloadRecord record{.status = 1, .filename = path, .ret = reply.ok(), .size = file->size, .md5 = reply.md5};
    // The bytes of a failed file leave the total, so downloadedSize can fall.
    if (record.ret) endedSize_ += file->size;
    active_.erase(file);
    // Counted after the erase, or a received file would count twice.
    record.downloadedSize = downloadedBytes();
    if (handler_) handler_(record);
    next();
}

std::int64_t Downloader::downloadedBytes() const {
    std::int64_t size = endedSize_;
    for (const File& file : active_) size += file.size;
    return size;
}

void Downloader::onClear() {
    // active_ is emptied first, so that clearing a request can't change the list being walked.
    for (File& file : std::exchange(active_, {})) file.request->clear();
    waiting_.clear();
    handler_ = {};
}

void DownloaderZip::unCompress(const std::string& archivePath) {
    auto isUnpacked = std::make_shared<bool>(false);  // shared, as the thread may outlive this object
    unpacking_ = background_.run([isUnpacked, archivePath, isWanted = isWanted_](engine::Background::Job& job) {
        engine::Archive archive(archivePath);
        if (isWanted) archive.leaveOut(std::not_fn(isWanted));
        // An archive of 1 MiB may grow to 16 + 20 = 36 MiB. The fixed part leaves room for small
        // archives that pack well.
        std::uint64_t limit = allowance + maxGrowth * std::filesystem::file_size(archivePath);
        std::size_t files = archive.entries().size();
        job.total = std::int64_t(files + 1);  // the last step deletes the archive
        *isUnpacked = archive.unpack(archivePath.substr(0, archivePath.rfind('/')), [&](std::size_t done) {
            job.done = std::int64_t(done);
            return !job.cancelled;
        }, limit);
        // Deleted only after complete unpacking; a cancelled or damaged archive stays.
        if (*isUnpacked) engine::removeAll(archivePath);
    }, [this, isUnpacked] {
        if (unpackHandler_) *isUnpacked ? unpackHandler_(total_, total_) : unpackHandler_(0, -1);
    }, [this](std::int64_t done, std::int64_t total) {
        total_ = int(total);
        // The step with done == total is left to the end callback, so the handler gets it once.
        if (unpackHandler_ && done < total) unpackHandler_(int(done), total_);
    });
}

void DownloaderZip::onClear() {
    if (unpacking_) unpacking_->clear();
    unpackHandler_ = {};
    Downloader::onClear();
}

}
