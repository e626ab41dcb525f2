/*
 * Tests the parsing of source lines, and whole builds in a temporary folder with small kinds whose
 * jobs copy or join text. The builds are judged from outside: by the files they leave, the errors
 * and checksum they return, and how many jobs were made or ran. Most steps build on the files and
 * the record left by the step before, so their order within a test matters.
 */
#include "content/builder/Builder.h"

#include <fstream>
#include <gtest/gtest.h>

using namespace content;
namespace fs = std::filesystem;

namespace {

struct Folder {
    // The process id keeps tests that run at the same time in different processes apart. What an
    // earlier process with the same id left is deleted first, since an old record would change
    // what gets built.
    Folder() : path(fs::temp_directory_path() / ("content-test-" + std::to_string(getpid()))) { fs::remove_all(path); }
    ~Folder() { fs::remove_all(path); }
    void write(const std::string& name, const std::string& text) {
        fs::create_directories((path / name).parent_path());
        std::ofstream(path / name) << text;
    }
    // A missing file gives "(none)", which differs from an empty one.
    std::string read(const std::string& name) {
        std::ifstream file(path / name);
        return file ? std::string(std::istreambuf_iterator<char>(file), {}) : "(none)";
    }
    fs::path path;
};

// Gives the message of the first SourceError, from splitting the text into lines or from `use`, or
// "" if there was none.
std::string errorOf(const std::string& text, void (*use)(Line&)) {
    try {
        for (Line& line : readLines("a.txt", text)) use(line);
    } catch (const SourceError& error) {
        return error.what();
    }
    return "";
}

}

TEST(ContentSource, ErrorsNameTheLine) {
    auto pair = [](Line& line) {
        line.word("a name");
        line.whole("a width");
        line.expectEnd();
    };
    // Notes and empty lines are skipped, quotes hold a word with a space together, and a whole
    // number may be negative.
    EXPECT_EQ(errorOf("# note\n\nbox 12 # wide\n  \"a b\" -3\n", pair), "");
    EXPECT_EQ(errorOf("box 12\nbox\n", pair), "a.txt:2: expected a width");
    EXPECT_EQ(errorOf("box 1x", pair), "a.txt:1: expected a width, not \"1x\"");
    EXPECT_EQ(errorOf("box 1.5", pair), "a.txt:1: expected a width");
    EXPECT_EQ(errorOf("box 1 2 3", pair), "a.txt:1: does not understand \"2 3\"");
    EXPECT_EQ(errorOf("box 1\n\n\"box 1", pair), "a.txt:3: a quote is not closed");
    EXPECT_EQ(errorOf("box 1\n\tbox 1", pair), "a.txt:2: is indented with a tab: use spaces");
    EXPECT_EQ(errorOf("box 1\n\xe4\xbd", pair), "a.txt:2: is not UTF-8 text");
    // A "#" starts a note neither within quotes nor directly before a colour's digits; here just
    // the last one does.
    Line line = readLines("a", "  fill #24121f \"# no \\\"note\\\"\" # a note").at(0);
    EXPECT_EQ(line.indent, 2);
    EXPECT_EQ(line.words(), (std::vector<std::string>{"fill", "#24121f", "# no \"note\""}));
}

