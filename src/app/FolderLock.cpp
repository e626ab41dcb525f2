/*
 * Holds an exclusive flock on the folder's descriptor for as long as the object lives, without
 * waiting for it.
 */
#include "app/FolderLock.h"

#include "platform/base/Errors.h"
#include "platform/engine/Files.h"

#include <cerrno>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

FolderLock::FolderLock(const std::string& folder) {
    engine::makeFolder(folder);
    folder_ = open(folder.c_str(), O_RDONLY | O_CLOEXEC);
    if (flock(folder_, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK)
        return;  // some file systems don't support locks
    // No destructor runs after a constructor has thrown, so the descriptor is closed here.
    close(folder_);
    fail("the game is already running on " + folder + "; --user FOLDER starts a second one");
}

FolderLock::~FolderLock() { close(folder_); }
