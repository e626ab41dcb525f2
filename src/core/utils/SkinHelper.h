#pragma once
// Layout nodes that code changes before it builds from them.

#include "platform/formats/Layout.h"

#include <initializer_list>

namespace SkinHelper {

// A node of the same place and size with the children of these names, or with all but the placeholders.
LayoutNode CopyControlSkin(const LayoutNode& skin, std::initializer_list<std::string_view> names = {});
const LayoutNode* getChildSkin(const LayoutNode& skin, std::string_view name);  // a direct child; nullptr: none

}
