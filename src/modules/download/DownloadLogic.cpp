/*
 * Compares the installed version record with the server's, works out which files differ, stages
 * them and commits them together. checkVersion fills server_, which diffAllFile requires.
 * diffAllFile then leaves the new manifests in newManifests_ and the file lists in changed_ and
 * missing_; startDownload shrinks missing_, and saveDownload installs all of changed_ from the
 * staging folder. Requests, the search thread and the file fetch all belong to running_, so ending
 * that scope stops whichever is under way. installed_ changes only after a commit has succeeded.
 */
#include "modules/download/DownloadLogic.h"

#include "core/Client.h"
#include "core/DownloadedContent.h"
#include "modules/sdk/SdkInfo.h"
#include "platform/base/Json.h"
#include "platform/engine/Files.h"
#include "platform/engine/Http.h"
#include "platform/engine/Store.h"
#include "platform/zr/Digest.h"

static constexpr const char* DB_KEY_SECONDARY_UPDATE = "isSecondaryUpdate";
static constexpr const char* updateStaging = "update";
// Limits version checks, manifests, files and passes alike. A file that keeps failing is tried 4
// times in the first pass and once in each of up to 3 later passes, so 7 times.
static constexpr int maxRetries = 3;
static constexpr double versionTimeout = 10;
static constexpr std::uint64_t maxVersionFileSize = 1 << 20;

static std::string stagingOf(const std::string& name) {
    return DownloadedContent::stagingFolder(files().writablePath(), name);
}

// ---- the address

void DownloadLogic::combineUpdateUrl(const std::string& url) {
    setUpdateUrl(url + (sdkInfo().isIos ? "/ios" : "/android"));
}
// Both forms end in "/", so callers append file names directly.
std::string DownloadLogic::getUpdateUrl() const { return updateUrl_.empty() ? config().UpdateURL + "/" : updateUrl_; }
bool DownloadLogic::isSecondaryUpdate() const { return store().getBool(DB_KEY_SECONDARY_UPDATE); }

void DownloadLogic::setSecondaryUpdate(bool on) {
    store().setBool(DB_KEY_SECONDARY_UPDATE, on);
    store().flush();
}

// ---- versions

const Value& DownloadLogic::getVersionInfo() {
    if (!installed_.isNull()) return installed_;
    Value record = parseJson(files().read(update::versionFile));
    require(update::isVersionRecord(record), "version.json of the content is damaged");
    // Content that was never updated has no originVersion, so its own version becomes the origin.
    // saveDownload copies the installed record and replaces only packageVersion: content installed
    // as 5 and updated to 6 says origin 5, package 6.
    if (record["originVersion"].isNull()) record.set("originVersion", record["packageVersion"]);
    return installed_ = record;
}

bool DownloadLogic::isUsableVersion() {
    return !server_.isNull() && server_["packageVersion"].number() >= getVersionInfo()["originVersion"].number();
}

// The order of the tests matters. A refused update counts as newest even if a file is damaged, or
// the client would fetch again what broke its start. Versions are compared for equality, so a
// server can also lead back: with origin 5 and installed 7, a server at 6 gets its content
// fetched, while one at 4 is ignored.
bool DownloadLogic::checkIsNewest() {
    const Value& installed = getVersionInfo();
    if (DownloadedContent::isRefused(files().writablePath(), server_["fileMapMd5"].text())) return true;
    if (installed["dirty"].truth()) return false;  // a file is damaged
    return !isUsableVersion() || server_["packageVersion"].number() == installed["packageVersion"].number();
}

void DownloadLogic::checkVersion(Call<void(bool, bool)> answer) {
    engine::HttpRequest request{
        .url = getUpdateUrl() + update::versionFile, .timeout = versionTimeout, .limit = maxVersionFileSize};
    running_.add(http().send(request, [this, answer](const engine::HttpReply& reply) {
        // versionRetries_ isn't reset, so once 3 retries are used up, each later check has a
        // single attempt.
        if (!reply.ok() && versionRetries_ < maxRetries) {
            ++versionRetries_;
            return checkVersion(answer);
        }
        std::string parseError;
        Value record = parseJson(reply.body, &parseError);
        const bool ok = reply.ok() && update::isVersionRecord(record);
        // A bad answer leaves the last good record in server_.
        if (ok) {
            server_ = record;
            lastCheckVersionTime_ = gameClock().time();
        }
        answer(ok, ok && checkIsNewest());
    }));
}

// ---- what has changed

void DownloadLogic::diffAllFile(Call<void(bool, std::int64_t, int)> answer) {
    require(!server_.isNull(), "no version to compare with");
    std::map<std::string, std::string> sums{{update::baseManifestFile, server_["fileMapMd5"].text()}};
    const bool isDamaged = getVersionInfo()["dirty"].truth();
    for (const auto& [pack, installedSum] : getVersionInfo()["extList"].object()) {
        const Value& sum = server_["extList"][pack];
        // A pack whose sum is unchanged needs no comparison, unless a damaged file was found,
        // which may belong to it. A pack that the server no longer lists has no text here and is
        // dropped in saveDownload.
        if (sum.isText() && (sum != installedSum || isDamaged)) sums[update::getExtFileMapPath(pack)] = sum.text();
    }
    // Manifests of an earlier comparison would otherwise be installed along with the new ones.
    newManifests_.clear();
    fetchManifests(sums, [this, answer](bool ok) {
        if (!ok) return answer(false, 0, 0);
        findChanges([this, answer] {
            std::int64_t bytes = 0;
            for (const auto& [path, entry] : missing_) bytes += entry.size;
            answer(true, bytes, int(missing_.size()));
        });
    });
}

