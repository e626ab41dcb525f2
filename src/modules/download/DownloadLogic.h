#pragma once
// The hot update: checks whether the installed content is the one that a server wants, and fetches what differs. The
// update screen calls checkVersion, diffAllFile, startDownload and saveDownload, and then restarts the client. No new
// file is used before saveDownload has put all in place.

#include "core/Kept.h"
#include "modules/download/FileFetch.h"

#include <set>

class DownloadLogic {
public:
    // ---- the address of content and packs
    // `url`: a game server's own address, without the operating system's folder
    void combineUpdateUrl(const std::string& url);
    void setUpdateUrl(const std::string& url) { updateUrl_ = url + "/"; }
    std::string getUpdateUrl() const;
    bool isSecondaryUpdate() const;  // the last check was made at a game server's own address
    void setSecondaryUpdate(bool on);

    // ---- versions
    void checkVersion(Call<void(bool ok, bool newest)> answer);
    bool checkIsNewest();
    bool isUsableVersion();  // the server's version isn't older than the one first installed, so its packs fit
    const Value& getVersionInfo();
    const Value& getServerVersionInfo() const { return server_; }  // null before the first answer
    std::string packageVersion() { return std::to_string(getVersionInfo()["packageVersion"].whole()); }
    // 0: the server hasn't answered a check yet
    std::int64_t getLastCheckVersionTime() const { return lastCheckVersionTime_; }

    // Puts a pack's staged files in place, and records it as installed. False: the disk has failed.
    bool saveExtVersion(const std::string& pack, const update::Manifest& manifest);

    // ---- files
    void diffAllFile(Call<void(bool ok, std::int64_t bytes, int files)> answer);
    void startDownload(Call<void(bool ok)> onDone, Call<void(const DownloadProgress&)> onProgress);
    bool saveDownload();
    void stopDownload() { running_.end(); }

private:
    using Manifests = std::map<std::string, update::Manifest>;  // by file name
    void fetchManifests(std::map<std::string, std::string> sums, Call<void(bool ok)> done);
    void findChanges(Call<void()> done);
    bool install(const std::string& staging, std::vector<std::string> files, const Manifests&, const Value& record);

    std::string updateUrl_;
    Value installed_, server_;
    std::int64_t lastCheckVersionTime_ = 0;
    int versionRetries_ = 0, manifestRetries_ = 0, passRetries_ = 0;  // counted over the whole run

    Manifests newManifests_;
    update::Manifest changed_, missing_;  // all files of the update, and those that aren't staged yet
    int fileRetries_ = 0;
    Scope running_;
};
inline DownloadLogic& hotUpdate() { return kept<DownloadLogic>(); }
