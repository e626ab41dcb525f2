#pragma once
// Locks a user folder, so that a second program can't overwrite its files. The lock ends with the program, also after a
// crash.

#include <string>

class FolderLock {
public:
    explicit FolderLock(const std::string& folder);  // throws an error of one line if another program has locked it
    FolderLock(const FolderLock&) = delete;
    ~FolderLock();

private:
    int folder_;
};
