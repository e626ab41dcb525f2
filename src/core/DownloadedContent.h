#pragma once
// Downloaded updates lie in package/ in the user folder, and hide the installation's files. They are downloaded into a
// staging folder, and moved into place together: wherever the client is stopped, the next start finds all of the new
// files or none.

#include <atomic>
#include <string>
#include <vector>

namespace DownloadedContent {

// `userFolder` ends in "/", and so do the returned paths.
inline std::string packageFolder(const std::string& userFolder) { return userFolder + "package/"; }
inline std::string stagingFolder(const std::string& userFolder, const std::string& name) {
    return userFolder + "downloadTmp/" + name + "/";
}

// Moves these files of a staging folder into place, and removes the folder. Throws if the disk refuses; then it may be
// called again.
void commit(const std::string& userFolder, const std::string& name, const std::vector<std::string>& files);

// At each start, before any file is read: finishes an interrupted commit. Drops updates that are damaged or were made
// for another installation; extension packs stay if the new installation lists the same files for them. Also drops
// refused updates, and those with which the client has ended twice before the player was in the world: they may have
// broken the very screen that downloads the next one.
void prepare(const std::string& userFolder, const std::string& content);
// Reads all content that an update lists: call it in another thread. If a downloaded file is damaged, the next start
// drops the updates. If one of the installation is, the next check for updates fetches it.
void checkFiles(const std::string& userFolder, const std::string& content, const std::atomic<bool>& cancelled);
// Call it when another update is ready or the player quits: this start hasn't failed.
void forgetFailedStarts(const std::string& userFolder);
void noteWorldReached(const std::string& userFolder);  // proves that the content works
// While the client waits for the network or the player, ending it doesn't count as a failed start.
void noteWaiting(const std::string& userFolder, bool waits);

// Makes the next start drop the downloaded content, because it keeps the player out. That update isn't downloaded
// again, unless its files were damaged. False: there is no downloaded content.
bool refuse(const std::string& userFolder, const std::string& reason);
bool isRefused(const std::string& userFolder, const std::string& manifestSum);

}