TEST(ContentBuilder, MakesOnlyWhatChanged) {
    Folder folder;
    BuildOptions options{.root = folder.path,
                         .package = folder.path / "out",
                         .parts = folder.path / "parts",
                         .code = {.files = {{"content/copies/a.cpp", "1"}, {"content/words/b.cpp", "1"}},
                                  .uses = {{"content/lists", "content/words"}, {"content/words", "platform/c"}}}};
    auto copies = [](Project& project) {
        std::vector<Job> jobs;
        for (const std::string& file : project.files(".txt")) {
            jobs.push_back({.name = file, .work = [file](Work& work) {
                std::string all;
                for (Line& line : work.lines(file))
                    all += line.take("use") ? work.read(line.word()) : line.word() + "\n";
                work.write("copy/" + fs::path(file).filename().string(), all);
            }});
        }
        return jobs;
    };
    auto list = [](Project& project) {
        std::vector<std::string> names = project.resultsIn("copy");
        std::string all;
        for (const std::string& name : names) all += name + "\n";
        // The names are settings, so the list also runs again when a copy is added or goes away,
        // even if the copies that remain are unchanged.
        return std::vector<Job>{{.name = "list", .settings = all, .work = [=](Work& work) {
            std::string text;
            for (const std::string& name : names) text += work.readResult(name);
            work.write("list", text);
        }}};
    };
    // The list stands before the kind it reads from, so the builder has to take the order from
    // `after`.
    std::vector<Kind> kinds{{.name = "list", .after = {"copies"}, .code = "content/lists", .plan = list},
                            {.name = "copies", .code = "content/copies", .plan = copies}};
    std::uint64_t sum = 0;
    auto made = [&] {
        Outcome outcome = build(kinds, options);
        EXPECT_EQ(outcome.errors, std::vector<std::string>{});
        sum = outcome.sum;
        return outcome.made;
    };
    folder.write("content/a.txt", "one");
    folder.write("src/modules/shop/content/b.txt", "two\nuse common");
    folder.write("src/modules/shop/notes.txt", "not content");
    folder.write("common", "three\n");
    // Two copies and the list; notes.txt is in no content folder.
    EXPECT_EQ(made(), 3);
    EXPECT_EQ(folder.read("out/list"), "one\ntwo\nthree\n");
    const std::uint64_t first = sum;
    EXPECT_EQ(made(), 0);
    EXPECT_EQ(sum, first);
    folder.write("common", "four\n");
    EXPECT_EQ(made(), 2) << "the one that uses it, and the list";
    EXPECT_NE(sum, first) << "other content has another sum";
    EXPECT_EQ(folder.read("out/list"), "one\ntwo\nfour\n");
    const std::uint64_t second = sum;
    // The note changes the source's digest, so its copy runs again, but it writes "one\n" as
    // before. The list compares digests of results and has no reason to run.
    folder.write("content/a.txt", "one  # with a note");
    EXPECT_EQ(made(), 1) << "the copy is as before, so the list is not touched";
    EXPECT_EQ(sum, second) << "equal content has the same sum";
    for (const char* file : {"content/words/b.cpp", "platform/c.cpp"}) {
        // The second round adds a file that the code didn't have before: platform/c.cpp belongs to
        // the part "platform/c".
        options.code.files[file] = "2";
        EXPECT_EQ(made(), 1) << "only the kind that includes " << file;
    }
    fs::remove(folder.path / "out/copy/b.txt");
    EXPECT_EQ(made(), 1) << "a lost result comes back";
    // As long as the right text, 9 bytes, so the size gives nothing away. The time is set a second
    // ahead to make the file clearly newer than the record of the last run.
    folder.write("out/copy/b.txt", "TWO\nFOUR\n");
    fs::last_write_time(folder.path / "out/copy/b.txt", fs::file_time_type::clock::now() + std::chrono::seconds(1));
    EXPECT_EQ(made(), 1) << "a run that was killed has written it, from a source that is as before again";
    EXPECT_EQ(folder.read("out/copy/b.txt"), "two\nfour\n");

    // One copy fails while the other gets new text. The list must then join the old copy of a.txt
    // with the new one of b.txt.
    folder.write("content/a.txt", "one\nuse nothing");
    folder.write("common", "five\n");
    Outcome damaged = build(kinds, options);
    EXPECT_EQ(damaged.errors, std::vector<std::string>{"nothing: cannot be read"});
    EXPECT_EQ(folder.read("out/copy/a.txt"), "one\n") << "what was good stays until it is mended";
    EXPECT_EQ(folder.read("out/list"), "one\ntwo\nfive\n") << "the list fits what is there, also after an error";
    fs::remove(folder.path / "content/a.txt");
    // The job of a.txt is gone from the plan and its copy is deleted with it, so just the list
    // runs.
    EXPECT_EQ(made(), 1);
    EXPECT_EQ(folder.read("out/copy/a.txt"), "(none)");
    EXPECT_EQ(folder.read("out/list"), "two\nfive\n");
}

TEST(ContentBuilder, WorktreesShareResultsOfTheSameSourcesAndCode) {
    Folder folder;
    // Counts how often the work really ran. A result taken from the shelf leaves it as it is,
    // which is how the steps below tell the two apart.
    int runs = 0;
    auto plan = [&](Project&) {
        return std::vector<Job>{{.name = "a", .work = [&](Work& work) {
            ++runs;
            work.write("a", work.read("a.txt"));
        }}};
    };
    std::uintmax_t limit = 100'000;
    // Builds in a worktree of its own, with its own package and record; the shelf is the one thing
    // they share. Returns the text of the result and the runs so far: "one 1".
    auto made = [&](const std::string& tree, const std::string& source, const std::string& code = "1") {
        folder.write(tree + "/a.txt", source);
        fs::path root = folder.path / tree;
        build({{.name = "k", .plan = plan}}, {.root = root,
                                              .package = root / "out",
                                              .parts = root / "parts",
                                              .shelf = folder.path / "shelf",
                                              .shelfLimit = limit,
                                              .code = {.files = {{"content/shared/a.cpp", code}}}});
        return folder.read(tree + "/out/a") + " " + std::to_string(runs);
    };
    EXPECT_EQ(made("first", "one"), "one 1");
    // The second worktree has no record yet, but the same source and code, so it gets the first
    // one's result without a run.
    EXPECT_EQ(made("second", "one"), "one 1");
    EXPECT_EQ(made("second", "two"), "two 2");
    EXPECT_EQ(made("third", "one"), "one 2") << "the earlier one is still there";
    EXPECT_EQ(made("third", "one", "2"), "one 3") << "another program";
    // Cuts each shelved file to 20 bytes. The next build needs "two", which the second worktree
    // had shelved, and must notice that the file is incomplete.
    for (auto& file : fs::directory_iterator(folder.path / "shelf/results")) fs::resize_file(file, 20);
    EXPECT_EQ(made("first", "two"), "two 4") << "what is damaged is made again";
    // With no bytes allowed, what "first" makes can't stay on the shelf, so "second" has to run
    // the same job itself.
    limit = 0;
    EXPECT_EQ(made("first", "three"), "three 5");
    EXPECT_EQ(made("second", "three"), "three 6") << "the shelf had no room for it";
}

