/*
 * Finds, reads, writes, moves and lists files with POSIX calls and std::filesystem. Files turns a
 * name into a path by trying its search folders in order, under a lock that guards their list; the
 * reading itself happens outside the lock. The free functions take paths as they are and share no
 * state. Reading, writing, moving and removing report failures through fail(), with the path in
 * the message, whereas a failed search gives an empty path.
 */
#include "platform/engine/Files.h"

#include "platform/base/Errors.h"

#include <SDL.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <memory>
#include <sys/stat.h>
#include <unistd.h>
#include <utility>

namespace fs = std::filesystem;

namespace engine {

namespace {

// Owns the descriptor. close() swaps it for -1 first, so the destructor doesn't close it again,
// and its result lets a writer notice a late error. The mode 0644 matters only if the flags create
// a file.
struct OpenFile {
    OpenFile(const std::string& path, int flags) : descriptor(::open(path.c_str(), flags | O_CLOEXEC, 0644)) {}
    ~OpenFile() { close(); }
    bool close() { return descriptor < 0 || ::close(std::exchange(descriptor, -1)) == 0; }
    int descriptor;
};

[[noreturn]] void failWith(const std::string& path, const char* what) {
    // Saved first, since building the message may change errno.
    int reason = errno;
    fail(path + ": " + what + ": " + std::strerror(reason));
}

std::string asFolder(std::string path) {
    if (path.empty() || path.back() != '/') path += '/';
    return path;
}

// stat() follows symbolic links, so a link to a regular file counts, but a folder doesn't.
bool isFile(const std::string& path) {
    struct stat facts;
    return ::stat(path.c_str(), &facts) == 0 && S_ISREG(facts.st_mode);
}

}  // namespace

Files::Files(std::string writablePath) : writable_(asFolder(std::move(writablePath))) { makeFolder(writable_); }

std::string Files::userFolder() {
    // The XDG rules ignore an empty or relative path. SDL would use it.
    const char* dataHome = std::getenv("XDG_DATA_HOME");
    // This also catches an empty value, whose first character is the terminating zero. It changes
    // the environment of the whole process, so no other thread should be using the environment
    // meanwhile.
    if (dataHome && *dataHome != '/') ::unsetenv("XDG_DATA_HOME");
    std::unique_ptr<char, decltype(&SDL_free)> folder(SDL_GetPrefPath("", "velkaro"), SDL_free);
    require(folder && ::access(folder.get(), W_OK) == 0,
            "your home folder takes no files: --user FOLDER keeps the game's elsewhere");
    return folder.get();
}

void Files::addSearchPath(std::string folder) {
    std::lock_guard held(lock_);
    folder = asFolder(std::move(folder));
    // A folder that is added again moves to the end, so the list holds no duplicates.
    std::erase(searchPaths_, folder);
    searchPaths_.push_back(std::move(folder));
}

void Files::addFirstSearchPath(std::string folder) {
    addSearchPath(std::move(folder));
    std::lock_guard held(lock_);
    // Moves the last folder to the front and keeps the order of the others: a, b, c becomes c, a,
    // b.
    std::ranges::rotate(searchPaths_, searchPaths_.end() - 1);
}

std::string Files::find(std::string_view name) const {
    if (name.empty()) return {};
    // An absolute path bypasses the search folders.
    if (name.front() == '/') return isFile(std::string(name)) ? std::string(name) : std::string();
    std::lock_guard held(lock_);
    for (const std::string& folder : searchPaths_) {
        std::string path = folder + std::string(name);
        if (isFile(path)) return path;
    }
    return {};
}

std::string Files::read(std::string_view name, std::uint64_t limit) const {
    std::string path = find(name);
    if (path.empty()) fail(std::string(name) + ": no such file");
    return readFile(path, limit);
}

std::string readFile(const std::string& path, std::uint64_t limit) {
    OpenFile file(path, O_RDONLY);
    if (file.descriptor < 0) failWith(path, "can't be opened");
    struct stat facts;
    if (::fstat(file.descriptor, &facts) != 0) failWith(path, "can't be read");
    if (!S_ISREG(facts.st_mode)) fail(path + ": no file");
    // Checked before the memory is reserved. A file of exactly `limit` bytes is still accepted.
    if (std::uint64_t(facts.st_size) > limit) fail(path + ": larger than " + std::to_string(limit) + " bytes");

    std::string content(std::size_t(facts.st_size), '\0');
    std::size_t done = 0;
    // One read() may deliver less than requested, or be interrupted by a signal. Bytes added to
    // the file after its size was taken are left out.
    while (done < content.size()) {
        ssize_t count = ::read(file.descriptor, content.data() + done, content.size() - done);
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) failWith(path, "can't be read");
        if (count == 0) break;  // the file has become shorter since its size was read
        done += std::size_t(count);
    }
    content.resize(done);
    return content;
}

