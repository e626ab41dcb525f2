/*
 * Plans the jobs that convert tables and texts and check them against the code. Each table gets a
 * job that writes it, and one more job compares all columns with the row types in src/config.
 * Texts get one job that writes the language table and one that looks through the code for their
 * numbers. Planning only gathers file names; the jobs read the files when they run.
 */
#include "content/builder/Kind.h"
#include "content/tables/Tables.h"
#include "platform/base/PackageFile.h"
#include "platform/formats/Paths.h"

#include <filesystem>

namespace content::tables {

namespace {

using Names = std::vector<std::string>;

// As settings of a job, this text changes when a file is added, dropped or renamed.
std::string joined(const Names& names) {
    std::string all;
    for (const std::string& name : names) all += name + "\n";
    return all;
}

std::vector<File> readAll(Work& work, const Names& names) {
    std::vector<File> files;
    for (const std::string& name : names) files.push_back({name, work.read(name)});
    return files;
}

// Refers to `work`, so the function must not be kept beyond the job.
Note notesOf(Work& work) {
    return [&](const std::string& text) { work.note(text); };
}

std::vector<Job> planTables(Project& project) {
    std::map<std::string, Names> tables;  // all files of one name form one table
    const Names all = project.files(".tsv");
    for (const std::string& file : all) tables[std::filesystem::path(file).stem()].push_back(file);
    std::vector<Job> jobs;
    for (const auto& [name, files] : tables) {
        jobs.push_back({.name = name, .settings = joined(files), .work = [name, files](Work& work) {
            // readTable keeps only a reference to the note function while it builds; the temporary
            // lives until this statement ends.
            work.write(paths::table(name), packed(readTable(readAll(work, files), notesOf(work))));
        }});
    }
    Names code = project.filesIn("src/config", ".h"), sources = project.filesIn("src/config", ".cpp");
    code.insert(code.end(), sources.begin(), sources.end());
    jobs.push_back({.name = "columns", .settings = joined(all) + joined(code), .work = [all, code](Work& work) {
        checkColumns(readAll(work, all), readAll(work, code));
    }});
    return jobs;
}

std::vector<Job> planTexts(Project& project) {
    Names files = project.files("/texts.txt"), code = project.filesIn("src", ".cpp");
    for (auto [folder, ending] : {std::pair("src", ".h"), {"server", ".cpp"}}) {
        for (const std::string& file : project.filesIn(folder, ending)) code.push_back(file);
    }
    return {{.name = "language",
             .settings = joined(files),
             .work =
                 [files](Work& work) {
        work.write(paths::table("language"), packed(tableOf(readTexts(readAll(work, files)))));
    }},
            {.name = "use of texts", .settings = joined(files) + joined(code), .work = [files, code](Work& work) {
        // Reads the sources again instead of the written table, so it needs no result of the job
        // above.
        Texts texts = readTexts(readAll(work, files));
        for (const std::string& name : code) {
            if (!name.ends_with("test.cpp")) checkTexts({name, work.read(name)}, texts, notesOf(work));
        }
    }}};
}

const AddKind tables{{.name = "tables", .plan = planTables}};
const AddKind texts{{.name = "texts", .plan = planTexts}};

}

}
