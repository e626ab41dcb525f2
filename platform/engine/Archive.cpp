/*
 * Lists a zip's files with their stated sizes on construction, then reads them by name on request.
 * read() and unpack() both stream through readInParts(), which holds the content to the stated
 * size. Both see only what is in entries_, so leaveOut() must run before them.
 */
#include "platform/engine/Archive.h"

#include "platform/base/Errors.h"
#include "platform/engine/Files.h"

#include <zip.h>

#include <fstream>

namespace engine {

void Archive::Free::operator()(zip* archive) const { zip_discard(archive); }

void Archive::damaged(const std::string& what) const { fail(path_ + ": damaged archive: " + what); }

Archive::Archive(std::string path) : path_(std::move(path)) {
    int reason = 0;
    zip_.reset(zip_open(path_.c_str(), ZIP_RDONLY, &reason));
    if (!zip_) {
        zip_error_t error;
        zip_error_init_with_code(&error, reason);
        std::string text = zip_error_strerror(&error);
        zip_error_fini(&error);
        damaged(text);
    }
    zip_int64_t count = zip_get_num_entries(zip_.get(), 0);
    for (zip_int64_t i = 0; i < count; ++i) {
        zip_stat_t facts;
        // Without this flag `size` isn't filled in, and all later limits depend on it.
        if (zip_stat_index(zip_.get(), zip_uint64_t(i), 0, &facts) != 0 || !(facts.valid & ZIP_STAT_SIZE))
            damaged("an entry");
        if (std::string_view name = facts.name; !name.ends_with('/'))
            entries_.push_back({std::string(name), facts.size});
    }
}

void Archive::leaveOut(const std::function<bool(const std::string&)>& isUnwanted) {
    std::erase_if(entries_, [&](const Entry& entry) { return isUnwanted(entry.name); });
}

void Archive::readInParts(const Entry& entry, const std::function<void(std::string_view)>& part) const {
    std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(zip_fopen(zip_.get(), entry.name.c_str(), 0), zip_fclose);
    if (!file) damaged(entry.name);
    std::string buffer(1 << 16, '\0');
    std::uint64_t size = 0;
    // Reading the end of the file also checks its checksum.
    while (zip_int64_t count = zip_fread(file.get(), buffer.data(), buffer.size())) {
        size += std::uint64_t(count);
        // A failed read gives -1, which keeps the loop going and is caught here. Checking before
        // part() means the receiver never gets more than the stated size.
        if (count < 0 || size > entry.size) damaged(entry.name);
        part(std::string_view(buffer).substr(0, std::size_t(count)));
    }
    // Content that ends early shows only now, after its parts were passed on, so callers must
    // discard them when this throws.
    if (size != entry.size) damaged(entry.name);
}

std::string Archive::read(const std::string& name, std::uint64_t limit) const {
    for (const Entry& entry : entries_) {
        if (entry.name != name) continue;
        if (entry.size > limit) damaged(name + " is larger than " + std::to_string(limit) + " bytes");
        std::string content;
        readInParts(entry, [&](std::string_view part) { content += part; });
        return content;
    }
    fail(path_ + ": holds no " + name);
}

// With two files, `step` gets 0, 1 and 2. Stopping keeps the files already finished, and false
// from the last call is returned although everything is written.
bool Archive::unpack(const std::string& folder, const std::function<bool(std::size_t)>& step,
                     std::uint64_t limit) const {
    std::uint64_t size = 0;
    for (const Entry& entry : entries_) {  // checks all names and sizes before anything is written
        safePath(folder, entry.name);
        // `size` never exceeds `limit`, so the subtraction can't wrap, while a sum could. With
        // limit 10 and size 7, an entry of 4 fails because 4 > 3.
        if (entry.size > limit - size) damaged("larger than " + std::to_string(limit) + " bytes");
        size += entry.size;
    }
    std::size_t done = 0;
    for (const Entry& entry : entries_) {
        if (step && !step(done++)) return false;
        std::string path = safePath(folder, entry.name), next = path + ".new";
        makeFolder(path.substr(0, path.rfind('/')));
        try {
            std::ofstream file(next, std::ios::binary);
            readInParts(entry, [&](std::string_view part) { file.write(part.data(), std::streamsize(part.size())); });
            // Closing flushes the buffer, so a full disk is noticed before the move replaces the
            // old file.
            file.close();
            require(!file.fail(), path + ": can't be written");
            moveFile(next, path);
        } catch (...) {
            removeAll(next);
            throw;
        }
    }
    return !step || step(done);
}

}  // namespace engine
