/*
 * Creates a folder with a unique name, so that tests running at once don't share files.
 */
#pragma once
// A temporary folder, which is deleted with this object.

#include <cstdlib>
#include <filesystem>
#include <string>

struct TempFolder {
    TempFolder() {
        std::string name = (std::filesystem::temp_directory_path() / "velkaro-XXXXXX").string();
        // mkdtemp fills in the X's within `name`. If it fails, `path` is empty and nothing is
        // deleted later.
        path = mkdtemp(name.data()) ? name : std::string();
    }
    ~TempFolder() {
        if (!path.empty()) std::filesystem::remove_all(path);
    }
    TempFolder(const TempFolder&) = delete;

    std::string operator/(const std::string& name) const { return path + "/" + name; }

    std::string path;
};
