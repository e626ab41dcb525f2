#pragma once
// Downloads files, a few at a time. The owner must keep a Ref to it. clear() stops it, even if the handler calls it. An
// incomplete download is continued when the same file is pushed again.

#include "platform/engine/Http.h"

#include <deque>

namespace zr {

struct DownloadRecord {
    int status = 0;                   // 0: progress, 1: a file has ended
    std::int64_t downloadedSize = 0;  // bytes so far, of all files
    std::string filename;             // the local path given to pushFile
    bool ret = false;                 // whether the file was received and written
    std::int64_t size = 0;            // bytes of the ended file
    std::string md5;
};

class Downloader : public Counted {
public:
    explicit Downloader(engine::Http& http) : http_(http) {}

    // May be called after start(), too. A file of more than `limit` bytes fails.
    void pushFile(const std::string& localPath, const std::string& url, std::int64_t limit = std::int64_t(4) << 30);
    void registerScriptHandler(Call<void(const DownloadRecord&)> handler) { handler_ = std::move(handler); }
    void start();

protected:
    void onClear() override;
    double timeout_ = 0;

private:
    struct File {
        std::string path, url;
        std::int64_t limit = 0, size = 0;
        Ref<Counted> request;
    };

    void next();
    void onEnded(const std::string& path, const engine::HttpReply&);
    std::int64_t downloadedBytes() const;

    engine::Http& http_;
    Call<void(const DownloadRecord&)> handler_;
    std::deque<File> waiting_;
    std::vector<File> active_;
    std::int64_t endedSize_ = 0;
    bool started_ = false;
};

// Downloads an archive, and unpacks it into its folder.
class DownloaderZip : public Downloader {
public:
    DownloaderZip(engine::Http& http, engine::Background& background) : Downloader(http), background_(background) {}

    void setTimeoutForRead(double seconds) { timeout_ = seconds; }  // for a whole download

    // Called when `num` of `total` steps are done: one for each file, and one to delete the archive. In the last call
    // both are equal, or total is -1 if the archive is damaged or the disk full.
    void registerUnCompressHandler(Call<void(int num, int total)> handler) { unpackHandler_ = std::move(handler); }
    void unCompress(const std::string& archivePath);
    void setUnpackFilter(std::function<bool(const std::string& name)> isWanted) { isWanted_ = std::move(isWanted); }

private:
    void onClear() override;

    engine::Background& background_;
    std::function<bool(const std::string&)> isWanted_;  // null: all files; called on another thread
    Call<void(int, int)> unpackHandler_;
    Ref<Counted> unpacking_;
    int total_ = 0;
};

}
