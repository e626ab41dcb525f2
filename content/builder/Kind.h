#pragma once
// How a kind of content joins the builder. In a .cpp file of its own folder (content/figures/models.cpp):
//
//     static content::AddKind models{{.name = "models", .plan = [](content::Project& project) {
//         std::vector<content::Job> jobs;
//         for (const std::string& file : project.files(".figure"))
//             jobs.push_back({.name = file, .work = [=](content::Work& work) {
//                 Figure figure = parse(work.lines(file));            // whatever is read here is watched from now on
//                 work.write("model/" + figure.id + ".csprite", paint(figure));
//             }});
//         return jobs;
//     }}};
//
// A job runs again if a file it read, its `settings` or the kind's code changed. Jobs run on all cores and share
// nothing. After an error, other jobs continue, and the old outputs stay: later kinds use them.

#include "content/shared/Source.h"

#include <functional>
#include <source_location>
#include <string>
#include <vector>

namespace content {

// Names of files are relative to the repo's root, names of results to the package folder: "ui/pictures.index". Results
// below "parts/" are for later kinds only: they aren't in the package.
class Work {
public:
    virtual ~Work() = default;
    virtual std::string read(const std::string& file) = 0;
    virtual std::string readResult(const std::string& result) = 0;  // made by a kind in Kind::after
    virtual void write(const std::string& result, std::string_view bytes) = 0;
    virtual void watch(const std::string& file) = 0;  // reads nothing, but the job runs again when the file has changed
    virtual void note(const std::string& text) = 0;   // a message that is no error; each run repeats it

    std::vector<Line> lines(const std::string& file) { return readLines(file, read(file)); }
};

struct Job {
    std::string name;      // unique in its kind
    std::string settings;  // what the result depends on besides the files that the work reads
    double seconds = 0;    // an estimate: long jobs start first
    std::function<void(Work&)> work;
};

// The files that a kind's plan may read. Plans run in each build, so they leave the work to jobs.
class Project {
public:
    virtual ~Project() = default;
    // Sources with this ending in content/ and in the features' content folders, sorted.
    virtual std::vector<std::string> files(std::string_view ending) const = 0;
    virtual std::vector<std::string> filesIn(const std::string& folder, std::string_view ending) const = 0;
    virtual std::string read(const std::string& file) const = 0;
    virtual std::string readResult(const std::string& result) const = 0;
    virtual std::vector<std::string> resultsIn(const std::string& folder) const = 0;  // whole names: "parts/sheets/..."

    std::vector<Line> lines(const std::string& file) const { return readLines(file, read(file)); }
};

struct Kind {
    std::string name;
    std::vector<std::string> after;  // kinds whose results this one reads
    std::string code;                // the folder with its code, set by AddKind
    std::function<std::vector<Job>(Project&)> plan;
};

class AddKind {
public:
    explicit AddKind(Kind kind, std::source_location place = std::source_location::current());
};

}
