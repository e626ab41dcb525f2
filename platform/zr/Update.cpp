/*
 * Reads, checks and writes the files of a content update. Checks on paths, pack names and version
 * records guard what comes from a server, and the scanner accepts manifests only in the exact form
 * that manifestText() writes. For making an update, files are hashed into manifests, split into
 * packs and the base, and copied to the output folder. The version record goes out last, since it
 * holds the checksums of the manifests.
 */
#include "platform/zr/Update.h"

#include "platform/base/Errors.h"
#include "platform/base/Json.h"
#include "platform/base/Number.h"
#include "platform/engine/Files.h"
#include "platform/zr/Digest.h"

#include <algorithm>
#include <filesystem>
#include <zip.h>

namespace update {

// The closing slash is part of the test: "ui/a.png" matches, "uix/a.png" doesn't.
static constexpr std::string_view contentFolders[] = {"config/", "effect/", "map/", "model/",
                                                      "shader/", "sound/",  "ui/"};
static constexpr std::size_t md5Length = 32;

bool isContentPath(std::string_view path) {
    if (std::ranges::none_of(contentFolders, [&](std::string_view folder) { return path.starts_with(folder); }))
        return false;
    // Manifests write paths between quotes without escaping, so a quote would end the path early.
    if (path.find('"') != path.npos) return false;
    try {
        // The result isn't needed: a path that safePath() refuses shows by its Error.
        engine::safePath("/", path);
        return true;
    } catch (const Error&) {
        return false;
    }
}

bool isPackName(std::string_view name) {
    // The length limits allow one to eight digits: "ext2" passes, while "ext" and "ext123456789"
    // fail.
    return name.starts_with("ext") && name.size() > 3 && name.size() < 12 &&
           name.find_first_not_of("0123456789", 3) == name.npos;
}

bool isVersionRecord(const Value& record) {
    if (!record["packageVersion"].isNumber() || !record["fileMapMd5"].isText() || !record["extList"].isObject())
        return false;
    return std::ranges::all_of(record["extList"].object(),
                               [](const auto& pack) { return isPackName(pack.first) && pack.second.isText(); });
}

// ---- manifests

namespace {

// Consumes a text from its front; `rest` is what remains. It is only a view, so the text must
// outlive it.
struct Scanner {
    std::string_view rest;

