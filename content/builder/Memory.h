#pragma once
// parts/memory: the files that the last run read and wrote.

#include "platform/base/Record.h"

#include <cstdint>
#include <string>
#include <vector>

namespace content {

struct ReadRecord {
    std::string file;  // a path in the repo, or "=" and the name of a result
    std::uint64_t digest = 0;
    RECORD(file, digest)
};

struct ResultRecord {
    std::string name;
    std::uint64_t size = 0;
    RECORD(name, size)
};

struct JobRecord {
    std::string kind, name;
    std::uint64_t key = 0;  // digest of the job's settings and the kind's code; 0: the job must run again
    std::vector<ReadRecord> reads;
    std::vector<ResultRecord> results;
    std::vector<std::string> notes;
    RECORD(kind, name, key, reads, results, notes)
};

// In the cache that worktrees share: a job that has run, with the bytes of its results.
struct ShelvedJob {
    JobRecord record;
    std::vector<std::string> bytes;
    RECORD(record, bytes)
};

struct Memory {
    std::vector<JobRecord> jobs;
    std::uint64_t sum = 0;  // as in Outcome; 0: the run was interrupted
    RECORD(jobs, sum)
};

}
