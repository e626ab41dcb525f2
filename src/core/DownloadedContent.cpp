#include "core/DownloadedContent.h"

#include "platform/base/Errors.h"
#include "platform/base/Json.h"
#include "platform/engine/Files.h"
#include "platform/zr/Digest.h"
#include "platform/zr/Update.h"

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <fstream>

namespace fs = std::filesystem;

// The list of a commit's files. Once it is written, the commit will be finished, even after a crash.
static constexpr const char* readyFile = "ready.json";

// Exists from a start with downloaded content until the player is in the world or quits, or another update is ready. So
// it is left only by a client that was killed or has crashed.
static std::string startFile(const std::string& userFolder) { return userFolder + "start.unfinished"; }

// The content of start.unfinished. One failure proves nothing, as the client may have been killed from outside.
struct StartNote {
    int starts = 0;      // how many in a row haven't reached the world, including this one
    bool waits = false;  // the client waits for the network or the player: this start doesn't count as failed
    int failedCount() const { return starts - waits; }
};
static constexpr int tooManyStarts = 2;

static StartNote readNote(const std::string& userFolder) {
    StartNote note;
    std::ifstream(startFile(userFolder)) >> note.starts >> note.waits;
    return note;
}

static void writeNote(const std::string& userFolder, StartNote note) {
    std::ofstream(startFile(userFolder)) << note.starts << ' ' << note.waits;
}

// Checksums of the manifests whose content kept the player out. The value is true if the content is surely to blame. If
// it is false, the client may have been killed from outside: the content is downloaded once more, and leaves the list
// if the player then reaches the world.
static std::string refusedFile(const std::string& userFolder) { return userFolder + "refused.json"; }

// Makes room for a new file: an old file may be a folder in the new version, and the reverse.
static void clearWay(const std::string& package, const std::string& path) {
    for (std::size_t end = path.find('/'); end != path.npos; end = path.find('/', end + 1)) {
        std::string folder = package + path.substr(0, end);
        if (fs::is_regular_file(folder)) engine::removeAll(folder);
    }
    if (fs::is_directory(package + path)) engine::removeAll(package + path);
}

static void moveIntoPlace(const std::string& userFolder, const std::string& staging) {
    const std::string package = DownloadedContent::packageFolder(userFolder);
    const Value ready = parseJson(engine::readFile(staging + readyFile));
    for (const Value& name : ready.list()) {
        std::string staged = engine::safePath(staging, name.text()), place = engine::safePath(package, name.text());
        if (!fs::exists(staged)) continue;
        clearWay(package, name.text());
        engine::moveFile(staged, place);
    }
    engine::removeAll(staging + readyFile);
    engine::removeAll(staging);
}

void DownloadedContent::commit(const std::string& userFolder, const std::string& name,
                               const std::vector<std::string>& files) {
    std::string staging = stagingFolder(userFolder, name);
    engine::writeFile(staging + readyFile, toJson(Value::List(files.begin(), files.end())));
    forgetFailedStarts(userFolder);
    moveIntoPlace(userFolder, staging);
}

void DownloadedContent::forgetFailedStarts(const std::string& userFolder) {
    std::error_code ignored;
    fs::remove(startFile(userFolder), ignored);
}

void DownloadedContent::noteWaiting(const std::string& userFolder, bool waits) {
    StartNote note = readNote(userFolder);
    if (note.starts > 0) writeNote(userFolder, {note.starts, waits});
}

// Earlier clients stored a list in this file, which could name good content: it is ignored.
static Value::Object refusedSums(const std::string& userFolder) {
    std::string file = refusedFile(userFolder), parseError;
    return fs::exists(file) ? parseJson(engine::readFile(file), &parseError).object() : Value::Object();
}

bool DownloadedContent::isRefused(const std::string& userFolder, const std::string& manifestSum) {
    return Value(refusedSums(userFolder))[manifestSum].truth();
}

static Value versionIn(const std::string& folder) {
    try {
        return parseJson(engine::readFile(folder + "/" + update::versionFile));
    } catch (const Error&) {
        return {};
    }
}

// The checksum of the update's manifest; without an update, those of the extension packs.
static std::vector<std::string> downloadedSums(const std::string& userFolder) {
    const std::string package = DownloadedContent::packageFolder(userFolder);
    const Value downloaded = versionIn(package);
    if (fs::exists(package + update::baseManifestFile)) return {downloaded["fileMapMd5"].text()};
    std::vector<std::string> sums;
    for (const auto& [pack, sum] : downloaded["extList"].object()) {
        if (fs::exists(package + update::getExtFileMapPath(pack))) sums.push_back(sum.text());
    }
    return sums;
}

enum class Blame { possible, certain };  // whether the content is surely to blame, as described at refusedFile()

