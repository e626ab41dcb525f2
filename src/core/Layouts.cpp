#include "core/Layouts.h"

#include "core/Kept.h"
#include "core/Platform.h"
#include "platform/base/PackageFile.h"
#include "platform/engine/Files.h"

#include <unordered_map>

using ReadLayouts = std::unordered_map<std::string, Skin>;

Skin loadLayout(const std::string& path) {
    auto& known = kept<ReadLayouts>();
    Skin& skin = known[path];
    if (!skin) skin = std::make_shared<const LayoutNode>(unpacked<LayoutNode>(files().read(path), path));
    return skin;
}
