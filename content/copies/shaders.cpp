// content/shader: the client's shader sources, taken over as they are.
#include "content/builder/Kind.h"

static content::AddKind shaders{{.name = "shaders", .plan = [](content::Project& project) {
    std::vector<content::Job> jobs;
    for (const std::string& file : project.filesIn("content/shader", "")) {
        jobs.push_back({.name = file, .work = [file](content::Work& work) {
            work.write(file.substr(file.find('/') + 1), work.read(file));
        }});
    }
    return jobs;
}}};