static void noteRefusal(const std::string& userFolder, Blame blame) {
    Value::Object refused = refusedSums(userFolder);
    for (const std::string& sum : downloadedSums(userFolder)) {
        bool isSecondTime = refused.contains(sum);
        refused[sum] = blame == Blame::certain || isSecondTime;
    }
    engine::writeFile(refusedFile(userFolder), toJson(refused));
}

enum class Refusals { all, uncertain };

// The downloaded content no longer counts as refused. Refusals::uncertain: if it is surely to blame, it stays refused.
static void forgetRefusal(const std::string& userFolder, Refusals which) {
    Value::Object refused = refusedSums(userFolder);
    const std::vector<std::string> sums = downloadedSums(userFolder);
    auto isForgotten = [&](const auto& entry) {
        return !(which == Refusals::uncertain && entry.second.truth()) && contains(sums, entry.first);
    };
    if (std::erase_if(refused, isForgotten) > 0) engine::writeFile(refusedFile(userFolder), toJson(refused));
}

bool DownloadedContent::refuse(const std::string& userFolder, const std::string& reason) {
    if (downloadedSums(userFolder).empty()) {
        std::error_code ignored;
        fs::remove(refusedFile(userFolder), ignored);  // the client fails without downloads, too: they weren't to blame
        return false;
    }
    warnOnce("the next start drops the downloaded updates: " + reason);
    noteRefusal(userFolder, Blame::certain);
    return true;
}

void DownloadedContent::noteWorldReached(const std::string& userFolder) {
    forgetFailedStarts(userFolder);
    guarded("trusting an update", [&] { forgetRefusal(userFolder, Refusals::uncertain); });
}

static bool finishCommits(const std::string& userFolder) try {
    std::error_code none;
    for (const fs::directory_entry& staging : fs::directory_iterator(userFolder + "downloadTmp", none)) {
        if (fs::exists(staging.path() / readyFile)) moveIntoPlace(userFolder, staging.path().string() + "/");
    }
    return true;
} catch (const std::exception&) {
    return false;
}

static update::Manifest manifestsIn(const std::string& package, const Value& downloaded) {
    std::vector<std::string> names{update::baseManifestFile};
    for (const auto& [pack, sum] : downloaded["extList"].object()) names.push_back(update::getExtFileMapPath(pack));
    update::Manifest all;
    for (const std::string& name : names) {
        if (!fs::exists(package + name)) continue;
        std::optional<update::Manifest> manifest = update::parseManifest(engine::readFile(package + name));
        require(manifest.has_value(), name + " is damaged");
        all.merge(*manifest);
    }
    return all;
}

static bool isSameButForCase(std::string_view a, std::string_view b) {
    auto lower = [](unsigned char letter) { return std::tolower(letter); };
    return std::ranges::equal(a, b, {}, lower, lower);
}

// Compares the downloaded files with their sums: all, or only those whose size has changed. On a disk that ignores case
// in names, one file may hold the content of another.
static bool hasWholeFiles(const std::string& package, const Value& downloaded, bool readsAll,
                          const std::atomic<bool>& cancelled = false) try {
    const update::Manifest listed = manifestsIn(package, downloaded);
    return std::ranges::all_of(engine::listFiles(package), [&](const std::string& path) {
        auto* entry = findIn(listed, path);
        if (!entry || cancelled) return true;
        bool hasItsSize = std::int64_t(fs::file_size(package + path)) == entry->size;
        if (hasItsSize && !readsAll) return true;
        std::string sum = zr::getFileMD5(package + path);
        return sum == entry->md5 || std::ranges::any_of(listed, [&](const auto& other) {
            return sum == other.second.md5 && isSameButForCase(path, other.first);
        });
    });
} catch (const std::exception&) {
    return false;
}

// An update's manifest lists all content, and files that it hasn't changed are still the installation's.
static bool isInstallationDamaged(const std::string& package, const std::string& content, const Value& downloaded,
                                  const std::atomic<bool>& cancelled = false) {
    return std::ranges::any_of(manifestsIn(package, downloaded), [&](const auto& file) {
        const auto& [path, entry] = file;
        bool isInstalled = !cancelled && update::isUpdatable(path) && !fs::exists(package + path);
        return isInstalled && zr::getFileMD5(content + "/" + path) != entry.md5;
    });
}

// Exists if a file seemed to be damaged: then the next start compares all downloaded files with their sums. The content
// says whether it was one of these or of the installation.
static std::string doubtFile(const std::string& userFolder) { return userFolder + "downloads.doubted"; }
static constexpr const char *downloadedOne = "downloaded", *installedOne = "installed";

