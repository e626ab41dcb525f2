/*
 * Builds a package of content on several threads and repeats only the jobs whose settings, code,
 * sources or results have changed since the last run. Under a file lock, a run loads the memory of
 * the last one, plans the kinds that wait for nothing, and queues their jobs; when a kind's last
 * task ends, the kinds that come after it may start. Each job keeps its old record, takes its
 * results from the shelf or does its work, and then adds a record to the next memory. After the
 * workers have ended, one thread checks the results, removes those that nobody makes any more and
 * saves the memory. The records of the last run don't change after loading, so the workers read
 * them without the mutex.
 */
#include "content/builder/Builder.h"

#include "content/builder/Files.h"
#include "content/builder/Memory.h"
#include "platform/base/PackageFile.h"
#include "platform/zr/Digest.h"

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <cstdio>
#include <cstring>
#include <fcntl.h>
#include <queue>
#include <set>
#include <sys/file.h>
#include <thread>
#include <unistd.h>

namespace content {

namespace {

constexpr const char* memoryName = "parts/memory";

// Two builders at once would remove each other's files.
class OneAtATime {
public:
    explicit OneAtATime(const std::filesystem::path& folder) {
        std::filesystem::create_directories(folder);
        // The lock belongs to the open file and not to its existence, so a file left by a killed
        // builder blocks nobody. Close-on-exec keeps a started program from inheriting the
        // descriptor and holding the lock after the builder has ended.
        file_ = open((folder / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
        if (file_ < 0 || flock(file_, LOCK_EX) != 0) fail((folder / "lock").string() + ": cannot be locked");
    }
    ~OneAtATime() { close(file_); }
    // A copy would close the same descriptor a second time, and the first close would already give
    // up the lock.
    OneAtATime(const OneAtATime&) = delete;

private:
    int file_;
};

// Writes down what a job reads, makes and notes while it works. isFresh() later compares this
// record with the disk, so a file that a job uses without telling its Work can't make the job run
// again.
class WatchedWork : public Work {
public:
    WatchedWork(Files& files, JobRecord& record) : files_(files), record_(record) {}

    std::string read(const std::string& file) override {
        std::string bytes = files_.readAndDigest(file);
        watch(file);
        return bytes;
    }
    std::string readResult(const std::string& result) override {
        // The equals sign marks a result among the recorded reads. isFresh() passes the name to
        // digestOf() in the same form.
        watch("=" + result);
        return files_.readResult(result);
    }
    void watch(const std::string& name) override {
        // A name is recorded once, however often the job reads it. A file without a digest counts
        // as 0, so a job may also watch for a file that isn't there: when it appears, the digest
        // differs and the job runs again.
        for (const ReadRecord& known : record_.reads)
            if (known.file == name) return;
        record_.reads.push_back({name, files_.digestOf(name).value_or(0)});
    }
    void write(const std::string& result, std::string_view bytes) override {
        record_.results.push_back({result, files_.write(result, bytes)});
    }
    void note(const std::string& text) override { record_.notes.push_back(text); }

private:
    Files& files_;
    JobRecord& record_;
};

// One object serves one run, because run() moves the outcome out. It keeps a reference to the
// options and pointers to the kinds, so both must outlive it.
class Run : public Sources {
public:
    Run(const std::vector<Kind>& kinds, const BuildOptions& options) : Sources(options), options_(options) {
        loadMemory();
        for (const Kind& kind : kinds) {
            if (!states_.try_emplace(kind.name, KindState{&kind, codeKey(kind)}).second)
                fail("two kinds of content are called " + kind.name);
        }
        // Links are made only after all kinds are in the map, since a kind may come after one that
        // is listed later. The pointers stay valid because a map doesn't move its elements. If B
        // comes after A, B waits for 1 and is a follower of A.
        for (auto& [name, state] : states_) {
            for (const std::string& earlier : state.kind->after) {
                if (!states_.contains(earlier)) fail(name + " comes after " + earlier + ", which there is not");
                states_.at(earlier).followers.push_back(&state);
                ++state.waitsFor;
            }
        }
    }

    Outcome run() {
        // This must be over before the workers start. Otherwise a kind that ends early could bring
        // a follower's count to 0 during this loop, and the follower would be started twice.
        for (auto& [name, state] : states_)
            if (state.waitsFor == 0) startKind(state);
        int threads = options_.threads ? options_.threads : std::max(1, int(std::thread::hardware_concurrency()));
        {
            // The threads are joined at the end of this block, so the rest of run() works alone
            // and needs no lock.
            std::vector<std::jthread> workers;
            for (int i = 0; i < threads; ++i) workers.emplace_back([this] { takeTasks(); });
        }
        if (store_.writeError)
            fail(options_.package.string() + " can't be written: " + std::strerror(store_.writeError));
        // If A comes after B and B after A, both wait for 1 and neither is planned. Their old
        // records are carried over, or checkAndTidyResults() would remove their results.
        for (auto& [name, state] : states_) {
            if (state.planned) continue;
            outcome_.errors.push_back("kinds of content wait for each other: " + name);
            for (auto& [job, record] : known_)
                if (record.kind == name) next_.jobs.push_back(record);
        }
        // Jobs end in any order. Sorting makes the memory independent of it, and must come before
        // checkAndTidyResults(), which keeps pointers to the elements.
        std::sort(next_.jobs.begin(), next_.jobs.end(), [](const JobRecord& a, const JobRecord& b) {
            return std::tie(a.kind, a.name) < std::tie(b.kind, b.name);
        });
        checkAndTidyResults();
        // If nothing was made, the records come from the last run, and an equal number means that
        // none has gone. The old sum then still holds, unless it is 0 because that run was
        // interrupted.
        const bool isAsBefore = outcome_.made == 0 && next_.jobs.size() == known_.size() && lastSum_ != 0;
        outcome_.sum = next_.sum = isAsBefore ? lastSum_ : sumOfPackage();
        // Saved after the results, because isFresh() distrusts a result that is newer than the
        // memory.
        if (!isAsBefore) store_.write(memoryName, packed(next_));
        if (outcome_.made > 0 && !options_.shelf.empty()) tidyShelf();
        std::sort(outcome_.errors.begin(), outcome_.errors.end());
        outcome_.errors.erase(std::unique(outcome_.errors.begin(), outcome_.errors.end()), outcome_.errors.end());
        std::sort(outcome_.notes.begin(), outcome_.notes.end());
        return std::move(outcome_);
    }

    // Plans call this on worker threads, hence the lock. A plan can count on finding the results
    // only of kinds that its own comes after; others may still be running. The added slash keeps
    // folder "a" from matching "ab/c".
    std::vector<std::string> resultsIn(const std::string& folder) const override {
        std::set<std::string> names;  // of this run's jobs; the disk may still have the last run's
        std::lock_guard lock(mutex_);
        for (const JobRecord& job : next_.jobs) {
            for (const ResultRecord& result : job.results)
                if (result.name.starts_with(folder + "/")) names.insert(result.name);
        }
        return {names.begin(), names.end()};
    }

private:
    struct KindState {
        const Kind* kind;
        std::uint64_t code = 0;
        int waitsFor = 0, open = 0;  // unfinished kinds that this one needs, and its own unfinished tasks
        bool planned = false;
        std::vector<KindState*> followers;
    };
    struct Task {
        double seconds;
        int number;  // among equally long tasks, the lowest runs first
        std::function<void()> run;
        // The queue hands out its greatest element, so long tasks go first and a long one is less
        // likely to be left running alone at the end. Of (5 s, number 3), (5 s, number 1) and (9
        // s, number 4), the order is 4, 1, 3.
        bool operator<(const Task& other) const {
            return seconds != other.seconds ? seconds < other.seconds : number > other.number;
        }
    };

    void loadMemory() {
        try {
            const Memory last = unpacked<Memory>(store_.readResult(memoryName), memoryName);
            for (const JobRecord& job : last.jobs) known_[job.kind + "\n" + job.name] = job;
            lastSum_ = last.sum;
            memoryTime_ = store_.timeOf(memoryName);
        } catch (const Error&) {  // the first run, or another version's memory: everything is made again
        }
    }

    // The kind's code is its folder, what all kinds use, and all that these include.
    std::uint64_t codeKey(const Kind& kind) const {
        // The runner's folder is put in beforehand so that the walk never enters it, and is erased
        // below so that its files don't count. Failed inserts also end the walk where parts
        // include each other.
        std::set<std::string> parts{"content/builder"};  // the runner changes no result
        std::vector<std::string> open{kind.code, "content/shared"};
        while (!open.empty()) {
            const std::string part = std::move(open.back());
            open.pop_back();
            if (!parts.insert(part).second) continue;
            for (const auto& [user, used] : options_.code.uses)
                if (user == part) open.push_back(used);
        }
        parts.erase("content/builder");
        std::string all;
        for (const auto& [file, hash] : options_.code.files) {
            const std::filesystem::path path = file;
            // A part is a folder or a file without its extension: "x/y" matches x/y/z.h through
            // its folder, and both x/y.h and x/y.cpp through their stem.
            if (parts.contains(path.parent_path()) || parts.contains(path.parent_path() / path.stem()))
                all += file + hash;
        }
        return digest(all);
    }

    // ---- tasks: a kind's plan, then its jobs

    void takeTasks() {
        std::unique_lock lock(mutex_);
        while (true) {
            // An empty queue isn't the end while a task runs, since that task may add others. Only
            // when none is running can no more come.
            changed_.wait(lock, [&] { return !tasks_.empty() || running_ == 0; });
            if (tasks_.empty() || store_.writeError) return;  // the next tasks would fail to write as well
            std::function<void()> run = tasks_.top().run;
            tasks_.pop();
            // Counted before unlocking, or another worker could see an empty queue with nothing
            // running and leave too soon.
            ++running_;
            lock.unlock();
            // Runs without the lock, because tasks take the mutex themselves and it can't be
            // locked twice by one thread.
            run();
            lock.lock();
            --running_;
            ++ended_;
            // Called with the mutex held, so calls don't overlap, but the callback must not ask
            // for resultsIn(). The total still grows as plans add jobs.
            if (options_.progress) options_.progress(ended_, added_);
            changed_.notify_all();
        }
    }

    void addTask(double seconds, std::function<void()> run) {
        std::lock_guard lock(mutex_);
        tasks_.push({seconds, added_++, std::move(run)});
        changed_.notify_one();
    }

    void startKind(KindState& state) {
        state.planned = true;
        // The plan counts as an open task itself. With two jobs the count rises from 1 to 3, so a
        // quick job can't finish the kind while others are still being added.
        state.open = 1;
        // The huge estimate puts plans ahead of jobs with smaller ones, so that the real lengths
        // of the jobs are known early.
        addTask(1e9, [this, &state] {
            std::vector<Job> jobs;
            bool planned = attempt([&] { jobs = state.kind->plan(*this); });
            std::set<std::string> names;
            for (Job& job : jobs) {
                // The name identifies the job's record in the memory, so only the first of two
                // equal ones runs. The error is noted without ending the plan.
                if (!names.insert(job.name).second)
                    attempt([&] { fail(state.kind->name + ": two jobs are called " + job.name); });
                else startJob(state, std::move(job));
            }
            if (!planned) keepAll(state);
            endTask(state);
        });
    }

    void startJob(KindState& state, Job job) {
        std::unique_lock lock(mutex_);
        ++state.open;
        lock.unlock();
        // Copied first, because the order in which arguments are evaluated is not fixed and the
        // job is moved in the same call.
        double seconds = job.seconds;
        addTask(seconds, [this, &state, job = std::move(job)] {
            runJob(state, job);
            endTask(state);
        });
    }

    // Runs after failures too, so followers start in any case. They are queued while the ending
    // task still counts as running, which keeps idle workers from leaving. startKind() locks the
    // mutex itself and so must wait until it is free.
    void endTask(KindState& state) {
        std::vector<KindState*> ready;
        {
            std::lock_guard lock(mutex_);
            if (--state.open > 0) return;
            for (KindState* follower : state.followers)
                if (--follower->waitsFor == 0) ready.push_back(follower);
        }
        for (KindState* follower : ready) startKind(*follower);
    }

    // Turns any exception into an error of the outcome; one that left a worker's function would
    // end the whole program. The caller must not hold the mutex.
    template <class F> bool attempt(F&& run) {
        std::string text = "an error without a text";
        try {
            run();
            return true;
        } catch (const std::exception& error) {
            text = error.what();
        } catch (...) {}
        std::lock_guard lock(mutex_);
        outcome_.errors.push_back(text);
        return false;
    }

    // ---- a job

    void runJob(KindState& state, const Job& job) {
        // The key changes with the settings or the kind's code. A key of 0 in the memory marks a
        // job that has to run again.
        JobRecord record{.kind = state.kind->name, .name = job.name, .key = digest(job.settings) ^ state.code * 31};
        auto* last = findIn(known_, record.kind + "\n" + record.name);
        bool fresh = last && last->key == record.key && isFresh(*last);
        if (fresh) {
            record = *last;
        } else if (!takeFromShelf(record)) {
            WatchedWork work(store_, record);
            bool done = attempt([&] {
                try {
                    job.work(work);
                } catch (const SourceError&) {
                    throw;
                } catch (const std::exception& error) {  // an error that names no file and line
                    fail(record.kind + " " + record.name + ": " + error.what());
                }
            });
            if (done) putOnShelf(record);
            else record.key = 0;
            // A failed job still owns its earlier results, so the tidying at the end leaves them
            // on disk.
            if (!done && last) record.results.insert(record.results.end(), last->results.begin(), last->results.end());
        }
        std::lock_guard lock(mutex_);
        ++(fresh ? outcome_.kept : outcome_.made);
        for (const std::string& note : record.notes) outcome_.notes.push_back(note);
        next_.jobs.push_back(std::move(record));
        if (!fresh && std::chrono::steady_clock::now() - lastSave_ >= options_.saveEvery) saveSoFar();
    }

    // Remembers the finished jobs, in case a long run is interrupted.
    void saveSoFar() try {
        Memory all = next_;
        std::set<std::string> done;
        for (const JobRecord& job : next_.jobs) done.insert(job.kind + "\n" + job.name);
        for (const auto& [name, job] : known_)
            if (!done.contains(name)) all.jobs.push_back(job);
        store_.write(memoryName, packed(all));
        lastSave_ = std::chrono::steady_clock::now();
    } catch (const Error&) {  // store_.writeError is set, so run() reports it
    }

    bool isFresh(const JobRecord& record) {
        for (const ReadRecord& read : record.reads)
            if (store_.digestOf(read.file).value_or(0) != read.digest) return false;
        for (const ResultRecord& result : record.results) {
            // A later result is from a run that was killed before it could save what it had made.
            if (store_.sizeOf(result.name) != result.size || store_.timeOf(result.name) > memoryTime_) return false;
        }
        return true;
    }

    void keepAll(KindState& state) {
        std::lock_guard lock(mutex_);
        for (auto& [name, record] : known_)
            if (record.kind == state.kind->name) next_.jobs.push_back(record);
    }

    // ---- the shelf, a cache. reads/: which files a job reads; results/: what it made of one version of these files

    static std::string shelfName(const JobRecord& job, const std::vector<ReadRecord>& reads) {
        return std::to_string(digest(packed(JobRecord{job.kind, job.name, job.key, reads})));
    }

    bool takeFromShelf(JobRecord& record) try {
        if (options_.shelf.empty()) return false;
        // The lookup takes two steps. The name without reads tells which files the job read
        // elsewhere; their digests are then replaced by those found here, and only results made
        // from exactly these versions match. The record is replaced last, so a miss leaves it as
        // it was for the real work.
        auto reads = unpacked<JobRecord>(shelf_.readResult("reads/" + shelfName(record, {})), "shelf").reads;
        for (ReadRecord& read : reads) read.digest = store_.digestOf(read.file).value_or(0);
        auto job = unpacked<ShelvedJob>(shelf_.readResult("results/" + shelfName(record, reads)), "shelf");
        for (std::size_t i = 0; i < job.bytes.size(); ++i) store_.write(job.record.results.at(i).name, job.bytes[i]);
        record = std::move(job.record);
        return true;
    } catch (const std::exception&) {  // no worktree has made this result yet
        return false;
    }

    void putOnShelf(const JobRecord& record) try {
        if (options_.shelf.empty() || record.results.empty()) return;
        ShelvedJob job{record};
        for (const ResultRecord& result : record.results) job.bytes.push_back(store_.readResult(result.name));
        // The results go first, so that an interruption between the two writes leaves no list of
        // reads that points to results not yet written.
        shelf_.write("results/" + shelfName(record, record.reads), packed(job));
        shelf_.write("reads/" + shelfName(record, {}), packed(record));
    } catch (const std::exception&) {  // other worktrees must make the results themselves
    }

    // Each version of a source, and of the code, adds results of its own.
    void tidyShelf() const try {
        struct Old {
            std::filesystem::file_time_type time;
            std::uintmax_t bytes;
            std::filesystem::path file;
        };
        std::vector<Old> all;
        std::uintmax_t sum = 0;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(options_.shelf)) {
            if (!entry.is_regular_file()) continue;
            all.push_back({entry.last_write_time(), entry.file_size(), entry.path()});
            sum += all.back().bytes;
        }
        std::ranges::sort(all, {}, &Old::time);
        // Removes the oldest until the rest fits: files of 4, 3 and 2 with a limit of 5 add up to
        // 9, and removing the first is enough. The loop can't pass the end, since the sum is then
        // 0.
        for (auto oldest = all.begin(); sum > options_.shelfLimit; ++oldest) {
            std::filesystem::remove(oldest->file);
            sum -= oldest->bytes;
        }
    } catch (const std::filesystem::filesystem_error&) {  // another worktree does the same
    }

    // ---- the end

    // Some file systems ignore the case of names.
    static std::string withoutCase(std::string name) {
        // The cast matters for bytes above 127, which may be negative as char and are then no
        // valid argument for tolower.
        for (char& letter : name) letter = char(std::tolower(std::uint8_t(letter)));
        return name;
    }

    void checkAndTidyResults() {
        std::map<std::string, JobRecord*> owners;
        std::set<std::string> names;
        for (JobRecord& job : next_.jobs) {
            for (const ResultRecord& result : job.results) {
                JobRecord*& owner = owners[result.name];
                // A job may list one result twice, as a failed one does with its old results, so
                // only a different owner is an error.
                if (owner && owner != &job) {
                    outcome_.errors.push_back(result.name + " is made twice: by " + owner->kind + " " + owner->name +
                                              " and " + job.kind + " " + job.name);
                    owner->key = job.key = 0;  // the file has the content of one: both run again
                } else if (!owner && !names.insert(withoutCase(result.name)).second) {
                    outcome_.errors.push_back(result.name + " differs only in case from another result");
                }
                owner = &job;
            }
        }
        for (const auto& [name, job] : known_) {
            for (const ResultRecord& result : job.results)
                if (!owners.contains(result.name)) store_.remove(result.name);
        }
    }

    std::uint64_t sumOfPackage() const {
        // The set orders the lines and drops repeated ones, so the sum depends on names and
        // contents and not on which job came first.
        std::set<std::string> files;
        for (const JobRecord& job : next_.jobs) {
            for (const ResultRecord& result : job.results)
                if (!result.name.starts_with("parts/"))
                    files.insert(result.name + " " + zr::getFileMD5(options_.package / result.name) + "\n");
        }
        std::string all;
        for (const std::string& file : files) all += file;
        return digest(all);
    }

    const BuildOptions& options_;
    // Lets the same file class work on the shelf as if it were a package. It must be declared
    // before the member that is built from it.
    const BuildOptions shelfOptions_{.package = options_.shelf};
    Files shelf_{shelfOptions_};
    std::map<std::string, KindState> states_;
    std::map<std::string, JobRecord> known_;      // the jobs of the last run
    std::filesystem::file_time_type memoryTime_;  // when these were saved
    std::uint64_t lastSum_ = 0;                   // the package's checksum after that run; 0: unknown
    Memory next_;
    Outcome outcome_;

    mutable std::mutex mutex_;  // protects the members below, and `next_`, `outcome_` and the states' counts
    std::condition_variable changed_;
    std::priority_queue<Task> tasks_;
    std::chrono::steady_clock::time_point lastSave_ = std::chrono::steady_clock::now();
    int running_ = 0, added_ = 0, ended_ = 0;
};

std::vector<Kind>& addedKinds() {
    // Created at the first call, so kinds can register from several source files whatever the
    // order of their static initialisation.
    static std::vector<Kind> kinds;  // filled before main, then only read
    return kinds;
}

}

AddKind::AddKind(Kind kind, std::source_location place) {
    const std::filesystem::path file = place.file_name();
    kind.code = "content" / file.parent_path().filename();  // the folder that registers a kind holds its code
    addedKinds().push_back(std::move(kind));
}

const std::vector<Kind>& allKinds() { return addedKinds(); }

Outcome build(const std::vector<Kind>& kinds, const BuildOptions& options) {
    // Taken before the memory is loaded and held until the run is over, so a second builder starts
    // from the finished memory.
    OneAtATime lock(options.parts);
    return Run(kinds, options).run();
}

}
