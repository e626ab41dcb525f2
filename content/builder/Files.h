#pragma once
// Reads sources and writes results. A file's digest is calculated once, and again after write().

#include "content/builder/Builder.h"

#include <atomic>
#include <mutex>
#include <optional>
#include <unordered_map>

namespace content {

std::uint64_t digest(std::string_view bytes);

class Files {
public:
    explicit Files(const BuildOptions& options) : options_(options) {}

    std::string read(const std::string& file) const;     // throws a SourceError that names it
    std::string readAndDigest(const std::string& file);  // the file may have changed during the run
    std::string readResult(const std::string& result) const;
    std::uint64_t write(const std::string& result, std::string_view bytes);  // whole or not at all; returns the size
    void remove(const std::string& result);

    // The digest of a file, or of a result if the name starts with "="; none if it doesn't exist.
    std::optional<std::uint64_t> digestOf(const std::string& name);
    std::optional<std::uint64_t> sizeOf(const std::string& result) const;
    std::filesystem::file_time_type timeOf(const std::string& result) const;  // of the last change

    std::vector<std::string> sources(std::string_view ending) const;
    std::vector<std::string> in(const std::string& folder, std::string_view ending) const;

    std::atomic<int> writeError = 0;  // errno of the latest result that couldn't be written; 0: none

private:
    std::filesystem::path pathOf(const std::string& result) const;

    const BuildOptions& options_;
    std::mutex mutex_;
    std::unordered_map<std::string, std::uint64_t> digests_;
};

// resultsIn() works only in Run (Builder.cpp).
class Sources : public Project {
public:
    explicit Sources(const BuildOptions& options) : store_(options) {}
    std::vector<std::string> files(std::string_view ending) const override { return store_.sources(ending); }
    std::vector<std::string> filesIn(const std::string& folder, std::string_view ending) const override {
        return store_.in(folder, ending);
    }
    std::string read(const std::string& file) const override { return store_.read(file); }
    std::string readResult(const std::string& result) const override { return store_.readResult(result); }
    std::vector<std::string> resultsIn(const std::string&) const override { return {}; }

protected:
    Files store_;
};

}
