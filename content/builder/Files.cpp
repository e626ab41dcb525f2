/*
 * Turns the names of sources and results into paths, reads and writes whole files, and remembers
 * digests by name so that equal content can be recognized without reading it again. Sources lie
 * below the root; results go to the package, or to the folder for parts if their name starts with
 * "parts/". In the map of digests a result has "=" in front of its name, which keeps it apart from
 * a source of the same name. Threads share that map: the mutex is held for lookups and changes,
 * but not while a file is read or hashed.
 */
#include "content/builder/Files.h"

#include <algorithm>
#include <cerrno>
#include <fstream>
#include <openssl/evp.h>
#include <unistd.h>

namespace content {

namespace fs = std::filesystem;

namespace {

// Larger files, such as fonts, are identified by size and time.
constexpr std::uintmax_t maxDigested = 4'000'000;

// Opens the file at its end, so that tellg() gives the size for a single read. Linux lets a
// directory be opened like a file, hence the extra check. An empty file gives an empty string, not
// nullopt.
std::optional<std::string> bytesOf(const fs::path& path) {
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    if (!file || fs::is_directory(path)) return std::nullopt;
    std::string bytes(std::size_t(file.tellg()), '\0');
    file.seekg(0);
    file.read(bytes.data(), std::streamsize(bytes.size()));
    if (!file) return std::nullopt;
    return bytes;
}

}

// Keeps the first 8 of the 32 bytes of SHA-256, the first one highest: 01 02 03... becomes
// 0x010203... The lowest bit is set because 0 has a meaning of its own, as in JobRecord::key.
std::uint64_t digest(std::string_view bytes) {
    unsigned char all[EVP_MAX_MD_SIZE];
    if (!EVP_Digest(bytes.data(), bytes.size(), all, nullptr, EVP_sha256(), nullptr)) fail("no digest");
    std::uint64_t start = 0;
    for (int i = 0; i < 8; ++i) start = start << 8 | all[i];
    return start | 1;  // never 0
}

fs::path Files::pathOf(const std::string& result) const {
    fs::path path = fs::path(result).lexically_normal();
    // Each result has one spelling: "a/./b" and "a/../b" differ from their normal form and are
    // refused. A normal relative path has ".." only at its start, so the last check keeps results
    // inside their folder; it refuses "..x" too.
    if (result.empty() || path.is_absolute() || path != result || result.starts_with(".."))
        fail("\"" + result + "\" is no name for a result");
    return result.starts_with("parts/") ? options_.parts / result.substr(6) : options_.package / path;
}

std::string Files::read(const std::string& file) const {
    auto bytes = bytesOf(options_.root / file);
    if (!bytes) throw SourceError(file, 0, "cannot be read");
    return std::move(*bytes);
}

// Hashes the very bytes that the caller gets and replaces an older digest, so that the digest fits
// what a job has read even if the file was edited since its first use.
std::string Files::readAndDigest(const std::string& file) {
    std::string bytes = read(file);
    if (bytes.size() <= maxDigested) {
        std::uint64_t now = digest(bytes);
        std::lock_guard lock(mutex_);
        digests_[file] = now;
    }
    return bytes;
}

std::string Files::readResult(const std::string& result) const {
    auto bytes = bytesOf(pathOf(result));
    if (!bytes) throw SourceError(result, 0, "was not made");
    return std::move(*bytes);
}

std::uint64_t Files::write(const std::string& result, std::string_view bytes) {
    static std::atomic<int> count = 0;
    const fs::path path = pathOf(result), folder = options_.parts.empty() ? options_.package : options_.parts;
    // Outside the package: a build that is killed would leave the file there, and players would get it.
    const fs::path unfinished = folder / ("unfinished-" + std::to_string(getpid()) + "-" + std::to_string(++count));
    std::error_code error;
    fs::create_directories(path.parent_path(), error);
    std::ofstream file(unfinished, std::ios::binary);
    file.write(bytes.data(), std::streamsize(bytes.size()));
    file.close();
    // Renaming replaces an old result in one step, so readers find the old bytes or the new ones.
    // Both folders must be on the same file system, or this fails.
    if (file) fs::rename(unfinished, path, error);
    if (!file || error) {
        // Comes before the clean-up, which overwrites `error`.
        writeError = file ? error.value() : errno;
        fs::remove(unfinished, error);
        fail(path.string() + ": cannot be written");
    }
    std::lock_guard lock(mutex_);
    digests_.erase("=" + result);
    return bytes.size();
}

void Files::remove(const std::string& result) {
    std::error_code ignored;
    fs::path path = pathOf(result);
    fs::remove(path, ignored);
    for (path = path.parent_path(); path != options_.package && path != options_.parts; path = path.parent_path()) {
        if (!fs::remove(path, ignored)) break;  // removes only empty folders
    }
}

std::optional<std::uint64_t> Files::digestOf(const std::string& name) {
    {
        std::lock_guard lock(mutex_);
        if (auto* known = findIn(digests_, name)) return *known;
    }
    fs::path path = name.starts_with("=") ? pathOf(name.substr(1)) : options_.root / name;
    std::error_code error;
    std::uintmax_t size = fs::file_size(path, error);
    std::uint64_t result = 0;
    if (!error && size > maxDigested) {
        result = digest(std::to_string(size) + " " +
                        std::to_string(fs::last_write_time(path, error).time_since_epoch().count()));
    } else if (auto bytes = bytesOf(path)) {
        result = digest(*bytes);
    } else {
        // Absence isn't remembered, so a file that appears later is found.
        return std::nullopt;
    }
    std::lock_guard lock(mutex_);
    return digests_[name] = result;
}

std::optional<std::uint64_t> Files::sizeOf(const std::string& result) const {
    std::error_code error;
    std::uint64_t size = fs::file_size(pathOf(result), error);
    if (error) return std::nullopt;
    return size;
}

// A missing result gives the earliest time there is, file_time_type::min().
fs::file_time_type Files::timeOf(const std::string& result) const {
    std::error_code missing;
    return fs::last_write_time(pathOf(result), missing);
}

std::vector<std::string> Files::in(const std::string& folder, std::string_view ending) const {
    fs::path top = options_.root / folder;
    std::vector<std::string> found;
    if (!fs::is_directory(top)) return found;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(top)) {
        std::string name = entry.path().lexically_relative(options_.root).generic_string();
        if (name.ends_with(ending) && entry.is_regular_file()) found.push_back(name);
    }
    std::sort(found.begin(), found.end());
    return found;
}

std::vector<std::string> Files::sources(std::string_view ending) const {
    std::vector<std::string> found = in("content", ending), more = in("src", ending);
    // Takes "src/modules/shop/content/b.txt" but not "src/modules/shop/notes.txt". As "content"
    // sorts before "src", the joined list is still sorted.
    std::copy_if(more.begin(), more.end(), std::back_inserter(found),
                 [](const std::string& file) { return file.find("/content/") != std::string::npos; });
    return found;
}

}
