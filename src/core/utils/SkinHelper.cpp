/*
 * Picks parts out of layout nodes, as a changed copy or as a pointer into the original.
 */
#include "core/utils/SkinHelper.h"

namespace SkinHelper {

LayoutNode CopyControlSkin(const LayoutNode& skin, std::initializer_list<std::string_view> names) {
    LayoutNode copy{.name = skin.name, .type = skin.type, .x = skin.x, .y = skin.y};
    copy.width = skin.width, copy.height = skin.height;
    for (const LayoutNode& child : skin.children) {
        bool wanted = names.size() == 0 || std::ranges::find(names, child.name) != names.end();
        // Children keep the skin's order, not that of `names`. A placeholder is left out even if
        // it is named.
        if (wanted && child.name != "com.blanklocation") copy.children.push_back(child);
    }
    return copy;
}

const LayoutNode* getChildSkin(const LayoutNode& skin, std::string_view name) {
    auto found = std::ranges::find(skin.children, name, &LayoutNode::name);
    // Points into `skin`, so it must not outlive it.
    return found == skin.children.end() ? nullptr : &*found;
}

}
