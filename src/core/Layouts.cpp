/*
 * Reads layouts on demand and keeps them by path for the life of the client, together with the set
 * of paths that turned out damaged. Parts of a layout share its ownership, which is how a single
 * node leads back to its path.
 */
#include "core/Layouts.h"

#include "core/Kept.h"
#include "core/Platform.h"
#include "platform/base/PackageFile.h"
#include "platform/engine/Files.h"

#include <unordered_map>

namespace {

struct Layouts {
    std::unordered_map<std::string, Skin> read;  // by path
    std::set<std::string> damaged;
};

Layouts& layouts() { return kept<Layouts>(); }

}

Skin loadLayout(const std::string& path) {
    // Makes an empty entry for a new path. If reading throws, the entry stays empty, so the next
    // call tries again.
    Skin& skin = layouts().read[path];
    if (skin) return skin;
    try {
        skin = std::make_shared<const LayoutNode>(unpacked<LayoutNode>(files().read(path), path));
    } catch (...) {
        noteDamagedLayout(path);
        throw;
    }
    return skin;
}

void noteDamagedLayout(const std::string& path) { layouts().damaged.insert(path); }

// Finds the layout that has this part: their pointers have the same owner.
void noteDamagedLayout(const Skin& part) {
    // Needed for the search too: an empty pointer has the same owner as the empty entries that
    // failed loads leave behind.
    if (!part) return;
    for (const auto& [path, whole] : layouts().read) {
        if (!whole.owner_before(part) && !part.owner_before(whole)) noteDamagedLayout(path);
    }
}

const std::set<std::string>& damagedLayouts() { return layouts().damaged; }
