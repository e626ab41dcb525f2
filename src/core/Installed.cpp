/*
 * Puts downloaded files in place as one step, and decides at each start whether those of earlier
 * runs may stay. commit() writes the list of files into the staging folder and then moves them;
 * prepare() repeats that move for each staging folder that still has a list. After that it
 * compares the version record in package/ with the installation, checks the files, and removes
 * both download folders if something doesn't fit.
 */
#include "core/Installed.h"

#include "platform/base/Errors.h"
#include "platform/base/Json.h"
#include "platform/base/Log.h"
#include "platform/engine/Files.h"
#include "platform/zr/Digest.h"
#include "platform/zr/Update.h"

#include <algorithm>
#include <filesystem>

namespace fs = std::filesystem;

// The list of a commit's files. From the moment at which it is written, the commit counts as done.
static constexpr const char* readyFile = "ready.json";

// May run again after an interruption: a file that was moved before is missing from the staging
// folder and is passed over.
static void moveIntoPlace(const std::string& userFolder, const std::string& staging) {
    const Value ready = parseJson(engine::readFile(staging + readyFile));
    for (const Value& name : ready.list()) {
        std::string staged = engine::safePath(staging, name.text());
        if (fs::exists(staged))
            engine::moveFile(staged, engine::safePath(Installed::packageFolder(userFolder), name.text()));
    }
    // The list goes before the folder. If removing the folder is cut off, the rest has no list,
    // and finishCommits() ignores it.
    engine::removeAll(staging + readyFile);
    engine::removeAll(staging);
}

void Installed::commit(const std::string& userFolder, const std::string& name, const std::vector<std::string>& files) {
    std::string staging = stagingFolder(userFolder, name);
    engine::writeFile(staging + readyFile, toJson(Value::List(files.begin(), files.end())));
    moveIntoPlace(userFolder, staging);
}

static Value versionIn(const std::string& folder) {
    try {
        return parseJson(engine::readFile(folder + "/" + update::versionFile));
    } catch (const Error&) {
        return {};
    }
}

static bool finishCommits(const std::string& userFolder) try {
    // With the error code, a missing downloadTmp folder gives an empty loop instead of an
    // exception, so having nothing to finish counts as success.
    std::error_code none;
    for (const fs::directory_entry& staging : fs::directory_iterator(userFolder + "downloadTmp", none)) {
        if (fs::exists(staging.path() / readyFile)) moveIntoPlace(userFolder, staging.path().string() + "/");
    }
    return true;
} catch (const std::exception&) {
    return false;
}

static update::Manifest manifestsIn(const std::string& package, const Value& installed) {
    std::vector<std::string> names{update::baseManifestFile};
    for (const auto& [pack, sum] : installed["extList"].object()) names.push_back(update::getExtFileMapPath(pack));
    update::Manifest all;
    for (const std::string& name : names) {
        if (!fs::exists(package + name)) continue;
        // A manifest that can't be parsed adds no entries; it doesn't end the check.
        all.merge(update::parseManifest(engine::readFile(package + name)).value_or(update::Manifest()));
    }
    return all;
}

// Reading all files would delay each start, so only one whose size has changed is held against its sum.
static bool hasWholeFiles(const std::string& package, const Value& installed) try {
    const update::Manifest listed = manifestsIn(package, installed);
    // Goes through the files on disk, so a listed file that isn't in this folder is no fault, and
    // one that no manifest lists passes. With a listed size of 100, a file of 100 bytes passes
    // unread, and one of 90 needs a matching MD5.
    return std::ranges::all_of(engine::listFiles(package), [&](const std::string& path) {
        auto entry = listed.find(path);
        return entry == listed.end() || std::int64_t(fs::file_size(package + path)) == entry->second.size ||
               zr::getFileMD5(package + path) == entry->second.md5;
    });
} catch (const std::exception&) {
    return false;
}

void Installed::prepare(const std::string& userFolder, const std::string& content) {
    std::string package = packageFolder(userFolder);
    bool whole = finishCommits(userFolder);
    std::error_code ignored;
    // Without a version record there is nothing to judge. If a commit couldn't be finished, the
    // record no longer matters: both folders go.
    if (whole && !fs::exists(package + update::versionFile, ignored)) return;
    const Value installed = versionIn(package);
    bool fits =
        update::isVersionRecord(installed) && installed["originVersion"] == versionIn(content)["packageVersion"];
    if (whole && fits && hasWholeFiles(package, installed)) return;
    warnOnce("the downloaded updates are damaged or belong to another installation: they will be fetched again");
    fs::remove_all(userFolder + "downloadTmp", ignored);
    fs::remove_all(package, ignored);
}
