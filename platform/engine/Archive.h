#pragma once
// A zip archive that isn't trusted: names must stay inside the folder, and content must have the stated length and
// checksum. If the archive is damaged, the error names it in one line.

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

struct zip;

namespace engine {

class Archive {
public:
    explicit Archive(std::string path);

    struct Entry {
        std::string name;
        std::uint64_t size;
    };
    const std::vector<Entry>& entries() const { return entries_; }  // without folders
    void leaveOut(const std::function<bool(const std::string& name)>& isUnwanted);

    std::string read(const std::string& name, std::uint64_t limit = 256 << 20) const;

    static constexpr std::uint64_t unpackLimit = std::uint64_t(4) << 30;
    // Writes all files into the folder, each completely or not at all. `step` gets the number of finished files; it
    // returns false to stop.
    bool unpack(const std::string& folder, const std::function<bool(std::size_t done)>& step = {},
                std::uint64_t limit = unpackLimit) const;

private:
    void readInParts(const Entry&, const std::function<void(std::string_view)>& part) const;
    [[noreturn]] void damaged(const std::string& what) const;

    struct Free {
        void operator()(zip*) const;
    };
    std::string path_;
    std::unique_ptr<zip, Free> zip_;
    std::vector<Entry> entries_;
};

}  // namespace engine
