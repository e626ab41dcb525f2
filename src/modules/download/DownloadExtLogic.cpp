/*
 * Fetches the queued extension packs one after another into a staging folder, as one archive or as
 * single files, and has hotUpdate() save each as installed. next() is the hub: it drops packs that
 * are done or given up and starts the current one. Success ends in downloadEnd(), a failure in
 * tryAgain() and foreign files in refuse(), and all three lead back to next(). Every pending step
 * hangs on work_, so work_.end() cancels the fetch as well as a waiting retry. running_ stays true
 * between attempts and falls in stopDownload().
 */
#include "modules/download/DownloadExtLogic.h"

#include "config/ExtRow.h"
#include "core/Client.h"
#include "core/DownloadedContent.h"
#include "core/managers/ExtPacks.h"
#include "modules/download/Download.h"
#include "modules/download/DownloadLogic.h"
#include "modules/download/ExtLists.h"
#include "modules/master/Master.h"
#include "modules/sdk/WebLogic.h"
#include "platform/engine/Files.h"
#include "platform/zr/Digest.h"
#include "platform/zr/Downloader.h"

#include <filesystem>

static constexpr double retryDelay = 3, archiveTimeout = 3000;
static constexpr int maxArchiveAttempts = 3;  // then a damaged archive isn't fetched again

// The pause before a pack's files are fetched: longer if the connection to the game server is slow.
static double queueDelay() {
    // A delay of 650 gives a pause of 1 second, 450 gives 0.5 and 200 gives 0.1.
    int netDelay = master().login().netDelay;
    return netDelay >= 600 ? 1 : netDelay >= 300 ? 0.5 : 0.1;
}

// ---- questions

bool DownloadExtLogic::isOn() { return config().IsExt && config().IsExtUpdate; }
bool DownloadExtLogic::hasExt(const std::string& pack) {
    // An empty name counts as installed, so download() returns at once for it.
    return pack.empty() || hotUpdate().getVersionInfo()["extList"][pack].isText();
}

// A pack is on offer if the server lists a checksum for it and it is neither given up nor refused.
// The refusal is looked up by checksum, so it concerns this content and not the pack's name.
bool DownloadExtLogic::hasServerExt(const std::string& pack) const {
    const Value& sum = hotUpdate().getServerVersionInfo()["extList"][pack];
    return isOn() && sum.isText() && !givenUp_.contains(pack) &&
           !DownloadedContent::isRefused(files().writablePath(), sum.text());
}

ExtLoadingType DownloadExtLogic::loadingType(const std::string& pack) {
    for (const ExtRow& row : conf::ext_cfg().rows()) {
        if (row.name == pack) return row.isAuto() ? ExtLoadingTypeAuto : ExtLoadingTypeManual;
    }
    return ExtLoadingTypeNone;
}

std::string DownloadExtLogic::staging() const {
    return DownloadedContent::stagingFolder(files().writablePath(), currentPack());
}

// ---- asking and stopping

void DownloadExtLogic::download(const std::string& pack) {
    if (!isOn() || hasExt(pack)) return;
    // Asking again gives a pack that was given up another chance. This must come before
    // hasServerExt(), which is false as long as the name is in givenUp_.
    givenUp_.erase(pack);
    if (!contains(queue_, pack)) queue_.push_back(pack);
    if (loadingType(pack) == ExtLoadingTypeManual && hasServerExt(pack)) {
        kept<DownloadInfo>().manualDownloadExtState = Download_State_Loading;
    }
    // If a pack is running, the new one just waits; next() reaches it when those before it are
    // through.
    if (!running_) next();
}

// Keeps the queue, so a later download() goes on with the packs still in it. stopManulDownload()
// empties it first.
void DownloadExtLogic::stopDownload() {
    work_.end();
    running_ = false;
    failures_ = {};
    progress_ = {};
    eventBus().dispatch(Event::DownloadExt{});
}

void DownloadExtLogic::stopManulDownload() {
    queue_.clear();
    stopDownload();
}

// ---- fetching one pack

bool DownloadExtLogic::comesAsArchive() const {
    // Without an entry for the archive, the pack comes as single files.
    return config().ExtZip && hotUpdate().getServerVersionInfo()["extZipList"][currentPack()].isObject();
}