void writeFile(const std::string& path, std::string_view content) {
    // "a/b.txt" gives "a/". Without a slash, rfind() returns npos, which wraps to 0 when 1 is
    // added, and the folder is empty.
    std::string folder = path.substr(0, path.rfind('/') + 1);
    if (folder.empty()) folder = "./";
    makeFolder(folder);

    std::string next = path + ".new";  // replaces one that a crash has left
    auto giveUp = [&] {
        // unlink() may overwrite errno, which failWith() needs for its message.
        int reason = errno;
        ::unlink(next.c_str());
        errno = reason;
        failWith(path, "can't be written");
    };
    OpenFile file(next, O_WRONLY | O_CREAT | O_TRUNC);
    if (file.descriptor < 0) giveUp();
    while (!content.empty()) {
        ssize_t count = ::write(file.descriptor, content.data(), content.size());
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) giveUp();
        content.remove_prefix(std::size_t(count));
    }
    // The order matters: the content must be on the disk before the new name replaces the old
    // file, or a power failure could leave the name with incomplete content. Until the rename, the
    // old file stays untouched.
    if (::fsync(file.descriptor) != 0 || !file.close() || ::rename(next.c_str(), path.c_str()) != 0) giveUp();
    OpenFile entry(folder, O_RDONLY | O_DIRECTORY);  // makes sure that the new name is on the disk, too
    if (entry.descriptor >= 0) ::fsync(entry.descriptor);
}

void makeFolder(const std::string& path) {
    std::error_code error;
    fs::create_directories(path, error);
    // An error doesn't matter if the folder exists anyway.
    if (error && !fs::is_directory(path)) fail(path + ": can't be made: " + error.message());
}

void moveFile(const std::string& from, const std::string& to) {
    if (fs::path folder = fs::path(to).parent_path(); !folder.empty()) makeFolder(folder.string());
    std::error_code error;
    fs::rename(from, to, error);
    // A rename can't cross file systems, so the file is copied instead, replacing an existing
    // target as a rename would. The source is removed only after the copy has succeeded.
    if (error == std::errc::cross_device_link) {
        fs::copy_file(from, to, fs::copy_options::overwrite_existing, error);
        if (!error) fs::remove(from, error);
    }
    if (error) fail(from + ": can't be moved to " + to + ": " + error.message());
}

void removeAll(const std::string& path) {
    std::error_code error;
    fs::remove_all(path, error);
    if (error) fail(path + ": can't be removed: " + error.message());
}

std::vector<std::string> listFiles(const std::string& folder) {
    std::vector<std::string> found;
    std::error_code error;
    // A folder that can't be opened gives an empty list, and an error on the way ends the walk
    // with what was found so far.
    fs::recursive_directory_iterator entry(folder, error), end;
    for (; !error && entry != end; entry.increment(error)) {
        std::error_code unknown;
        if (entry->is_regular_file(unknown)) found.push_back(entry->path().lexically_relative(folder).generic_string());
    }
    // The file system returns entries in no particular order; sorting makes the result repeatable.
    std::sort(found.begin(), found.end());
    return found;
}

// Joins a relative name to the folder. It refuses control characters, backslashes, colons and
// names of 1024 bytes or more, and checks each part between slashes, so that no ".." climbs out of
// the folder. The file needn't exist.
std::string safePath(const std::string& folder, std::string_view name) {
    bool safe = !name.empty() && name.size() < 1024;
    // The cast matters where char is signed: the bytes of non-ASCII letters would be negative and
    // count as control characters.
    for (char letter : name) safe &= std::uint8_t(letter) >= 32 && letter != '\\' && letter != ':';
    // `<=` also checks the part after a final slash: "a/" has an empty second part and is refused,
    // just as "/a" is for its empty first part.
    for (std::size_t from = 0; safe && from <= name.size();) {
        std::size_t end = std::min(name.find('/', from), name.size());
        std::string_view part = name.substr(from, end - from);
        safe = !part.empty() && part != "." && part != "..";
        from = end + 1;
    }
    if (!safe) {
        std::string shown;
        // Keeps the message short and free of control characters.
        for (char letter : name.substr(0, 80)) shown += std::uint8_t(letter) < 32 ? '?' : letter;
        fail("not a safe file name: " + shown);
    }
    return asFolder(folder) + std::string(name);
}

}  // namespace engine
