#pragma once
// Layout records of the package, "ui/shop/ShopUISkin", read once for each client.

#include "platform/formats/Layout.h"

Skin loadLayout(const std::string& path);         // fails when there is none, or a damaged one
void noteDamagedLayout(const std::string& path);  // it lacks what its screen is built on
bool isAnyLayoutDamaged();                        // of those that were asked for