TEST(ContentBuilder, StopsAtOnceIfNothingCanBeWritten) {
    struct Case {
        std::string inTheWay, reason;
    };
    // In the first case a file stands where the package folder should be, so the first result
    // fails. In the second a folder stands where the record should be, so the result is written
    // but saving progress fails.
    for (const Case& c : {Case{"out", "Not a directory"}, Case{"parts/memory/x", "Is a directory"}}) {
        Folder folder;
        folder.write(c.inTheWay, "");
        int runs = 0;
        auto plan = [&](Project&) {
            auto write = [&](Work& work) {
                ++runs;
                work.write("x", "x");
            };
            return std::vector<Job>{{.name = "a", .work = write}, {.name = "b", .work = write}};
        };
        // With one thread, the second job can't have started when the first one fails. An interval
        // of zero makes progress due for saving right after the first job, before the second.
        BuildOptions options{.root = folder.path,
                             .package = folder.path / "out",
                             .parts = folder.path / "parts",
                             .threads = 1,
                             .saveEvery = {}};
        std::string reason;
        try {
            build({{.name = "k", .plan = plan}}, options);
        } catch (const std::exception& error) {
            reason = error.what();
        }
        EXPECT_EQ(reason, (folder.path / "out").string() + " can't be written: " + c.reason);
        EXPECT_EQ(runs, 1);
    }
}

// Job a reads "first" and then edits the source, so job b, next on the single thread, reads
// "edited". The record must hold the digest of what b got. With the digest from a's read, b would
// seem up to date in the second run, when the source is "first" again, and would keep "edited".
TEST(ContentBuilder, RebuildsResultsOfASourceThatChangedDuringTheRun) {
    Folder folder;
    auto plan = [&](Project&) {
        auto copyThenEdit = [&](Work& work) {
            work.write("a", work.read("source"));
            folder.write("source", "edited");
        };
        auto copy = [](Work& work) { work.write("b", work.read("source")); };
        return std::vector<Job>{{.name = "a", .work = copyThenEdit}, {.name = "b", .work = copy}};
    };
    for (int run = 0; run < 2; ++run) {
        folder.write("source", "first");  // the second time, this undoes the edit
        build({{.name = "k", .plan = plan}},
              {.root = folder.path, .package = folder.path / "out", .parts = folder.path / "parts", .threads = 1});
        EXPECT_EQ(folder.read("out/b"), run == 0 ? "edited" : "first");
    }
}

TEST(ContentBuilder, RefusesClashingAndInvalidResultNames) {
    Folder folder;
    BuildOptions options{.root = folder.path, .package = folder.path / "out", .parts = folder.path / "parts"};
    auto outside = [](Project&) {
        return std::vector<Job>{{.name = "a", .work = [](Work& work) { work.write("../out/x", ""); }}};
    };
    // The plan refers to this list, so changing it changes the jobs of the next build.
    std::vector<std::string> names{"a", "b"};
    auto plan = [&](Project&) {
        std::vector<Job> jobs;
        for (const std::string& name : names)
            jobs.push_back({.name = name, .work = [=](Work& work) { work.write("x", name); }});
        return jobs;
    };
    EXPECT_EQ(build({{.name = "k", .plan = plan}}, options).errors,
              std::vector<std::string>{"x is made twice: by k a and k b"});
    // After a clash, x may hold the text of either job. Whichever job is then left alone must
    // write its own text, so both are tried, with a new clash in between.
    for (const char* left : {"a", "b"}) {
        names = {left};
        EXPECT_EQ(build({{.name = "k", .plan = plan}}, options).errors, std::vector<std::string>());
        EXPECT_EQ(folder.read("out/x"), left) << "not what the other job had written";
        names = {"a", "b"};
        build({{.name = "k", .plan = plan}}, options);
    }
    // Where file names ignore case, x and X would be one file, so the pair is refused on every
    // system.
    auto alike = [](Project&) {
        return std::vector<Job>{{.name = "a", .work = [](Work& work) {
            work.write("x", "");
            work.write("X", "");
        }}};
    };
    EXPECT_EQ(build({{.name = "l", .plan = alike}}, options).errors,
              std::vector<std::string>{"X differs only in case from another result"});
    // The path leads back into the package, but a name that starts with ".." is refused wherever
    // it ends.
    EXPECT_EQ(build({{.name = "s", .plan = outside}}, options).errors,
              std::vector<std::string>{"s a: \"../out/x\" is no name for a result"});
}
