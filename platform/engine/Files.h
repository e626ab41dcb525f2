#pragma once
// Finds files by relative name. The search paths are tried in turn, so an update's files hide the installed ones. A
// file's size is checked before it is read. Errors are one line that names the file. Any thread may read.

#include <cstdint>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Files {
public:
    // Creates the folder if it is missing.
    explicit Files(std::string writablePath);
    static std::string userFolder();  // the user's own folder for the client's data

    const std::string& writablePath() const { return writable_; }  // ends in "/"

    void addSearchPath(std::string folder);
    void addFirstSearchPath(std::string folder);    // searched before the others
    std::string find(std::string_view name) const;  // the file's full path, or "" if it doesn't exist
    bool exists(std::string_view name) const { return !find(name).empty(); }

    static constexpr std::uint64_t sizeLimit = 256 << 20;
    std::string read(std::string_view name, std::uint64_t limit = sizeLimit) const;  // throws

private:
    std::string writable_;
    mutable std::mutex lock_;
    std::vector<std::string> searchPaths_;  // each ends in "/"
};

// The functions below don't use the search paths.

std::string readFile(const std::string& path, std::uint64_t limit = Files::sizeLimit);  // throws

// After a power failure the file has its old content or the new one, never a part. Creates missing folders.
void writeFile(const std::string& path, std::string_view content);  // throws

void makeFolder(const std::string& path);                       // also creates missing folders above it; throws
void moveFile(const std::string& from, const std::string& to);  // replaces an existing file, creates folders; throws
void removeAll(const std::string& path);                        // a file or a whole folder; may be missing; throws
std::vector<std::string> listFiles(const std::string& folder);  // files at any depth, as sorted relative paths

// A path inside the folder, for a name from outside (a server, an archive). Throws if the name leads out of it.
std::string safePath(const std::string& folder, std::string_view name);

}  // namespace engine
