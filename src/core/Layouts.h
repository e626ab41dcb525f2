#pragma once
// Layouts of the package, such as "ui/shop/ShopUISkin". Each is read once.

#include "platform/formats/Layout.h"

#include <set>

Skin loadLayout(const std::string& path);  // throws if it is missing or damaged

// Layouts that couldn't be read, or lack a node that their screen needs.
void noteDamagedLayout(const std::string& path);
void noteDamagedLayout(const Skin& part);  // the layout that has this part; does nothing for widgets made by code
const std::set<std::string>& damagedLayouts();
