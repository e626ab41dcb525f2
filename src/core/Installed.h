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

// At each start, before any file is read. Finishes a commit that was cut off, and drops updates whose record is
// damaged, one of whose files has been cut short, or that were made for another installation. Those with which the
// client has failed on its way into the world are dropped too: the screen that fetches better ones may be broken by them.
void prepare(const std::string& userFolder, const std::string& content);
bool noteFailure(const std::string& userFolder);  // an error; true: downloaded content may be to blame
bool hasFailed(const std::string& userFolder);    // an error was noted, and no arrival since
void noteTitle(const std::string& userFolder);    // it waits for him; what lies behind the title may be bad still
void noteWorld(const std::string& userFolder);    // the content is good
void noteArrival(const std::string& userFolder);  // a better update is in reach
void noteEnd(const std::string& userFolder);      // the program was closed, however early
// The client runs, and waits for the web or for the player. Whoever kills it now tells nothing about the content.
void noteWaiting(const std::string& userFolder, bool waits);

// Whole as it was, what this manifest lists has kept the client from starting: once with an error, or twice without a
// word and without a good start since the first time. It isn't fetched again.
bool isRefused(const std::string& userFolder, const std::string& manifestSum);

}
