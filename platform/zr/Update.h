#pragma once
// The files of an update, as a server hands them out and as a device keeps them:
//     version.json               the version number, and the checksums of its manifests
//     fileMap.txt                the manifest: checksum and size of each file that is in no pack
//     ext/fileMap_ext2.txt       an extension pack's manifest
//     ext2.zip                   a pack's files as one archive
//     ui/..., model/...          the files themselves

#include "platform/base/Value.h"

#include <optional>

namespace update {

struct FileEntry {
    std::string md5;
    std::int64_t size = 0;
    bool operator==(const FileEntry&) const = default;
};
using Manifest = std::map<std::string, FileEntry>;  // by path

inline constexpr const char *versionFile = "version.json", *baseManifestFile = "fileMap.txt";
inline std::string getExtFileMapPath(const std::string& pack) { return "ext/fileMap_" + pack + ".txt"; }

// Data from a server must pass these checks before anything is written to the disk.
bool isContentPath(std::string_view path);  // in one of the content's folders: never a program or a setting
bool isPackName(std::string_view name);     // "ext" and a number, like "ext2"
bool isVersionRecord(const Value& record);

// Each edition of the client keeps its own logo.
inline bool isUpdatable(std::string_view path) { return path.find("gamelogo.png") == path.npos; }

// None: the text is no manifest, or holds a path that isn't allowed.
std::optional<Manifest> parseManifest(std::string_view text);
std::string manifestText(const Manifest& manifest);

// ---- for the servers of updates

// The packs of a content package, by name. Its version.json lists each pack's folders under "packFolders".
std::map<std::string, Manifest> packsOf(const std::string& package);
Manifest baseOf(const std::string& package);  // all content that is in no pack

// Writes all files of the newer package into `out`, as an update for players of the older one, and returns the new
// version's number.
std::int64_t makeUpdate(const std::string& older, const std::string& newer, const std::string& out);

}