void DownloadExtLogic::next() {
    work_.end();
    // Callers rely on this to move on: they mark a pack as installed or given up, and it leaves
    // the queue here.
    std::erase_if(queue_, [this](const std::string& pack) { return hasExt(pack) || !hasServerExt(pack); });
    if (queue_.empty()) {
        stopDownload();
        return eventBus().dispatch(Event::ExtDownloadFinish{});
    }
    running_ = true;
    progress_ = {};
    if (comesAsArchive()) downloadZip();
    else startDiffFile();
    eventBus().dispatch(Event::DownloadExt{});
}

void DownloadExtLogic::startDiffFile() {
    std::string url = hotUpdate().getUpdateUrl() + update::getExtFileMapPath(currentPack());
    std::string sum = hotUpdate().getServerVersionInfo()["extList"][currentPack()].text();
    fetchManifest(work_, url, sum, [this](bool, const std::optional<update::Manifest>& manifest) {
        if (!manifest) return tryAgain();
        // The pause hangs on work_ too, so a stop during it prevents the download.
        timers().after(work_, queueDelay(), [this, manifest] { startDownload(*manifest); });
    });
}

// A pack may only contain files in its own folders. Others could replace what the client needs to start.
static bool isOfItsFoldersOnly(const std::string& pack, const update::Manifest& manifest) {
    const std::vector<std::string> own = Common::extLists("")[pack];  // the pack's folders, and single files
    return std::ranges::all_of(manifest, [&own](const auto& file) {
        return std::ranges::any_of(own, [&path = file.first](const std::string& place) {
            // The slash keeps out folders that merely begin alike: the place "a/b" covers
            // "a/b/c.png" but not "a/bc.png".
            return path == place || path.starts_with(place + "/");
        });
    });
}

// The pack must be in givenUp_ before next() runs, or it would be fetched again at once. The
// staged files go as well, so that no later attempt builds on them.
void DownloadExtLogic::refuse() {
    std::string pack = currentPack();
    webLogic().uploadError("an extension pack brings files that aren't its own: " + pack);
    engine::removeAll(staging());
    givenUp_.insert(pack);
    failures_ = {};
    next();
}

static std::int64_t sizeOf(const update::Manifest& files) {
    std::int64_t bytes = 0;
    for (const auto& [path, file] : files) bytes += file.size;
    return bytes;
}

// Finds in a thread which files a stopped download has brought already.
void DownloadExtLogic::startDownload(const update::Manifest& manifest) {
    // Checked before any file is fetched; an archive can be checked only after unpacking, in
    // unpacked().
    if (!isOfItsFoldersOnly(currentPack(), manifest)) return refuse();
    // Shared, because the thread strikes out the files already there and the callback then reads
    // the rest. The thread gets the folder's name as a copy and so needs nothing of this object.
    auto missing = std::make_shared<update::Manifest>(manifest);
    auto search = [missing, staging = staging()](auto&) { excludeStaged(*missing, staging); };
    work_.add(background().run(search, [this, manifest, missing] { fetchFiles(manifest, *missing); }));
}

void DownloadExtLogic::fetchFiles(const update::Manifest& manifest, const update::Manifest& missing) {
    FileFetch::Order order{.address = hotUpdate().getUpdateUrl(), .staging = staging(), .files = missing};
    // With 10 MB in the manifest and 4 MB missing, 6 MB are staged; tell() adds them, so a resumed
    // pack doesn't seem to begin at 0.
    std::int64_t staged = sizeOf(manifest) - sizeOf(order.files);
    order.onProgress = [this, staged](const DownloadProgress& progress) { tell(progress, staged); };
    // Keeps the full manifest, not just the missing files, since downloadEnd() has to save the
    // whole pack.
    order.onEnd = [this, manifest](const update::Manifest& failed) {
        if (failed.empty()) downloadEnd(manifest);
        else tryAgain();
    };
    auto fetch = make<FileFetch>(std::move(order));
    work_.add(fetch);
    fetch->start();
}

