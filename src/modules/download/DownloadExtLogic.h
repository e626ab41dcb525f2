#pragma once
// Fetches extension packs while the client runs, file by file or as one archive, one pack at a time. A pack is in use
// as soon as it is complete (Event::ExtReady). Download.h decides which pack is fetched when.

#include "core/Kept.h"
#include "modules/download/FileFetch.h"

#include <set>

enum ExtLoadingType { ExtLoadingTypeNone, ExtLoadingTypeAuto, ExtLoadingTypeManual };

namespace Event {
struct DownloadExt {};  // a download has begun, failed, stopped or ended
struct DownloadExtProgress {};
struct ExtDownloadFinish {};  // the queue is empty: its packs are installed or unavailable
struct UncompressProcess {
    int num, total;  // files of an archive
};
}

class DownloadExtLogic {  // packDownloads()
public:
    static bool isOn();                                // this build has packs, and may fetch them
    static bool hasExt(const std::string& pack);       // the pack is installed
    bool hasServerExt(const std::string& pack) const;  // the server has it, and it wasn't given up
    static ExtLoadingType loadingType(const std::string& pack);

    void download(const std::string& pack);  // queues the pack
    void stopDownload();                     // the next download() continues the queue
    void stopManulDownload();                // also clears the queue

    bool isRunning() const { return running_; }
    bool isdownloading() const { return !queue_.empty(); }  // also while stopped
    std::string currentPack() const { return queue_.empty() ? "" : queue_.front(); }
    const DownloadProgress& getProgress() const { return progress_; }
    std::int64_t arrivedOf(const std::string& pack) const;  // bytes, also for a paused download
    int failures() const { return failures_.inARow; }       // failed attempts

private:
    bool comesAsArchive() const;  // the current pack
    void next();
    void startDiffFile();  // fetches the pack's manifest, then its files
    void startDownload(const update::Manifest& manifest);
    void fetchFiles(const update::Manifest& manifest, const update::Manifest& missing);
    void downloadZip();
    void unpacked();
    void tell(const DownloadProgress& progress, std::int64_t stagedBefore = 0);
    void tryAgain(bool hasArchiveArrived = false);  // without limit, except for a damaged archive
    void refuse();                                  // skips the current pack until download() is called for it
    void downloadEnd(const update::Manifest& manifest);
    std::string staging() const;

    std::vector<std::string> queue_;
    std::set<std::string> givenUp_;
    bool running_ = false;
    struct {
        int inARow = 0;      // for any reason
        int ofArchives = 0;  // archives that arrived damaged, or whose files couldn't be saved
    } failures_;
    DownloadProgress progress_;
    std::map<std::string, std::int64_t> arrived_;
    Scope work_;
};
inline DownloadExtLogic& packDownloads() { return kept<DownloadExtLogic>(); }
