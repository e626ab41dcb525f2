#pragma once
// Runs the jobs of each kind of content on all cores, and remembers what they read and wrote, so that only what changed
// is made again.

#include "content/builder/Kind.h"

#include <chrono>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <set>

namespace content {

// The program's own sources: when they change, what they make is made again. They consist of parts: folders of content/,
// and from elsewhere single headers, each with its .cpp ("platform/zr/Ogg").
struct Code {
    std::map<std::string, std::string> files;            // digests by path
    std::set<std::pair<std::string, std::string>> uses;  // a part, and one that it includes
};

struct BuildOptions {
    std::filesystem::path root;                        // the repo
    std::filesystem::path package;                     // what the client reads
    std::filesystem::path parts;                       // intermediate results, and a record of the last run
    std::filesystem::path shelf;                       // cache of results for all worktrees; "": none
    std::uintmax_t shelfLimit = 4'000'000'000;         // bytes; above it, the oldest results are deleted
    Code code;                                         // see compiledCode()
    int threads = 0;                                   // 0: one for each core
    std::chrono::seconds saveEvery{3};                 // how often a run saves its progress
    std::function<void(int ended, int all)> progress;  // called after each plan or job
};

struct Outcome {
    int made = 0, kept = 0;
    std::uint64_t sum = 0;            // checksum of the package
    std::vector<std::string> errors;  // one line each
    std::vector<std::string> notes;
};

Outcome build(const std::vector<Kind>& kinds, const BuildOptions& options);

const std::vector<Kind>& allKinds();  // registered with AddKind

Code compiledCode();

}