void DownloadedContent::checkFiles(const std::string& userFolder, const std::string& content,
                                   const std::atomic<bool>& cancelled) {
    const std::string package = packageFolder(userFolder);
    const Value downloaded = versionIn(package);
    constexpr bool readsAll = true;
    if (!hasWholeFiles(package, downloaded, readsAll, cancelled))
        engine::writeFile(doubtFile(userFolder), downloadedOne);
    else if (isInstallationDamaged(package, content, downloaded, cancelled))
        engine::writeFile(doubtFile(userFolder), installedOne);
}

// An update fits only one installation: both records must hold the same checksum of the installed content.
static bool belongsTo(const Value& own, const Value& downloaded) {
    return downloaded["originVersion"] == own["packageVersion"] && downloaded["contentSum"] == own["contentSum"];
}

// If a new installation has the same files for the extension packs as the old one, the packs stay, and their record is
// changed to fit.
static bool adoptPacks(const std::string& package, const std::string& content, Value& downloaded) try {
    if (fs::exists(package + update::baseManifestFile)) return false;
    const std::map<std::string, update::Manifest> packs = update::packsOf(content);
    Value record = versionIn(content), extList = record["extList"];
    for (const auto& [pack, sum] : downloaded["extList"].object()) {
        if (!fs::exists(package + update::getExtFileMapPath(pack))) continue;
        auto* own = findIn(packs, pack);
        if (!own || sum != zr::MD5(update::manifestText(*own))) return false;
        extList.set(pack, sum);
    }
    record.set("originVersion", record["packageVersion"]);
    record.set("extList", extList);
    engine::writeFile(package + update::versionFile, toJson(record));
    downloaded = record;
    return true;
} catch (const std::exception&) {
    return false;
}

// Deleting takes a while: the client may be killed meanwhile, or the disk may refuse. Half an update would hide some of
// the installation's files. So each folder is first moved to this one, where nobody looks for content.
static std::string droppedFolder(const std::string& userFolder) { return userFolder + "dropped/"; }

static void deleteDropped(const std::string& userFolder) {
    std::error_code ignored;
    fs::remove_all(droppedFolder(userFolder), ignored);
}

static void dropDownloads(const std::string& userFolder) {
    std::error_code ignored;
    fs::create_directories(droppedFolder(userFolder), ignored);
    for (const char* folder : {"downloadTmp", "package"}) {
        std::error_code failed;
        fs::rename(userFolder + folder, droppedFolder(userFolder) + folder, failed);
        if (failed) fs::remove_all(userFolder + folder, ignored);
    }
    deleteDropped(userFolder);
}

void DownloadedContent::prepare(const std::string& userFolder, const std::string& content) {
    const std::string package = packageFolder(userFolder);
    deleteDropped(userFolder);  // what an earlier start couldn't delete
    const bool isInPlace = finishCommits(userFolder);
    std::error_code ignored;
    if (isInPlace && !fs::exists(package, ignored)) return forgetFailedStarts(userFolder);
    Value downloaded = versionIn(package);
    const int failedStarts = readNote(userFolder).failedCount();
    const bool isDoubted = fs::exists(doubtFile(userFolder), ignored);
    const bool wasRefused = std::ranges::any_of(downloadedSums(userFolder),
                                                [&](const std::string& sum) { return isRefused(userFolder, sum); });

    std::string fault;
    if (!isInPlace || !update::isVersionRecord(downloaded)) fault = "are damaged";
    else if (!belongsTo(versionIn(content), downloaded) && !adoptPacks(package, content, downloaded))
        fault = "belong to another installation";
    else if (!hasWholeFiles(package, downloaded, failedStarts > 0 || wasRefused || isDoubted)) fault = "are damaged";
    else if (wasRefused && isInstallationDamaged(package, content, downloaded))
        fault = "aren't to blame, as the installation is damaged";
    else if (!wasRefused && failedStarts < tooManyStarts) {
        if (isDoubted && engine::readFile(doubtFile(userFolder)) == installedOne) {
            downloaded.set("dirty", true);
            engine::writeFile(package + update::versionFile, toJson(downloaded));
        }
        fs::remove(doubtFile(userFolder), ignored);
        return writeNote(userFolder, {failedStarts + 1});
    }

    if (fault.empty()) {
        warnOnce("with the downloaded updates the client didn't start: they are dropped");
        guarded("refusing an update", [&] { noteRefusal(userFolder, Blame::possible); });
    } else {
        warnOnce("the downloaded updates " + fault + ": they are dropped");
        guarded("trusting an update", [&] { forgetRefusal(userFolder, Refusals::all); });
    }
    dropDownloads(userFolder);
    forgetFailedStarts(userFolder);
    fs::remove(doubtFile(userFolder), ignored);
}
