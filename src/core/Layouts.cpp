#include "core/Layouts.h"

#include "core/Kept.h"
#include "core/Platform.h"
#include "platform/base/PackageFile.h"
#include "platform/engine/Files.h"

#include <algorithm>
#include <unordered_map>

// By their paths. One without a skin couldn't be read, or its screen not be built.
using ReadLayouts = std::unordered_map<std::string, Skin>;

Skin loadLayout(const std::string& path) {
    Skin& skin = kept<ReadLayouts>()[path];
    if (!skin) skin = std::make_shared<const LayoutNode>(unpacked<LayoutNode>(files().read(path), path));
    return skin;
}

void noteDamagedLayout(const std::string& path) { kept<ReadLayouts>()[path] = nullptr; }

bool isAnyLayoutDamaged() {
    return std::ranges::any_of(kept<ReadLayouts>(), [](const auto& layout) { return !layout.second; });
}