void DownloadExtLogic::downloadZip() {
    const Value& expected = hotUpdate().getServerVersionInfo()["extZipList"][currentPack()];
    std::string archive = currentPack() + ".zip", file = staging() + archive, md5 = expected["md5"].text();
    progress_ = {.allBytes = expected["size"].whole(), .allFiles = 1, .began = milliseconds()};

    auto downloader = make<zr::DownloaderZip>(http(), background());
    work_.add(downloader);
    downloader->setTimeoutForRead(archiveTimeout);
    downloader->setUnpackFilter(update::isContentPath);
    // The handler refers to the downloader without owning it; an owning reference stored in its
    // own handler would keep it alive forever. Status 0 means still under way. After that, a
    // matching checksum leads to unpacking, a wrong one is reported and counts as a damaged
    // archive, and a failed transfer is simply tried again.
    downloader->registerScriptHandler(
        [this, archive, md5, &downloader = *downloader](const zr::DownloadRecord& record) {
        progress_.bytes = record.downloadedSize;
        if (record.status == 0) return tell(progress_);
        if (record.ret && record.md5 == md5) return downloader.unCompress(record.filename);
        if (record.ret) webLogic().uploadError("download zip error ====>> file:" + archive + " md5:" + record.md5);
        tryAgain(record.ret);
    });
    downloader->registerUnCompressHandler([this](int num, int total) {
        // A negative total signals that unpacking failed. The archive had arrived, so this counts
        // towards the limit of attempts.
        if (total < 0) return tryAgain(true);
        eventBus().dispatch(Event::UncompressProcess{num, total});
        if (num == total) unpacked();
    });
    downloader->pushFile(file, hotUpdate().getUpdateUrl() + archive, progress_.allBytes + 1);
    downloader->start();
}

// Of content files only.
static update::Manifest manifestOf(const std::string& folder) {
    // An archive comes without a manifest, so one is built from the files that were unpacked.
    update::Manifest manifest;
    for (const std::string& path : engine::listFiles(folder)) {
        if (!update::isContentPath(path)) continue;
        std::string file = folder + path;
        manifest[path] = {zr::getFileMD5(file), std::int64_t(std::filesystem::file_size(file))};
    }
    return manifest;
}

// Reads the files in a thread.
void DownloadExtLogic::unpacked() {
    auto manifest = std::make_shared<std::optional<update::Manifest>>();  // none, if a file can't be read
    // std::filesystem::file_size throws if it fails; the assignment then doesn't happen and the
    // manifest stays empty.
    auto read = [manifest, staging = staging()](auto&) { *manifest = manifestOf(staging); };
    work_.add(background().run(read, [this, manifest] {
        if (!*manifest) return tryAgain(true);
        if (isOfItsFoldersOnly(currentPack(), **manifest)) downloadEnd(**manifest);
        else refuse();
    }));
}

std::int64_t DownloadExtLogic::arrivedOf(const std::string& pack) const { return valueIn(arrived_, pack); }

// progress_ holds this attempt alone, while arrived_ includes what was staged before: 6 MB staged
// and 1 MB fetched make 7. Archives pass no staged bytes.
void DownloadExtLogic::tell(const DownloadProgress& progress, std::int64_t stagedBefore) {
    progress_ = progress;
    arrived_[currentPack()] = stagedBefore + progress.bytes;
    eventBus().dispatch(Event::DownloadExtProgress{});
}

// Only archives that arrived but couldn't be used count towards giving up: the third one puts the
// pack into givenUp_, and next() drops it after the pause. Failed connections merely raise inARow,
// so they are retried every 3 seconds without limit.
void DownloadExtLogic::tryAgain(bool hasArchiveArrived) {
    work_.end();
    ++failures_.inARow;
    failures_.ofArchives += hasArchiveArrived;
    const bool givesUp = failures_.ofArchives >= maxArchiveAttempts;
    if (givesUp) givenUp_.insert(currentPack());
    timers().after(work_, retryDelay, [this, givesUp] {
        // The counts belong to the pack given up; the next one in the queue starts with none.
        if (givesUp) failures_ = {};
        next();
    });
    eventBus().dispatch(Event::DownloadExt{});
}

void DownloadExtLogic::downloadEnd(const update::Manifest& manifest) {
    std::string pack = currentPack();
    // An archive that can't be saved counts as a used attempt, so it isn't fetched over and over.
    if (!hotUpdate().saveExtVersion(pack, manifest)) return tryAgain(comesAsArchive());
    failures_ = {};
    notifyPackArrived(pack);
    // The pack now counts as installed, so next() removes it from the queue and goes on to the
    // following one.
    next();
}
