// Copies files unchanged into the package: shader sources, and the settings of this build.
#include "content/builder/Kind.h"

static content::AddKind copies{{.name = "copies", .plan = [](content::Project& project) {
    std::vector<content::Job> jobs;
    std::vector<std::string> files;
    for (const char* folder : {"content/shader", "content/settings"}) {
        for (const std::string& file : project.filesIn(folder, "")) files.push_back(file);
    }
    for (const std::string& file : files) {
        jobs.push_back({.name = file, .work = [file](content::Work& work) {
            work.write(file.substr(file.find('/') + 1), work.read(file));
        }});
    }
    return jobs;
}}};
