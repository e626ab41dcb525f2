#pragma once
// Layout records of the package, "ui/shop/ShopUISkin", read once for each client.

#include "platform/formats/Layout.h"

#include <set>

Skin loadLayout(const std::string& path);  // fails when there is none, or a damaged one

// Those that couldn't be read, or lack what their screen is built on.
void noteDamagedLayout(const std::string& path);
void noteDamagedLayout(const Skin& part);  // harmless for what code has built
const std::set<std::string>& damagedLayouts();
