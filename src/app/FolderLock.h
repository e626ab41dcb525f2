#pragma once
// Keeps a second program out of a user folder for as long as it lives: two would overwrite each other's files. The
// system frees the folder when its holder ends, however he does.

#include <string>

class FolderLock {
public:
    explicit FolderLock(const std::string& folder);  // throws one line when another program has it
    FolderLock(const FolderLock&) = delete;
    ~FolderLock();

private:
    int folder_;
};