// Fetches one manifest at a time: a success removes its name from `sums`, a retry leaves it there,
// and the next call takes the first name that remains. A server that answers with a wrong file
// isn't asked again.
void DownloadLogic::fetchManifests(std::map<std::string, std::string> sums, Call<void(bool)> done) {
    if (sums.empty()) return done(true);
    std::string name = sums.begin()->first;
    auto onAnswer = [this, sums, name, done](bool reached, const std::optional<update::Manifest>& manifest) mutable {
        if (manifest) {
            newManifests_[name] = *manifest;
            sums.erase(name);
        } else if (!reached && manifestRetries_ < maxRetries) {
            ++manifestRetries_;
        } else {
            return done(false);
        }
        fetchManifests(sums, done);
    };
    fetchManifest(running_, getUpdateUrl() + name, sums.at(name), onAnswer);
}

// Runs in a thread, as it may have to read all of the content.
void DownloadLogic::findChanges(Call<void()> done) {
    struct Found {
        update::Manifest changed, missing;
    };
    // The thread works on copies of the manifests and writes only to `found`. The members change
    // in the callback, after the search has ended.
    auto found = std::make_shared<Found>();
    for (const auto& [name, manifest] : newManifests_) found->changed.insert(manifest.begin(), manifest.end());
    found->missing = found->changed;  // all files, if the search fails
    auto search = [found, manifests = newManifests_, &installed = files(), staging = stagingOf(updateStaging)](auto&) {
        update::Manifest changed;
        for (const auto& [name, manifest] : manifests) changed.insert(manifest.begin(), manifest.end());
        // Drops paths that an update may not touch and files whose installed copy already has the
        // right sum.
        std::erase_if(changed, [&](const auto& file) {
            const auto& [path, entry] = file;
            return !update::isUpdatable(path) || zr::getFileMD5(installed.find(path)) == entry.md5;
        });
        *found = {changed, changed};
        // Staged files leave only `missing`. If 3 files differ and 1 of them is staged, 2 are
        // fetched but all 3 are installed.
        excludeStaged(found->missing, staging);
    };
    running_.add(background().run(search, [this, found, done] {
        changed_ = found->changed;
        missing_ = found->missing;
        fileRetries_ = maxRetries;
        done();
    }));
}

// ---- fetching and installing

// The first pass retries each failed file; later passes try the rest once more.
void DownloadLogic::startDownload(Call<void(bool)> onDone, Call<void(const DownloadProgress&)> onProgress) {
    // quitting during the download doesn't count as a failed start of the game
    DownloadedContent::forgetFailedStarts(files().writablePath());
    auto passEnded = [this, onDone, onProgress](update::Manifest failed) {
        missing_ = std::move(failed);
        if (missing_.empty() || passRetries_ >= maxRetries) return onDone(missing_.empty());
        ++passRetries_;
        startDownload(onDone, onProgress);
    };
    auto fetch = make<FileFetch>(FileFetch::Order{getUpdateUrl(), stagingOf(updateStaging), missing_,
                                                  std::exchange(fileRetries_, 0), onProgress, passEnded});
    // Comes before start(), which calls passEnded at once if nothing is missing.
    running_.add(fetch);
    fetch->start();
}

static std::vector<std::string> pathsOf(const update::Manifest& manifest) {
    std::vector<std::string> paths;
    for (const auto& [path, entry] : manifest) paths.push_back(path);
    return paths;
}

bool DownloadLogic::saveDownload() {
    Manifests manifests = newManifests_;
    Value extList = Value::Object();
    for (const auto& [pack, sum] : getVersionInfo()["extList"].object()) {
        // A pack that the server still lists takes its new sum. Any other leaves the record, and
        // an empty manifest replaces its old one.
        if (server_["extList"][pack].isText()) extList.set(pack, server_["extList"][pack]);
        else manifests[update::getExtFileMapPath(pack)] = {};
    }
    Value::Object record = getVersionInfo().object();
    record["packageVersion"] = server_["packageVersion"];
    record["fileMapMd5"] = server_["fileMapMd5"];
    record["extList"] = extList;
    // If the mark stayed, checkIsNewest would ask for the same update after each restart.
    record.erase("dirty");
    return install(updateStaging, pathsOf(changed_), manifests, record);
}

bool DownloadLogic::saveExtVersion(const std::string& pack, const update::Manifest& manifest) {
    Value record = getVersionInfo(), extList = record["extList"];
    extList.set(pack, server_["extList"][pack]);
    record.set("extList", extList);
    return install(pack, pathsOf(manifest), {{update::getExtFileMapPath(pack), manifest}}, record);
}

// Adds the manifests and the version record to the staged files, so that one commit brings content
// and record together. A failed write or commit ends in the handler below, and installed_ keeps
// describing the former content.
bool DownloadLogic::install(const std::string& staging, std::vector<std::string> paths, const Manifests& manifests,
                            const Value& record) try {
    for (const auto& [name, manifest] : manifests) {
        engine::writeFile(stagingOf(staging) + name, update::manifestText(manifest));
        paths.push_back(name);
    }
    engine::writeFile(stagingOf(staging) + update::versionFile, toJson(record));
    paths.push_back(update::versionFile);
    DownloadedContent::commit(files().writablePath(), staging, paths);
    installed_ = record;
    return true;
} catch (const Error& error) {
    warnOnce(std::string("a download could not be saved: ") + error.what());
    return false;
}
