#pragma once
// What updates have brought lies in the user folder, in package/, and hides the files of the installation. Downloads
// are gathered in a staging folder and put in place together: wherever the client is stopped, the next start finds all
// of them there or none.

#include <string>
#include <vector>

namespace Installed {

// `userFolder` ends in "/", and so do these.
inline std::string packageFolder(const std::string& userFolder) { return userFolder + "package/"; }
inline std::string stagingFolder(const std::string& userFolder, const std::string& name) {
    return userFolder + "downloadTmp/" + name + "/";
}

// Moves these files of a staging folder into place, and removes the folder. Throws when the disk refuses; it may be
// called again then.
void commit(const std::string& userFolder, const std::string& name, const std::vector<std::string>& files);

// At each start, before any file is read. Finishes a commit that was cut off, and drops updates whose record or one of whose
// files is damaged, or that were made for another installation. Extension packs stay where the new installation has the same
// files for them. Those that were refused, or with which the client has ended twice on its way into the world, are dropped
// too: the screen that fetches better ones may be broken by them.
void prepare(const std::string& userFolder, const std::string& content);
void noteArrival(const std::string& userFolder);  // a better update is in reach, or the player has closed the program
void noteWorld(const std::string& userFolder);    // the content is good
// The client runs, and waits for the web or for the player. Whoever kills it now tells nothing about the content.
void noteWaiting(const std::string& userFolder, bool waits);

// The downloaded content keeps the player out, so the next start drops it. It isn't fetched again, unless that start finds
// a damaged file. False: there is no downloaded content.
bool refuse(const std::string& userFolder, const std::string& reason);
bool isRefused(const std::string& userFolder, const std::string& manifestSum);

}