    // When only spaces remain, the search gives npos, and the minimum then removes all of them.
    void skipSpace() { rest.remove_prefix(std::min(rest.size(), rest.find_first_not_of(" \t\r\n"))); }
    bool take(std::string_view word) {
        if (!rest.starts_with(word)) return false;
        rest.remove_prefix(word.size());
        return true;
    }
    // Stops before the end character, which the caller still has to take. If there is none, it
    // takes the whole rest.
    std::string upTo(char end) {
        std::string_view taken = rest.substr(0, rest.find(end));
        rest.remove_prefix(taken.size());
        return std::string(taken);
    }
    // Starts after the opening [" of an entry, such as ui/a.png"]={md5="...",size=12}, and takes
    // it piece by piece. The entry is stored before its last characters are checked, so on false
    // the caller must drop the whole manifest.
    bool takeEntry(Manifest& manifest) {
        std::string path = upTo('"');
        if (!isContentPath(path) || !take("\"]={md5=\"")) return false;
        FileEntry entry{upTo('"')};
        if (entry.md5.size() != md5Length || !take("\",size=")) return false;
        std::optional<std::int64_t> size = numberIn<std::int64_t>(upTo('}'));
        if (!size || *size < 0 || *size > std::int64_t(engine::Files::sizeLimit)) return false;
        entry.size = *size;
        // If a path is repeated, its last entry counts.
        manifest[path] = entry;
        return take("},");
    }
};

}

std::optional<Manifest> parseManifest(std::string_view text) {
    Scanner scanner{text};
    Manifest manifest;
    if (!scanner.take("return{")) return {};
    // Ends at the first text that opens no entry; then only the closing brace and white space may
    // follow.
    for (scanner.skipSpace(); scanner.take("[\""); scanner.skipSpace()) {
        if (!scanner.takeEntry(manifest)) return {};
    }
    if (!scanner.take("}")) return {};
    scanner.skipSpace();
    return scanner.rest.empty() ? std::optional(manifest) : std::nullopt;
}

std::string manifestText(const Manifest& manifest) {
    std::string text = "return{\n";
    // The map is sorted by path, so equal contents give equal text and thus the same checksum.
    for (const auto& [path, entry] : manifest) {
        text += "[\"" + path + "\"]={md5=\"" + entry.md5 + "\",size=" + std::to_string(entry.size) + "},\n";
    }
    return text + "}";
}

// ---- making an update

static FileEntry entryOf(const std::string& file) {
    return {zr::getFileMD5(file), std::int64_t(std::filesystem::file_size(file))};
}

static Value versionOf(const std::string& package) { return parseJson(engine::readFile(package + "/" + versionFile)); }

std::map<std::string, Manifest> packsOf(const std::string& package) {
    std::map<std::string, Manifest> packs;
    const Value version = versionOf(package);
    for (const auto& [pack, folders] : version["packFolders"].object()) {
        // Creates the pack even if its folders hold no files, so that it still gets a manifest.
        Manifest& manifest = packs[pack];
        for (const Value& folder : folders.list()) {
            for (const std::string& name : engine::listFiles(package + "/" + folder.text())) {
                std::string path = folder.text() + "/" + name;
                manifest[path] = entryOf(package + "/" + path);
            }
        }
    }
    return packs;
}

Manifest baseOf(const std::string& package) {
    Manifest base;
    for (const std::string& path : engine::listFiles(package)) {
        if (isContentPath(path)) base[path] = entryOf(package + "/" + path);
    }
    // Packs are taken out afterwards, so a file listed in a pack never appears in the base as
    // well.
    for (const auto& [pack, manifest] : packsOf(package)) {
        for (const auto& [path, entry] : manifest) base.erase(path);
    }
    return base;
}

static void writeArchive(const std::string& file, const std::string& package, const Manifest& manifest) {
    zip_t* archive = zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    require(archive, file + " can't be written");
    bool isComplete = true;
    for (const auto& [path, entry] : manifest) {
        // libzip reads the file only in zip_close(), so it has to stay in place until then.
        zip_source_t* source = zip_source_file(archive, (package + "/" + path).c_str(), 0, 0);
        if (source && zip_file_add(archive, path.c_str(), source, ZIP_FL_ENC_UTF_8) >= 0) continue;
        // Only a successful zip_file_add() takes over the source; otherwise it must be freed here,
        // and null is allowed.
        zip_source_free(source);
        isComplete = false;
    }
    if (isComplete && zip_close(archive) == 0) return;
    // A failed zip_close() leaves the archive open, so both kinds of failure need this to release
    // it.
    zip_discard(archive);
    fail(file + " can't be written");
}

static std::string writeManifest(const std::string& file, const Manifest& manifest) {
    std::string text = manifestText(manifest);
    engine::writeFile(file, text);
    // The checksum of exactly the text written, which the version record then lists.
    return zr::MD5(text);
}

std::int64_t makeUpdate(const std::string& older, const std::string& newer, const std::string& out) {
    auto copy = [&](const Manifest& manifest) {
        for (const auto& [path, entry] : manifest)
            engine::writeFile(out + "/" + path, engine::readFile(newer + "/" + path));
    };
    Value extList = Value::Object(), extZipList = Value::Object();
    for (const auto& [pack, manifest] : packsOf(newer)) {
        copy(manifest);
        extList.set(pack, writeManifest(out + "/" + getExtFileMapPath(pack), manifest));
        // An empty pack appears in extList but gets neither an archive nor an entry in extZipList.
        if (manifest.empty()) continue;
        std::string archive = out + "/" + pack + ".zip";
        writeArchive(archive, newer, manifest);
        FileEntry packed = entryOf(archive);
        extZipList.set(pack, Value::Object{{"size", packed.size}, {"md5", packed.md5}});
    }
    // All files, as one that hasn't changed may be damaged in a player's installation.
    const Manifest base = baseOf(newer);
    copy(base);

    const Value installed = versionOf(older);
    // The number must exceed the installed one: with 5 in the newer package and 7 installed it is
    // 8. If `out` already holds 8, the step below makes it 9.
    std::int64_t number = std::max(versionOf(newer)["packageVersion"].whole(), installed["packageVersion"].whole() + 1);
    if (std::filesystem::exists(out + "/" + versionFile))  // players may have the last update
        number = std::max(number, versionOf(out)["packageVersion"].whole() + 1);

    Value::Object version{{"packageVersion", number},
                          {"contentSum", installed["contentSum"]},
                          {"fileMapMd5", writeManifest(out + "/" + baseManifestFile, base)},
                          {"extList", extList},
                          {"extZipList", extZipList}};
    // Written after all else: a failure before this leaves the previous version record in place,
    // and a new one never names a manifest that isn't there yet.
    engine::writeFile(out + "/" + versionFile, toIndentedJson(version));
    return number;
}

}
